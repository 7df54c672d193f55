/*
 * Tests the stack that decides which screens and popups are visible. Views are opened on a stack
 * made by the fixture, some with a motion of two frames, and are closed, replaced or overtaken at
 * awkward moments. The outcome is read from the active children of the stack, from its path of
 * names and from Refs that turn false once a view is destroyed. Further tests cover the shade
 * behind popups, the back key, the count of views that hide the lobby, and a stack that covers its
 * opening with a picture.
 */
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Engine.h"
#include "tests/ui/framework/views/RecordingViews.h"
#include "ui/framework/views/BlockerShade.h"
#include "ui/framework/views/SetInvisibleLobby.h"
#include "ui/framework/views/ViewControllerStackWithRawImage.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;

class ViewStackTest : public testing::Test {
protected:
    ViewStackTest() : m_stack(GameObject::Make("Stack")->AddComponent<ViewControllerStack>()) {
        // The blocker is a child of the stack like the views, so its place among them shows up in
        // Visible. It starts inactive, as no popup is open yet.
        m_blocker = GameObject::Make("Blocker", &m_stack->Owner());
        m_blocker->SetActive(false);
        SetField(*m_stack, "blockBackgroundObject", m_blocker);
        // The screens find their stack through this static, so each test points it at its own new
        // stack.
        TestScreen::stack = m_stack;
    }

    /// As a template would.
    template <class Value>
    static void SetField(engine::Object& object, const char* name, const Value& value) {
        const engine::Member* field = object.GetClass().FindField(name);
        // The cast below is valid only for the exact type, which is why callers must match it, as
        // with std::int32_t{10} for an index. A failed assertion leaves this helper but not the
        // test that called it.
        ASSERT_TRUE(field && field->type == engine::TypeOf<Value>()) << name;
        *static_cast<Value*>(field->In(&object)) = value;
    }

    // A Screen hides what lies below it, a Popup is transparent and asks for the blocker, and a
    // Moving one is a screen that takes two frames to come and to go.
    enum class Kind { Screen, Popup, Moving };
    // Makes the view without opening it, so that a test can set fields or hooks first or hand it
    // to the stack in another way.
    static Ref<TestScreen> Make(const char* name, Kind kind = Kind::Screen) {
        const Ref<GameObject> object = GameObject::Make(name);
        if (kind == Kind::Moving) object->AddComponent<TwoFramePlayer>();
        const Ref<TestScreen> view = object->AddComponent<TestScreen>();
        view->SetTransparent(kind == Kind::Popup);
        SetField(*view, "blockBackground", kind == Kind::Popup);
        return view;
    }
    Ref<TestScreen> Open(const char* name, Kind kind = Kind::Screen) {
        const Ref<TestScreen> view = Make(name, kind);
        view->Open();
        return view;
    }

    /// What the player sees, the lowest first.
    std::string Visible() const {
        std::string names;
        for (const Ref<GameObject>& child : m_stack->Owner().Children())
            if (child->IsActive()) names += (names.empty() ? "" : " ") + child->Name();
        return names;
    }

    // Declared first because the stack and the blocker are made while the fixture is constructed,
    // and that needs a living engine.
    engine::Engine m_engine;
    Ref<ViewControllerStack> m_stack;
    Ref<GameObject> m_blocker;
};

TEST_F(ViewStackTest, APopupThatIsSweptAwayTakesItsBlockerAlong) {
    Open("Question", Kind::Popup);
    m_stack->RemoveAllViews();
    EXPECT_FALSE(m_blocker->IsActive());
}

