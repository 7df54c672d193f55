/// Lets the animator on its object play only as long as the view around it moves.
#pragma once

#include "engine/objects/GameObject.h"

namespace engine {
class Animator;
}

namespace game {

class AnimatorPlayer : public engine::Component {
    ENGINE_CLASS(AnimatorPlayer, engine::Component)

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    engine::Ref<engine::Animator> animatorBase;
};

} // namespace game
