/// Tabs whose contents are made from templates when they are first chosen.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/views/View.h"

namespace game {

/// Follows the choice of a SubTabViewsByPrefabParts above it.
class SubTabViewsComponent : public engine::Component {
    ENGINE_CLASS(SubTabViewsComponent, engine::Component)

public:
    virtual void OnSelected(int index) = 0;
    virtual void OnDeselected(int index) = 0;
};

/// Switches one object for each tab.
class SubTabViewsSelectedObject : public SubTabViewsComponent {
    ENGINE_CLASS(SubTabViewsSelectedObject, SubTabViewsComponent)

public:
    void OnSelected(int index) override { Switch(index, true); }
    void OnDeselected(int index) override { Switch(index, false); }
    /// For tab buttons: the others are switched off.
    void SetSelected(const engine::Ref<engine::GameObject>& button);

private:
    void Switch(int index, bool active);

    std::vector<engine::Ref<engine::GameObject>> selected;
};

class SubTabViewsByPrefabParts : public engine::Component {
    ENGINE_CLASS(SubTabViewsByPrefabParts, engine::Component)

public:
    struct TabAndPrefab {
        ENGINE_RECORD(TabAndPrefab)

        engine::Ref<engine::GameObject> tab;
        engine::AssetRef<engine::GameObject> prefab;

        engine::Ref<View> view; ///< Absent until it is first chosen.
    };

    /// For the tab buttons of the template.
    void OnClickButton(const engine::Ref<engine::GameObject>& button);
    void Select(int index);
    void Deselect();
    /// Called by the view when it appears.
    void ShowStart();
    /// -1 for a name that no tab has.
    int GetTabIndexByName(std::string_view name) const;

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> tabs;
    engine::Ref<engine::GameObject> content;
    std::vector<TabAndPrefab> tabAndPrefabs;
    bool selectFirst = false;
    engine::BoundEvent<engine::Ref<engine::GameObject>, engine::Ref<View>> onSelected;
    engine::BoundEvent<engine::Ref<engine::GameObject>, bool> onSelect;

    int m_lastSelectedIndex = -1;
    std::vector<engine::Ref<SubTabViewsComponent>> m_components;
};

} // namespace game
