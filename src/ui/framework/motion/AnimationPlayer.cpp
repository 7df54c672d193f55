#include "ui/framework/motion/AnimationPlayer.h"

#include "engine/animation/ClipPlayer.h"

namespace game {

using engine::Routine;

CLASS_TABLE(AnimationPlayer, FIELD(ignoreTimeScale), FIELD(showAnimationName), FIELD(hideAnimationName),
            FIELD(animationForPlayer))
CLASS_TABLE(AnimationPlayerReverseByForward)
ENUM_TABLE(AnimationPlayerWithState::State, MEMBER(None), MEMBER(ForwardPlayed), MEMBER(ReversePlayed))
CLASS_TABLE(AnimationPlayerWithState, METHOD(Play))

void AnimationPlayer::OnCreate() {
    Initialize();
}

void AnimationPlayer::Initialize() {
    if (animationForPlayer) return;
    animationForPlayer = GetComponent<engine::ClipPlayer>();
    if (!animationForPlayer) return;
    if (const auto show = animationForPlayer->StateAt(0)) showAnimationName = show->Name();
    if (const auto hide = animationForPlayer->StateAt(1)) hideAnimationName = hide->Name();
}

std::shared_ptr<engine::ClipState> AnimationPlayer::GetAnimationClip(const std::string& name) const {
    return animationForPlayer ? animationForPlayer->FindState(name) : nullptr;
}

bool AnimationPlayer::HasAnimation(const std::string& name) const {
    return GetAnimationClip(name) != nullptr;
}

bool AnimationPlayer::isPlaying() const {
    return animationForPlayer && animationForPlayer->IsPlaying();
}

float AnimationPlayer::LengthOf(const std::string& name) const {
    const std::shared_ptr<engine::ClipState> clip = GetAnimationClip(name);
    return clip ? clip->Length() : 0.0f;
}

bool AnimationPlayer::SetPlayed(const std::string& name, float speed, float relativeTime) {
    const std::shared_ptr<engine::ClipState> clip = GetAnimationClip(name);
    if (!clip) return false;
    clip->SetSpeed(speed);
    clip->SetNormalizedTime(relativeTime);
    if (ignoreTimeScale) animationForPlayer->SetClock(engine::ClipClock::Real);
    animationForPlayer->Play(name);
    animationForPlayer->Sample(); // or the old pose would flash up
    return true;
}

Routine AnimationPlayer::PlayByCoroutine(std::string name, float speed, float relativeTime) {
    if (SetPlayed(name, speed, relativeTime)) co_await WaitAsSet(std::move(name));
}

Routine AnimationPlayer::PlayQueuedByCoroutine(std::string name, float speed, float relativeTime) {
    const std::shared_ptr<engine::ClipState> clip = GetAnimationClip(name);
    if (!clip) co_return;
    animationForPlayer->SetClock(engine::ClipClock::Game);
    animationForPlayer->PlayQueued(name, engine::ClipQueue::Now);
    clip->SetSpeed(speed);
    clip->SetNormalizedTime(relativeTime);
    co_await WaitAsSet(std::move(name));
}

Routine AnimationPlayer::IsPlaying() {
    while (isPlaying())
        co_await engine::EndOfFrame();
}

Routine AnimationPlayer::WaitAsSet(std::string name) {
    if (waitForPlay) co_await WaitForPlay(name);
    if (waitForTime > 0.0f) co_await engine::WaitSeconds(waitForTime);
}

Routine AnimationPlayer::WaitForPlay(std::string name) {
    const engine::Ref<engine::ClipPlayer> player = animationForPlayer;
    while (player && player->IsPlaying(name))
        co_await engine::EndOfFrame();
}

bool AnimationPlayer::SetPlayedForward() {
    return SetPlayed(showAnimationName, 1.0f, 1.0f);
}

bool AnimationPlayer::SetPlayedReverse() {
    return SetPlayed(hideAnimationName, 1.0f, 1.0f);
}

Routine AnimationPlayer::PlayForwardByCoroutine() {
    return PlayForwardByCoroutine(showAnimationName);
}

Routine AnimationPlayer::PlayReverseByCoroutine() {
    return PlayByCoroutine(hideAnimationName, 1.0f, 0.0f);
}

bool AnimationPlayerReverseByForward::SetPlayedReverse() {
    return hideAnimationName.empty() ? SetPlayedReverse(showAnimationName) : AnimationPlayer::SetPlayedReverse();
}

Routine AnimationPlayerReverseByForward::PlayReverseByCoroutine() {
    return hideAnimationName.empty() ? PlayReverseByCoroutine(showAnimationName)
                                     : AnimationPlayer::PlayReverseByCoroutine();
}

float AnimationPlayerReverseByForward::HideAnimationLength() const {
    return hideAnimationName.empty() ? ShowAnimationLength() : AnimationPlayer::HideAnimationLength();
}

void AnimationPlayerWithState::Initialize() {
    AnimationPlayer::Initialize();
    if (playState == State::ForwardPlayed) SetPlayedForward();
    if (playState == State::ReversePlayed) SetPlayedReverse();
}

bool AnimationPlayerWithState::SetPlayedForward() {
    playState = State::ForwardPlayed;
    return AnimationPlayer::SetPlayedForward();
}

bool AnimationPlayerWithState::SetPlayedReverse() {
    playState = State::ReversePlayed;
    return AnimationPlayer::SetPlayedReverse();
}

Routine AnimationPlayerWithState::PlayForwardByCoroutine() {
    if (std::exchange(playState, State::ForwardPlayed) == State::ForwardPlayed) co_return;
    co_await AnimationPlayer::PlayForwardByCoroutine();
}

Routine AnimationPlayerWithState::PlayReverseByCoroutine() {
    if (std::exchange(playState, State::ReversePlayed) == State::ReversePlayed) co_return;
    co_await AnimationPlayer::PlayReverseByCoroutine();
}

void AnimationPlayerWithState::Play(bool forward) {
    StartRoutine(forward ? PlayForwardByCoroutine() : PlayReverseByCoroutine());
}

} // namespace game
