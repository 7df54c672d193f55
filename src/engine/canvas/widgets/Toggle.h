/// On or off, and groups of which one is on.
#pragma once

#include "engine/canvas/widgets/Control.h"
#include "engine/objects/BoundEvent.h"

namespace engine {

class ToggleGroup;

class Toggle : public Control, public IPointerClick {
    ENGINE_CLASS(Toggle, Control)

public:
    bool IsOn() const { return m_isOn; }
    /// The one that is on in a group that wants one stays on.
    void SetOn(bool on, ChangeEvent event);
    void SetOn(bool on) { SetOn(on, ChangeEvent::Raised); }
    BoundEvent<bool>& ValueChanged() { return m_onValueChanged; }

    Ref<ToggleGroup> Group() const { return m_group; }
    void SetGroup(const Ref<ToggleGroup>& group);

    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class ToggleGroup;
    /// Whatever its group wants.
    void TurnOff(ChangeEvent event);
    void ShowMark(Change change);

    bool m_isOn = false;
    Ref<Graphic> m_mark; // shows only while it is on
    Ref<ToggleGroup> m_group;
    BoundEvent<bool> m_onValueChanged;
};

class ToggleGroup : public Component {
    ENGINE_CLASS(ToggleGroup, Component)

public:
    /// Whether all may be off.
    bool MayAllBeOff() const { return m_allowAllOff; }
    void SetMayAllBeOff(bool may) { m_allowAllOff = may; }

    /// The switched-on members, in the order in which they were switched on.
    const std::vector<Ref<Toggle>>& Members() const { return m_members; }
    /// None while all are off.
    Ref<Toggle> ActiveToggle() const;

protected:
    void OnFirstFrame() override;

private:
    friend class Toggle;
    void Add(Toggle& toggle);
    void Remove(Toggle& toggle);
    void TurnOthersOff(const Toggle& toggle, ChangeEvent event);

    bool m_allowAllOff = false;
    std::vector<Ref<Toggle>> m_members;
};

} // namespace engine
