#include "screens/battle/BattleUnitGaugeHUD.h"

#include "battle/actors/QZActor.h"
#include "battle/skills/MASkillBase.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "screens/battle/Hud.h"
#include "ui/framework/widgets/FollowWorld.h"

namespace game {

using engine::Ref;

CLASS_TABLE(BattleUnitGaugeUpdater)
CLASS_TABLE(BattleUnitSkillCooltimeUpdater)
CLASS_TABLE(BattleUnitGaugeHUD, FIELD(attachBoneName), NEEDED_FIELD(baseGauge))

void BattleUnitSkillCooltimeUpdater::SetTarget(const Ref<QZActor>& target) {
    m_targetUnit = target;
}

float BattleUnitSkillCooltimeUpdater::Calculate() {
    if (!m_targetUnit || m_targetUnit->IsDie()) return 0.0f;
    const MASkillBase::SkillPtr active = m_targetUnit->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0);
    return active ? active->coolTime.ratio() : 0.0f;
}

void BattleUnitGaugeHUD::OnCreate() {
    Base::OnCreate();
    m_followBase = GetComponent<MUFollowWorldTransform>();
    m_groupBase = GetComponent<engine::CanvasGroup>();
    m_updater = GetComponent<BattleUnitGaugeUpdater>();
}

void BattleUnitGaugeHUD::Open(const Ref<QZActor>& actor, ShowNow show) {
    Open(Tween::Yes, show);
    AttachActor(actor);
}

void BattleUnitGaugeHUD::AttachActor(const Ref<QZActor>& actor) {
    Owner().SetLocalScale(engine::Vector3::One());
    m_attachActor = actor;
    m_attachActorUniqueID = actor->uniqueID();
    m_destorySelf = false;
    m_updater->SetTarget(actor);
    m_followBase->SetAttachTransform(Hud::AttachPoint(*actor, attachBoneName));
    m_followBase->SetPivotOffset(Hud::OverHead(*actor));
    m_followBase->UpdatePosition();
    UpdateProgress();
}

void BattleUnitGaugeHUD::OnFrame() {
    if (!m_destorySelf) CheckDestroy();
    UpdateProgress();
}

void BattleUnitGaugeHUD::CheckDestroy() {
    // A unit that has changed its body is another actor with the same id.
    if (!m_attachActor)
        if (const Ref<QZActor> successor = QZActor::Search(m_attachActorUniqueID)) AttachActor(successor);
    if (Hud::IsStanding(m_attachActor)) return;
    m_destorySelf = true;
    Hud::CloseGently(*this);
}

void BattleUnitGaugeHUD::UpdateProgress() {
    if (!m_attachActor) return;
    m_groupBase->SetAlpha(m_attachActor->invisibleHUD ? 0.0f : 1.0f);
    baseGauge->SetFillAmount(m_updater->Calculate());
}

} // namespace game
