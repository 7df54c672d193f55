/*
 * Binds toggles, sliders and switches to the values in GameOption. The player's input is stored
 * through Set or SetValue, while a frame check takes over values that differ from the one shown.
 * SetUI only displays the value and stores nothing. Toggles also raise an event, through which a
 * total toggle learns of its children.
 */
#include "screens/settings/SettingItems.h"

#include "engine/canvas/widgets/Slider.h"
#include "engine/canvas/widgets/Toggle.h"
#include "sdk/kits/PushManager.h"
#include "ui/framework/widgets/Switches.h"

#include <algorithm>

namespace game {

CLASS_TABLE(SettingItemBool, FIELD(gameOptionType))
CLASS_TABLE(SettingItemInt, FIELD(gameOptionType))
CLASS_TABLE(SettingItemFloat, FIELD(gameOptionType))
CLASS_TABLE(SettingItemString, FIELD(gameOptionType))
CLASS_TABLE(SettingToggle, FIELD(toggle), FIELD(onValueChanged), METHOD(OnClickItem))
CLASS_TABLE(SettingTotalToggle, FIELD(childToggles), METHOD(OnChildValueChanged))
CLASS_TABLE(SettingSlider, FIELD(slider), METHOD(OnValueChanged))
CLASS_TABLE(SettingSwitchItem, FIELD(value), FIELD(toggle))
CLASS_TABLE(SettingSwitch, FIELD(switchItems), METHOD(OnClickItem))
CLASS_TABLE(SettingPushUI, FIELD(setButtonState))
CLASS_TABLE(ControlModeOptionUI, FIELD(defaultTag), FIELD(test1Tag), FIELD(test2Tag))

void SettingToggle::OnClickItem() {
    Set(!value, ChangedBy::Player);
    // Comes after Set, since a listener such as OnChildValueChanged reads the new value.
    onValueChanged.Call();
}

void SettingToggle::SetUI() {
    if (toggle) toggle->SetSwitch(value);
}

void SettingToggle::OnFrame() {
    if (FollowOption()) onValueChanged.Call();
}

void SettingTotalToggle::OnClickItem() {
    SettingToggle::OnClickItem();
    // Children are changed by Set and not by OnClickItem, so they raise no event that would
    // recompute the total halfway through.
    for (const auto& child : childToggles)
        if (child) child->Set(value, ChangedBy::Player);
}

void SettingTotalToggle::OnChildValueChanged() {
    const bool total = std::ranges::all_of(childToggles, [](const auto& child) { return !child || child->value; });
    // Sets only the total itself. With three children on, turning one off turns the total off and
    // leaves the other two on.
    if (total != value) Set(total, ChangedBy::Player);
}

void SettingSlider::SetUI() {
    // Silent, because the slider's event would come back through OnValueChanged and be stored as
    // the player's change.
    if (slider) slider->SetValue(value, engine::ChangeEvent::Silent);
}

void SettingSwitchItem::SetToggle(int optionValue) {
    if (toggle) toggle->SetSwitch(optionValue == value);
}

void SettingSwitch::SetUI() {
    for (const auto& item : switchItems)
        if (item) item->SetToggle(value);
}

void SettingPushUI::OnEnable() {
    setButtonState.Call(PushManager::Instance().authenticated());
}

} // namespace game
