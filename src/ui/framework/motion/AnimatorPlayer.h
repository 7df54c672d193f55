/// Lets the clips on its object play only as long as the view around it moves.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class AnimatorPlayer : public engine::Component {
    ENGINE_CLASS(AnimatorPlayer, engine::Component)

protected:
    void OnEnable() override;
};

} // namespace game
