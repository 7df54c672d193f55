/// Ties a toggle, an input field or a drop-down to one of the developer's preferences: shows its value, stores what is
/// chosen, reddens what isn't the default, and locks what may not be changed. DeveloperOptionKinds.cpp has the options.
#pragma once

#include "core/config/AbstractPref.h"
#include "engine/canvas/widgets/DropDown.h"
#include "engine/canvas/widgets/InputField.h"

namespace game {

class SetSelectable : public engine::Component {
    ENGINE_CLASS(SetSelectable, engine::Component)

public:
    /// Shows the preference as it is now.
    virtual void Set() = 0;
    /// Forgets the stored value, and shows the default.
    virtual void ResetValue() = 0;

protected:
    void OnFirstFrame() override { Set(); }
    static void SetColor(engine::Control& widget, bool isDefault);
    void ShowObjects(bool isOn) const;

private:
    std::vector<engine::Ref<engine::GameObject>> showWhenOn;
    std::vector<engine::Ref<engine::GameObject>> hideWhenOn;
};

/// The widget stands on the same object. `Stored` is the preference's value, `Shown` the widget's.
template <class Widget, class Stored, class Shown>
class SetSelectableWithType : public SetSelectable {
public:
    using Pref = AbstractPref<Stored>;

    void Set() override {
        Widget& widget = selectable();
        widget.SetInteractable(pref() && pref()->isEditable());
        SetColor(widget, IsDefaultValue());
        // A changed widget stores its value, which makes a reset last. Showing a value for the first time must not.
        const bool wasShown = std::exchange(m_wasShown, true);
        SetValue(prefValue(), wasShown ? engine::ChangeEvent::Raised : engine::ChangeEvent::Silent);
        ShowObjects(NeedsToShowObjects());
    }

    void ResetValue() override {
        if (pref()) pref()->Reset();
        Set();
    }

protected:
    /// Null for an option that only shows something, which has a `prefValue` of its own.
    virtual Pref* pref() const = 0;
    virtual Stored prefValue() const { return pref()->value(); }
    virtual void SetPrefValue(Stored value) {
        if (pref()) pref()->Set(std::move(value));
    }

    virtual void OnValueChanged(Shown value) {
        SetPrefValue(GetValueForPreference(value));
        Set();
    }
    virtual Stored GetValueForPreference(const Shown& value) const = 0;
    virtual Shown GetValueForUI(const Stored& value) const = 0;
    virtual bool IsDefaultValue() const { return !pref() || pref()->isValueDefault(); }
    virtual void SetValue(const Stored& value, engine::ChangeEvent event) = 0;
    virtual bool NeedsToShowObjects() const { return true; }

    /// Found at its first use: an option that has never been active is refreshed too.
    Widget& selectable() {
        if (m_selectable) return *m_selectable;
        m_selectable = Owner().template GetComponent<Widget>();
        Prepare(*m_selectable);
        return *m_selectable;
    }
    virtual void Prepare(Widget& widget) {}

    void OnEnable() override { selectable().ValueChanged().template Add<&SetSelectableWithType::OnValueChanged>(this); }
    void OnDisable() override {
        if (m_selectable) m_selectable->ValueChanged().template Remove<&SetSelectableWithType::OnValueChanged>(this);
    }

private:
    engine::Ref<Widget> m_selectable;
    bool m_wasShown = false;
};

template <class Widget, class Value>
class SetSelectableWithSameType : public SetSelectableWithType<Widget, Value, Value> {
protected:
    Value GetValueForPreference(const Value& value) const override { return value; }
    Value GetValueForUI(const Value& value) const override { return value; }
};

class SetToggle : public SetSelectableWithSameType<engine::Toggle, bool> {
protected:
    void SetValue(const bool& value, engine::ChangeEvent event) override { selectable().SetOn(value, event); }
    bool NeedsToShowObjects() const override { return prefValue(); }
};

class SetInputField : public SetSelectableWithSameType<engine::InputField, std::string> {
protected:
    void SetValue(const std::string& value, engine::ChangeEvent event) override { selectable().SetText(value, event); }
};

/// Tells the new index.
using OnValueChangedDifferentEvent = engine::BoundEvent<int>;

template <class Stored>
class SetDropDown : public SetSelectableWithType<engine::DropDown, Stored, int> {
    ENGINE_CLASS(SetDropDown, SetSelectable)

protected:
    virtual std::vector<std::string> GetOptionNames() const = 0;

    void Prepare(engine::DropDown& widget) override {
        optionNames = GetOptionNames();
        std::vector<engine::DropDownOption> options = widget.Options();
        for (const std::string& name : optionNames)
            options.push_back({name, {}});
        widget.SetOptions(std::move(options));
    }

    void OnValueChanged(int index) override {
        const int before = this->GetValueForUI(this->prefValue());
        SetSelectableWithType<engine::DropDown, Stored, int>::OnValueChanged(index);
        if (index != before) onValueChangedDifferent.Call(index);
    }

    /// A stored value that isn't among the choices shows as none, and stays stored.
    void SetValue(const Stored& value, engine::ChangeEvent event) override {
        const int index = this->GetValueForUI(value);
        const bool isChoice = index >= 0 && index < std::ssize(optionNames);
        this->selectable().SetValue(isChoice ? index : -1, isChoice ? event : engine::ChangeEvent::Silent);
    }

    std::vector<std::string> optionNames;

private:
    OnValueChangedDifferentEvent onValueChangedDifferent;
};
template <>
const engine::ClassTable& SetDropDown<std::int32_t>::Class();
template <>
const engine::ClassTable& SetDropDown<std::string>::Class();

/// The members' names are the choices; index and stored value are the same number.
template <class Enumeration>
class SetDropDownByEnum : public SetDropDown<std::int32_t> {
protected:
    std::vector<std::string> GetOptionNames() const override {
        std::vector<std::string> names;
        for (const engine::EnumMember& member : EnumTableOf(Enumeration{}).members)
            names.emplace_back(member.name);
        return names;
    }
    std::int32_t GetValueForPreference(const int& index) const override { return index; }
    int GetValueForUI(const std::int32_t& value) const override { return value; }

    Enumeration chosen() const { return static_cast<Enumeration>(prefValue()); }
};

/// The chosen name is stored.
class SetDropDownByString : public SetDropDown<std::string> {
protected:
    std::string GetValueForPreference(const int& index) const override;
    int GetValueForUI(const std::string& value) const override;
};

} // namespace game
