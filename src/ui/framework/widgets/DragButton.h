/// A button that can be clicked, held and dragged, also inside a scrolling list: medals in a deck.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "engine/classes/EnumTable.h"
#include "engine/objects/BoundEvent.h"

namespace engine {
class ScrollView;
} // namespace engine

namespace game {

class DragButton : public engine::Component,
                   public engine::IPointerDown,
                   public engine::IPointerUp,
                   public engine::IPotentialDrag,
                   public engine::IBeginDrag,
                   public engine::IDrag,
                   public engine::IEndDrag {
    ENGINE_CLASS(DragButton, engine::Component)

public:
    using ObjectRef = engine::Ref<engine::GameObject>;
    using DragEvent = engine::BoundEvent<engine::PointerEvent>;

    enum class State : std::int32_t {
        Idle = 0,
        Press = 1,
        Click = 2, ///< As LongClick, BeginDrag and EndDrag: raises its event and passes at once.
        LongPress = 3,
        LongClick = 4,
        BeginDrag = 5,
        Dragging = 6,
        EndDrag = 7,
    };
    /// From when on a finger that moves drags the button.
    enum class CheckDragType : std::int32_t {
        None = 0,
        Distance = 1, ///< When it has moved far enough.
        Time = 2,     ///< When it has moved far enough after a long press.
    };

    State state() const { return m_state; }
    void SetState(State state);

    /// The list around it, which gets the drags that aren't for the button.
    void SetScroll(const engine::Ref<engine::ScrollView>& scroll) { m_scroll = scroll; }
    /// What the button is carried below while it is dragged.
    void SetDragTransform(const ObjectRef& dragTransform) { m_dragTransform = dragTransform; }
    const ObjectRef& dragTransform() const { return m_dragTransform; }
    const ObjectRef& lastParent() const { return m_lastParent; }
    /// Keeps it in its place while others are moved.
    void SetLockMoveWhenDrag(bool locks) { m_LockMoveWhenDrag = locks; }
    bool lockMoveWhenDrag() const { return m_LockMoveWhenDrag; }
    bool moveWhenDrag() const { return m_MoveWhenDrag && !m_LockMoveWhenDrag; }
    float waitPressTime() const { return m_WaitPressTime; }

    engine::BoundEvent<>& onClick() { return m_OnClick; }
    engine::BoundEvent<>& onLongPress() { return m_OnLongPress; }
    engine::BoundEvent<>& onLongClick() { return m_OnLongClick; }
    engine::BoundEvent<>& onBeginDrag() { return m_OnBeginDrag; }
    DragEvent& onDrag() { return m_OnDrag; }
    engine::BoundEvent<>& onEndDrag() { return m_OnEndDrag; }

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnPotentialDrag(const engine::PointerEvent& event) override;
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Routine WaitForLongPress();
    void Carry();
    void PutBack();
    void MoveWith(const engine::PointerEvent& event);
    bool IsGliding() const;

    bool m_UseLongPress = false;
    bool m_UseDrag = false;
    bool m_LockMoveWhenDrag = false;
    bool m_MoveWhenDrag = false;
    float m_WaitPressTime = 0.5f;
    CheckDragType m_CheckDragType = CheckDragType::None;
    engine::BoundEvent<> m_OnClick;
    engine::BoundEvent<> m_OnLongPress;
    engine::BoundEvent<> m_OnLongClick;
    engine::BoundEvent<> m_OnBeginDrag;
    DragEvent m_OnDrag;
    engine::BoundEvent<> m_OnEndDrag;

    engine::Ref<engine::ScrollView> m_scroll;
    ObjectRef m_dragTransform;
    ObjectRef m_lastParent;
    State m_state = State::Idle;
    engine::RoutineHandle m_longPress;
};
ENGINE_ENUM(DragButton::State)
ENGINE_ENUM(DragButton::CheckDragType)

/// Beside a DragButton: tells screens which item is being dragged, and shows an object meanwhile. The template binds
/// the button's events to it.
class AbstractDragObject : public engine::Component {
    ENGINE_CLASS(AbstractDragObject, engine::Component)

public:
    engine::Ref<game::DragButton> DragButton() const { return dragButton; }

    void OnBeginDrag();
    void OnDrag();
    void OnEndDrag();
    void OnLongPress();
    bool SetShowMoving(bool shows);

protected:
    enum class Moment { Drag, EndDrag, LongPress };
    virtual void Tell(Moment moment) = 0;

private:
    engine::Ref<game::DragButton> dragButton;
    engine::Ref<engine::GameObject> move;
};

/// `T` is the item's component on the same object. Each kind writes its class table, with the fields of this one.
template <class T>
class DragObject : public AbstractDragObject {
public:
    using DragEvent = engine::BoundEvent<engine::Ref<T>>;

    /// Once, however often it is set.
    void SetOnDrag(const typename DragEvent::Listener& listener) { SetOnce(onDrag, listener); }
    void SetOnEndDrag(const typename DragEvent::Listener& listener) { SetOnce(onEndDrag, listener); }

protected:
    void Tell(Moment moment) override {
        const engine::Ref<T> item = this->template GetComponent<T>();
        (moment == Moment::Drag ? onDrag : moment == Moment::EndDrag ? onEndDrag : onLongPress).Call(item);
    }

    DragEvent onDrag;
    DragEvent onEndDrag;
    DragEvent onLongPress;

private:
    static void SetOnce(DragEvent& event, const typename DragEvent::Listener& listener) {
        event.Remove(listener);
        event.Add(listener);
    }
};

} // namespace game
