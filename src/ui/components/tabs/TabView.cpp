/*
 * Switches the contents of a row of tabs. SetTabByIndex fires the click event of a tab's button;
 * the OnClickTab bound there passes the tab's place among its siblings to SetSelected. That stores
 * the index and walks the children of `tabs`, handing each to the options and to SetContent, where
 * subclasses show contents that exist or make them from prefabs. One index from 0 ties tabs to
 * contents and prefabs, so their orders must match.
 */
#include "ui/components/tabs/TabView.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Instantiate.h"
#include "ui/components/tabs/TabViewOptions.h"
#include "ui/framework/views/View.h"
#include "ui/parts/stages/TabContentsFromStageType.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(TabView, FIELD(tabs), FIELD(selectedIndex), METHOD(SetSelected), METHOD(Deselect), METHOD(OnClickTab),
            METHOD(SetSelectedIndex), METHOD(Select), METHOD(OnClickTabByIndex), METHOD(OnClickTabByRemoteTransform),
            METHOD(OnClickFirstTab), METHOD(OnClickTabByName))
CLASS_TABLE(TabViewByContents, FIELD(contents), FIELD(resetWhenCreated))
CLASS_TABLE(TabViewByContentsStage, FIELD(tabContentsFrom))
CLASS_TABLE(TabViewByPrefabParts::Prefab, FIELD(prefab))
CLASS_TABLE(TabViewByPrefabParts, FIELD(contents), FIELD(prefabs))
CLASS_TABLE(TabViewContent_HasChildCanvas)

namespace {

/// Absent without the parent or such a child.
Ref<GameObject> ChildOrNone(const Ref<GameObject>& parent, std::int32_t index) {
    if (!parent || index < 0 || std::cmp_greater_equal(index, parent->ChildCount())) return nullptr;
    return parent->Child(static_cast<std::size_t>(index));
}

} // namespace

// Selecting

void TabView::SetSelected(std::int32_t index) {
    using Timing = TabViewWithOption::Timing;
    selectedIndex = index;
    // Goes through all tabs in ascending order, since the unselected ones must be told to hide.
    // From tab 0 to 2, content 0 hides before 2 shows; from 2 to 0, content 0 shows before 2
    // hides. With -1 no `i` matches, so each gets false.
    for (std::int32_t i = 0; const Ref<GameObject> tab = ChildOrNone(tabs, i); ++i) {
        const bool selected = i == index;
        const std::vector<Ref<TabViewWithOption>> options = Owner().GetComponents<TabViewWithOption>();
        const auto applyOptions = [&](Timing timing) {
            for (const Ref<TabViewWithOption>& option : options)
                if (option && option->timing() == timing) option->SetContent(tab, i, selected);
        };
        applyOptions(Timing::Pre);
        SetContent(i, selected);
        applyOptions(Timing::Post);
    }
}

bool TabView::SetTabByIndex(std::int32_t index) {
    const Ref<engine::Button> button = FindButton(index);
    if (!button) return false;
    // The selection changes only through what is bound to the button, so true means clicked, not
    // that selectedIndex has changed.
    button->Clicked().Call();
    return true;
}

void TabView::OnClickFirstTab() {
    for (std::int32_t i = 0; const Ref<GameObject> tab = ChildOrNone(tabs, i); ++i) {
        if (!tab->IsActive()) continue;
        SetTabByIndex(i);
        return;
    }
}

void TabView::OnClickTabByName(const std::string& name) {
    if (!tabs) return;
    Ref<GameObject> found = tabs->FindByPath(name);
    // Runs to the end but keeps the first match: without an exact hit, "Item" takes "Items" and
    // not a later "ItemBox".
    for (const Ref<GameObject>& tab : tabs->Children())
        if (!found && tab->Name().find(name) != std::string::npos) found = tab;
    if (found) SetTabByIndex(found->SiblingIndex());
}

bool TabView::isExists(std::int32_t index) const {
    // A button that is found proves that the tab exists, so the second lookup can't be empty here.
    return FindButton(index) && ChildOrNone(tabs, index)->IsActiveSelf();
}

Ref<engine::Button> TabView::FindButton(std::int32_t index) const {
    const Ref<GameObject> tab = ChildOrNone(tabs, index);
    return tab ? tab->GetComponentInChildren<engine::Button>(engine::Search::WithInactive) : nullptr;
}

// Contents that are there

void TabViewByContents::OnCreate() {
    if (!resetWhenCreated) return;
    // Counts contents, not tabs, so a content beyond the last tab is reset too.
    for (std::int32_t i = 0; ChildOrNone(contents, i); ++i)
        SetContent(i, false);
}

Ref<GameObject> TabViewByContents::GetSelectContentTransform() const {
    return ChildOrNone(contents, selectedIndex);
}

void TabViewByContents::SetContent(std::int32_t index, bool selected) {
    ShowContent(ChildOrNone(contents, index), selected);
}

void TabViewByContents::ShowContent(const Ref<GameObject>& content, bool selected) {
    if (!content) return;
    // The order matters: a content with a View is left to that view, even if it also holds a
    // switched canvas. Showing is animated, hiding is not.
    if (const Ref<View> view = content->GetComponent<View>())
        selected ? view->Show(Tween::Yes) : view->Hide(Tween::No);
    else if (const auto withCanvas = content->GetComponentInChildren<TabViewContent_HasChildCanvas>())
        withCanvas->SetCanvasEnabled(selected);
    else
        content->SetActive(selected);
}

void TabViewByContentsStage::SetContent(std::int32_t index, bool selected) {
    if (contents)
        TabViewByContents::SetContent(index, selected);
    else if (tabContentsFrom)
        ShowContent(tabContentsFrom->GetContents(index), selected);
}

Ref<engine::Canvas> TabViewContent_HasChildCanvas::childCanvas() {
    // The optional tells "not searched yet" from "searched, none found", so the search runs once
    // and a canvas added later goes unnoticed.
    if (!m_ChildCanvas) m_ChildCanvas = Owner().GetComponentInChildren<engine::Canvas>();
    return *m_ChildCanvas;
}

void TabViewContent_HasChildCanvas::SetCanvasEnabled(bool enabled) {
    // The object is made active even when the canvas is to go off, as only the canvas may stop.
    const Ref<engine::Canvas> canvas = childCanvas();
    (canvas ? canvas->Owner() : Owner()).SetActive(true);
    if (canvas) canvas->SetEnabled(enabled);
}

// Contents that are made

void TabViewByPrefabParts::Prefab::Instantiate(const Ref<GameObject>& parent) {
    const Ref<GameObject> copy = prefab ? engine::Instantiate(prefab, parent) : nullptr;
    view = copy ? copy->GetComponent<View>() : nullptr;
}

void TabViewByPrefabParts::SetContent(std::int32_t index, bool selected) {
    if (std::cmp_greater_equal(index, prefabs.size())) return;
    Prefab& tab = prefabs[static_cast<std::size_t>(index)];
    // Only a selection makes the view. A tab that was never selected has none, so there is nothing
    // to hide.
    if (selected && !tab.HasView()) tab.Instantiate(contents);
    if (tab.HasView()) selected ? tab.view->Show(Tween::Yes) : tab.view->Hide(Tween::No);
}

} // namespace game
