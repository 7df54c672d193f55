#include "devtools/options/SetSelectable.h"

namespace game {

CLASS_TABLE(SetSelectable, FIELD(showWhenOn), FIELD(hideWhenOn), METHOD(Set), METHOD(ResetValue))
template <>
CLASS_TABLE_NAMED("SetDropDown.Number", SetDropDown<std::int32_t>, FIELD(onValueChangedDifferent))
template <>
CLASS_TABLE_NAMED("SetDropDown.Text", SetDropDown<std::string>, FIELD(onValueChangedDifferent))

void SetSelectable::SetColor(engine::Control& widget, bool isDefault) {
    engine::ControlColors colors = widget.Colors();
    colors.normal = colors.highlighted = isDefault ? engine::Color::White() : engine::Color{1.0f, 0.6f, 0.6f, 1.0f};
    widget.SetColors(colors);
}

void SetSelectable::ShowObjects(bool isOn) const {
    for (const engine::Ref<engine::GameObject>& object : showWhenOn)
        if (object) object->SetActive(isOn);
    for (const engine::Ref<engine::GameObject>& object : hideWhenOn)
        if (object) object->SetActive(!isOn);
}

std::string SetDropDownByString::GetValueForPreference(const int& index) const {
    return optionNames.at(static_cast<size_t>(index));
}

int SetDropDownByString::GetValueForUI(const std::string& value) const {
    const auto found = std::ranges::find(optionNames, value);
    return found == optionNames.end() ? -1 : static_cast<int>(found - optionNames.begin());
}

} // namespace game
