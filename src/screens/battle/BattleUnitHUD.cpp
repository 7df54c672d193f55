#include "screens/battle/BattleUnitHUD.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/skills/MASkillBase.h"
#include "core/scene/SceneObjects.h"
#include "effects/objects/EffectHolders.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasGroup.h"
#include "screens/battle/BuffIconsHUD.h"
#include "screens/battle/Hud.h"
#include "screens/battle/TagTargetFollowArrowHUD.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/framework/widgets/FollowWorld.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

ENUM_TABLE(BattleUnitHUD::InfoType, MEMBER(Playable), MEMBER(Alience), MEMBER(Enemy), MEMBER(SummonAlience),
           MEMBER(SummonEnemy))
CLASS_TABLE_NAMED("HPGaugeInfo", BattleUnitHUD::HPGaugeInfo, FIELD(infoType), NEEDED_FIELD(gaugeBack),
                  NEEDED_FIELD(gaugeEffect), NEEDED_FIELD(gauge))
CLASS_TABLE(BattleUnitHUD, NEEDED_FIELD(followArrowHUD), NEEDED_FIELD(gaugeInfo), NEEDED_FIELD(skillGauge),
            FIELD(hpGaugeAlert), NEEDED_FIELD(sillenceHud), FIELD(unitTypeRoot), FIELD(skillReadyRoot),
            FIELD(skillReadyAniRoot), NEEDED_FIELD(shieldGauge), NEEDED_FIELD(shieldGaugeEffect),
            NEEDED_FIELD(skillGaugeMaintenanceEffect), NEEDED_FIELD(skillChargeSpotEffect),
            NEEDED_FIELD(skillChargeMaintenanceEffect), FIELD(hpAlertBaseAlphaCurve), FIELD(hpAlertHeartbeatCurve),
            FIELD(hpAlertIntervalCurve), NEEDED_FIELD(timeGaugeRoot), NEEDED_FIELD(timeGauge), FIELD(attachBoneName),
            FIELD(skillReadyAttachBoneName), FIELD(skillReadyPivotOffset),
            READ_ONLY_PROPERTY(attachActorTriggerUnitGroupID), TRIGGER_ACCESS)
CLASS_TABLE(TagTargetFollowArrowHUD)

namespace {

BattleUnitHUD::InfoType GaugeKindOf(const QZActor& actor) {
    using enum BattleUnitHUD::InfoType;
    if (actor.isPlayableActor) return Playable;
    if (actor.stateBase()->team == QZActor::localPlayerTeam) return actor.isSummonActor ? SummonAlience : Alience;
    return actor.isSummonActor ? SummonEnemy : Enemy;
}

} // namespace

// Coming and going

void BattleUnitHUD::OnCreate() {
    Base::OnCreate();
    m_followBase = GetComponent<MUFollowWorldTransform>();
    m_buffIcons = Owner().GetComponentInChildren<BuffIconsHUD>(engine::Search::WithInactive);
    m_groupBase = GetComponent<engine::CanvasGroup>();
    if (skillReadyAniRoot) {
        m_origLocalPos = skillReadyAniRoot->Owner().LocalPosition();
        m_skillReadyFollowBase = SundriesFunc::AddComponent<MUFollowWorldTransform>(skillReadyAniRoot->Owner());
    }
    followArrowHUD->Hide();
    m_skillReadyAniClipName = Hud::ClipNames(skillReadyAniRoot);
}

void BattleUnitHUD::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const Ref<ViewControllerStack> stack = ViewStack();
    if (!skillReadyAniRoot || !stack) return;
    // The indicator is large: it must not cover the gauges of other actors.
    skillReadyAniRoot->Owner().SetParent(stack->Root(), engine::KeepPlace::Local);
    skillReadyAniRoot->Owner().SetSiblingIndex(0);
}

void BattleUnitHUD::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (!skillReadyAniRoot) return;
    skillReadyAniRoot->Owner().SetParent(&Owner(), engine::KeepPlace::Local);
    skillReadyAniRoot->Owner().SetLocalPosition(m_origLocalPos);
}

// A stack that is cleared ends its views without their disappearing. The indicator is still outside then.

void BattleUnitHUD::OnDisable() {
    m_lastHPValue = -1.0f;
    m_lastSkillValue = -1.0f;
    Parts::Enable(skillReadyRoot, false);
}

void BattleUnitHUD::OnDestroy() {
    if (skillReadyAniRoot && !skillReadyAniRoot->Owner().IsDescendantOf(Owner()))
        engine::Destroy(&skillReadyAniRoot->Owner());
    Base::OnDestroy();
}

