/*
 * Checks the order in which the steps of showing and hiding a view run, from the call until its
 * callbacks come. The fixture builds a panel whose view writes its steps to one shared list, and a
 * test takes that list after a call or some frames and compares it with what it expects. Without a
 * player beside the view the whole sequence is through when Show or Hide returns; with one, an
 * animated call leaves the rest to the engine's frames. Taking the list empties it, so a
 * comparison sees just what came since the last one.
 */
#include "engine/objects/Engine.h"
#include "tests/ExpectedErrors.h"
#include "tests/ui/framework/views/RecordingViews.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/components/lifecycle/ViewHooks.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;
using Steps = std::vector<std::string>;

class ViewSteps : public testing::Test {
protected:
    // The list is shared between tests, so what an earlier one left has to go before a view is
    // made.
    ViewSteps() { RecordedSteps().clear(); }

    // The player is added before the view, so it is already there when the view joins the object.
    // Without it Tween::Yes has nothing to wait for.
    Ref<RecordingView> Make(bool moves = false) {
        const Ref<GameObject> object = GameObject::Make("Panel");
        if (moves) object->AddComponent<TwoFramePlayer>();
        return object->AddComponent<RecordingView>();
    }
    // The name is copied into the action, which may run many frames after the call that made it.
    static Action Records(std::string name) {
        return [name] { RecordedSteps().push_back(name); };
    }

    engine::Engine m_engine;
};

TEST_F(ViewSteps, ComeInOrderAndAtOnceWithoutAnimation) {
    const Ref<RecordingView> view = Make();
    view->Show(Tween::Yes, Records("main"), Records("end"));
    EXPECT_EQ(TakeSteps(), (Steps{"will appear, first", "main", "sub-views appear", "did appear, first", "end"}));
    EXPECT_TRUE(view->IsShown());

    // The flag in last reaches both disappear steps, and the sub-views' callback comes between
    // them, ahead of the final one.
    view->Hide(Tween::Yes, {.last = true, .subViewCallback = Records("sub-views"), .callback = Records("end")});
    EXPECT_EQ(TakeSteps(),
              (Steps{"will disappear, last", "sub-views gone", "sub-views", "did disappear, last", "end"}));
    EXPECT_TRUE(view->IsHidden());
    EXPECT_FALSE(view->Owner().IsActiveSelf());

    // A refused call returns false and leaves no step behind: the list taken below starts with the
    // ShowWhenHide that follows.
    EXPECT_FALSE(view->HideWhenShow());
    EXPECT_TRUE(view->ShowWhenHide());
    EXPECT_EQ(TakeSteps(), (Steps{"will appear", "sub-views appear", "did appear"}));
    EXPECT_FALSE(view->ShowWhenHide());
    EXPECT_TRUE(view->HideWhenShow(Tween::No, Records("end")));
    EXPECT_EQ(TakeSteps(), (Steps{"will disappear", "sub-views gone", "did disappear", "end"}));
}

// Writes a step of its own, so that its place among the view's steps can be seen.
class RecordingHook : public AbstractOnViewWillAppear {
    ENGINE_CLASS(RecordingHook, AbstractOnViewWillAppear)

public:
    void Call(bool first) override { RecordedSteps().push_back("hook"); }
};
CLASS_TABLE(RecordingHook)

TEST_F(ViewSteps, LetAViewWorkBeforeItsHooksHearOfIt) {
    const Ref<RecordingView> view = Make();
    view->Owner().AddComponent<RecordingHook>();
    view->Show();
    EXPECT_EQ(TakeSteps(), (Steps{"will appear, first", "hook", "sub-views appear", "did appear, first"}));
}

TEST(ViewClasses, OfferTriggersOnlyWhatIsMarked) {
    engine::Classes::RegisterListed();
    EXPECT_EQ(engine::Classes::Find("ViewController"), &ViewController::Class());
    const engine::Member* imageName = FindTriggerProperty(*engine::Classes::Find("BackgroundImageUI"), "imageName");
    ASSERT_TRUE(imageName);
    EXPECT_EQ(imageName->type, engine::TypeOf<std::string>());
    const engine::ClassTable& image = *engine::Classes::Find("ImageWithSpriteAtlas");
    // The property is in the class table, so its absence from the trigger lookup comes from the
    // missing mark and not from a wrong name.
    EXPECT_TRUE(image.FindProperty("spriteName"));
    EXPECT_FALSE(FindTriggerProperty(image, "spriteName"));
}

TEST_F(ViewSteps, WaitForTheAnimation) {
    const Ref<RecordingView> view = Make(true);
    view->Show(Tween::Yes, Records("main"), Records("end"));
    // Show has returned with the clip still running, so neither callback has come. They follow
    // "played in" once the frames have run.
    EXPECT_EQ(TakeSteps(), (Steps{"at hidden pose", "will appear, first", "playing in"}));
    EXPECT_TRUE(view->IsShowing());
    m_engine.RunFrames(3);
    EXPECT_EQ(TakeSteps(), (Steps{"played in", "main", "sub-views appear", "did appear, first", "end"}));

    view->Hide();
    EXPECT_EQ(TakeSteps(), (Steps{"will disappear", "sub-views gone", "playing out"}));
    m_engine.RunFrames(3);
    EXPECT_EQ(TakeSteps(), (Steps{"played out", "did disappear"}));
    EXPECT_FALSE(view->Owner().IsActiveSelf());

    // With a player but no animation the view is put straight into its shown pose, and the
    // sequence needs no frame.
    view->Show(Tween::No);
    EXPECT_EQ(TakeSteps(), (Steps{"at hidden pose", "will appear", "at shown pose", "sub-views appear", "did appear"}));
}