TEST_F(ViewStackTest, SharesTheDarknessBelowPopupsWithOtherStacks) {
    const auto shade = [](const Ref<GameObject>& blocker) {
        const Ref<engine::Image> image = GameObject::Make("Shade", blocker->Parent())->AddComponent<engine::Image>();
        SetField(*image->Owner().AddComponent<BlockerShade>(), "blocker", blocker);
        return image;
    };
    // A second parent with a blocker of its own is enough to stand for another stack, since the
    // shades look at blockers.
    const Ref<GameObject> other = GameObject::Make("Blocker", GameObject::Make("Other"));
    other->SetActive(false);
    const Ref<engine::Image> shades[] = {shade(m_blocker), shade(other)};
    // Adds up both shades: 1 means that the screen is darkened once, 2 would mean that two shades
    // lie over each other.
    const auto darknessAfter = [&](double seconds) {
        m_engine.RunFrame(seconds);
        return shades[0]->Tint().a + shades[1]->Tint().a;
    };
    EXPECT_EQ(darknessAfter(0.1), 0.0f);
    m_blocker->SetActive(true);
    EXPECT_EQ(darknessAfter(0.1), 1.0f);
    // The first blocker is up at the start and goes down only after the other has come up for
    // good. One of them is up at every step, so the darkness must neither flicker nor double, even
    // 0.02 seconds after a change.
    for (const auto& [blocker, isUp] : {std::pair(other, true), {other, false}, {other, true}, {m_blocker, false}}) {
        blocker->SetActive(isUp);
        EXPECT_EQ(darknessAfter(0.02), 1.0f);
    }
    other->SetActive(false);
    EXPECT_GT(darknessAfter(0.1), 0.8f) << "the next popup may come with a server's answer";
    // Together with the frames before and after, this makes 0.5 seconds since the last blocker
    // went down, time enough for the darkness to fade fully.
    m_engine.RunFrames(3, 0.1);
    EXPECT_EQ(darknessAfter(0.1), 0.0f);

    SetField(*shades[0]->GetComponent<BlockerShade>(), "place", 1);
    // The blockers come up one after the other and stay up. The sum stays 1 while the first shade
    // keeps all of it, so the second one must remain clear.
    for (const Ref<GameObject>& blocker : {m_blocker, other}) {
        blocker->SetActive(true);
        EXPECT_EQ(darknessAfter(0.1), 1.0f);
        EXPECT_EQ(shades[0]->Tint().a, 1.0f) << "a popup that comes below another one is in the dark";
    }
}

TEST_F(ViewStackTest, ShowsWhatNothingCovers) {
    const Ref<TestScreen> lobby = Open("Lobby");
    const Ref<TestScreen> shop = Open("Shop");
    EXPECT_EQ(Visible(), "Shop");
    const Ref<TestScreen> question = Open("Question", Kind::Popup);
    const Ref<TestScreen> answer = Open("Answer", Kind::Popup);
    // There is one blocker for all popups and it lies right below the topmost, so Question is
    // behind it too. When Answer closes, it moves down below Question.
    EXPECT_EQ(Visible(), "Shop Question Blocker Answer");
    // Counts one for each popup that came over the shop.
    EXPECT_EQ(shop->overlayed, 2);
    EXPECT_EQ(m_stack->GetDeepLink(), "/Lobby/Shop/Question/Answer");

    answer->Close();
    EXPECT_EQ(Visible(), "Shop Blocker Question");
    EXPECT_EQ(m_stack->CurrentView(), question);
    question->Close();
    EXPECT_EQ(Visible(), "Shop");
    shop->Close();
    EXPECT_EQ(Visible(), "Lobby");
    // A closed view is hidden at once, but its object is looked for only after a frame has run.
    m_engine.RunFrame();
    EXPECT_FALSE(shop);
    EXPECT_TRUE(lobby->IsShown());
}

TEST_F(ViewStackTest, BringsBackWhatLiesBelowSeveralThatLeaveTogether) {
    const Ref<TestScreen> lobby = Open("Lobby");
    // Both views are still moving out when the second Close arrives. Whichever leaves first, the
    // stack must not bring back the one that is leaving too, but the lobby below both.
    for (const bool topmostFirst : {true, false}) {
        const Ref<TestScreen> first = Open("First", Kind::Moving);
        const Ref<TestScreen> second = Open("Second", Kind::Moving);
        m_engine.RunFrames(4);
        (topmostFirst ? second : first)->Close();
        (topmostFirst ? first : second)->Close();
        m_engine.RunFrames(4);
        EXPECT_EQ(Visible(), "Lobby");
        EXPECT_EQ(m_stack->CurrentView(), lobby);
    }
}

