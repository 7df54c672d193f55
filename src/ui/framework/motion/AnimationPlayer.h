/// Plays a view's appearing and disappearing as clips: the first clip of its ClipPlayer shows, the second hides, unless
/// they are named.
#pragma once

#include "engine/classes/EnumTable.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"

#include <memory>
#include <string>

namespace engine {
class ClipPlayer;
class ClipState;
} // namespace engine

namespace game {

class AnimationPlayer : public AbstractTweenPlayer {
    ENGINE_CLASS(AnimationPlayer, AbstractTweenPlayer)

public:
    void Initialize() override;
    bool SetPlayedForward() override;
    bool SetPlayedReverse() override;
    engine::Routine PlayForwardByCoroutine() override;
    engine::Routine PlayReverseByCoroutine() override;

    // These play any clip by its name. A clip that isn't there plays nothing and takes no time.

    bool HasAnimationForPlayer() const { return static_cast<bool>(animationForPlayer); }
    /// Null for a clip that isn't there.
    std::shared_ptr<engine::ClipState> GetAnimationClip(const std::string& name) const;
    bool HasAnimation(const std::string& name) const;
    void SetShowAnimationName(std::string clipName) { showAnimationName = std::move(clipName); }
    /// Shows a pose: `relativeTime` is 0 at the clip's beginning and 1 at its end.
    bool SetPlayed(const std::string& name, float speed, float relativeTime);
    bool SetPlayedForward(const std::string& name) { return SetPlayed(name, 1.0f, 1.0f); }
    bool SetPlayedReverse(const std::string& name) { return SetPlayed(name, -1.0f, 0.0f); }
    engine::Routine PlayByCoroutine(std::string name, float speed, float relativeTime);
    /// Plays through the player's queue, and always by the game's time.
    engine::Routine PlayQueuedByCoroutine(std::string name, float speed, float relativeTime);
    engine::Routine PlayForwardByCoroutine(std::string name) { return PlayByCoroutine(std::move(name), 1.0f, 0.0f); }
    /// Backwards from its end.
    engine::Routine PlayReverseByCoroutine(std::string name) { return PlayByCoroutine(std::move(name), -1.0f, 1.0f); }

    /// Whether any clip is playing.
    bool isPlaying() const;

    // These end when the clip, or the last of all clips, has stopped.

    engine::Routine WaitForPlay(std::string name);
    engine::Routine IsPlaying();
    engine::Routine IsForwardPlaying() { return WaitForPlay(showAnimationName); }
    engine::Routine IsReversePlaying() { return WaitForPlay(hideAnimationName); }

    // In seconds.

    virtual float ShowAnimationLength() const { return LengthOf(showAnimationName); }
    virtual float HideAnimationLength() const { return LengthOf(hideAnimationName); }

protected:
    void OnCreate() override;

    bool ignoreTimeScale = false;
    std::string showAnimationName;
    std::string hideAnimationName;
    engine::Ref<engine::ClipPlayer> animationForPlayer;

private:
    engine::Routine WaitAsSet(std::string name);
    float LengthOf(const std::string& name) const;
};

/// Without a clip for hiding, plays the one for showing backwards.
class AnimationPlayerReverseByForward : public AnimationPlayer {
    ENGINE_CLASS(AnimationPlayerReverseByForward, AnimationPlayer)

public:
    using AnimationPlayer::PlayReverseByCoroutine;
    using AnimationPlayer::SetPlayedReverse;

    bool SetPlayedReverse() override;
    engine::Routine PlayReverseByCoroutine() override;
    float HideAnimationLength() const override;
};

/// Doesn't play the same way twice in a row.
class AnimationPlayerWithState : public AnimationPlayer {
    ENGINE_CLASS(AnimationPlayerWithState, AnimationPlayer)

public:
    enum class State : std::int32_t { None = 0, ForwardPlayed = 1, ReversePlayed = 2 };

    using AnimationPlayer::PlayForwardByCoroutine;
    using AnimationPlayer::PlayReverseByCoroutine;
    using AnimationPlayer::SetPlayedForward;
    using AnimationPlayer::SetPlayedReverse;

    void Initialize() override;
    bool SetPlayedForward() override;
    bool SetPlayedReverse() override;
    engine::Routine PlayForwardByCoroutine() override;
    engine::Routine PlayReverseByCoroutine() override;
    void Play(bool forward);

private:
    State playState = State::ForwardPlayed;
};
ENGINE_ENUM(AnimationPlayerWithState::State)

} // namespace game
