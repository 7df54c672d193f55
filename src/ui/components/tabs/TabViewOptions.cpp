/*
 * Changes marks, canvases, objects and tab pictures along with the selection. TabView::SetSelected
 * calls SetContent for each tab in ascending order, before or after the content is switched as
 * m_timing says. The mark option alone remembers earlier calls; the others work from the arguments
 * and their own lists.
 */
#include "ui/components/tabs/TabViewOptions.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/Canvas.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/views/SubTabViewsWithOptions.h"

namespace game {

using engine::GameObject;
using engine::Ref;

ENUM_TABLE(TabViewWithOption::Timing, MEMBER(Pre), MEMBER(Post))
CLASS_TABLE(TabViewWithOption, FIELD(m_timing))
CLASS_TABLE(TabViewWithOption_SetNewState, FIELD(newMarkPrefabParts), METHOD(ClearNew))
CLASS_TABLE(TabViewWithOption_ShowCanvas::Element, FIELD(m_ShowCanvases), FIELD(m_HideCanvases))
CLASS_TABLE(TabViewWithOption_ShowCanvas, FIELD(elements))
CLASS_TABLE(TabViewWithOption_ShowObject, FIELD(hideWhenSelected), FIELD(showWhenSelected))
CLASS_TABLE(TabViewWithOption_Sprite, FIELD(normalSprite), FIELD(normalSpriteColor), FIELD(selectedSprite),
            FIELD(selectedSpriteColor))

void TabViewWithOption_SetNewState::SetContent(const Ref<GameObject>&, std::int32_t index, bool selected) {
    if (std::cmp_greater_equal(index, newMarkPrefabParts.size())) return;
    const Ref<AbstractNewMarkAndCountPrefabParts> mark = newMarkPrefabParts[static_cast<std::size_t>(index)];
    if (!mark) return;
    // Stores the new state and compares the old one, which is false for a tab not met before.
    // Selecting tab 0 first gives it SetOldButShowNew and tab 1 a Refresh; going on to tab 1 gives
    // tab 0 SetOld. Selecting tab 1 again only refreshes both.
    if (std::exchange(m_selected[index], selected) == selected)
        mark->Refresh();
    else if (selected)
        mark->SetOldButShowNew();
    else
        mark->SetOld();
}

void TabViewWithOption_SetNewState::ClearNew() {
    for (const Ref<AbstractNewMarkAndCountPrefabParts>& mark : newMarkPrefabParts)
        if (mark) mark->SetOldIfOldButShowNew();
}

void TabViewWithOption_ShowCanvas::SetContent(const Ref<GameObject>&, std::int32_t index, bool selected) {
    // Calls for unselected tabs change nothing, so a canvas that the selected tab's element
    // doesn't list keeps its state.
    if (!selected || std::cmp_greater_equal(index, elements.size())) return;
    const Element& element = elements[static_cast<std::size_t>(index)];
    for (const Ref<engine::Canvas>& canvas : element.m_ShowCanvases)
        if (canvas) canvas->SetEnabled(false);
    // Runs second, so a canvas in both lists ends up switched on.
    for (const Ref<engine::Canvas>& canvas : element.m_HideCanvases)
        if (canvas) canvas->SetEnabled(true);
}

void TabViewWithOption_ShowObject::SetContent(const Ref<GameObject>&, std::int32_t index, bool selected) {
    const auto objectOf = [index](const std::vector<Ref<GameObject>>& objects) -> Ref<GameObject> {
        // The empty check must come first, as size() - 1 would wrap around. With 2 objects, tab 3
        // gets min(3, 1) = 1, the same object as tabs 1 and 2.
        return objects.empty() ? nullptr : objects[std::min(static_cast<std::size_t>(index), objects.size() - 1)];
    };
    SundriesFunc::SetActive(objectOf(hideWhenSelected), !selected);
    SundriesFunc::SetActive(objectOf(showWhenSelected), selected);
}

void TabViewWithOption_Sprite::SetContent(const Ref<GameObject>& tab, std::int32_t, bool selected) {
    if (!tab) return;
    SetTabLook(*tab, selected ? selectedSprite : normalSprite, selected ? selectedSpriteColor : normalSpriteColor);
}

} // namespace game