TEST_F(ViewStackTest, AViewThatIsClosingGoesWhateverHappensMeanwhile) {
    struct Case {
        const char* what;
        // Runs right after Close, while the leaving view is still in its two frames of moving out.
        std::function<void(const Ref<TestScreen>&)> meanwhile;
        const char* path;
        const char* visible;
    };
    const Case cases[] = {
        {"a screen opens", [&](auto&) { Open("Shop"); }, "/Lobby/Shop", "Shop"},
        {"a popup opens", [&](auto&) { Open("Question", Kind::Popup); }, "/Lobby/Question", "Lobby Blocker Question"},
        {"a popup comes and goes", [&](auto&) { Open("Question", Kind::Popup)->Close(); }, "/Lobby", "Lobby"},
        {"it is closed again", [](auto& leaving) { leaving->Close(); }, "/Lobby", "Lobby"},
        {"it is closed at once", [](auto& leaving) { leaving->Close(Tween::No); }, "/Lobby", "Lobby"},
        {"it is hidden", [](auto& leaving) { leaving->Hide(); }, "/Lobby", "Lobby"},
    };
    for (const Case& each : cases) {
        // Every case starts from an empty stack, so that nothing left by the one before gets into
        // the path.
        m_stack->ClearViewStack();
        Open("Lobby");
        const Ref<TestScreen> leaving = Open("Leaving", Kind::Moving);
        m_engine.RunFrames(4);
        leaving->Close();
        each.meanwhile(leaving);
        // Four frames are more than the two of the motion, so the view must be gone by now
        // whatever came in between.
        m_engine.RunFrames(4);
        EXPECT_FALSE(leaving) << each.what;
        EXPECT_EQ(m_stack->GetDeepLink(), each.path) << each.what;
        EXPECT_EQ(Visible(), each.visible) << each.what;
    }
}

TEST_F(ViewStackTest, KeepsAViewThatIsOvertakenOnItsWayInItsPlace) {
    for (const auto& [overtaking, visible, afterwards] :
         {std::tuple(Kind::Popup, "Map Blocker Other", "Map"), {Kind::Screen, "Other", "Map"}}) {
        m_stack->ClearViewStack();
        Open("Lobby");
        const Ref<TestScreen> map = Open("Map", Kind::Moving);
        // Opened while Map is still moving in. When that motion ends, Map must neither come to the
        // top nor count as the current view, and closing Other must bring it back.
        const Ref<TestScreen> other = Open("Other", overtaking);
        m_engine.RunFrames(4);
        EXPECT_EQ(Visible(), visible);
        EXPECT_EQ(m_stack->GetLastView(), other);
        EXPECT_EQ(m_stack->CurrentView(), other);
        other->Close();
        EXPECT_EQ(Visible(), afterwards);
        map->Close();
        m_engine.RunFrames(4);
        EXPECT_EQ(Visible(), "Lobby");
    }
}

TEST_F(ViewStackTest, KeepsAPopupThatAScreenOpensAsItAppears) {
    for (const Kind kind : {Kind::Screen, Kind::Moving}) {
        m_stack->ClearViewStack();
        const Ref<TestScreen> map = Make("Map", kind);
        // The popup is pushed while the opening of Map is still going on, so Map must not end up
        // above it.
        map->onWillAppear = {map, [this] { Open("Question", Kind::Popup); }};
        map->Open();
        EXPECT_EQ(Visible(), "Map Blocker Question");
        m_engine.RunFrames(4);
        // Checked again because the end of Map's motion could otherwise disturb the order.
        EXPECT_EQ(Visible(), "Map Blocker Question");
    }
}

TEST_F(ViewStackTest, GivesBackBehindAPopupWhatAScreenHasCovered) {
    Open("Lobby");
    const Ref<TestScreen> map = Open("Map");
    Open("Question", Kind::Popup);
    // Map had hidden the lobby. With Map gone from the middle, the lobby must show behind the
    // popup, which stays on top with its blocker.
    map->Close();
    EXPECT_EQ(Visible(), "Lobby Blocker Question");
}

TEST_F(ViewStackTest, ShowsBehindAPopupWhatLiesBelowAScreenThatClosesItself) {
    Open("Lobby");
    const Ref<TestScreen> map = Open("Map");
    Open("Question", Kind::Popup);
    const Ref<TestScreen> shop = Open("Shop");
    // Set after Map has opened, so it fires when Shop closes and Map is about to come back. Map
    // then leaves during its own return, and the stack has to go on down to the lobby.
    map->onWillAppear = {map, [map] { map->Close(Tween::No); }};
    shop->Close();
    EXPECT_EQ(Visible(), "Lobby Blocker Question");
}

TEST_F(ViewStackTest, MayShowSeveralViewsOfWhichNoneHidesAnother) {
    SetField(*m_stack, "useMultipleViews", true);
    Open("Gauge");
    Open("OtherGauge");
    // A popup that comes and goes makes the stack work out anew what is visible, and both gauges
    // must survive that.
    Open("Hint", Kind::Popup)->Close();
    EXPECT_EQ(Visible(), "Gauge OtherGauge");
}

