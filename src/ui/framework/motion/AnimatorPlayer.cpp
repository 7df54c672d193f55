#include "ui/framework/motion/AnimatorPlayer.h"

#include "core/util/SceneObjects.h"
#include "engine/animation/ClipPlayer.h"
#include "ui/framework/views/ViewController.h"

namespace game {

CLASS_TABLE(AnimatorPlayer)

void AnimatorPlayer::OnEnable() {
    const auto animator = GetComponent<engine::ClipPlayer>();
    const auto view = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (animator && view) animator->SetEnabled(view->IsPossibleTween());
}

} // namespace game