/// A clip stops where it is when its object is switched off.
TEST_F(ViewSteps, LeaveTheViewAtItsShownPoseAlsoWhenItIsSwitchedOffMeanwhile) {
    const Ref<GameObject> parent = GameObject::Make("Screen");
    const Ref<RecordingView> view = Make(true);
    view->SetParent(parent);
    view->Show();
    parent->SetActive(false);
    TakeSteps();
    m_engine.RunFrames(3);
    // An undisturbed clip goes from "played in" straight on to the sub-views. Here the view sets
    // the shown pose itself in between, since the clip didn't get there.
    EXPECT_EQ(TakeSteps(), (Steps{"played in", "at shown pose", "sub-views appear", "did appear, first"}));
}

/// What came last counts, and nothing of what it interrupts is heard of again.
TEST_F(ViewSteps, EndWithWhatInterruptsThem) {
    const Ref<RecordingView> view = Make(true);
    view->Show(Tween::Yes, Records("main"), Records("end"));
    view->Hide(Tween::No);
    // Five frames are more than the clip needs, so a leftover of the interrupted Show would have
    // turned up by now.
    m_engine.RunFrames(5);
    EXPECT_TRUE(view->IsHidden());
    const Steps steps = TakeSteps();
    EXPECT_EQ(std::ranges::count(steps, "main") + std::ranges::count(steps, "end"), 0);

    view->Show(Tween::No);
    view->Hide(Tween::Yes, {.callback = Records("hidden")});
    view->Show(Tween::No);
    m_engine.RunFrames(5);
    EXPECT_TRUE(view->IsShown());
    EXPECT_TRUE(view->Owner().IsActive());
    EXPECT_EQ(std::ranges::count(TakeSteps(), "hidden"), 0);

    view->Show();
    TakeSteps();
    engine::DestroyNow(&view->Owner());
    m_engine.RunFrames(5);
    // The wait for the clip still ends after the view is destroyed, but no appear step follows it.
    EXPECT_EQ(TakeSteps(), (Steps{"destroyed", "played in"}));
}

TEST_F(ViewSteps, MayCloseTheViewThemselves) {
    struct Case {
        bool moves;
        Tween tween;
        ShowState end;
    };
    // The view hides itself in the middle of its own Show. A hide without animation wins, with or
    // without a player, while an animated one on a moving view gives way and the view ends up
    // shown.
    for (const Case& each : {Case{false, Tween::No, ShowState::Hidden}, Case{true, Tween::No, ShowState::Hidden},
                             Case{true, Tween::Yes, ShowState::Shown}}) {
        const Ref<RecordingView> view = Make(each.moves);
        view->onWillAppear = {view, [view, each] { view->Hide(each.tween); }};
        view->Show();
        m_engine.RunFrames(5);
        EXPECT_EQ(view->showState(), each.end);
        EXPECT_EQ(view->Owner().IsActive(), each.end == ShowState::Shown);
    }
}

TEST_F(ViewSteps, WithAnErrorDontKeepTheViewFromAppearing) {
    const ExpectedErrors expected("no such text");
    const Ref<RecordingView> view = Make();
    view->onWillAppear = [] { throw engine::Error("no such text"); };
    view->Show();
    EXPECT_TRUE(view->IsShown());
}

TEST_F(ViewSteps, DontRunBelowAnInactiveObject) {
    const Ref<RecordingView> view = Make();
    view->Owner().SetActive(false);
    const Ref<GameObject> parent = GameObject::Make("Closed");
    parent->SetActive(false);
    view->SetParent(parent);
    view->Show();
    EXPECT_EQ(TakeSteps(), Steps());
    EXPECT_EQ(view->showState(), ShowState::Ready);
    // Show has switched the object itself on, but the closed parent keeps it inactive, so no step
    // runs and the state stays Ready.
    EXPECT_TRUE(view->Owner().IsActiveSelf());
}

TEST_F(ViewSteps, WaitForComponentsBesideTheView) {
    const Ref<RecordingView> view = Make();
    view->Owner().AddComponent<TwoFrameWait>();
    view->Show();
    EXPECT_EQ(TakeSteps(), (Steps{"will appear, first"}));
    m_engine.RunFrames(3);
    EXPECT_TRUE(view->IsShown());
}

/// Who closes it before it has come doesn't see it flash up.
TEST_F(ViewSteps, DontFadeOutWhatHasntBeenSeen) {
    const Ref<RecordingView> view = Make(true);
    view->Owner().AddComponent<TwoFrameWaitToMove>();
    view->Show();
    view->Hide();
    // The clip was still held back when Hide came, so there is no "playing out" and the hiding is
    // through without a frame. After a full appearance, below, the same call does play out.
    EXPECT_EQ(TakeSteps(),
              (Steps{"at hidden pose", "will appear, first", "will disappear", "sub-views gone", "did disappear"}));
    EXPECT_TRUE(view->IsHidden());

    view->Show();
    m_engine.RunFrames(6);
    EXPECT_TRUE(view->IsShown());
    TakeSteps();
    view->Hide();
    EXPECT_EQ(TakeSteps().back(), "playing out");
}

} // namespace game
