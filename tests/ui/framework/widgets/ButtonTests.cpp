/*
 * Drives the buttons by hand with pointer events and passing time, and compares what their events
 * report. A button is built from prefab text, its events are tied to a shared string that grows by
 * one word per event, and the string then shows both which events came and in what order. The
 * distance between press and release, the time held and the drag decide between click, long press
 * and drag. Others check the double click guard, a card that is carried and a button that is
 * switched off.
 */
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Instantiate.h"
#include "screens/deck/DeckCellParts.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/framework/widgets/ButtonLooks.h"
#include "ui/framework/widgets/DragButton.h"
#include "ui/framework/widgets/PressButtons.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

using namespace game;
using engine::GameObject;
using engine::PointerEvent;
using engine::Ref;

namespace {

class ButtonTest : public NoticeTest {
protected:
    // The fields go inside the braces of T, while beside is put next to it in the same object, for
    // further components or child objects. T goes into the text under its class table's name, so
    // the loader has to know it by that name.
    template <class T>
    Ref<T> Make(const std::string& fields, const std::string& beside = "") {
        m_folder.Write("Content/Thing.prefab",
                       "object Thing { " + std::string(T::Class().name) + " { " + fields + " } " + beside + " }");
        ServeContent();
        return engine::Instantiate(engine::Resources::Load<GameObject>("Thing"))->template GetComponent<T>();
    }
    void Listen(engine::BoundEvent<>& event, std::string name) {
        event.Add(engine::Callback<>(std::function<void()>([this, name] { m_heard += name + " "; })));
    }
    // The press is fixed at 500 and only the current position varies, so At(502) is a pointer 2
    // units from where it went down. The delta is 1 wherever it stands and says nothing about that
    // distance.
    static PointerEvent At(float x) {
        PointerEvent event;
        event.pressPosition = {500.0f, 0.0f};
        event.position = {x, 0.0f};
        event.delta = {1.0f, 0.0f};
        return event;
    }

