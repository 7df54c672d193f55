/// A number that the player sets by dragging a handle.
#pragma once

#include "engine/canvas/widgets/Control.h"
#include "engine/canvas/widgets/SlideDirection.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

class Slider : public Control, public IDrag {
    ENGINE_CLASS(Slider, Control)

public:
    float Value() const { return m_value; }
    /// Held in the range, and rounded if only whole numbers count.
    void SetValue(float value, ChangeEvent event);
    void SetValue(float value) { SetValue(value, ChangeEvent::Raised); }
    /// From 0 to 1, whatever the range.
    float NormalizedValue() const;
    void SetNormalizedValue(float value);
    BoundEvent<float>& ValueChanged() { return m_onValueChanged; }

    float Minimum() const { return m_minimum; }
    float Maximum() const { return m_maximum; }
    /// The value follows into the new range.
    void SetRange(float minimum, float maximum);
    SlideDirection Direction() const { return m_direction; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnLateFrame() override;

private:
    float Held(float value) const;
    /// What the handle moves in.
    CanvasRect* Track() const;
    void Follow(const PointerEvent& event);
    void ShowValue();

    Ref<CanvasRect> m_fill;   // reaches from the beginning to the value
    Ref<CanvasRect> m_handle; // stands at the value
    SlideDirection m_direction = SlideDirection::LeftToRight;
    float m_minimum = 0.0f;
    float m_maximum = 1.0f;
    bool m_wholeNumbers = false;
    float m_value = 0.0f;
    BoundEvent<float> m_onValueChanged;

    float m_shownValue = 0.0f;
    float m_grip = 0.0f; // from the value to where the finger took the handle
};

} // namespace engine
