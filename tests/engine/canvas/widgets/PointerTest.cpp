#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/Taps.h"
#include "engine/input/InputState.h"
#include "tests/engine/canvas/widgets/WidgetStage.h"

namespace engine {
namespace {

std::string g_calls;

void Note(const Component& component, const char* call) {
    g_calls += component.Owner().Name() + "." + call + " ";
}

class Pressed : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
    ENGINE_CLASS(Pressed, Component)

public:
    void OnPointerDown(const PointerEvent&) override { Note(*this, "down"); }
    void OnPointerUp(const PointerEvent&) override { Note(*this, "up"); }
    void OnPointerClick(const PointerEvent&) override { Note(*this, "click"); }
};
CLASS_TABLE(Pressed)

class Released : public Component, public IPointerUp {
    ENGINE_CLASS(Released, Component)

public:
    void OnPointerUp(const PointerEvent&) override { Note(*this, "up2"); }
};
CLASS_TABLE(Released)

class Hovered : public Component, public IPointerEnter, public IPointerExit {
    ENGINE_CLASS(Hovered, Component)

public:
    void OnPointerEnter(const PointerEvent&) override { Note(*this, "enter"); }
    void OnPointerExit(const PointerEvent&) override { Note(*this, "exit"); }
};
CLASS_TABLE(Hovered)

class Dragged : public Component, public IPotentialDrag, public IBeginDrag, public IDrag, public IEndDrag {
    ENGINE_CLASS(Dragged, Component)

public:
    void OnPotentialDrag(const PointerEvent&) override { Note(*this, "potential"); }
    void OnBeginDrag(const PointerEvent& event) override {
        Note(*this, "begin");
        start = event.pressPosition;
    }
    void OnDrag(const PointerEvent& event) override { moved += event.delta; }
    void OnEndDrag(const PointerEvent&) override { Note(*this, "end"); }

    Vector2 start;
    Vector2 moved;
};
CLASS_TABLE(Dragged)

class PointerTest : public WidgetStage {
protected:
    PointerTest() {
        g_calls.clear();
        list = Add("List", Ground(), {0.0f, 0.0f, 64.0f, 40.0f});
        cell = Add("Cell", list, {10.0f, 10.0f, 20.0f, 20.0f});
        icon = Add("Icon", cell, {0.0f, 0.0f, 10.0f, 10.0f});
    }

    static Ref<GameObject> Add(const char* name, const Ref<GameObject>& parent, const Rect& place) {
        const Ref<GameObject> object = &AddImage(parent, place, White)->Owner();
        object->SetName(name);
        return object;
    }

    /// After a rest of the hand.
    std::string CallsOf(const std::string& script) {
        Play("wait 0.5s\n" + script);
        return std::exchange(g_calls, {});
    }

