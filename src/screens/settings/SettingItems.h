/// The controls of the settings screen. Each shows one option, writes the player's change at once, and follows a
/// change that was made elsewhere within a frame.
#pragma once

#include "core/prefs/GameOption.h"
#include "engine/base/NumberFormat.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace engine {
class Slider;
class Toggle;
} // namespace engine

namespace game {

class PairTransformIcon;

template <class T>
class SettingItem : public engine::Component {
public:
    using ChangedBy = GameOption::ChangedBy;

    /// Stores and shows.
    void Set(T newValue, ChangedBy changedBy) {
        SetValue(std::move(newValue), changedBy);
        SetUI();
    }

    T value{}; ///< What the control shows.

protected:
    virtual void Init() { Set(GetCurrentValue(), ChangedBy::Client); }
    virtual void SetValue(T newValue, ChangedBy changedBy) {
        value = std::move(newValue);
        GameOption::Instance().SetValue(gameOptionType, engine::Format("{0}", value), changedBy);
    }
    virtual void SetUI() {}
    virtual T GetCurrentValue() const { return {}; }

    /// False when the control shows the option already. Following is never the player's change: a consent that the
    /// push service has refused must not go back to it as the player's answer.
    bool FollowOption() {
        T current = GetCurrentValue();
        if (current == value) return false;
        Set(std::move(current), ChangedBy::Client);
        return true;
    }

    void OnFirstFrame() override { Init(); }
    void OnFrame() override { FollowOption(); }

    GameOption::Type gameOptionType{};
};

class SettingItemBool : public SettingItem<bool> {
    ENGINE_CLASS(SettingItemBool, SettingItem<bool>)

protected:
    bool GetCurrentValue() const override { return GameOption::Instance().GetBoolValue(gameOptionType); }
};

class SettingItemInt : public SettingItem<int> {
    ENGINE_CLASS(SettingItemInt, SettingItem<int>)

protected:
    int GetCurrentValue() const override { return GameOption::Instance().GetIntValue(gameOptionType); }
};

class SettingItemFloat : public SettingItem<float> {
    ENGINE_CLASS(SettingItemFloat, SettingItem<float>)

protected:
    float GetCurrentValue() const override { return GameOption::Instance().GetFloatValue(gameOptionType); }
};

class SettingItemString : public SettingItem<std::string> {
    ENGINE_CLASS(SettingItemString, SettingItem<std::string>)

protected:
    std::string GetCurrentValue() const override { return GameOption::Instance().GetValue(gameOptionType); }
};

class SettingToggle : public SettingItemBool {
    ENGINE_CLASS(SettingToggle, SettingItemBool)

public:
    virtual void OnClickItem();

protected:
    void SetUI() override;
    void OnFrame() override;

private:
    engine::Ref<PairTransformIcon> toggle;
    engine::BoundEvent<> onValueChanged; // after a click, and after a change that was made elsewhere
};

/// Switches several toggles together, and is on while all of them are.
class SettingTotalToggle : public SettingToggle {
    ENGINE_CLASS(SettingTotalToggle, SettingToggle)

public:
    void OnClickItem() override;
    /// For each child's `onValueChanged`.
    void OnChildValueChanged();

private:
    std::vector<engine::Ref<SettingToggle>> childToggles;
};

class SettingSlider : public SettingItemFloat {
    ENGINE_CLASS(SettingSlider, SettingItemFloat)

public:
    /// For the slider's event. The handle stays where the player has put it.
    void OnValueChanged(float newValue) { SetValue(newValue, ChangedBy::Player); }

protected:
    void SetUI() override;

private:
    engine::Ref<engine::Slider> slider;
};

/// One choice of a `SettingSwitch`.
class SettingSwitchItem : public engine::Component {
    ENGINE_CLASS(SettingSwitchItem, engine::Component)

public:
    int GetValue() const { return value; }
    void SetToggle(int optionValue);

private:
    std::int32_t value = 0;
    engine::Ref<PairTransformIcon> toggle;
};

class SettingSwitch : public SettingItemInt {
    ENGINE_CLASS(SettingSwitch, SettingItemInt)

public:
    void OnClickItem(engine::Ref<SettingSwitchItem> item) { Set(item->GetValue(), ChangedBy::Player); }

protected:
    void SetUI() override;

private:
    std::vector<engine::Ref<SettingSwitchItem>> switchItems;
};

/// Tells the template, whenever it is shown, whether the push service has answered the last question for the consents.
class SettingPushUI : public engine::Component {
    ENGINE_CLASS(SettingPushUI, engine::Component)

protected:
    void OnEnable() override;

private:
    engine::BoundEvent<bool> setButtonState;
};

/// Three ways to tag a medal in. The game knows only one, so the choice is neither stored nor applied.
class ControlModeOptionUI : public engine::Component {
    ENGINE_CLASS(ControlModeOptionUI, engine::Component)

private:
    engine::Ref<engine::Toggle> defaultTag;
    engine::Ref<engine::Toggle> test1Tag;
    engine::Ref<engine::Toggle> test2Tag;
};

} // namespace game