TEST_F(ViewStackTest, GivesTheBackKeyToTheTopmostViewOnceItIsThere) {
    Open("Lobby");
    const Ref<TestScreen> shop = Open("Shop", Kind::Moving);
    // The shop is still moving in, so the key is not accepted yet.
    EXPECT_FALSE(m_stack->OnKeyPressed());
    shop->Hide(Tween::No); // by somebody who knows nothing of stacks: the keys must come back
    EXPECT_TRUE(m_stack->OnKeyPressed());

    m_stack->SetNeedsToHaveFirstView(true);
    // With a first view required, the lobby does not count as one that may go. Lobby and Shop
    // leave one to pop; after the shop is popped there is none.
    EXPECT_TRUE(m_stack->HasViewsPossibieToPopFromStack());
    m_stack->PopView(shop, Tween::No);
    EXPECT_FALSE(m_stack->HasViewsPossibieToPopFromStack());
}

TEST_F(ViewStackTest, KeepsTheBlockerBelowItsPopupWhenItSortsItsViews) {
    SetField(*m_stack, "useSiblingSort", true);
    const Ref<TestScreen> question = Make("Question", Kind::Popup);
    // Question opens first but has index 10, so sorting puts it above Lobby, which keeps its
    // default index.
    SetField(*question, "siblingIndex", std::int32_t{10});
    question->Open();
    Open("Lobby", Kind::Popup);
    m_engine.RunFrame();
    EXPECT_EQ(m_stack->GetDeepLink(), "/Lobby/Question");
    EXPECT_EQ(Visible(), "Blocker Lobby Question");
}

TEST_F(ViewStackTest, KeepsAViewThatClosesAsItAppearsInWorkingOrder) {
    const Ref<GameObject> object = GameObject::Make("Empty");
    object->AddComponent<TwoFramePlayer>();
    object->AddComponent<SetInvisibleLobby>();
    const auto button = GameObject::Make("Ok", object)->AddComponent<engine::Button>();
    const Ref<TestScreen> view = object->AddComponent<TestScreen>();
    view->onWillAppear = {view, [view] { view->Close(); }};
    view->Open();
    m_engine.RunFrames(4);
    // A Close from within the view's own appearing does not take hold. The view stays, its button
    // can be used, and it is counted once among those that hide the lobby.
    EXPECT_TRUE(view->IsShown());
    EXPECT_TRUE(button->IsActiveAndEnabled());
    EXPECT_EQ(m_stack->invisibleCount(), 1u);
}

TEST_F(ViewStackTest, OpensAPathOfViewsInPlaceOfWhatWasThere) {
    const Ref<TestScreen> old = Open("Old");
    Open("Older", Kind::Popup);
    const Ref<TestScreen> lobby = Make("Lobby");
    const Ref<TestScreen> shop = Make("Shop");
    // PushPlace::First clears away all that was open, so the path starts anew with Lobby. Shop is
    // pushed last and covers it.
    m_stack->PushViews({lobby, shop}, {}, {}, Tween::No, PushPlace::First);
    m_engine.RunFrame();
    EXPECT_FALSE(old);
    EXPECT_EQ(Visible(), "Shop");
    EXPECT_EQ(m_stack->GetDeepLink(), "/Lobby/Shop");
    // The data gives the name of the class, whereas the path is made of object names.
    EXPECT_EQ(m_stack->GetViewControllerData().at(1)->viewName(), "TestScreen");
    shop->Close();
    EXPECT_EQ(Visible(), "Lobby");
}

TEST_F(ViewStackTest, PutsAViewInThePlaceOfTheTopmost) {
    EXPECT_FALSE(m_stack->SetViewInViewStackCurrent(Make("Map"))) << "there is none";
    const Ref<TestScreen> lobby = Open("Lobby");
    for (const Kind kind : {Kind::Screen, Kind::Popup, Kind::Moving}) {
        const Ref<TestScreen> old = Open("Old", kind);
        EXPECT_TRUE(m_stack->SetViewInViewStackCurrent(Make("Map")));
        m_engine.RunFrames(4);
        EXPECT_FALSE(old);
        EXPECT_EQ(m_stack->GetDeepLink(), "/Lobby/Map");
        EXPECT_EQ(Visible(), "Map") << int(kind);
        // Lobby is already in the stack, so this goes back to it and drops Map. The next round
        // relies on that when it expects "/Lobby/Map" again.
        EXPECT_TRUE(m_stack->SetViewInViewStackCurrent(lobby));
        EXPECT_EQ(Visible(), "Lobby");
    }
}