    Ref<GameObject> list, cell, icon;
};

TEST_F(PointerTest, CallsReachTheNearestObjectThatTakesThem) {
    cell->AddComponent<Pressed>();
    cell->AddComponent<Released>();
    list->AddComponent<Pressed>();
    EXPECT_EQ(CallsOf("touch 15 15"), "Cell.down Cell.up Cell.up2 Cell.click ");
    EXPECT_EQ(CallsOf("touch 50 15"), "List.down List.up List.click ");
    EXPECT_EQ(CallsOf("drag 15 15 to 50 15 in 3"), "Cell.down Cell.up Cell.up2 ") << "released elsewhere";
    EXPECT_EQ(CallsOf("touch 50 50"), "");
    cell->GetComponent<Pressed>()->SetEnabled(false);
    EXPECT_EQ(CallsOf("touch 15 15"), "List.down List.up List.click ");
}

TEST_F(PointerTest, ADragTakesThePressAway) {
    cell->AddComponent<Pressed>();
    const Ref<Dragged> dragged = list->AddComponent<Dragged>();
    EXPECT_EQ(CallsOf("drag 15 15 to 18 15 in 3"), "Cell.down List.potential Cell.up Cell.click ") << "hardly moved";
    EXPECT_EQ(CallsOf("drag 15 15 to 25 15 in 5"), "Cell.down List.potential Cell.up List.begin List.end ");
    EXPECT_EQ(dragged->start, Vector2(15.0f, 15.0f));
    EXPECT_GT(dragged->moved.x, 5.0f);
    cell->AddComponent<Dragged>();
    EXPECT_EQ(CallsOf("drag 15 15 to 25 15 in 5"), "Cell.down Cell.potential Cell.begin Cell.up Cell.end ");
}

TEST_F(PointerTest, EnteringTellsAllAbove) {
    cell->AddComponent<Hovered>();
    list->AddComponent<Hovered>();
    EXPECT_EQ(CallsOf("drag 12 12 to 50 12 in 4"), "Cell.enter List.enter Cell.exit List.exit ");
}

TEST_F(PointerTest, WhatIsClosedLeavesTouchesToTheScene) {
    cell->AddComponent<Pressed>();
    std::vector<bool> isOnCanvas;
    engine.Join(FramePoint::Layout, [&] {
        for (const Touch& touch : Input::Touches())
            isOnCanvas.push_back(Pointer::IsOnCanvas(touch.fingerId));
    });
    CallsOf("touch 15 15");
    EXPECT_EQ(isOnCanvas, std::vector(isOnCanvas.size(), true)) << "in the frame of the release too";
    isOnCanvas.clear();

    const Ref<CanvasGroup> group = canvas->Owner().AddComponent<CanvasGroup>();
    group->SetBlocksTouches(false);
    EXPECT_EQ(CallsOf("touch 15 15"), "");
    EXPECT_EQ(isOnCanvas, std::vector(isOnCanvas.size(), false));
    group->SetBlocksTouches(true);

    InputScript script("touch 15 15 for 10");
    script.Play();
    engine.RunFrames(2);
    Pointer::SetCanvasTouches(Pointer::CanvasTouches::Off);
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell.down Cell.up ");
    engine.RunFrames(15);
    EXPECT_EQ(CallsOf("touch 15 15"), "");
    Pointer::SetCanvasTouches(Pointer::CanvasTouches::On);
    EXPECT_EQ(CallsOf("touch 15 15"), "Cell.down Cell.up Cell.click ");

    const Ref<Button> button = cell->AddComponent<Button>();
    button->Clicked().Add(BoundEvent<>::Listener([] { Pointer::SetCanvasTouches(Pointer::CanvasTouches::Off); }));
    EXPECT_EQ(CallsOf("touch 15 15"), "Cell.down Cell.up Cell.click ") << "nothing comes twice";
}

TEST_F(PointerTest, WhatComesUpUnderATappingFingerTakesNoClick) {
    const Ref<GameObject> popup = Add("Popup", Ground(), {0.0f, 0.0f, 64.0f, 64.0f});
    const auto openPopup = [&] { popup->SetActive(true); };
    for (const Ref<GameObject>& object : {cell, popup})
        object->AddComponent<Button>()->Clicked().Add(
            BoundEvent<>::Listener([name = object->Name()] { g_calls += name + " "; }));
    cell->GetComponent<Button>()->Clicked().Add(BoundEvent<>::Listener(openPopup));

    const std::pair<const char*, const char*> cases[] = {
        {"touch 15 15\nat 0.9s touch 15 15\nat 1.25s touch 15 15", "Cell "},
        {"touch 15 15\nat 0.7s touch 15 15\nat 0.9s touch 16 15\nat 1.1s touch 15 15", "Cell "},
        {"touch 15 15\nat 1.1s touch 15 15\nat 1.3s touch 15 15", "Cell Popup Popup "},
        {"touch 15 15\ntouch 55 15", "Cell Popup "},
        {"touch 15 15\nat 0.85s touch 15 15\nat 1.2s touch 15 15\nat 1.55s touch 15 15\nat 1.9s touch 15 15",
         "Cell Popup "}, // who still taps on has seen it
    };
    for (const auto& [script, clicked] : cases) {
        popup->SetActive(false);
        EXPECT_EQ(CallsOf(script), clicked) << script;
    }

    popup->SetActive(false);
    EXPECT_EQ(CallsOf("touch 15 15"), "Cell ");
    engine.RunFrame(2.0); // making the popup took long
    InputScript refused("touch 15 15 for 5");
    refused.Play();
    engine.RunFrames(3);
    EXPECT_EQ(popup->GetComponent<Button>()->State(), ControlState::Normal) << "nor does it go down";
    engine.RunFrames(5);
    EXPECT_EQ(std::exchange(g_calls, {}), "");

    popup->SetActive(false);
    popup->GetComponent<Button>()->SetEnabled(false); // a mere veil, which comes and goes
    EXPECT_EQ(CallsOf("touch 15 15\nat 0.8s touch 15 15\nat 1.1s touch 15 15\nat 1.4s touch 15 15\nat 1.7s touch 15 15"
                      "\nat 2s touch 15 15"),
              "Cell ");
    popup->SetActive(false);
    Play("touch 15 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell ") << "what lay behind it is still meant";
    popup->GetComponent<Button>()->SetEnabled(true);

    popup->SetActive(false);
    EXPECT_EQ(CallsOf("touch 15 15"), "Cell ");
    popup->SetActive(false);
    const Ref<CanvasGroup> group = canvas->Owner().AddComponent<CanvasGroup>();
    group->SetBlocksTouches(false); // as while a server is asked
    Play("touch 15 15\nat 0.3s touch 15 15\nat 0.6s touch 15 15\nat 0.9s touch 15 15\nat 1.2s touch 15 15"
         "\nat 1.5s touch 15 15");
    InputScript seen("touch 15 15 for 5");
    seen.Play();
    engine.RunFrames(3);
    EXPECT_FALSE(Taps::IsStray(0)) << "the scene behind it has been seen by now";
    engine.RunFrames(5);
    group->SetBlocksTouches(true);
    Play("touch 15 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell ") << "who taps on through it means the same button";

    for (const bool bringsPopup : {false, true}) {
        popup->SetActive(false);
        group->SetBlocksTouches(false);
        EXPECT_EQ(CallsOf("touch 15 15"), "");
        popup->SetActive(bringsPopup);
        group->SetBlocksTouches(true);
        Play("touch 15 15");
        EXPECT_EQ(std::exchange(g_calls, {}), bringsPopup ? "" : "Cell ") << "who began on it means the same too";
    }

    popup->SetActive(false);
    EXPECT_EQ(CallsOf("touch 50 50"), "");
    popup->SetActive(true);
    Play("touch 50 50");
    EXPECT_EQ(std::exchange(g_calls, {}), "") << "the first tap was for the bare ground";
    EXPECT_EQ(CallsOf("drag 40 50 to 50 50\ntouch 50 50"), "Popup Popup ") << "a drag is no tap";
    popup->SetActive(false);
    EXPECT_EQ(CallsOf("drag 40 50 to 50 50\ntouch 50 50"), "");
    popup->SetActive(true);
    Play("touch 50 50");
    EXPECT_EQ(std::exchange(g_calls, {}), "") << "the first tap behind a drag is a first one too";
}

TEST_F(PointerTest, WhatALongPressHasShownForASecondTakesTheNextTap) {
    const Ref<GameObject> popup = Add("Popup", Ground(), {0.0f, 0.0f, 64.0f, 64.0f});
    for (const Ref<GameObject>& object : {cell, popup})
        object->AddComponent<Button>()->Clicked().Add(BoundEvent<>::Listener([&, name = object->Name()] {
            g_calls += name + " ";
            popup->SetActive(true);
        }));
    const std::pair<double, const char*> cases[] = {{0.5, "Popup "}, {1.7, ""}, {9.0, "Cell "}};
    for (const auto& [comesAt, clicked] : cases) {
        popup->SetActive(false);
        Play("wait 0.5s");
        InputScript script("touch 15 15 for 2s\nat 2.2s touch 15 15");
        script.Play();
        for (double time = 0.0; !script.IsDone(); time += 0.02) {
            if (time >= comesAt) popup->SetActive(true);
            engine.RunFrame(0.02);
        }
        EXPECT_EQ(std::exchange(g_calls, {}), clicked) << comesAt;
    }
}

TEST_F(PointerTest, WhoTapsOnBesideAButtonForASecondHasSeenIt) {
    const Ref<GameObject> result = Add("Result", Ground(), {0.0f, 0.0f, 64.0f, 64.0f});
    const Ref<GameObject> next = Add("Next", result, {20.0f, 0.0f, 20.0f, 64.0f});
    for (const Ref<GameObject>& object : {cell, next})
        object->AddComponent<Button>()->Clicked().Add(
            BoundEvent<>::Listener([name = object->Name()] { g_calls += name + " "; }));
    const auto tapOn = [&](int taps) {
        for (int tap = 0; tap < taps; ++tap)
            Play("wait 0.2s\ntouch 15 15");
    };
    for (const auto& [tapsBeside, clicked] : {std::pair(2, ""), std::pair(6, "Next ")}) {
        result->SetActive(false);
        next->SetActive(false);
        EXPECT_EQ(CallsOf("touch 15 15"), "Cell ");
        result->SetActive(true);
        tapOn(8);
        next->SetActive(true);
        tapOn(tapsBeside);
        Play("touch 22 15");
        EXPECT_EQ(std::exchange(g_calls, {}), clicked) << tapsBeside;
    }
}

TEST_F(PointerTest, QuickTapsReachWhatWasThereAllAlong) {
    const Ref<GameObject> neighbour = Add("Neighbour", list, {30.0f, 10.0f, 20.0f, 20.0f});
    const Ref<GameObject> popup = Add("Popup", Ground(), {0.0f, 0.0f, 64.0f, 64.0f});
    const Ref<GameObject> yes = Add("Yes", popup, {16.0f, 10.0f, 20.0f, 20.0f});
    popup->SetActive(false);
    for (const Ref<GameObject>& object : {cell, neighbour, yes})
        object->AddComponent<Button>()->Clicked().Add(
            BoundEvent<>::Listener([name = object->Name()] { g_calls += name + " "; }));

    const std::pair<const char*, const char*> cases[] = {
        {"touch 5 15\ntouch 12 15\ntouch 12 15", "Cell Cell "}, // the first was beside it, on the list
        {"touch 15 45\ntouch 15 28", "Cell "},                  // on nothing
        {"drag 8 15 to 11 15\ntouch 12 15", "Cell "},           // and the finger rolled
        {"drag 12 15 to 28 15\ntouch 49 15", "Cell Neighbour "},
        {"touch 28 15\ntouch 32 15\ntouch 28 15", "Cell Neighbour Cell "},
    };
    for (const auto& [script, clicked] : cases)
        EXPECT_EQ(CallsOf(script), clicked) << script;

    const auto move = [](const Ref<GameObject>& object, float right, float up) {
        object->SetLocalPosition(object->LocalPosition() + Vector3{right, up, 0.0f});
    };
    EXPECT_EQ(CallsOf("touch 8 15"), "");
    move(cell, 0.0f, 14.0f);
    Play("touch 12 33");
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell ") << "it walks about";
    move(cell, 0.0f, -14.0f);

    EXPECT_EQ(CallsOf("touch 12 15"), "Cell ");
    move(cell, 10.0f, 0.0f);
    Play("touch 22 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell ") << "the finger follows it";

    EXPECT_EQ(CallsOf("touch 14 15"), "");
    popup->SetActive(true);
    Play("touch 18 15\ntouch 18 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "") << "it has come up with the panel that lies where the finger began";

    popup->SetActive(false);
    EXPECT_EQ(CallsOf("touch 28 15"), "Cell ");
    cell->SetActive(false);
    Play("touch 32 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "Neighbour ") << "only the place of the first tap has changed";

    cell->SetActive(true);
    EXPECT_EQ(CallsOf("touch 28 15"), "Cell ");
    cell->SetActive(false);
    move(neighbour, -20.0f, 0.0f);
    Play("touch 28 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "") << "it has moved up";
    move(neighbour, 20.0f, 0.0f);

    cell->SetActive(true);
    move(popup, 30.0f, 0.0f);
    EXPECT_EQ(CallsOf("touch 28 15"), "Cell ");
    popup->SetActive(true);
    Play("touch 48 15\ntouch 48 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "") << "it has come up beside the first tap, over another button";
}

TEST_F(PointerTest, WhatAPanelHasHiddenComesUpWhenItGoes) {
    cell->AddComponent<Button>()->Clicked().Add(BoundEvent<>::Listener([] { g_calls += "Cell "; }));
    for (const Rect& place : {Rect{0.0f, 0.0f, 64.0f, 64.0f}, Rect{8.0f, 8.0f, 24.0f, 30.0f}}) {
        const Ref<GameObject> panel = Add("Panel", Ground(), place);
        EXPECT_EQ(CallsOf("touch 15 15"), "");
        panel->SetActive(false);
        Play("touch 15 15");
        EXPECT_EQ(std::exchange(g_calls, {}), "") << place.width;
    }

    const std::pair<Rect, const char*> clearOnes[] = {
        {{0.0f, 0.0f, 64.0f, 64.0f}, "Cell "}, // a shield while something plays
        {{8.0f, 8.0f, 24.0f, 30.0f}, "Cell "},
        {{-99.0f, -99.0f, 256.0f, 256.0f}, ""}, // a popup's blocker
    };
    for (const auto& [place, clicked] : clearOnes) {
        const Ref<GameObject> shield = Add("Shield", Ground(), place);
        shield->GetComponent<Graphic>()->SetAlpha(0.0f);
        for (const char* const touch : {"touch 15 15", "touch 29 29"}) { // near the screen's edge, and in its middle
            shield->SetActive(true);
            EXPECT_EQ(CallsOf(touch), "");
            shield->SetActive(false);
            Play(touch);
            EXPECT_EQ(std::exchange(g_calls, {}), clicked) << "clear, " << place.width << ", " << touch;
        }
    }

    const Ref<Button> page = Add("Page", Ground(), {0.0f, 0.0f, 64.0f, 64.0f})->AddComponent<Button>(); // of a talk
    page->GetComponent<Graphic>()->SetAlpha(0.0f);
    EXPECT_EQ(CallsOf("touch 15 15"), "");
    page->SetEnabled(false); // while the talk goes
    Play("touch 15 15");
    page->Owner().SetActive(false);
    Play("touch 15 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "") << "who taps on through a talk doesn't mean what lies behind it";
}

TEST_F(PointerTest, TwoFingersClickTwoButtons) {
    const Ref<GameObject> other = Add("Other", Ground(), {30.0f, 44.0f, 20.0f, 20.0f});
    for (const Ref<GameObject>& object : {cell, other})
        object->AddComponent<Button>()->Clicked().Add(
            BoundEvent<>::Listener([name = object->Name()] { g_calls += name + " "; }));
    for (const auto kind : {InputEvent::Kind::FingerDown, InputEvent::Kind::FingerUp}) {
        InputState::Get().Push({.kind = kind, .number = 0, .position = {15.0f, 15.0f}});
        InputState::Get().Push({.kind = kind, .number = 1, .position = {40.0f, 50.0f}});
        engine.RunFrames(2);
    }
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell Other ");

    // One rests on its button while the other taps on.
    Play("wait 0.5s\ntouch 15 15");
    InputState::Get().Push({.kind = InputEvent::Kind::FingerDown, .number = 1, .position = {40.0f, 50.0f}});
    engine.RunFrame();
    Play("touch 15 15\ntouch 15 15");
    EXPECT_EQ(std::exchange(g_calls, {}), "Cell Cell Cell ");

    // It lifts while the other presses once more.
    InputState::Get().Push({.kind = InputEvent::Kind::FingerDown, .number = 0, .position = {15.0f, 15.0f}});
    engine.RunFrame();
    InputState::Get().Push({.kind = InputEvent::Kind::FingerUp, .number = 1, .position = {40.0f, 50.0f}});
    engine.RunFrame();
    InputState::Get().Push({.kind = InputEvent::Kind::FingerUp, .number = 0, .position = {15.0f, 15.0f}});
    engine.RunFrames(2);
    EXPECT_EQ(std::exchange(g_calls, {}), "Other Cell ");

    // They tap in turn.
    EXPECT_EQ(CallsOf("touch 15 15\ntouch 40 50"), "Cell Other ");
    AddWidget<Button>({0.0f, 0.0f, 30.0f, 30.0f})->Clicked().Add(BoundEvent<>::Listener([] { g_calls += "Popup "; }));
    Play("touch 15 15\ntouch 40 50\ntouch 15 15");
    EXPECT_EQ(g_calls, "Other ") << "nobody has seen the popup yet";
}

TEST_F(PointerTest, WhatIsTheSameToTheGameAndWhatDecidesNothingIsTappedOn) {
    const Ref<GameObject> next = Add("Next", Ground(), {0.0f, 0.0f, 64.0f, 64.0f});
    next->SetActive(false);
    int clicks = 0;
    for (const Ref<GameObject>& object : {cell, next})
        object->AddComponent<Button>()->Clicked().Add(BoundEvent<>::Listener([&] {
            ++clicks;
            next->SetActive(true);
        }));
    Taps::SetMeaningOf([](const GameObject&) -> Taps::Meaning { return {.name = "back"}; });
    Play("touch 15 15\ntouch 15 15");
    EXPECT_EQ(clicks, 2);
    next->SetActive(false);
    Taps::SetMeaningOf([](const GameObject&) -> Taps::Meaning { return {.takesEachTap = true}; });
    Play("wait 0.5s\ntouch 15 15\ntouch 15 15");
    EXPECT_EQ(clicks, 4);
}

TEST_F(PointerTest, ACellThatIsFilledAnewIsAnotherButton) {
    static std::shared_ptr<int> s_record;
    s_record = std::make_shared<int>();
    Taps::SetMeaningOf([](const GameObject&) -> Taps::Meaning { return {.filling = s_record}; });
    int clicks = 0;
    cell->AddComponent<Button>()->Clicked().Add(BoundEvent<>::Listener([&] { ++clicks; }));
    Play("touch 15 15\ntouch 15 15\ntouch 15 15");
    EXPECT_EQ(clicks, 3);
    s_record = std::make_shared<int>();
    Play("touch 15 15\ntouch 15 15");
    EXPECT_EQ(clicks, 3);
    Play("wait 0.5s\ntouch 15 15");
    EXPECT_EQ(clicks, 4);
}

} // namespace
} // namespace engine
