/*
 * Lists and destroys the objects of a scroll view's content, switches a scroll view's elasticity
 * between motion and rest, and sizes frames to their layout. The three components don't depend on
 * each other. In ScrollRectBallaster the scroll event only sets a flag, which the late step reads
 * and clears. LayoutGroupContentSizeFitter measures its frames once in OnCreate and fits them when
 * the layout's preferred size changes.
 */
#include "ui/framework/widgets/ScrollHelpers.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/canvas/widgets/ScrollView.h"

namespace game {

using engine::Ref;

// After the scroll view has told of its move.
CLASS_TABLE(ScrollRectBallaster, LATE_ORDER(100), FIELD(ballastElasticity), FIELD(thresholds))
CLASS_TABLE(ScrollViewContent, FIELD(listItems), METHOD(RemoveAll))
CLASS_TABLE(LayoutGroupContentSizeFitter, FIELD(layout), FIELD(layoutTransform), FIELD(rootTransform), FIELD(blocker),
            FIELD(axis), METHOD(Fit))

void ScrollViewContent::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    const std::vector<Ref<engine::GameObject>> children = Owner().Children();
    listItems.insert(listItems.end(), children.begin(), children.end());
}

bool ScrollViewContent::RemoveItem(const Ref<engine::GameObject>& item) {
    // An item that isn't found gives the list's size as its index, 3 for three items, which the
    // other overload refuses.
    return item && RemoveItem(static_cast<int>(std::ranges::find(listItems, item) - listItems.begin()));
}

bool ScrollViewContent::RemoveItem(int index) {
    if (index < 0 || index >= static_cast<int>(listItems.size())) return false;
    // Keeps a reference of its own, because erasing removes the slot it was read from.
    const Ref<engine::GameObject> item = listItems[static_cast<size_t>(index)];
    listItems.erase(listItems.begin() + index);
    SundriesFunc::DestroyImmediate(item);
    return true;
}

void ScrollViewContent::RemoveAll() {
    // The list is emptied first and the loop runs over the old content, so changes to listItems
    // during the destruction can't upset it.
    for (const Ref<engine::GameObject>& item : std::exchange(listItems, {}))
        SundriesFunc::DestroyImmediate(item);
}

void ScrollRectBallaster::OnCreate() {
    m_scrollBase = GetComponent<engine::ScrollView>();
    if (!m_scrollBase) return;
    // Has to be read before the first late step, which overwrites the view's elasticity.
    m_reserveElasticity = m_scrollBase->Elasticity();
    m_scrollBase->Scrolled().Add<&ScrollRectBallaster::OnValueChanged>(this);
}

void ScrollRectBallaster::OnDestroy() {
    if (m_scrollBase) m_scrollBase->Scrolled().Remove<&ScrollRectBallaster::OnValueChanged>(this);
}

void ScrollRectBallaster::OnValueChanged(engine::Vector2 position) {
    if (engine::Length(position) > thresholds) m_onUpdateScroll = true;
}

void ScrollRectBallaster::OnLateFrame() {
    // Reading also clears the flag, so one frame without a move is enough to bring in
    // ballastElasticity.
    const bool moved = std::exchange(m_onUpdateScroll, false);
    if (m_scrollBase) m_scrollBase->SetElasticity(moved ? m_reserveElasticity : ballastElasticity);
}

float LayoutGroupContentSizeFitter::preferredContentValue() const {
    return layout ? layout->PreferredSize(axis) : 0.0f;
}

void LayoutGroupContentSizeFitter::OnCreate() {
    const auto size = [this](const Ref<engine::CanvasRect>& rect) {
        if (!rect) return 0.0f;
        return axis == engine::Axis::Horizontal ? rect->Width() : rect->Height();
    };
    m_maxValue = size(layoutTransform);
    // An outer frame of 500 around an inner one of 300 leaves 200; when the content then prefers
    // 450, Fit makes the outer one 650.
    m_firstRootValue = size(rootTransform) - m_maxValue;
}

void LayoutGroupContentSizeFitter::OnFrame() {
    const float preferred = preferredContentValue();
    // The saved value starts at 0, so the first preferred size other than 0 leads to a fit.
    if (std::exchange(m_savedPreferredContentValue, preferred) != preferred) Fit();
}

void LayoutGroupContentSizeFitter::Fit() {
    const float preferred = preferredContentValue();
    // m_maxValue only decides about the blocker; it doesn't limit the sizes set below.
    SundriesFunc::SetActive(blocker, preferred < m_maxValue);
    if (layoutTransform) layoutTransform->SetSize(axis, preferred);
    if (rootTransform) rootTransform->SetSize(axis, m_firstRootValue + preferred);
}

} // namespace game