// Attaching

void BattleUnitHUD::Open(const Ref<QZActor>& actor, ShowNow show) {
    Open(Tween::Yes, show);
    AttachActor(actor);
}

std::int32_t BattleUnitHUD::attachActorTriggerUnitGroupID() const {
    return m_attachActor ? m_attachActor->triggerUnitGroupID : -1;
}

void BattleUnitHUD::AttachActor(const Ref<QZActor>& actor) {
    ShowAllEffect(false, false);
    Owner().SetLocalScale(engine::Vector3::One());
    m_attachActor = actor;
    m_followBase->SetAttachTransform(Hud::AttachPoint(*actor, attachBoneName));
    m_followBase->SetPivotOffset(Hud::OverHead(*actor));
    Hud::ShowUnitType(unitTypeRoot, actor->stateBase()->eType);
    AttachSkill(*actor);

    m_destroySelf = false;
    m_followBase->UpdatePosition();
    skillChargeMaintenanceEffect->ShowEffect(false);
    skillChargeSpotEffect->ShowEffect(false);
    Parts::Enable(hpGaugeAlert, actor->isPlayableActor);
    timeGaugeRoot->SetActive(false);

    RefreshCurrentGauge(GaugeKindOf(*actor));
    m_lastHPValue = Hud::HpRatio(*actor);
    Parts::SetFill(m_hpGaugeEffect, m_lastHPValue);
    m_hpGaugeEffectImp.Reset(m_lastHPValue, 1.0f, VariationType::Decrease, true);
    RefreshBuffIcons();
}

void BattleUnitHUD::AttachSkill(QZActor& actor) {
    if (skillReadyRoot && skillReadyAniRoot) {
        skillReadyRoot->SetEnabled(false);
        skillReadyAniRoot->Stop();
        const bool hasSkill = actor.skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0) != nullptr;
        skillReadyRoot->Owner().Parent()->SetActive(hasSkill);
        skillGauge->SetEnabled(hasSkill);
    }
    if (!m_skillReadyFollowBase) return;
    const Ref<engine::GameObject> bone =
        skillReadyAttachBoneName.empty() ? nullptr : actor.Owner().FindByName(skillReadyAttachBoneName);
    m_skillReadyFollowBase->SetAttachTransform(bone ? bone : &actor.Owner());
    m_skillReadyFollowBase->SetPivotOffset(skillReadyPivotOffset);
}

void BattleUnitHUD::RefreshCurrentGauge(InfoType kind) {
    const auto chosen = std::ranges::find(gaugeInfo, kind, &HPGaugeInfo::infoType);
    if (chosen == gaugeInfo.end()) return;
    const auto enable = [](const HPGaugeInfo& set, bool isEnabled) {
        for (const ImageRef& image : {set.gaugeBack, set.gaugeEffect, set.gauge})
            image->SetEnabled(isEnabled);
    };
    for (const HPGaugeInfo& set : gaugeInfo)
        if (&set != &*chosen) enable(set, false);
    enable(*chosen, true);
    m_hpGauge = chosen->gauge;
    m_hpGaugeEffect = chosen->gaugeEffect;
}

// Each frame

void BattleUnitHUD::OnFrame() {
    if (!m_destroySelf) CheckLife();
    if (!m_attachActor || !Owner().IsActive()) return;
    QZActor& actor = *m_attachActor;
    if (IsShown()) m_groupBase->SetAlpha(actor.invisibleHUD ? 0.0f : 1.0f);
    const bool hasHPChanged = UpdateHP();
    if (actor.summonLifetime.isActive()) {
        timeGaugeRoot->SetActive(true);
        timeGauge->SetFillAmount(actor.summonLifetime.ratio());
    }
    if (actor.isPlayableActor && hpGaugeAlert) UpdateHeartbeat();
    UpdateShield();
    UpdateSkill(hasHPChanged);
    if (m_buffIcons && m_buffIcons->IsOutdated(actor)) m_refresIcons = true;
}

void BattleUnitHUD::OnLateFrame() {
    if (std::exchange(m_refresIcons, false)) RefreshBuffIcons();
}

void BattleUnitHUD::CheckLife() {
    if (m_attachActor) m_lastHPValue = Hud::HpRatio(*m_attachActor);
    if (Hud::IsStanding(m_attachActor) && m_attachActor->stateBase()->enableMetabolism &&
        m_attachActor->needBattleUnitHUD)
        return;
    m_destroySelf = true;
    Hud::CloseGently(*this);
}

