#include "battle/skills/MASkillBase.h"

#include "battle/abilities/AbilityTable.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/MABattleLog.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/QZCutscene.h"
#include "screens/battle/SkillCutsceneEffect.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

CLASS_TABLE(MASkillBase)

namespace {

/// The mixed action that shows the player whose Active skill is ready.
const std::string SkillReadyAction = "Buff_SkillActive";

} // namespace

void MASkillBase::OnCreate() {
    ComponentEx::OnCreate();
    m_actorBase = GetComponent<QZActor>();
    m_conditionSkillBase = GetComponent<MAConditionSkillBase>();
    if (!m_conditionSkillBase) m_conditionSkillBase = Owner().AddComponent<MAConditionSkillBase>();
}

void MASkillBase::OnFrame() {
    if (m_actorBase && !m_actorBase->IsDie() && m_actorBase->usingType() == UsingType::Battle) UpdateCooltime();
}

/// Whoever gets this body from its pool next has used no skill, and wasn't transformed.
void MASkillBase::OnDestroy() {
    ClearSkillInfo();
    m_curSkillType = SkillType::Normal;
    m_curSkillIndex = 0;
    transActorActiveCoolTime.reset();
    ComponentEx::OnDestroy();
}

// Building

void MASkillBase::Initialize(const std::optional<Numbers>& skillList) {
    if (!skillList) return;
    m_conditionSkillBase->Initialize();
    for (const std::int32_t key : *skillList)
        if (const auto* row = GTableMng::Instance().Key2Item<THCharSkill>(key)) AddSkillInfo(*row);
    CreateSkillCutscene();
}

void MASkillBase::AddSkillInfo(const THCharSkill& row) {
    const auto skill = std::make_shared<SkillInfo>();
    skill->index = GetSkillCountByType(row.skillType);
    m_dicSkillInfo[row.skillType].push_back(skill);

    skill->skillDamageID = row.skillDamge;
    skill->skillTableID = row.key;
    skill->skillType = row.skillType;
    skill->actionName = row.actionName;
    skill->rawCoolTime = row.coolTIme;
    skill->coolTime.Reset(row.coolTIme, VariationType::Increase, m_actorBase->IsRule(BattleRuleType::PvP));

    skill->conditionSkillId = row.conditionSkillId;
    if (row.conditionSkillId > 0)
        skill->conditionAbility = QZConditionAbility::Create(row.conditionSkillId, *m_actorBase, skill->actionName);
    if (skill->conditionAbility) skill->conditionAbility->skillType = row.skillType;

    for (const std::int32_t id : {row.skillAbilityID1, row.skillAbilityID2, row.skillAbilityID3})
        if (const auto data = AbilityTable::Instance().GetData(id))
            skill->skillAbilityList.push_back({data->skillID, data->time});
}

void MASkillBase::CreateSkillCutscene() {
    if (!m_actorBase->IsLocalActor() && !IsLastBoss()) return;
    for (const auto& [type, skills] : m_dicSkillInfo) {
        for (const SkillPtr& skill : skills) {
            skill->hasCutscene = GTableMng::Instance().ExistKey<THCutSceneTable>(skill->skillTableID);
            if (skill->hasCutscene)
                SkillCutsceneEffect::Create({}, skill->skillTableID, SkillCutsceneEffect::AllocOnly::Yes);
        }
    }
}

bool MASkillBase::IsLastBoss() const {
    const engine::Ref<QZStage> stage = QZStage::currentStage();
    const auto* mob = stage ? stage->monsterControl().GetMonsterInfo(m_actorBase->triggerMobID) : nullptr;
    return mob && mob->mobType == TableEnum::mobType::lastBoss;
}

// Look-ups

std::span<const MASkillBase::SkillPtr> MASkillBase::SkillsOf(SkillType type) const {
    const auto found = m_dicSkillInfo.find(type);
    return found == m_dicSkillInfo.end() ? std::span<const SkillPtr>() : found->second;
}

MASkillBase::SkillPtr MASkillBase::GetSkillInfo(SkillType type, int index) const {
    const std::span<const SkillPtr> skills = SkillsOf(type);
    return index >= 0 && index < std::ssize(skills) ? skills[index] : nullptr;
}

int MASkillBase::GetSkillCountByType(SkillType type) const {
    return static_cast<int>(SkillsOf(type).size());
}

MASkillBase::Numbers MASkillBase::GetSkillIDList() const {
    Numbers keys(SkillCount);
    for (int place = 0; place < SkillCount; ++place)
        if (const SkillPtr skill = GetSkillInfo(static_cast<SkillType>(place), 0)) keys[place] = skill->skillTableID;
    return keys;
}

// Cooldowns

void MASkillBase::UpdateCooltime() {
    QZActor& actor = *m_actorBase;
    if (!actor.stateBase()->enableMetabolism) {
        if (actor.ExistMixedAction(SkillReadyAction))
            actor.actionBase()->StopMixedAction(SkillReadyAction, MBActionBase::Objects::DestroyImmediate);
        return;
    }
    if (transActorActiveCoolTime) transActorActiveCoolTime->Update(1.0f);

    // By index: a script that hears of a ready skill may end the actor, and with it the map.
    bool isActiveReady = false;
    for (size_t place = 0; place < m_dicSkillInfo.size(); ++place) {
        const SkillType type = m_dicSkillInfo.nth(place)->first;
        for (int index = 0; const SkillPtr skill = GetSkillInfo(type, index); ++index)
            if (Charge(*skill) && type == SkillType::Active) isActiveReady = true;
    }
    if (isActiveReady && !IsInPool() && actor.IsLocalActor() && !actor.ExistMixedAction(SkillReadyAction))
        actor.actionBase()->SetMixedActionQueue({.actionName = SkillReadyAction, .blendFrame = 3.0f});
}

