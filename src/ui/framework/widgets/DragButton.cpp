/*
 * Drives a button through a state machine fed by pointer events and a timed routine. A press
 * becomes a click on release, or a long press once the wait is over, and may turn into a drag.
 * SetState raises the bound events and calls itself to pass on from the short-lived states. Drags
 * that arrive in Idle or Press can go to the surrounding list instead. AbstractDragObject turns
 * the button's events into Tell calls and shows or hides an object.
 */
#include "ui/framework/widgets/DragButton.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/canvas/widgets/Taps.h"
#include "ui/framework/manager/Manager.h"

#include <cmath>

namespace game {

using engine::PointerEvent;
using engine::Ref;

ENUM_TABLE(DragButton::State, MEMBER(Idle), MEMBER(Press), MEMBER(Click), MEMBER(LongPress), MEMBER(LongClick),
           MEMBER(BeginDrag), MEMBER(Dragging), MEMBER(EndDrag))
ENUM_TABLE(DragButton::CheckDragType, MEMBER(None), MEMBER(Distance), MEMBER(Time))
CLASS_TABLE(DragButton, FIELD(m_UseLongPress), FIELD(m_UseDrag), FIELD(m_LockMoveWhenDrag), FIELD(m_MoveWhenDrag),
            FIELD(m_WaitPressTime), FIELD(m_CheckDragType), FIELD(m_OnClick), FIELD(m_OnLongPress),
            FIELD(m_OnLongClick), FIELD(m_OnBeginDrag), FIELD(m_OnDrag), FIELD(m_OnEndDrag))
CLASS_TABLE(AbstractDragObject, FIELD(dragButton), FIELD(move), METHOD(OnBeginDrag), METHOD(OnDrag), METHOD(OnEndDrag),
            METHOD(OnLongPress))

void DragButton::SetState(State state) {
    m_state = state;
    // Leaving Press ends the wait, so no late long press follows a release. When the wait itself
    // leads to LongPress, this stops the routine that is making the call, which has nothing left
    // to do by then.
    if (state != State::Press && state != State::Dragging) std::exchange(m_longPress, {}).Stop();
    switch (state) {
    case State::Idle:
        PutBack();
        break;
    case State::Press:
        if (m_UseLongPress) m_longPress = StartRoutine(WaitForLongPress());
        break;
    case State::Click:
        m_OnClick.Call();
        SetState(State::Idle);
        break;
    case State::LongPress:
        m_OnLongPress.Call();
        // Only a button dragged by Time stays in LongPress. Others return to Idle at once, so
        // their release raises no LongClick.
        if (!m_UseDrag || m_CheckDragType != CheckDragType::Time) SetState(State::Idle);
        break;
    case State::LongClick:
        m_OnLongClick.Call();
        SetState(State::Idle);
        break;
    case State::BeginDrag:
        // Raised before Carry, so listeners still find the object below its old parent, and one
        // that locks moving here keeps it there.
        m_OnBeginDrag.Call();
        Carry();
        SetState(State::Dragging);
        break;
    case State::Dragging:
        break;
    case State::EndDrag:
        m_OnEndDrag.Call();
        SetState(State::Idle);
        break;
    }
}

engine::Routine DragButton::WaitForLongPress() {
    co_await engine::WaitSeconds(m_WaitPressTime);
    if (m_state == State::Press) SetState(State::LongPress);
}

void DragButton::Carry() {
    if (!moveWhenDrag() || !m_dragTransform) return;
    m_lastParent = Owner().Parent();
    Owner().SetParent(m_dragTransform, engine::KeepPlace::Local);
    Owner().SetLocalPosition({});
    // The button sits at zero below the carrier, so moving the carrier makes the drag start from
    // the old parent's place.
    if (m_lastParent) m_dragTransform->SetPosition(m_lastParent->Position());
}

void DragButton::PutBack() {
    // WasSet tells a parent that was never remembered, where there is nothing to undo, from one
    // that has gone since.
    if (!moveWhenDrag() || !m_lastParent.WasSet()) return;
    if (!m_lastParent) { // its screen was closed while it was carried
        if (m_dragTransform && Owner().Parent() == m_dragTransform) engine::Destroy(&Owner());
        return;
    }
    Owner().SetParent(m_lastParent, engine::KeepPlace::Local);
    Owner().SetLocalPosition({});
}

// The release goes by what is switched off.

void DragButton::OnEnable() {
    // OnDisable leaves Dragging as it is, so a drag cut off by switching the button off gets its
    // end event and is put back here.
    if (m_state == State::Dragging) SetState(State::EndDrag);
}

void DragButton::OnDisable() {
    std::exchange(m_longPress, {}).Stop();
    // Written directly because SetState(Idle) would also run PutBack and change the parent while
    // the object is being switched off.
    if (m_state != State::Dragging) m_state = State::Idle;
}

// Touches

bool DragButton::IsGliding() const {
    if (!m_scroll) return false;
    const engine::Vector2 velocity = m_scroll->Velocity();
    // The rate serves as a plain threshold for the faster axis: at 0.135, a velocity of (0, 0.1)
    // counts as still and (0, -5) as gliding.
    return std::max(std::abs(velocity.x), std::abs(velocity.y)) > m_scroll->DecelerationRate();
}

void DragButton::OnPointerDown(const PointerEvent& event) {
    // A touch on a gliding list is no press, so its release raises no click.
    if (m_state == State::Idle && !IsGliding()) SetState(State::Press);
}

void DragButton::OnPointerUp(const PointerEvent& event) {
    if (m_state == State::Press)
        SetState(engine::Taps::IsStray(event.fingerId) ? State::Idle : State::Click);
    else if (m_state == State::LongPress)
        SetState(State::LongClick);
    else if (m_state == State::Dragging)
        SetState(State::EndDrag);
}

void DragButton::OnPotentialDrag(const PointerEvent& event) {
    if (m_scroll) m_scroll->OnPotentialDrag(event);
}

void DragButton::OnBeginDrag(const PointerEvent& event) {
    if (!m_scroll || (m_state != State::Idle && m_state != State::Press)) return;
    m_scroll->OnBeginDrag(event);
    // The list has the drag now. Giving up the press stops the wait and keeps the release from
    // counting as a click.
    if (m_state != State::Idle) SetState(State::Idle);
}

void DragButton::OnDrag(const PointerEvent& event) {
    // Taken before the state changes below. A drag can begin from a long press, or straight from
    // Press with Distance.
    const bool isHeld =
        m_state == State::LongPress || (m_state == State::Press && m_CheckDragType == CheckDragType::Distance);
    if (isHeld || m_state == State::Dragging) {
        if (moveWhenDrag()) MoveWith(event);
        if (m_state == State::Dragging) m_OnDrag.Call(event);
    }
    // Measured from where the finger went down, not from the last event: with a threshold of 10,
    // moving from (100, 100) to (106, 108) is just enough.
    if (isHeld &&
        engine::Distance(event.pressPosition, event.position) >= static_cast<float>(engine::Pointer::DragThreshold()))
        SetState(m_UseDrag ? State::BeginDrag : State::Idle);
    // If a drag has just begun, the state is Dragging and this returns. A hold that was given up
    // is Idle, so the same event goes on to the list.
    if (!m_scroll || (m_state != State::Idle && m_state != State::Press)) return;
    m_scroll->OnDrag(event);
    if (m_state != State::Idle) SetState(State::Idle);
}

void DragButton::OnEndDrag(const PointerEvent& event) {
    if (m_state == State::Dragging) {
        // Whichever of this and OnPointerUp comes first ends the drag. The state is Idle
        // afterwards, so the end event isn't raised twice.
        SetState(State::EndDrag);
    } else if (m_scroll && (m_state == State::Idle || m_state == State::Press)) {
        m_scroll->OnEndDrag(event);
        if (m_state != State::Idle) SetState(State::Idle);
    }
}

void DragButton::MoveWith(const PointerEvent& event) {
    const Ref<engine::Camera> camera = UI::Manager::renderCamera();
    // Here the movement is added, which keeps the gap between finger and object. With a camera,
    // the object's position is set to the finger's point instead.
    if (UI::Manager::IsRenderModeOverlay() || !camera) {
        Owner().SetPosition(Owner().Position() + engine::Vector3{event.delta.x, event.delta.y, 0.0f});
        return;
    }
    const Ref<engine::GameObject> canvas = UI::Manager::transformOfCanvas();
    const float depth = canvas ? canvas->LocalPosition().z : 0.0f;
    Owner().SetPosition(camera->ScreenToWorld({event.position.x, event.position.y, depth}));
}

// What is dragged

void AbstractDragObject::OnBeginDrag() {
    // With a waiting time the object shows as soon as the drag begins, without one only at the
    // first OnDrag.
    if (dragButton && dragButton->waitPressTime() > 0.0f) SetShowMoving(true);
}

void AbstractDragObject::OnDrag() {
    Tell(Moment::Drag);
    if (dragButton && dragButton->waitPressTime() <= 0.0f) SetShowMoving(true);
}

void AbstractDragObject::OnEndDrag() {
    Tell(Moment::EndDrag);
    SetShowMoving(false);
}

void AbstractDragObject::OnLongPress() {
    Tell(Moment::LongPress);
    // Listeners that tidy up after a drag are told here too, even if no drag took place.
    Tell(Moment::EndDrag);
    SetShowMoving(false);
}

bool AbstractDragObject::SetShowMoving(bool shows) {
    if (!move) return false;
    move->SetActive(shows);
    return true;
}

} // namespace game
