// An actor's commands. Each does its work and is then sent by the side that drives the actor; on the other side its
// handler calls the same command. How the arguments travel stands in the class table, in QZActor.cpp.

#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/skills/MASkillBase.h"
#include "core/CommonConst.h"
#include "core/scene/SceneObjects.h"
#include "state/quests/QuestTF.h"
#include "ui/framework/views/ViewController.h"

#include <cmath>

namespace game {

using engine::Vector3;
using TableEnum::SkillType;

namespace {

/// What becomes of the loop count -1 in one byte.
constexpr std::int32_t LoopForeverOnWire = 255;

constexpr Immediate ImmediateIf(bool immediate) {
    return immediate ? Immediate::Yes : Immediate::No;
}

} // namespace

// Actions

void QZActor::CmdAction(const std::string& actionName, int loopCount, float blendFrame, Immediate immediate) {
    const std::int32_t index = m_actionBase->GetElementIndex(actionName);
    if (immediate == Immediate::Yes)
        m_actionBase->SetAction(actionName, 0.0f, blendFrame, loopCount);
    else
        SetActionQueue(actionName, SameAction::Ignore, loopCount, blendFrame);
    SendCommand("CmdAction", {index, loopCount, blendFrame});
}

void QZActor::OnCmdAction(std::int32_t index, std::int32_t loopCount, float blendFrame) {
    if (!IsAfterOwnHit()) return;
    CmdAction(m_actionBase->GetElementName(index),
              loopCount == LoopForeverOnWire ? MBActionBase::LoopForever : loopCount, blendFrame);
}

void QZActor::CmdMixedAction(const std::string& actionName, ConditionAction conditionAction) {
    SetMixedActionQueue(actionName, SameAction::Ignore, conditionAction);
    SendCommand("CmdMixedAction", {m_actionBase->GetElementIndex(actionName), conditionAction == ConditionAction::Yes});
}

void QZActor::OnCmdMixedAction(std::int32_t index, bool isConditionAction) {
    CmdMixedAction(m_actionBase->GetElementName(index), isConditionAction ? ConditionAction::Yes : ConditionAction::No);
}

void QZActor::CmdStopMixedAction(const std::string& actionName) {
    const std::int32_t index = m_actionBase->GetElementIndex(actionName);
    StopMixedAction(actionName);
    SendCommand("CmdStopMixedAction", {index});
}

void QZActor::OnCmdStopMixedAction(std::int32_t index) {
    CmdStopMixedAction(m_actionBase->GetElementName(index));
}

// Walking and looking

void QZActor::CmdMove(const std::string& actionName, const Vector3& destination, const Vector3& arrivalLookDir) {
    m_movementBase->MovePos(destination, OnGround(arrivalLookDir), {.usePathFinder = !m_enableGhostMode});
    SetActionQueue(actionName, SameAction::Ignore);
    SendCommand("CmdMove",
                {Owner().Position(), m_actionBase->GetElementIndex(actionName), destination, arrivalLookDir});
}

void QZActor::OnCmdMove(Vector3 curPos, std::int32_t index, Vector3 destination, Vector3 lookDir) {
    if (!IsAfterOwnHit()) return;
    SetInterpolationPos(curPos, Interpolation::Yes);
    CmdMove(m_actionBase->GetElementName(index), destination, lookDir);
}

void QZActor::CmdMove(const std::string& actionName, const Actor& target, float stopDistance) {
    if (!IsInPlay(target)) return;
    m_movementBase->MoveTarget(target, stopDistance, MAMovementBase::UnitSizes::Include,
                               {.usePathFinder = !m_enableGhostMode});
    SetActionQueue(actionName, SameAction::Ignore);
    SendCommand("CmdMoveTarget",
                {Owner().Position(), m_actionBase->GetElementIndex(actionName), target->shortUniqueID(), stopDistance});
}

void QZActor::OnCmdMoveTarget(Vector3 curPos, std::int32_t index, std::uint16_t targetID, float stopDistance) {
    if (!IsAfterOwnHit()) return;
    SetInterpolationPos(curPos, Interpolation::Yes);
    CmdMove(m_actionBase->GetElementName(index), SearchByShort(targetID), stopDistance);
}

void QZActor::CmdStop(const std::string& actionName) {
    m_movementBase->ResetMove();
    SetActionQueue(actionName, SameAction::Ignore);
    SendCommand("CmdStop", {Owner().Position(), m_actionBase->GetElementIndex(actionName)});
}

void QZActor::OnCmdStop(Vector3 curPos, std::int32_t index) {
    if (!IsAfterOwnHit()) return;
    SetInterpolationPos(curPos, Interpolation::Yes);
    CmdStop(m_actionBase->GetElementName(index));
}

void QZActor::CmdLook(const Vector3& dir, Immediate immediate) {
    m_movementBase->LookDir(OnGround(dir), immediate);
    SendCommand("CmdLook", {dir, immediate == Immediate::Yes});
}

void QZActor::OnCmdLook(Vector3 dir, bool immediate) {
    CmdLook(dir, ImmediateIf(immediate));
}

void QZActor::CmdLook(const Actor& target, Immediate immediate) {
    if (!IsInPlay(target)) return;
    LookAt(*target, immediate);
    SendCommand("CmdLookTarget", {target->shortUniqueID(), immediate == Immediate::Yes});
}

void QZActor::OnCmdLookTarget(std::uint16_t targetID, bool immediate) {
    CmdLook(SearchByShort(targetID), ImmediateIf(immediate));
}

void QZActor::LookAt(const QZActor& target, Immediate immediate) {
    m_movementBase->LookDir(Normalize(OnGround(target.Owner().Position() - Owner().Position())), immediate);
}

void QZActor::LookAtAITarget() {
    if (const Actor target = m_aiBase->targetActor()) LookAt(*target, Immediate::No);
}

void QZActor::CmdWarp(const Vector3& position) {
    m_movementBase->MoveImmediate(position);
    SendCommand("CmdWarp", {position});
}

void QZActor::OnCmdWarp(Vector3 position) {
    CmdWarp(position);
}

void QZActor::CmdMagnetism(const Actor& target, float duration) {
    if (!IsInPlay(target)) return;
    if (NeedCalculateDamage(this)) SetMagnetism(target, target->Owner().Position(), duration);
    SendCommand("CmdMagnetism", {Owner().Position(), target->shortUniqueID(), magnetismLastTargetPos, duration});
}

void QZActor::OnCmdMagnetism(Vector3 curPos, std::uint16_t targetID, Vector3 lastTargetPos, float duration) {
    SetInterpolationPos(curPos, Interpolation::No);
    SetMagnetism(SearchByShort(targetID), lastTargetPos, duration);
}

// Skills and abilities

bool QZActor::CmdUseSkill(SkillType skillType, std::int32_t index, LookTarget lookTarget) {
    if (lookTarget == LookTarget::Yes) LookAtAITarget();
    ResetRandomSeed(PseudoRandomType::Skill);
    using Cooltime = MASkillBase::Cooltime;
    if (!m_skillBase->UseSkill(skillType, index, skillType == SkillType::Tag ? Cooltime::Ignore : Cooltime::Check))
        return false;

    m_movementBase->ResetMove();
    SendCommand("CmdUseSkill", {Owner().Position(), Owner().Forward(), skillType, index,
                                GetRandomSeed(PseudoRandomType::Skill), lookTarget == LookTarget::Yes});
    if (skillType == SkillType::Active && IsLocalActor()) {
        if (questTF()) questTF()->CheckAndAddQuests_CountUseActive(1);
        if (battleRuleTF()) ++battleRuleTF()->activeSkillCount;
    }
    if (battleRuleTF()) battleRuleTF()->UpdateUseSkill(m_stateBase->team, skillType);
    return true;
}

void QZActor::OnCmdUseSkill(Vector3 curPos, Vector3 dir, SkillType skillType, std::int32_t index, std::int32_t seed,
                            bool lookTarget) {
    if (skillType != SkillType::Die && !IsAfterOwnHit()) return;
    m_movementBase->ResetMove();
    SetInterpolationPos(curPos, Interpolation::Yes);
    Owner().SetForward(dir);
    SetRandomSeed(PseudoRandomType::Skill, seed);
    if (lookTarget) LookAtAITarget();
    m_skillBase->UseSkill(skillType, index, MASkillBase::Cooltime::Ignore);
}

bool QZActor::CmdAddAbility(const AbilityPtr& ability) {
    // A refused ability is back in its pool afterwards, and an accepted one may have changed the body.
    const std::int32_t skillAbilityID = ability->skillAbilityID();
    const float time = ability->holdingTime.value();
    const unique::id id = uniqueID();
    if (!m_stateBase->abilityStateBase->AddAbilityData(ability)) return false;
    if (const Actor body = Search(id)) body->SendCommand("CmdAddAbility", {skillAbilityID, time});
    return true;
}

void QZActor::OnCmdAddAbility(std::int32_t skillAbilityID, float time) {
    if (const AbilityPtr ability = QZAbility::CreateAbility(skillAbilityID, time, SkillType::Normal))
        CmdAddAbility(ability);
}

bool QZActor::CmdAddBasicAbility(const AbilityPtr& ability) {
    const bool isAdded = m_stateBase->abilityStateBase->AddBasicAbilityData(ability);
    m_stateBase->RefreshState(true, 1.0f);
    if (isAdded) SendCommand("CmdAddBasicAbility", {ability->skillAbilityID()});
    return isAdded;
}

void QZActor::OnCmdAddBasicAbility(std::int32_t skillAbilityID) {
    // Basic abilities never end, and each new one has all of them summed again.
    constexpr std::size_t MostBasicAbilities = 128;
    if (m_stateBase->abilityStateBase->basicsAbilityList().size() >= MostBasicAbilities) return;
    if (const AbilityPtr ability = QZAbility::CreateAbilityOutGame(skillAbilityID, CommonConst::ABILITY_DEFAULT_TIME))
        CmdAddBasicAbility(ability);
}

// Death and revival

void QZActor::CmdDie(const std::string& dieActionName, const Death& death) {
    MAAbilityState& abilities = *m_stateBase->abilityStateBase;
    if (abilities.IsApplyAbility(TableEnum::AbilityID::TransActor1) ||
        abilities.IsApplyAbility(TableEnum::AbilityID::TransActor2)) {
        const unique::id id = uniqueID();
        abilities.AbilityClear(MBAbilityState::Kinds::Uninitialize);
        if (const Actor body = Search(id); body && body.Get() != this) return body->CmdDie(dieActionName, death);
    }

    if (IsState(ActionState::Move)) m_movementBase->ResetMove();
    const bool usedDieSkill = death.checkDieSkill && m_skillBase->GetSkillInfo(SkillType::Die, 0) &&
                              CmdUseSkill(SkillType::Die, 0, LookTarget::Yes);
    if (!usedDieSkill) SetActionQueue(dieActionName.empty() ? "Die" : dieActionName, SameAction::Restart);

    m_stateBase->status.hp = 0.0f;
    if (!usedDieSkill)
        SendCommand("CmdDie", {m_actionBase->GetElementIndex(dieActionName), death.immediate, death.unconditional});
    OnDie(death);
}

void QZActor::OnCmdDie(std::int32_t index, bool immediate, bool unconditional) {
    CmdDie(m_actionBase->GetElementName(index),
           {.immediate = immediate, .checkDieSkill = false, .unconditional = unconditional});
}

void QZActor::CmdRevive(float chargeHp, float chargeSkillGauge) {
    const unique::id id = uniqueID(); // a transformed actor revives in its own body
    OnRevive(chargeHp, chargeSkillGauge);
    if (const Actor body = Search(id)) body->SendCommand("CmdRevive", {chargeHp, chargeSkillGauge});
}

void QZActor::OnCmdRevive(float chargeHp, float chargeSkillGauge) {
    if (std::isfinite(chargeHp) && std::isfinite(chargeSkillGauge))
        OnRevive(std::clamp(chargeHp, 0.0f, 1.0f), chargeSkillGauge);
}

// Switches

void QZActor::CmdInvincibility(bool enable) {
    m_stateBase->enableInvincibility = enable;
    SendCommand("CmdInvincibility", {enable});
}

void QZActor::OnCmdInvincibility(bool enable) {
    CmdInvincibility(enable);
}

void QZActor::CmdGhostMode(bool enable) {
    if (enable == m_enableGhostMode) return;
    SundriesFunc::ChangeLayer(&Owner(), enable ? "Actor_Ghost" : "Actor");
    m_enableGhostMode = enable;
    SendCommand("CmdGhostMode", {enable});
}

void QZActor::OnCmdGhostMode(bool enable) {
    CmdGhostMode(enable);
}

void QZActor::CmdHoldingHP(float ratio, HoldingHPRecoveryType type, std::int32_t eventID) {
    holdingHPRatio = ratio;
    holdingType = type;
    holdingEventID = eventID;
    SendCommand("CmdHoldingHP", {ratio, type, eventID});
}

void QZActor::OnCmdHoldingHP(float ratio, HoldingHPRecoveryType type, std::int32_t eventID) {
    if (std::isfinite(ratio)) CmdHoldingHP(std::clamp(ratio, 0.0f, 1.0f), type, eventID);
}

void QZActor::CmdChangeMetabolism(bool enable) {
    if (std::exchange(m_stateBase->enableMetabolism, enable) == enable) return;
    if (!enable || currentUsingType != UsingType::Battle) return;
    CreateBattleUnitHUD(ShowNow::Yes);
    m_skillBase->ResetCooltime(SkillType::Normal, MASkillBase::AllOfType, 1.0f);
}

} // namespace game
