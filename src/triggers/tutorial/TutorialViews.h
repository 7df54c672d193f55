/// Small views that tutorial scripts open by name and keep open for as long as they need them.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
} // namespace engine

namespace game {

class LoadTextureAsyncImage;

/// A picture, in the player's language, of how to tag.
class TutorialTagHelpUI : public ViewControllerInModal {
    ENGINE_CLASS(TutorialTagHelpUI, ViewControllerInModal)

public:
    bool TakesEachTap() const override { return true; }

protected:
    void OnViewCreate() override;

private:
    engine::Ref<LoadTextureAsyncImage> backgroundImage;
    std::string path; // a resource path
};

/// A large likeness of what floats over a fighter. A hint that a script starts repeats until the view closes.
class TutorialBattleUnitHUD : public ViewControllerInGame {
    ENGINE_CLASS(TutorialBattleUnitHUD, ViewControllerInGame)

public:
    void PlayAnimationByClipName(const std::string& clipName);

    // For triggers; false does nothing.

    void SetPlaySkillgauge(bool plays);
    void SetPlayUnitType(bool plays);

protected:
    void OnViewCreate() override;

private:
    engine::AssetRef<engine::AnimationClip> skillGaugeAniName;
    engine::AssetRef<engine::AnimationClip> unitTypeAniName;

    engine::Ref<engine::ClipPlayer> animationBase;
};

// These are all template.

class SeasonTutorialUI : public ViewControllerInModal {
    ENGINE_CLASS(SeasonTutorialUI, ViewControllerInModal)

public:
    bool TakesEachTap() const override { return true; }
};

class LobbyTutorialUI : public ViewControllerInModal {
    ENGINE_CLASS(LobbyTutorialUI, ViewControllerInModal)
};

class TutorialWaitFingerUI : public ViewControllerInModal {
    ENGINE_CLASS(TutorialWaitFingerUI, ViewControllerInModal)
};

} // namespace game
