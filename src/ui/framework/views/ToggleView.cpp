/*
 * Turns clicks into showing or hiding a view, depending on whether it is shown at that moment. The
 * two buttons differ only in how they find their view. The list item merely switches its marks.
 */
#include "ui/framework/views/ToggleView.h"

#include "core/scene/SceneObjects.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(ToggleView, FIELD(targetView), FIELD(showTargetViewFirst))
CLASS_TABLE(ToggleParentView, FIELD(depth))
CLASS_TABLE(ToggleListItem_Legacy, FIELD(toggleOff), FIELD(toggleOn), FIELD(toggleCheck), METHOD(SetToggleMode),
            METHOD(SetSelected))

namespace {

void Toggle(const Ref<View>& view) {
    if (!view) return;
    if (view->IsShown())
        view->Hide();
    else
        view->Show();
}

} // namespace

void ToggleView::OnFirstFrame() {
    if (!targetView) return;
    if (showTargetViewFirst)
        targetView->Show();
    else
        targetView->Hide();
}

void ToggleView::OnClick() {
    Toggle(targetView);
}

void ToggleParentView::OnFirstFrame() {
    // A depth of 0 means the button's own object, 1 its parent. If the way up ends too early there
    // is no view, and clicks do nothing.
    Ref<GameObject> object(&Owner());
    for (int level = 0; level < depth && object; ++level)
        object = object->Parent();
    if (object) m_view = object->GetComponent<View>();
}

void ToggleParentView::OnClick() {
    Toggle(m_view);
}

void ToggleListItem_Legacy::SetSelected(bool selected) {
    // These two follow the mode, not the choice. A change of mode is seen only after the next
    // call.
    SundriesFunc::SetActive(toggleOff, !m_isToggleMode);
    SundriesFunc::SetActive(toggleOn, m_isToggleMode);
    SundriesFunc::SetActive(toggleCheck, selected);
}

} // namespace game