    std::string m_heard;
};

TEST_F(ButtonTest, TheGuardCountsRealTimeFromTheFirstClick) {
    const Ref<PreventDoubleClickManager> guard = UI::Manager::preventDoubleClickManager();
    ASSERT_TRUE(guard);
    engine::Clock::SetTimeScale(0.0f);
    EXPECT_TRUE(guard->Add(1, 0.5f));
    EXPECT_TRUE(guard->Add(2, 0.5f));
    m_engine.RunFrame(0.3);
    EXPECT_FALSE(guard->Add(1, 0.5f));
    m_engine.RunFrame(0.3);
    // 0.6 seconds after the first click the id is free again. Had the refused click at 0.3 started
    // the wait anew, it would have lasted until 0.8 and this would fail. The frames count although
    // the time scale is 0.
    EXPECT_TRUE(guard->Add(1, 0.5f));
    EXPECT_TRUE(guard->Remove(1));
    EXPECT_FALSE(guard->Remove(1));
    engine::Clock::SetTimeScale(1.0f);
}

TEST_F(ButtonTest, ADragBeginsAwayFromThePress) {
    const auto button =
        Make<DragButton>("m_UseLongPress = true, m_UseDrag = true, m_MoveWhenDrag = true, m_CheckDragType = Time");
    Listen(button->onClick(), "click");
    Listen(button->onLongPress(), "hold");
    Listen(button->onLongClick(), "let go");
    Listen(button->onBeginDrag(), "drag");
    Listen(button->onEndDrag(), "drop");
    const auto place = GameObject::Make("Place");
    const auto carrier = GameObject::Make("Carrier");
    button->Owner().SetParent(place);
    button->SetDragTransform(carrier);

    button->OnPointerDown(At(500.0f));
    button->OnPointerUp(At(500.0f));
    // The second press is held for 0.7 seconds and so becomes a hold. Its release says "let go"
    // and adds no second click.
    button->OnPointerDown(At(500.0f));
    Pass(0.7);
    button->OnPointerUp(At(500.0f));
    EXPECT_EQ(m_heard, "click hold let go ");

    m_heard.clear();
    const auto far = 500.0f + static_cast<float>(engine::Pointer::DragThreshold());
    button->OnPointerDown(At(500.0f));
    Pass(0.7);
    // 2 units from the press isn't a drag yet, although the hold has come. The drag begins at the
    // threshold, and from there on the release means a drop instead of "let go".
    button->OnDrag(At(502.0f));
    EXPECT_EQ(m_heard, "hold ");
    button->OnDrag(At(far));
    EXPECT_EQ(m_heard, "hold drag ");
    EXPECT_EQ(button->Owner().Parent(), carrier);
    button->OnPointerUp(At(far));
    EXPECT_EQ(m_heard, "hold drag drop ");
    EXPECT_EQ(button->Owner().Parent(), place);
}

TEST_F(ButtonTest, ACardIsShownAsCarriedUntilItIsHeldInstead) {
    const auto card = Make<DragMedalToDeck>("dragButton = @/, move = @Carried", "DragButton {} object Carried {}");
    card->Owner().SetParent(GameObject::Make("Deck"));
    const auto carried = card->Owner().FindByName("Carried");
    EXPECT_FALSE(carried->IsActive());
    card->OnBeginDrag();
    EXPECT_TRUE(carried->IsActive());
    // The listener is set after the drag has begun and is still told when the long press ends the
    // carrying.
    card->SetOnEndDrag({card, [&](auto) { m_heard += "end "; }});
    card->OnLongPress();
    EXPECT_FALSE(carried->IsActive());
    EXPECT_EQ(m_heard, "end ");
}

TEST_F(ButtonTest, WhatIsCarriedGoesWithItsScreen) {
    const auto button = Make<DragButton>("m_UseDrag = true, m_MoveWhenDrag = true, m_CheckDragType = Distance");
    const auto screen = GameObject::Make("Screen");
    button->Owner().SetParent(screen);
    button->SetDragTransform(GameObject::Make("Carrier"));
    button->OnPointerDown(At(500.0f));
    button->OnDrag(At(900.0f));
    // The drag has moved the button from the screen to the carrier, so destroying the screen
    // doesn't take it along as a child. It has to be gone by the frame after the release, which
    // the empty Ref shows.
    engine::DestroyNow(screen);
    button->OnPointerUp(At(900.0f));
    m_engine.RunFrame();
    EXPECT_FALSE(button);
}

TEST_F(ButtonTest, ALongPressIsNoClick) {
    const auto button = Make<LongPressButton>("holdTime = 0.5");
    const auto heard = [&](double seconds, float releasedAt) {
        button->OnPointerDown(At(500.0f));
        Pass(seconds);
        button->OnPointerUp(At(releasedAt));
        // Hands out what was heard and empties the string, so the next press starts from nothing.
        return std::exchange(m_heard, {});
    };
    Listen(button->OnClickEvent(), "click");
    Listen(button->OnLongPressEvent(), "hold");
    Listen(button->OnLongPressCancelEvent(), "end");
    EXPECT_EQ(heard(0.1, 500.0f), "click ");
    EXPECT_EQ(heard(0.1, 900.0f), "") << "let go elsewhere";
    EXPECT_EQ(heard(0.7, 500.0f), "hold end ");

    button->OnPointerDown(At(500.0f));
    // Beginning a drag rules out both outcomes: no hold comes although 0.7 is past the hold time
    // of 0.5, and no click although the pointer is let go where it was pressed.
    button->OnBeginDrag(At(600.0f));
    Pass(0.7);
    button->OnPointerUp(At(500.0f));
    EXPECT_EQ(m_heard, "") << "a drag that has come back to where it began";
}

TEST_F(ButtonTest, OneThatIsOffShowsItInAllItsPartsAndStillExplainsItself) {
    const auto button = Make<MultiTransitionButton>("subImages = [@Frame:Image], m_colors = { fadeSeconds = 0 }", R"(
        DisabledButton { onClick = [@Mark:RotateRatioUI.SetRatio(1)] }
        ButtonInteractableText {}
        object Frame { Image {} }
        object Text { Label {} }
        object Mark { RotateRatioUI { startAngle = 30 } })");
    const auto frame = button->Owner().GetComponentInChildren<engine::Image>();
    const auto text = button->Owner().GetComponentInChildren<engine::Label>();
    const auto explains = [&](float releasedAt) {
        const Ref<GameObject> mark = button->Owner().FindByName("Mark");
        // Turned back first, so that a rotation from an earlier call isn't taken for an answer to
        // this one.
        mark->SetLocalEulerAngles({});
        button->GetComponent<DisabledButton>()->OnPointerUp(At(releasedAt));
        return mark->LocalEulerAngles().z > 1.0f;
    };
    Pass(0.1);
    EXPECT_FALSE(explains(500.0f));
    button->SetInteractable(false);
    Pass(0.1);
    EXPECT_EQ(frame->Tint(), button->Colors().disabled);
    // The frame takes the disabled colour whole, whereas the text takes its red and stays fully
    // opaque.
    EXPECT_EQ(text->Tint().r, button->Colors().disabled.r);
    EXPECT_EQ(text->Tint().a, 1.0f);
    EXPECT_TRUE(explains(500.0f));
    EXPECT_FALSE(explains(900.0f)) << "let go elsewhere";
}

} // namespace
