#include "screens/battle/BossGaugeHUD.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/kinds/BarrierAbility.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/stage/QZStage.h"
#include "screens/battle/BuffIconsHUD.h"
#include "screens/battle/Hud.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE(BossGaugeHUD, NEEDED_FIELD(hpGaugeImage), NEEDED_FIELD(hpGaugeEffectImage), NEEDED_FIELD(shieldGaugeImage),
            NEEDED_FIELD(shieldGaugeEffectImage), NEEDED_FIELD(barrierGaugeImage),
            NEEDED_FIELD(barrierGaugeEffectImage), NEEDED_FIELD(hpGaugeIcon), NEEDED_FIELD(shieldGaugeIcon),
            NEEDED_FIELD(barrierGaugeIcon), NEEDED_FIELD(buffIcons),
            WRITE_ONLY_PROPERTY(attachActorTriggerGroupID, AttachActorByTriggerGroupID), TRIGGER_ACCESS,
            engine::detail::DescribeProperty<Self, &Self::GaugeModeNumber, &Self::SetGaugeModeNumber>("gaugeMode"),
            TRIGGER_ACCESS)
CLASS_TABLE(BossNameUI, NEEDED_FIELD(bossNameText),
            WRITE_ONLY_PROPERTY(attachActorTriggerMobID, AttachActorByTriggerMobID), TRIGGER_ACCESS)

// BossGaugeHUD

void BossGaugeHUD::OnEnable() {
    const GaugeMode mode = m_gaugeMode;
    ChangeGaugeMode(GaugeMode::none, Tween::No);
    ChangeGaugeMode(mode, Tween::No);
}

void BossGaugeHUD::OnFirstFrame() {
    Base::OnFirstFrame();
    m_destroySelf = false;
}

void BossGaugeHUD::OpenUI(const Ref<QZActor>& actor) {
    Open(Tween::Yes, ShowNow::Yes);
    AttachActor(actor);
}

void BossGaugeHUD::AttachActorByTriggerGroupID(std::int32_t groupID) {
    const QZStageTriggerSystem* triggers = QZTriggerSystem::Instance();
    const auto units = triggers ? triggers->GetUnitListByGroupID(groupID) : std::nullopt;
    if (!units) return;
    for (const unique::id& id : *units)
        if (const Ref<QZActor> actor = QZActor::Search(id)) return AttachActor(actor);
}

void BossGaugeHUD::AttachActor(const Ref<QZActor>& actor) {
    m_destroySelf = false;
    m_attachActor = actor;
    if (actor) m_attachActorUniqueID = actor->uniqueID();
    ChangeGaugeMode(GaugeMode::hp, Tween::Yes);
    m_gaugeImp.Reset(1.0f, 0.5f, VariationType::Decrease, true);
    m_gaugeEffectImp.Reset(1.0f, 1.5f, VariationType::Decrease, true);
    RefreshBuffIcons();
}

BossGaugeHUD::Gauge BossGaugeHUD::GaugeOf(GaugeMode mode) const {
    switch (mode) {
    case GaugeMode::hp:
        return {hpGaugeIcon, hpGaugeImage, hpGaugeEffectImage};
    case GaugeMode::shield:
        return {shieldGaugeIcon, shieldGaugeImage, shieldGaugeEffectImage};
    case GaugeMode::barrier:
        return {barrierGaugeIcon, barrierGaugeImage, barrierGaugeEffectImage};
    case GaugeMode::none:
        break;
    }
    return m_current;
}

