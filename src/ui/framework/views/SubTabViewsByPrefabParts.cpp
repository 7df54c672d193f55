/*
 * Makes a tab's view from its prefab at the first choice and keeps it for later ones. A choice
 * always closes the old tab before it opens the new one, and both ends tell the components below
 * and the bound events. `m_lastSelectedIndex` names the open tab, or is -1.
 */
#include "ui/framework/views/SubTabViewsByPrefabParts.h"

#include "core/util/SafeGet.h"
#include "engine/objects/Instantiate.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(SubTabViewsComponent)
CLASS_TABLE(SubTabViewsByPrefabParts, FIELD(tabs), FIELD(content), FIELD(tabAndPrefabs), FIELD(selectFirst),
            FIELD(onSelected), FIELD(onSelect), METHOD(OnClickButton), METHOD(Select), METHOD(Deselect))
CLASS_TABLE(SubTabViewsByPrefabParts::TabAndPrefab, FIELD(tab), FIELD(prefab))
CLASS_TABLE(SubTabViewsSelectedObject, FIELD(selected), METHOD(SetSelected))

void SubTabViewsByPrefabParts::OnCreate() {
    // Gathered once, inactive ones included; those added later aren't told.
    m_components = Owner().GetComponentsInChildren<SubTabViewsComponent>(engine::Search::WithInactive);
}

void SubTabViewsByPrefabParts::ShowStart() {
    if (selectFirst && !tabAndPrefabs.empty()) OnClickButton(tabAndPrefabs.front().tab);
}

void SubTabViewsByPrefabParts::OnClickButton(const Ref<GameObject>& button) {
    // No button leaves the choice as it is.
    if (button) Select(button->SiblingIndex());
}

void SubTabViewsByPrefabParts::Select(int index) {
    // Stands before the check of the index, so an index without a tab, such as -1, closes the open
    // one and opens nothing.
    Deselect();
    if (index < 0 || static_cast<size_t>(index) >= tabAndPrefabs.size()) return;
    TabAndPrefab& chosen = tabAndPrefabs[static_cast<size_t>(index)];
    if (!chosen.view && chosen.prefab) {
        const Ref<GameObject> made = engine::Instantiate(chosen.prefab, content);
        chosen.view = made ? made->GetComponent<View>() : nullptr;
    }
    if (!chosen.view) return;
    // Set before anything is told: a listener that chooses another tab finds this one to deselect.
    m_lastSelectedIndex = index;
    // Copies, as the calls below may lead back here or change the entries.
    const Ref<GameObject> tab = chosen.tab;
    const Ref<View> view = chosen.view;
    view->Show();
    for (const Ref<SubTabViewsComponent>& component : std::vector(m_components))
        if (component) component->OnSelected(index);
    onSelected.Call(tab, view);
    onSelect.Call(tab, true);
}

void SubTabViewsByPrefabParts::Deselect() {
    // Emptied first, so a nested call finds nothing left to deselect.
    const int index = std::exchange(m_lastSelectedIndex, -1);
    const TabAndPrefab old = SundriesFunc::SafeGet(tabAndPrefabs, index);
    if (!old.view) return;
    old.view->Hide();
    for (const Ref<SubTabViewsComponent>& component : std::vector(m_components))
        if (component) component->OnDeselected(index);
    onSelect.Call(old.tab, false);
}

int SubTabViewsByPrefabParts::GetTabIndexByName(std::string_view name) const {
    // With equal names the first tab wins.
    const auto found = std::ranges::find_if(
        tabAndPrefabs, [&](const TabAndPrefab& entry) { return entry.tab && entry.tab->Name() == name; });
    return found == tabAndPrefabs.end() ? -1 : static_cast<int>(found - tabAndPrefabs.begin());
}

void SubTabViewsSelectedObject::SetSelected(const Ref<GameObject>& button) {
    // Without a button the index is -1, which matches no object, and the whole row goes off.
    const int index = button ? button->SiblingIndex() : -1;
    for (size_t i = 0; i < selected.size(); ++i)
        if (selected[i]) selected[i]->SetActive(static_cast<int>(i) == index);
}

void SubTabViewsSelectedObject::Switch(int index, bool active) {
    if (const Ref<GameObject> object = SundriesFunc::SafeGet(selected, index)) object->SetActive(active);
}

} // namespace game
