#include "engine/canvas/widgets/Scrollbar.h"

namespace engine {

CLASS_TABLE(Scrollbar, FIELD(m_handle), FIELD(m_direction), FIELD(m_value), FIELD(m_size), FIELD(m_onValueChanged),
            OVERLOAD(SetValue, void, float))

void Scrollbar::SetValue(float value, ChangeEvent event) {
    value = Clamp01(value);
    if (value == m_value) return;
    m_value = value;
    ShowValue();
    if (event == ChangeEvent::Raised) m_onValueChanged.Call(m_value);
}

void Scrollbar::SetHandleSize(float size) {
    size = Clamp01(size);
    if (size == m_size) return;
    m_size = size;
    ShowValue();
}

void Scrollbar::SetDirection(SlideDirection direction) {
    m_direction = direction;
    ShowValue();
}

void Scrollbar::ShowValue() {
    const float start = m_value * (1.0f - m_size);
    if (m_handle) PlaceAlong(*m_handle, m_direction, start, start + m_size);
}

std::optional<float> Scrollbar::PositionOf(const PointerEvent& event) const {
    const CanvasRect* track = m_handle ? m_handle->ParentRect() : nullptr;
    return track && IsInteractable() ? PositionAlong(*track, m_direction, event.position) : std::nullopt;
}

void Scrollbar::MoveHandleTo(float start) {
    if (m_size < 1.0f) SetValue(start / (1.0f - m_size));
}

void Scrollbar::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    const std::optional<float> position = PositionOf(event);
    if (!position) return;
    const float start = m_value * (1.0f - m_size);
    const bool isOnHandle = *position >= start && *position <= start + m_size;
    m_grip = isOnHandle ? *position - start : m_size / 2.0f;
    if (!isOnHandle) MoveHandleTo(*position - m_grip);
}

void Scrollbar::OnDrag(const PointerEvent& event) {
    if (const std::optional<float> position = PositionOf(event)) MoveHandleTo(*position - m_grip);
}

void Scrollbar::OnEnable() {
    Control::OnEnable();
    ShowValue();
}

} // namespace engine