void BossGaugeHUD::ChangeGaugeMode(GaugeMode mode, Tween tween) {
    constexpr float FadeSeconds = 0.5f;
    if (mode == m_gaugeMode) return;
    const GaugeMode former = std::exchange(m_gaugeMode, mode);
    for (const GaugeMode each : {GaugeMode::hp, GaugeMode::shield, GaugeMode::barrier}) {
        const Gauge gauge = GaugeOf(each);
        if (former == GaugeMode::none) gauge.icon->CrossFadeAlpha(0.0f, 0.0f);
        if (former == each) gauge.icon->CrossFadeAlpha(0.0f, FadeSeconds);
        gauge.bar->SetEnabled(false);
        gauge.underlay->SetEnabled(false);
    }
    m_current = GaugeOf(mode);
    if (m_current.icon) m_current.icon->CrossFadeAlpha(1.0f, tween == Tween::Yes ? FadeSeconds : 0.0f);
    Parts::Enable(m_current.bar, true);
    Parts::Enable(m_current.underlay, true);
    m_lastTargetValue = CalculateTargetValue();
    m_gaugeImp.Reset(true);
    m_gaugeEffectImp.Reset(true);
}

float BossGaugeHUD::CalculateTargetValue() const {
    using TableEnum::AbilityID;
    if (!m_attachActor) return 0.0f;
    const MBStateBase& status = m_attachActor->stateBase()->status;
    const MBAbilityState& abilities = *m_attachActor->stateBase()->abilityStateBase;
    if (m_gaugeMode == GaugeMode::hp) return Hud::Share(status.hp, status.maxHp);
    if (m_gaugeMode == GaugeMode::shield && abilities.IsApplyAbility(AbilityID::Shield))
        return Hud::Share(status.shieldPoint, status.maxShieldPoint);
    const auto barrier =
        m_gaugeMode == GaugeMode::barrier ? abilities.GetUpdateAbility<BarrierAbility>(AbilityID::Barrier) : nullptr;
    return barrier ? Hud::Share(static_cast<float>(barrier->Count()), static_cast<float>(barrier->MaxCount())) : 0.0f;
}

void BossGaugeHUD::OnFrame() {
    using TableEnum::AbilityID;
    if (!m_destroySelf) CheckDestroy();
    if (m_destroySelf) return UpdateGauge();

    const MBAbilityState& abilities = *m_attachActor->stateBase()->abilityStateBase;
    SetGaugeMode(abilities.IsApplyAbility(AbilityID::Barrier)  ? GaugeMode::barrier
                 : abilities.IsApplyAbility(AbilityID::Shield) ? GaugeMode::shield
                                                               : GaugeMode::hp);
    m_lastTargetValue = CalculateTargetValue();
    UpdateGauge();
    if (buffIcons->IsOutdated(*m_attachActor)) RefreshBuffIcons();
}

void BossGaugeHUD::CheckDestroy() {
    // A boss that has changed its body is another actor with the same id.
    if (!m_attachActor)
        if (const Ref<QZActor> successor = QZActor::Search(m_attachActorUniqueID)) AttachActor(successor);
    if (Hud::IsStanding(m_attachActor)) return;
    m_destroySelf = true;
    m_lastTargetValue = 0.0f;
    Close();
}

void BossGaugeHUD::UpdateGauge() {
    if (!m_current.bar) return;
    m_current.bar->SetFillAmount(m_gaugeImp.Update(m_lastTargetValue));
    m_gaugeEffectImp.Update(m_lastTargetValue);
    if (m_gaugeImp.isModify()) m_current.underlay->SetFillAmount(m_gaugeImp.offsetValue());
    m_current.underlay->SetColor(engine::Color::White().WithAlpha(std::min(m_gaugeEffectImp.value(), 1.0f)));
}

void BossGaugeHUD::RefreshBuffIcons() {
    if (m_attachActor) buffIcons->ShowBuffsOf(*m_attachActor);
}

// BossNameUI

void BossNameUI::AttachActorByTriggerMobID(std::int32_t mobID) {
    const Ref<QZStage> stage = QZStage::currentStage();
    if (QZTriggerSystem::Instance() && stage)
        RefreshName(stage->monsterControl().GetCharListTableIDByTriggerMobID(mobID));
}

void BossNameUI::RefreshName(std::int32_t charListTableID) {
    if (const THCharList* row = Parts::RowOf<THCharList>(charListTableID)) Parts::SetTextKey(bossNameText, row->name);
}

void BossNameUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    Close();
}

} // namespace game
