#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasDrawer.h"

namespace engine {

CLASS_TABLE(CanvasGroup, FIELD(m_alpha), FIELD(m_interactable), FIELD(m_blocksTouches), FIELD(m_keepsAlpha),
            METHOD(SetAlpha), METHOD(SetInteractable), METHOD(SetBlocksTouches))

CanvasGroup::State CanvasGroup::Around(const GameObject& object) {
    State state;
    bool isFaded = true;
    for (const GameObject* at = &object; at; at = at->Parent().Get()) {
        const auto* group = static_cast<CanvasGroup*>(at->FindComponent(Class()));
        if (!group || !group->IsEnabled()) continue;
        if (isFaded) state.alpha *= group->m_alpha;
        state.isInteractable = state.isInteractable && group->m_interactable;
        state.takesTouches = state.takesTouches && group->m_blocksTouches;
        isFaded = isFaded && !group->m_keepsAlpha;
    }
    return state;
}

CanvasGroup::~CanvasGroup() {
    CanvasDrawer::MarkTreeChanged();
}

void CanvasGroup::OnEnable() {
    CanvasDrawer::MarkTreeChanged();
}

void CanvasGroup::OnDisable() {
    CanvasDrawer::MarkTreeChanged();
}

} // namespace engine
