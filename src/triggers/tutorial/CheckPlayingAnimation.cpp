#include "triggers/tutorial/CheckPlayingAnimation.h"

#include "engine/animation/Animator.h"

#include <algorithm>

namespace game {

CLASS_TABLE(CheckPlayingAnimationComponent, FIELD(animationTag))
CLASS_TABLE(CheckPlayingAnimatorComponent, FIELD(animatorTag))

void CheckPlayingAnimationComponent::OnCreate() {
    ComponentEx::OnCreate();
    m_player = GetComponent<engine::ClipPlayer>();
}

bool CheckPlayingAnimationComponent::IsPlaying(const std::string& animationName) const {
    return m_player && (animationName.empty() ? m_player->IsPlaying() : m_player->IsPlaying(animationName));
}

engine::Ref<engine::Animator> CheckPlayingAnimatorComponent::GetAnimator() {
    if (!m_animator) m_animator = GetComponent<engine::Animator>();
    return m_animator;
}

bool CheckPlayingAnimatorComponent::IsPlaying(int layer) {
    const engine::Ref<engine::Animator> animator = GetAnimator();
    return animator && layer == 0 && (animator->NormalizedTime() < 1.0f || animator->IsInTransition());
}

bool CheckPlayingAnimation::IsPlaying(std::span<const engine::Ref<CheckPlayingAnimationComponent>> objects,
                                      std::string_view animationTag, const std::string& animationName) {
    return std::ranges::any_of(objects, [&](const auto& watcher) {
        return watcher && watcher->AnimationTag() == animationTag && watcher->IsPlaying(animationName);
    });
}

bool CheckPlayingAnimator::IsPlaying(std::span<const engine::Ref<CheckPlayingAnimatorComponent>> objects,
                                     std::string_view animationTag, int layer) {
    return std::ranges::any_of(objects, [&](const auto& watcher) {
        return watcher && watcher->AnimationTag() == animationTag && watcher->IsPlaying(layer);
    });
}

} // namespace game
