#include "ui/framework/motion/AnimatorPlayer.h"

#include "core/scene/SceneObjects.h"
#include "engine/animation/Animator.h"
#include "ui/framework/views/ViewController.h"

namespace game {

CLASS_TABLE(AnimatorPlayer)

void AnimatorPlayer::OnCreate() {
    animatorBase = GetComponent<engine::Animator>();
}

void AnimatorPlayer::OnEnable() {
    const auto view = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (animatorBase && view) animatorBase->SetEnabled(view->IsPossibleTween());
}

} // namespace game