bool BattleUnitHUD::UpdateHP() {
    if (!m_hpGauge) return false;
    const bool hasChanged = m_hpGauge->FillAmount() != m_lastHPValue;
    m_hpGauge->SetFillAmount(m_lastHPValue);
    m_hpGaugeEffectImp.Update(m_lastHPValue);
    if (hasChanged) m_hpGaugeEffect->SetFillAmount(m_hpGaugeEffectImp.offsetValue());
    m_hpGaugeEffect->SetColor(engine::Color::White().WithAlpha(m_hpGaugeEffectImp.value()));
    return hasChanged;
}

void BattleUnitHUD::UpdateHeartbeat() {
    const float interval = hpAlertIntervalCurve.Evaluate(m_lastHPValue);
    m_hpAlertDelta.Update(interval == 0.0f ? 0.0f : 1.0f / interval);
    hpGaugeAlert->SetAlpha(hpAlertBaseAlphaCurve.Evaluate(m_lastHPValue) *
                           hpAlertHeartbeatCurve.Evaluate(m_hpAlertDelta.ratio()));
}

void BattleUnitHUD::UpdateShield() {
    const MBStateBase& status = m_attachActor->stateBase()->status;
    const float shield = Hud::Share(status.shieldPoint, status.maxShieldPoint);
    shieldGauge->SetFillAmount(shield);
    shieldGaugeEffect->SetFillAmount(shield);
}

void BattleUnitHUD::UpdateSkill(bool hasHPChanged) {
    const bool isSilenced = m_attachActor->stateBase()->abilityStateBase->IsApplyAbility(TableEnum::AbilityID::Silence);
    const bool isModify = sillenceHud->IsEnabled() != isSilenced || hasHPChanged;
    sillenceHud->SetEnabled(isSilenced);

    const MASkillBase& skills = *m_attachActor->skillBase();
    if (const MASkillBase::SkillPtr active = skills.GetSkillInfo(TableEnum::SkillType::Active, 0)) {
        UpdateActiveInfo(active->coolTime, isModify, isSilenced);
    } else if (skills.transActorActiveCoolTime) {
        skillGauge->SetEnabled(true);
        UpdateActiveInfo(*skills.transActorActiveCoolTime, isModify, isSilenced);
    }
}

void BattleUnitHUD::UpdateActiveInfo(const DeltaImp& activeCoolTime, bool isModify, bool isSillence) {
    constexpr float ArcStart = 0.09f;
    constexpr float ArcLength = 0.82f;
    const float ratio = activeCoolTime.ratio();
    const bool isReady = !activeCoolTime.isActive();
    const bool hasMoved = m_lastSkillValue != ratio;
    skillGauge->SetFillAmount(ratio * ArcLength + ArcStart);
    if (isModify || hasMoved) {
        ShowAllEffect(isReady && skillGauge->IsEnabled() && !isSillence, !isModify && isReady);
        if (m_attachActor->isPlayableActor && skillReadyRoot && skillReadyAniRoot)
            UpdateReadyIndicator(activeCoolTime, isSillence);
    }
    m_lastSkillValue = ratio;
}

void BattleUnitHUD::UpdateReadyIndicator(const DeltaImp& activeCoolTime, bool isSillence) {
    const bool isReady = !activeCoolTime.isActive();
    const bool wasJustUsed = m_lastSkillValue >= 1.0f && activeCoolTime.ratio() < 1.0f;
    if (!isReady && !wasJustUsed) return;
    const size_t clip = isReady ? 0 : 1;
    if (!skillReadyAniRoot->IsPlaying(SundriesFunc::SafeGet(m_skillReadyAniClipName, clip)))
        Hud::PlayClip(skillReadyAniRoot, m_skillReadyAniClipName, clip);
    skillReadyRoot->SetEnabled(true);
    const float strength = isSillence ? 0.7f : 1.0f;
    if (isReady) skillReadyRoot->SetColor({strength, strength, strength, strength});
}

void BattleUnitHUD::ShowAllEffect(bool show, bool showChargeEffect) {
    skillGaugeMaintenanceEffect->ShowEffect(show);
    if (!m_attachActor || !m_attachActor->isPlayableActor) return;
    if (showChargeEffect) skillChargeSpotEffect->ShowEffect(show);
    skillChargeMaintenanceEffect->ShowEffect(show);
}

void BattleUnitHUD::RefreshBuffIcons() {
    if (m_attachActor && m_buffIcons) m_buffIcons->ShowBuffsOf(*m_attachActor);
}

} // namespace game