bool MASkillBase::Charge(SkillInfo& skill) {
    QZActor& actor = *m_actorBase;
    FollowCoolTimeRatio(skill);
    if (actor.GetCurrentAction() == skill.actionName) return false;
    if (skill.coolTime.Update(skill.timeScale)) {
        skill.isFirstChangeOccurrence = false;
        return false;
    }
    if (skill.isFirstChangeOccurrence) return true;

    actor.OnAIEvent(TriggerEvent::EventType::AIOnChargeSkillCooltime, {skill.skillType, skill.index});
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnChargeSkillCooltime,
                                   {actor.triggerUnitGroupID, skill.skillType, skill.index});
    skill.isFirstChangeOccurrence = true;
    return true;
}

void MASkillBase::FollowCoolTimeRatio(SkillInfo& skill) const {
    const bool isActive = skill.skillType == SkillType::Active;
    if (!isActive && (skill.skillType != SkillType::Normal || m_curSkillType != SkillType::Normal)) return;
    const MAState& state = *m_actorBase->stateBase();
    const float ratio = isActive ? state.skillCoolTime() : state.attackCoolTime();
    if (ratio == skill.prevCoolTimeRatio) return;

    // The charge is scaled by the new ratio itself, whatever the old one was: the skills are tuned to that.
    const float charged = skill.coolTime.value();
    skill.prevCoolTimeRatio = ratio;
    skill.coolTime.Reset(skill.rawCoolTime * ratio, false);
    skill.coolTime.SetValue(charged * ratio);
}

bool MASkillBase::IsEnoughCooltime(SkillType type, int index) const {
    const SkillPtr skill = GetSkillInfo(type, index);
    return skill && !skill->coolTime.isActive();
}

void MASkillBase::ResetCooltime(SkillType type, int index, float ratio) {
    for (const SkillPtr& skill : SkillsOf(type))
        if (index == AllOfType || index == skill->index) skill->coolTime.Reset(ratio, true);
}

void MASkillBase::ChargeSkillGauge(float coolTimeRatio, Gauge gauge) {
    for (const SkillPtr& skill : SkillsOf(SkillType::Active)) {
        DeltaImp& counter = skill->coolTime;
        const float share = counter.maxValue() * coolTimeRatio;
        counter.SetValue(std::max(gauge == Gauge::Add ? counter.value() + share : share, 0.0f));
    }
}

void MASkillBase::ChargeSkillGauge(float& increaseGauge, float coolTimeRatio, float fixedTime) {
    if (SkillsOf(SkillType::Active).empty()) return;
    increaseGauge = 0.0f;
    for (const SkillPtr& skill : SkillsOf(SkillType::Active)) {
        DeltaImp& counter = skill->coolTime;
        const float change = counter.maxValue() * coolTimeRatio + fixedTime;
        const float charged = counter.value() + change;
        increaseGauge += change;
        if (charged < 0.0f) increaseGauge -= charged;
        counter.SetValue(std::max(charged, 0.0f));
    }
}

// Use

bool MASkillBase::UseSkill(SkillType type, int index, Cooltime cooltime) {
    const SkillPtr skill = GetSkillInfo(type, index);
    if (!skill || (cooltime == Cooltime::Check && skill->coolTime.isActive())) return false;
    m_curSkillType = type;
    m_curSkillIndex = index;

    QZActor& actor = *m_actorBase;
    actor.actionBase()->InitFPS();
    if (type == SkillType::Active && actor.IsLocalActor()) actor.actionBase()->StopMixedAction(SkillReadyAction);
    actor.SetActionQueue(skill->actionName, QZActor::SameAction::Ignore);
    RaiseUseConditions(type);
    AnnounceUse(actor, type, index);
    skill->coolTime.Reset();
    if (!IsInPlay(m_actorBase)) return true; // a script has answered by removing the actor

    if (skill->hasCutscene && !QZCutscene::Hides(Owner())) {
        SkillCutsceneEffect::StopActiveEffect();
        // At once: a battle's course must not depend on how fast files are read.
        SkillCutsceneEffect::Create(m_actorBase, skill->skillTableID, SkillCutsceneEffect::AllocOnly::No);
    }
    if (!actor.isSummonActor && actor.battleLogBase()) actor.battleLogBase()->OnUseSkill(type);
    return true;
}

void MASkillBase::RaiseUseConditions(SkillType type) {
    if (type == SkillType::Tag) m_conditionSkillBase->IsConditionSkill(TableEnum::ActionCondition::Tag_Skill);
    if (type != SkillType::Active) return;
    m_conditionSkillBase->IsConditionSkill(TableEnum::ActionCondition::Skill);
    const MAAbilityState& abilities = *m_actorBase->stateBase()->abilityStateBase;
    if (const auto hiding = abilities.GetUpdateAbility<IAbility>(TableEnum::AbilityID::Target_Off))
        hiding->Uninitialize();
}

void MASkillBase::AnnounceUse(QZActor& actor, SkillType type, int index) {
    using enum TriggerEvent::EventType;
    const TriggerArguments byTeam{engine::Ref<QZActor>(&actor), actor.stateBase()->team, type};
    actor.OnAIEvent(AIOnUseSkill, {type, index});
    TellStageAndQuests(OnUseSkillByGroupID, {actor.triggerUnitGroupID, type, index});
    if (actor.battleDeckTF()) actor.battleDeckTF()->OnEvent(UserOnUseSkill, byTeam);
    if (actor.asyncTF()) actor.asyncTF()->OnEvent(UserOnUseSkill, byTeam);
}

} // namespace game
