/*
 * Loads a localised picture for one view and plays looping hint clips for another; the remaining
 * views only have their class tables here. Both do their set-up in OnViewCreate, and the clip
 * methods depend on it having run.
 */
#include "triggers/tutorial/TutorialViews.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "engine/animation/ClipPlayer.h"
#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE(TutorialTagHelpUI, NEEDED_FIELD(backgroundImage), FIELD(path))
CLASS_TABLE(TutorialBattleUnitHUD, NEEDED_FIELD(skillGaugeAniName), NEEDED_FIELD(unitTypeAniName),
            METHOD(PlayAnimationByClipName), WRITE_ONLY_PROPERTY(playSkillgauge, SetPlaySkillgauge), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(playUnitType, SetPlayUnitType), TRIGGER_ACCESS)
CLASS_TABLE(SeasonTutorialUI)
CLASS_TABLE(LobbyTutorialUI)
CLASS_TABLE(TutorialWaitFingerUI)

void TutorialTagHelpUI::OnViewCreate() {
    Base::OnViewCreate();
    backgroundImage->LoadAndSetPortrait(SundriesFunc::GetAssetPath(path, ".png", SundriesFunc::CheckVariant::Yes),
                                        LoadAsyncImage::Load::OverFrames);
}

void TutorialBattleUnitHUD::OnViewCreate() {
    Base::OnViewCreate();
    animationBase = GetComponent<engine::ClipPlayer>();
    // Each clip is set to loop, whichever a script later picks, so no play call has to ask for it.
    for (std::size_t index = 0; index < animationBase->ClipCount(); ++index)
        animationBase->StateAt(index)->SetWrap(engine::WrapMode::Loop);
}

// Needs the clip player that OnViewCreate finds on the view's own object.
void TutorialBattleUnitHUD::PlayAnimationByClipName(const std::string& clipName) {
    animationBase->Play(clipName);
}

void TutorialBattleUnitHUD::SetPlaySkillgauge(bool plays) {
    // The clip asset serves only for its name; the player must hold a clip of that name.
    if (plays) PlayAnimationByClipName(skillGaugeAniName->Name());
}

void TutorialBattleUnitHUD::SetPlayUnitType(bool plays) {
    if (plays) PlayAnimationByClipName(unitTypeAniName->Name());
}

} // namespace game
