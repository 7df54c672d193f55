#include "engine/canvas/widgets/Slider.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Taps.h"

namespace engine {

CLASS_TABLE(Slider, FIELD(m_fill), FIELD(m_handle), FIELD(m_direction), FIELD(m_minimum), FIELD(m_maximum),
            FIELD(m_wholeNumbers), FIELD(m_value), FIELD(m_onValueChanged), OVERLOAD(SetValue, void, float),
            METHOD(SetNormalizedValue))

float Slider::Held(float value) const {
    if (std::isnan(value)) return m_value;
    value = Clamp(value, m_minimum, m_maximum);
    return m_wholeNumbers ? Clamp(std::round(value), std::ceil(m_minimum), std::floor(m_maximum)) : value;
}

void Slider::SetValue(float value, ChangeEvent event) {
    value = Held(value);
    if (value == m_value) return;
    m_value = value;
    ShowValue();
    if (event == ChangeEvent::Raised) m_onValueChanged.Call(m_value);
}

float Slider::NormalizedValue() const {
    return m_minimum == m_maximum ? 0.0f : Clamp01((m_value - m_minimum) / (m_maximum - m_minimum));
}

void Slider::SetNormalizedValue(float value) {
    SetValue(Lerp(m_minimum, m_maximum, value));
}

void Slider::SetRange(float minimum, float maximum) {
    m_minimum = minimum;
    m_maximum = maximum;
    SetValue(m_value);
    ShowValue();
}

void Slider::ShowValue() {
    m_shownValue = m_value;
    const float position = NormalizedValue();
    if (m_handle) PlaceAlong(*m_handle, m_direction, position, position);
    if (!m_fill) return;
    const Ref<Image> image = m_fill->GetComponent<Image>();
    if (image && image->Type() == ImageType::Filled)
        image->SetFillAmount(position);
    else
        PlaceAlong(*m_fill, m_direction, 0.0f, position);
}

// Touches

CanvasRect* Slider::Track() const {
    CanvasRect* track = m_handle ? m_handle->ParentRect() : m_fill ? m_fill->ParentRect() : nullptr;
    return track ? track : CanvasRect::Find(Owner());
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    // A finger on the handle takes it where it is; elsewhere it calls the handle.
    const bool isOnHandle = m_handle && event.hit &&
                            (event.hit.Get() == &m_handle->Owner() || event.hit->IsDescendantOf(m_handle->Owner()));
    const CanvasRect* track = Track();
    const std::optional<float> position = track ? PositionAlong(*track, m_direction, event.position) : std::nullopt;
    m_grip = isOnHandle && position ? *position - NormalizedValue() : 0.0f;
    if (!isOnHandle && !Taps::IsStray(event.fingerId)) Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) {
    Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable()) return;
    const CanvasRect* track = Track();
    const std::optional<float> position = track ? PositionAlong(*track, m_direction, event.position) : std::nullopt;
    if (position) SetNormalizedValue(*position - m_grip);
}

// Steps

void Slider::OnEnable() {
    Control::OnEnable();
    m_value = Held(m_value);
    ShowValue();
}

void Slider::OnLateFrame() {
    Control::OnLateFrame();
    if (m_value != m_shownValue) ShowValue(); // an animation moves it
}

} // namespace engine
