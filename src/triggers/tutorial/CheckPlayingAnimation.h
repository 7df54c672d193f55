/// Tags on animated objects, by which a trigger waits for their animations to end.
#pragma once

#include "core/ComponentEx.h"

#include <span>
#include <string>

namespace engine {
class Animator;
class ClipPlayer;
} // namespace engine

namespace game {

class CheckPlayingAnimationComponent : public ComponentEx {
    ENGINE_CLASS(CheckPlayingAnimationComponent, ComponentEx)

public:
    const std::string& AnimationTag() const { return animationTag; }
    /// Without a name, any clip.
    bool IsPlaying(const std::string& animationName) const;

protected:
    void OnCreate() override;

private:
    std::string animationTag;
    engine::Ref<engine::ClipPlayer> m_player;
};

class CheckPlayingAnimatorComponent : public ComponentEx {
    ENGINE_CLASS(CheckPlayingAnimatorComponent, ComponentEx)

public:
    const std::string& AnimationTag() const { return animatorTag; }
    engine::Ref<engine::Animator> GetAnimator();
    /// True until the animator's state has played through and no transition is under way. It has the one layer 0.
    bool IsPlaying(int layer);

private:
    std::string animatorTag;
    engine::Ref<engine::Animator> m_animator;
};

namespace CheckPlayingAnimation {
/// Whether one of those with the tag plays.
bool IsPlaying(std::span<const engine::Ref<CheckPlayingAnimationComponent>> objects, std::string_view animationTag,
               const std::string& animationName);
} // namespace CheckPlayingAnimation

namespace CheckPlayingAnimator {
bool IsPlaying(std::span<const engine::Ref<CheckPlayingAnimatorComponent>> objects, std::string_view animationTag,
               int layer);
} // namespace CheckPlayingAnimator

} // namespace game
