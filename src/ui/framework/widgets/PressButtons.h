/// Small buttons that tell more than a click: being held, being let go, being pressed while they are off.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "engine/objects/BoundEvent.h"

namespace game {

/// A drag is left to the list around it. After a long press the object gets no click, nor does a button beside it.
class LongPressButton : public engine::Component,
                        public engine::IPointerDown,
                        public engine::IPointerUp,
                        public engine::IPointerExit,
                        public engine::IBeginDrag,
                        public engine::IEndDrag {
    ENGINE_CLASS(LongPressButton, engine::Component)

public:
    engine::BoundEvent<>& OnClickEvent() { return onClick; }
    engine::BoundEvent<>& OnLongPressEvent() { return onLongPress; }
    /// The end of a long press.
    engine::BoundEvent<>& OnLongPressCancelEvent() { return onLongPressCancel; }
    void InvokeOnClick() { onClick.Call(); }
    void InvokeOnLongPress() { onLongPress.Call(); }
    void InvokeOnLongPressCancel() { onLongPressCancel.Call(); }

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnPointerExit(const engine::PointerEvent& event) override;
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override { m_drag = false; }

private:
    engine::Routine WaitForLongPress(int fingerId);
    /// No long press any more; or the end of one.
    void StopHolding();

    float holdTime = 0.5f;
    engine::BoundEvent<> onClick;
    engine::BoundEvent<> onLongPress;
    engine::BoundEvent<> onLongPressCancel;

    bool m_held = false; // since the press
    bool m_drag = false;
    engine::RoutineHandle m_longPress;
};

/// Tells of press and release, also of one beside the button.
class DownAndUpButton : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_CLASS(DownAndUpButton, engine::Component)

public:
    /// Gets the button's own object.
    using Event = engine::BoundEvent<engine::Ref<engine::GameObject>>;

    void OnPointerDown(const engine::PointerEvent& event) override { onPointerDown.Call(&Owner()); }
    void OnPointerUp(const engine::PointerEvent& event) override { onPointerUp.Call(&Owner()); }

protected:
    void OnFrame() override;

private:
    Event onPointerDown;
    Event onPointerUp;
};

/// Beside a button: hears clicks on it while it isn't interactable, to explain why.
class DisabledButton : public engine::Component, public engine::IPointerUp {
    ENGINE_CLASS(DisabledButton, engine::Component)

public:
    void OnPointerUp(const engine::PointerEvent& event) override;

private:
    engine::BoundEvent<> onClick;
};

} // namespace game