TEST_F(ViewStackTest, HidesTheLobbyFromWhenAViewCoversIt) {
    enum class Covers { AtOnce, WhenShown, WithItsPicture };
    const auto openWith = [](Covers covers) {
        const Ref<TestScreen> view = Make("Screen", Kind::Moving);
        const auto cover = view->Owner().AddComponent<SetInvisibleLobby>();
        cover->invisibleCompleteShown = covers == Covers::WhenShown;
        if (covers == Covers::WithItsPicture) {
            cover->invisibleOffsetImage = GameObject::Make("Curtain", &view->Owner())->AddComponent<engine::Image>();
            cover->invisibleOffsetImage->SetAlpha(0.5f);
        }
        view->Open();
        return view;
    };
    // Each row gives the count right after opening and after the motion. By default the view
    // counts at once; with invisibleCompleteShown it counts when it has arrived; with a half
    // transparent picture it does not count even then.
    for (const auto& [covers, atOnce, whenShown] :
         {std::tuple(Covers::AtOnce, 1u, 1u), {Covers::WhenShown, 0u, 1u}, {Covers::WithItsPicture, 0u, 0u}}) {
        const Ref<TestScreen> view = openWith(covers);
        EXPECT_EQ(m_stack->invisibleCount(), atOnce) << int(covers);
        m_engine.RunFrames(4);
        EXPECT_EQ(m_stack->invisibleCount(), whenShown) << int(covers);
        // Only the third case has a picture. Once that is opaque the view counts after a frame, so
        // all three cases meet at 1 here.
        if (const auto picture = view->GetComponent<SetInvisibleLobby>()->invisibleOffsetImage) picture->SetAlpha(1.0f);
        m_engine.RunFrame();
        EXPECT_EQ(m_stack->invisibleCount(), 1u) << int(covers);
        view->Close();
        m_engine.RunFrames(4);
        EXPECT_EQ(m_stack->invisibleCount(), 0u) << int(covers);
    }
}

TEST_F(ViewStackTest, MayCoverAPathThatOpensWithAStillPicture) {
    const engine::Display display(m_engine, {.width = 40, .height = 60});
    const auto stack = GameObject::Make("Covered")->AddComponent<ViewControllerStackWithRawImage>();
    const auto picture = GameObject::Make("Picture")->AddComponent<engine::RawImage>();
    picture->Owner().SetActive(false);
    const Ref<GameObject> views = GameObject::Make("Views");
    SetField(*stack, "root", views);
    SetField(*stack, "rawImage", picture);
    // Replaces the fixture's stack, so that the views made below belong to the one under test.
    TestScreen::stack = stack;

    stack->PushViews({Make("Lobby"), Make("Shop", Kind::Moving)}, {}, {}, Tween::Yes, PushPlace::First);
    EXPECT_TRUE(picture->Owner().IsActive());
    // The picture has the width of the display, 40, and stands in front while the path opens.
    EXPECT_EQ(picture->GetTexture()->Width(), 40);
    // Long enough for the two frames of Shop's motion, after which the picture must be switched
    // off again.
    m_engine.RunFrames(5);
    EXPECT_FALSE(picture->Owner().IsActive());
    EXPECT_EQ(views->ChildCount(), 2U);
}

TEST_F(ViewStackTest, KnowsAClassAsLongAsOneOfItIsOpen) {
    const Ref<TestScreen> first = Open("First");
    Open("Second")->Close();
    m_engine.RunFrame();
    // Second was of the same class and has closed, but First is still open, so the class must
    // still be found.
    EXPECT_TRUE(m_stack->IsPlaying(TestScreen::Class(), ViewSearch::AlsoBehind));
    // The stack is not told of this through Close or PopView, and still must not count the
    // destroyed view.
    engine::DestroyNow(&first->Owner()); // past the stack
    EXPECT_FALSE(m_stack->HasViewsInStack());
    EXPECT_FALSE(m_stack->IsPlaying(TestScreen::Class()));
}

} // namespace game
