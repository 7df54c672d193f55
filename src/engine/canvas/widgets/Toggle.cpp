#include "engine/canvas/widgets/Toggle.h"

namespace engine {

CLASS_TABLE(Toggle, FIELD(m_isOn), FIELD(m_mark), FIELD(m_group), FIELD(m_onValueChanged), OVERLOAD(SetOn, void, bool))
CLASS_TABLE(ToggleGroup, FIELD(m_allowAllOff), METHOD(SetMayAllBeOff))

void Toggle::SetOn(bool on, ChangeEvent event) {
    if (on == m_isOn) return;
    const bool isMember = m_group && IsActiveAndEnabled();
    if (!on && isMember && !m_group->MayAllBeOff() && m_group->ActiveToggle().Get() == this) return;
    m_isOn = on;
    ShowMark(Change::Faded);
    // Listeners hear what goes off before what comes on.
    if (on && isMember) m_group->TurnOthersOff(*this, event);
    if (event == ChangeEvent::Raised) m_onValueChanged.Call(on);
}

void Toggle::TurnOff(ChangeEvent event) {
    if (!m_isOn) return;
    m_isOn = false;
    ShowMark(Change::Faded);
    if (event == ChangeEvent::Raised) m_onValueChanged.Call(false);
}

void Toggle::ShowMark(Change change) {
    if (m_mark) m_mark->CrossFadeAlpha(m_isOn ? 1.0f : 0.0f, change == Change::Instant ? 0.0f : Colors().fadeSeconds);
}

void Toggle::SetGroup(const Ref<ToggleGroup>& group) {
    const bool isMember = IsActiveAndEnabled();
    if (isMember && m_group) m_group->Remove(*this);
    m_group = group;
    if (isMember && m_group) m_group->Add(*this);
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (IsInteractable()) SetOn(!m_isOn);
}

void Toggle::OnEnable() {
    Control::OnEnable();
    ShowMark(Change::Instant);
    if (m_group) m_group->Add(*this);
}

void Toggle::OnDisable() {
    Control::OnDisable();
    if (m_group) m_group->Remove(*this);
}

// Groups

Ref<Toggle> ToggleGroup::ActiveToggle() const {
    const auto found = std::ranges::find_if(m_members, [](const Ref<Toggle>& each) { return each && each->IsOn(); });
    return found == m_members.end() ? nullptr : *found;
}

void ToggleGroup::TurnOthersOff(const Toggle& toggle, ChangeEvent event) {
    for (const Ref<Toggle>& other : std::vector(m_members))
        if (other && other.Get() != &toggle) other->TurnOff(event);
}

void ToggleGroup::Add(Toggle& toggle) {
    m_members.push_back(&toggle);
    if (toggle.IsOn()) TurnOthersOff(toggle, ChangeEvent::Raised);
}

void ToggleGroup::Remove(Toggle& toggle) {
    std::erase(m_members, Ref<Toggle>(&toggle));
}

void ToggleGroup::OnFirstFrame() {
    if (!m_allowAllOff && !m_members.empty() && !ActiveToggle()) m_members.front()->SetOn(true);
}

} // namespace engine
