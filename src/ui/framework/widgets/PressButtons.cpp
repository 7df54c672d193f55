/*
 * Turns pointer events into clicks, long presses and their ends. Each press on a LongPressButton
 * starts a timed routine, and release, exit or drag stops it through StopHolding; m_held records
 * whether the time ran out first. The other two classes pass on press and release, or a click on a
 * button that is off.
 */
#include "ui/framework/widgets/PressButtons.h"

#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/Taps.h"
#include "engine/input/Input.h"

namespace game {

using engine::PointerEvent;

CLASS_TABLE(LongPressButton, FIELD(holdTime), FIELD(onClick), FIELD(onLongPress), FIELD(onLongPressCancel),
            METHOD(InvokeOnClick), METHOD(InvokeOnLongPress), METHOD(InvokeOnLongPressCancel))
CLASS_TABLE(DownAndUpButton, FIELD(onPointerDown), FIELD(onPointerUp))
CLASS_TABLE(DisabledButton, FIELD(onClick))

namespace {

/// A finger never rests quite still.
bool IsClick(const PointerEvent& event) {
    // With a threshold of 10, a press at (0, 0) released at (3, 4) has moved 5 and is a click; a
    // move of exactly 10 isn't.
    return !engine::Taps::IsStray(event.fingerId) &&
           engine::Distance(event.pressPosition, event.position) < static_cast<float>(engine::Pointer::DragThreshold());
}

} // namespace

void LongPressButton::OnPointerDown(const PointerEvent& event) {
    m_held = false;
    m_drag = false;
    // A new press replaces a wait that still runs, so there is one routine at a time.
    m_longPress.Stop();
    m_longPress = StartRoutine(WaitForLongPress(event.fingerId));
}

engine::Routine LongPressButton::WaitForLongPress(int fingerId) {
    co_await engine::WaitSeconds(holdTime);
    // Set before the listeners are told, so that a release from now on isn't taken for a click.
    m_held = true;
    engine::Pointer::TakeClick(fingerId);
    onLongPress.Call();
}

void LongPressButton::StopHolding() {
    std::exchange(m_longPress, {}).Stop();
    if (m_held) onLongPressCancel.Call();
}

void LongPressButton::OnPointerUp(const PointerEvent& event) {
    const bool isClick = !m_held && !m_drag && IsClick(event);
    StopHolding();
    if (isClick) onClick.Call();
}

void LongPressButton::OnPointerExit(const PointerEvent& event) {
    StopHolding();
}

void LongPressButton::OnBeginDrag(const PointerEvent& event) {
    m_drag = true;
    StopHolding();
}

void DownAndUpButton::OnFrame() {
    if (engine::Input::WasButtonReleased(0)) onPointerUp.Call(&Owner());
}

void DisabledButton::OnPointerUp(const PointerEvent& event) {
    const engine::Ref<engine::Button> button = GetComponent<engine::Button>();
    if (button && !button->IsInteractable() && IsClick(event)) onClick.Call();
}

} // namespace game
