#include "core/sound/SoundComponents.h"

#include "core/util/LooksRandom.h"
#include "engine/canvas/widgets/Button.h"
#include "ui/framework/manager/Manager.h"

namespace game {

ENUM_TABLE(PlaySoundInActive::ObjectType, MEMBER(UIorUIEffectObject), MEMBER(IngameObject))
CLASS_TABLE(PlaySoundInActive, FIELD(objectType), FIELD(audioClip), FIELD(volume), FIELD(pitch),
            FIELD(playAutomatically), FIELD(needPlaySound), METHOD(PlaySound))
CLASS_TABLE(PlaySoundInDeactive, FIELD(audioClip), FIELD(volume), FIELD(pitch))
CLASS_TABLE(PlaySoundOnEvent, FIELD(clip), METHOD(OnPlay))
CLASS_TABLE(ClickSoundByActive, FIELD(activeSound), FIELD(deactiveSound), FIELD(activeCheckTarget), METHOD(PlaySound))

namespace {

float DrawFrom(const engine::Vector2& range) {
    return LooksRandom().Range(range.x, range.y);
}

} // namespace

bool PlaySoundInActive::IsBelowUIManager() const {
    return static_cast<bool>(Owner().GetComponentInParents<UI::Manager>(engine::Search::WithInactive));
}

SoundMng::SourceRef PlaySoundInActive::PlaySoundAndReturnAudioSource() {
    needPlaySound = false;
    if (UI::Manager::doSceneLoading()) return nullptr;
    return SoundMng::Instance().PlaySound(audioClip, DrawFrom(volume), DrawFrom(pitch));
}

void PlaySoundInActive::OnCreate() {
    ComponentEx::OnCreate();
    isView = !IsInGame() && GetComponent<ViewController>();
}

void PlaySoundInActive::OnEnable() {
    if (!playAutomatically || copiesInMaking > 0) return;
    if (IsInGame()) return PlaySound();
    if (!needPlaySound || !IsBelowUIManager()) return;
    const auto view = Owner().GetComponentInParents<ViewController>(engine::Search::WithInactive);
    if (!view || view->IsPossibleTween()) PlaySound();
}

void PlaySoundInActive::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // Parts of the interface often get their place in it only after they were made.
    if (!IsInGame() && playAutomatically && needPlaySound && IsBelowUIManager()) PlaySound();
}

void PlaySoundInActive::OnDisable() {
    if (!isView || IsBelowUIManager()) needPlaySound = true;
}

void PlaySoundInActive::OnDestroy() {
    needPlaySound = true; // for its next life, if it goes to a pool
}

void PlaySoundInDeactive::OnDisable() {
    if (updateFirst) SoundMng::Instance().PlaySound(audioClip, DrawFrom(volume), DrawFrom(pitch));
}

void PlaySoundOnEvent::OnPlay() {
    SoundMng::Instance().PlaySound(clip);
}

void ClickSoundByActive::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    const auto button = GetComponent<engine::Button>();
    if (!button) return;
    button->Clicked().Remove<&ClickSoundByActive::PlaySound>(this); // from an earlier life in a pool
    button->Clicked().Add<&ClickSoundByActive::PlaySound>(this);
}

void ClickSoundByActive::PlaySound() {
    const bool isActive = activeCheckTarget && activeCheckTarget->IsActiveSelf();
    SoundMng::Instance().PlaySound(isActive ? activeSound : deactiveSound);
}

} // namespace game
