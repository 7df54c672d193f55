/// Follows the canvas group above it all or nothing: hidden once that is faded out, shown once it has come in.
#pragma once

#include "engine/canvas/CanvasGroup.h"

namespace game {

class SetCanvasGroupAlphaByParent : public engine::Component {
    ENGINE_CLASS(SetCanvasGroupAlphaByParent, engine::Component)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    engine::Ref<engine::CanvasGroup> mine;
    float hideParentValue = 0.0f;
    float showParentValue = 1.0f;

    engine::Ref<engine::CanvasGroup> m_parent;
    float m_prev = 0.0f;
};

} // namespace game
