/// Shows and moves the part of something long that can be seen.
#pragma once

#include "engine/canvas/widgets/Control.h"
#include "engine/canvas/widgets/SlideDirection.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

class Scrollbar : public Control, public IDrag {
    ENGINE_CLASS(Scrollbar, Control)

public:
    /// Where the seen part is, from 0 to 1.
    float Value() const { return m_value; }
    void SetValue(float value, ChangeEvent event);
    void SetValue(float value) { SetValue(value, ChangeEvent::Raised); }
    BoundEvent<float>& ValueChanged() { return m_onValueChanged; }

    /// The handle's length, as a part of the track: how much is seen.
    float HandleSize() const { return m_size; }
    void SetHandleSize(float size);
    SlideDirection Direction() const { return m_direction; }
    void SetDirection(SlideDirection direction);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    std::optional<float> PositionOf(const PointerEvent& event) const;
    void MoveHandleTo(float start);
    void ShowValue();

    Ref<CanvasRect> m_handle;
    SlideDirection m_direction = SlideDirection::LeftToRight;
    float m_value = 0.0f;
    float m_size = 0.2f;
    BoundEvent<float> m_onValueChanged;

    float m_grip = 0.0f; // from the handle's start to the finger
};

} // namespace engine
