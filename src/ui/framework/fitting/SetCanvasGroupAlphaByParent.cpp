/*
 * Looks up the group above once, then checks its alpha in each frame and sets its own to 0 or 1
 * when a change reaches one of the two limits.
 */
#include "ui/framework/fitting/SetCanvasGroupAlphaByParent.h"

#include "core/scene/SceneObjects.h"

namespace game {

CLASS_TABLE(SetCanvasGroupAlphaByParent, FIELD(mine), FIELD(hideParentValue), FIELD(showParentValue))

void SetCanvasGroupAlphaByParent::OnFirstFrame() {
    // Starts at the parent, so that a group on this object isn't taken for the one above.
    m_parent = SundriesFunc::FindInParents<engine::CanvasGroup>(Owner().Parent());
}

void SetCanvasGroupAlphaByParent::OnFrame() {
    if (!m_parent || !mine || std::exchange(m_prev, m_parent->Alpha()) == m_parent->Alpha()) return;
    // Between the limits the alpha stays as it was: with 0 and 1, a parent at 0.5 changes nothing.
    if (m_parent->Alpha() <= hideParentValue)
        mine->SetAlpha(0.0f);
    else if (m_parent->Alpha() >= showParentValue)
        mine->SetAlpha(1.0f);
}

} // namespace game
