/*
 * Turns table rows, equipment and abilities into the stats an actor fights with, rolls criticals
 * and damage, and carries out changes of HP that abilities make. Initialize writes the raw values
 * from the character's rows, adds the equipment and clears the abilities before RefreshState
 * derives the current values. Corrections work on the raw values, so that they carry over into
 * later refreshes. HpProcess turns a loss or gain into a hit result, which reaches the actor
 * through OnDamage and then the attacker's log. OnCreate has to run before the rest, as it finds
 * the actor and the ability state.
 */
#include "battle/actors/stats/MAState.h"

#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/QZActorFormula.h"
#include "battle/flow/MABattleLog.h"
#include "battle/flow/QZItemFormula.h"
#include "battle/skills/MASkillBase.h"
#include "core/prefs/GameOption.h"
#include "core/util/GameConfig.h"
#include "core/util/IntExtention.h"
#include "engine/base/Random.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

using IntExtention::MillionPercent;

CLASS_TABLE(MBState)
CLASS_TABLE(MAState)

namespace {

/// Debuffs can't push the ratio below the floor; a floor of 1 stands for none.
void SetRatioFloor(AbilityValue& value, float floor) {
    // LimitValue takes all four limits at once, so the other three are handed back as they are.
    if (floor != 1.0f) value.LimitValue(value.maxAbs(), value.maxRatio(), value.minAbs(), floor);
}

/// Without its row, a stat stays as it is.
float PvPBalance(std::string_view key) {
    // The default of 10000 stands for a factor of 1.
    return MillionPercent(SundriesFunc::GetGameConfigInt(key, 10000));
}

} // namespace

void MAState::OnCreate() {
    MBState::OnCreate();
    actorBase = GetComponent<QZActor>();
    abilityStateBase = GetComponent<MAAbilityState>();
    // Added when the template has none, because the other methods use it without a check.
    if (!abilityStateBase) abilityStateBase = Owner().AddComponent<MAAbilityState>();
}

// Gives false if the character or its status row is missing. The values set up to that point
// remain, but the equipment, the enable flags and the refresh are left out, so such an actor isn't
// ready for use.
bool MAState::Initialize(const THActorTable& actorTableItem, std::int32_t charListTableID, std::int32_t actorLevel,
                         std::int32_t actorRank, std::int32_t soul, std::int32_t item,
                         const std::vector<std::int32_t>& options) {
    m_unitSize = actorTableItem.unitSize;
    massLevel = origMassLevel = actorTableItem.mass;
    rotateSpeed = actorTableItem.rotateSpeed;
    height = actorTableItem.height;
    soulID = soul;
    itemID = item;
    optionData = options;

    const THCharList* character = QZActorFormula::GetCharacterTableItem(charListTableID);
    if (!character) return false;
    actorName = StringMng::Get(character->name);
    transActorCharListTableID = {character->transActor1, character->transActor2};
    originalTransActorCharListTableID = 0;
    originalTransActorSkillsLevel.clear();
    unitAttributeType = character->attributeType;
    // Equipment adds to the block, so an actor from the pool must not keep that of its last use.
    status.Clear();
    revivable = false;
    // No refresh yet, since the equipment that it reads is made only below.
    if (!RefreshActorStatusBase(charListTableID, actorLevel, actorRank, false)) return false;

    equipStatus = QZItemFormula::CreateItemState(itemID, optionData);
    soulStatus = QZItemFormula::CreateItemState(soulID);
    SetEquipmentStatusBase();
    enableRevive = enableMass = enableMetabolism = enableTag = enableSkill = true;
    enableInvincibility = false;
    // Must come before RefreshState, which would otherwise work abilities from the last use into
    // the new stats.
    abilityStateBase->Initialize(MBAbilityState::Basics::Clear);
    RefreshState(true, 1.0f);
    return true;
}

// Level and rank are kept even if the rows are missing, and so is the status ID if only the status
// row is. The raw values are written anew from the rows, so factors that a correction had
// multiplied into them are gone afterwards.
bool MAState::RefreshActorStatusBase(std::int32_t charListTableID, std::int32_t actorLevel, std::int32_t actorRank,
                                     bool refreshState) {
    level = actorLevel;
    rank = actorRank;
    const THCharList* character = nullptr;
    const THStatus* statusRow = nullptr;
    const bool hasRows =
        QZActorFormula::GetCharacterAndStatusTableItems(charListTableID, rank, level, character, statusRow);
    if (character) status.statusID = character->statusID;
    if (!hasRows) return false;
    SetActorStatusBase(*character, *statusRow);
    if (refreshState) RefreshState(true, 1.0f);
    return true;
}

void MAState::SetActorStatusBase(const THCharList& charTableItem, const THStatus& statusTableItem) {
    groupId = charTableItem.charGroupID;
    eType = charTableItem.type;
    eRank = charTableItem.rank;
    tribe = charTableItem.tribe;
    skillGroupID = charTableItem.skillGroupID;
    status.statusSum = statusTableItem.statusSum;
    status.rawHp = QZActorFormula::GetRawHP(charTableItem, statusTableItem);
    status.rawAtk = QZActorFormula::GetRawAttack(charTableItem, statusTableItem);
    status.rawDef = QZActorFormula::GetRawDefense(charTableItem, statusTableItem);
    status.rawMoveSpeed = charTableItem.moveSpeed;
    status.rawCritical = QZActorFormula::GetRawCritical(charTableItem);
    status.rawCriticalDamage = QZActorFormula::GetRawCriticalDamage(charTableItem);
    status.rawShieldPoint = QZActorFormula::GetRawShieldPoint(charTableItem);
}

// Adds to the block without clearing it, so calling it twice without status.Clear() in between
// would count the equipment twice.
void MAState::SetEquipmentStatusBase() {
    status.SetEquipmentStatusAndState(equipStatus);
    status.SetEquipmentStatusAndState(soulStatus);
}

// The order matters: the block is reset first, then takes the item and the soul, and the abilities
// work on that sum. With refreshAll, HP becomes the given share of the new maximum, so 0.5 of 1000
// gives 500, while the shield is filled up whatever the share. Without it, the method stops before
// HP and shield are refilled.
void MAState::RefreshState(bool refreshAll, float chargeHp) {
    status.InitRefresh();
    status.RefreshState(equipStatus);
    status.RefreshState(soulStatus);

    const MAAbilityState& abilities = *abilityStateBase;
    status.maxHp = abilities.maxHp.CalculateValue(status.maxHp);
    status.attack = abilities.attack.CalculateValue(status.attack);
    status.defence = abilities.defence.CalculateValue(status.defence);
    status.moveSpeed = abilities.CalculateMoveSpeed(status.moveSpeed);
    status.maxShieldPoint = abilities.shield.CalculateValue(status.maxShieldPoint);
    if (!refreshAll) return;
    status.hp = status.maxHp * chargeHp;
    status.shieldPoint = status.maxShieldPoint;
}

// Corrections

void MAState::RefreshCorrection(StateCorrectionType type, std::int32_t tableID) {
    // tableID is a key into a different table for each type, and PvP doesn't use it. Other types
    // change nothing.
    if (type == StateCorrectionType::StageMonster) CorrectForStage(tableID);
    if (type == StateCorrectionType::Summon) CorrectForSummon(tableID);
    if (type == StateCorrectionType::PvP) CorrectForPvP();
}

void MAState::CorrectForStage(std::int32_t tableID) {
    const THStageBalance* row = GTableMng::Instance().Key2Item<THStageBalance>(tableID);
    if (!row) return;
    // The factors are multiplied into the raw values, so a second call adds to the first: 1.2
    // applied twice makes 1.44.
    status.rawAtk *= MillionPercent(row->attackBalance);
    status.rawHp *= MillionPercent(row->hpBalance);
    status.rawDef *= MillionPercent(row->defenseBalance);
    // The floors limit only what abilities do to attack and defence. They have to be in place
    // before the refresh below calculates with them.
    SetRatioFloor(abilityStateBase->attack, row->atkdownlimit);
    SetRatioFloor(abilityStateBase->defence, row->defdownlimit);
    ScaleActiveCoolTimes(MillionPercent(row->cooltimeBalance));
    revivable = row->revivable;
    RefreshState(true, 1.0f);
}

// Scales the critical values as well, but sets no floors and leaves the cool times alone.
void MAState::CorrectForSummon(std::int32_t tableID) {
    const THSummonTable* row = GTableMng::Instance().Key2Item<THSummonTable>(tableID);
    if (!row) return;
    status.rawAtk *= MillionPercent(row->attackRatio);
    status.rawDef *= MillionPercent(row->defenceRatio);
    status.rawHp *= MillionPercent(row->vitalRatio);
    status.rawCritical *= MillionPercent(row->criticalRatio);
    status.rawCriticalDamage *= MillionPercent(row->criticalDamageRatio);
    RefreshState(true, 1.0f);
}

void MAState::CorrectForPvP() {
    status.rawHp *= PvPBalance("R_PVP_BALANCE_HP");
    status.rawAtk *= PvPBalance("R_PVP_BALANCE_ATTACK");
    status.rawDef *= PvPBalance("R_PVP_BALANCE_DEFENSE");
    ScaleActiveCoolTimes(PvPBalance("R_PVP_BALANCE_COOLTIME"));
}

void MAState::ScaleActiveCoolTimes(float factor) const {
    const engine::Ref<MASkillBase> skills = actorBase->skillBase();
    for (int index = 0; skills && index < skills->GetSkillCountByType(TableEnum::SkillType::Active); ++index)
        if (const MASkillBase::SkillPtr skill = skills->GetSkillInfo(TableEnum::SkillType::Active, index))
            skill->coolTime.Reset(skill->coolTime.maxValue() * factor, false);
}

// Rolls

bool MAState::IsCritical() const {
    return IsCritical(status, *abilityStateBase);
}

bool MAState::IsCritical(const MBStateBase& stateBase, const MBAbilityState& abilities) {
    // The chances are added, not multiplied: 0.1 raw, 0.05 from abilities and 0.1 in the block
    // make 0.25, about one hit in four. A sum of 1 or more is always critical, a negative one
    // never.
    return engine::Random::Shared().Range(0.0f, 1.0f) <=
           stateBase.rawCritical + (abilities.criticalRatio() + stateBase.critical);
}

float MAState::CalculateCriticalDamage(float raw, float criticalDamageRatio,
                                       const AbilityValue& abilityCriticalDamage) {
    // The absolute part is in table units and has to be converted, while the others are factors
    // already. With 1.5 raw, 0.2 from the block, a ratio of 0.2 and an absolute 1000, which is
    // 0.1, the result is 2.0. However far debuffs push the sum down, it stays at STATE_CRIDAM_MIN
    // or above.
    return std::max(GameOption::Instance().STATE_CRIDAM_MIN, abilityCriticalDamage.ratio() +
                                                                 MillionPercent(abilityCriticalDamage.abs()) + raw +
                                                                 criticalDamageRatio);
}

float MAState::CalculateAttack(const MBStateBase& stateStatusBase, const MBAbilityState& abilities,
                               float& criticalDamage, bool& isCritical) {
    const float spread = GameOption::Instance().RDM_DMG;
    // A spread of 0.1 turns an attack of 200 into something between 180 and 220.
    const float luck = engine::Random::Shared().Range(-spread, spread);
    isCritical = IsCritical(stateStatusBase, abilities);
    // The critical factor is handed out on its own and isn't part of the returned attack, so the
    // caller has to apply it. It is 0 without a critical, which makes isCritical the value to ask
    // first.
    criticalDamage = isCritical ? CalculateCriticalDamage(stateStatusBase.rawCriticalDamage,
                                                          stateStatusBase.criticalDamage, abilities.criticalDamage)
                                : 0.0f;
    return (luck + 1.0f) * stateStatusBase.attack;
}

// Changes of HP that abilities make

void MAState::HpProcess(HitResult* hitResult, float addHp) {
    // Abilities that take effect together go on after the one that kills.
    if (notCallHpProcess || status.hp <= 0.0f) return;
    // A hit result that is given takes precedence, and addHp is ignored. Only positive damage goes
    // through CalculateDamage; zero and healing are delivered as they are.
    if (hitResult) {
        hitResult->hitActionType = HitActionType::Ability;
        if (hitResult->damage > 0.0f) actorBase->CalculateDamage(*hitResult);
        return Deliver(*hitResult);
    }
    // A change of practically nothing makes no hit, so neither OnDamage nor a log hears of it.
    if (engine::Approximately(addHp, 0.0f)) return;

    const PooledRecord<HitResult> own;
    own->hitActionType = HitActionType::Ability;
    own->damageProb = 1.0f;
    // The actor counts as its own attacker here, so Deliver writes the change into its own log.
    own->attacker = actorBase->hitBase();
    own->isFixedDamage = true;
    if (addHp < 0.0f) {
        // Damage is positive for a loss and negative for a gain: an addHp of -50 becomes a damage
        // of 50, while FillHeal turns a positive addHp into negative damage.
        own->damage = -addHp;
        actorBase->CalculateDamage(*own);
    } else {
        FillHeal(*own, addHp);
    }
    Deliver(*own);
}

void MAState::FillHeal(HitResult& hitResult, float addHp) const {
    hitResult.isCritical = IsCritical();
    const float spread = GameOption::Instance().RDM_DMG;
    // The spread is drawn from the actor's State numbers, whose seed OnAbility sets. An addHp of
    // 100 with a draw of 0.05 and a critical factor of 1.5 gives a damage of -157.5.
    float factor = 1.0f + actorBase->RandomRange(PseudoRandomType::State, -spread, spread);
    if (hitResult.isCritical)
        factor *=
            CalculateCriticalDamage(status.rawCriticalDamage, status.criticalDamage, abilityStateBase->criticalDamage);
    hitResult.damage = -(factor * addHp);
}

void MAState::Deliver(HitResult& hitResult) const {
    // The actor takes the hit first, so the log gets the record as OnDamage left it. An attacker
    // that is no actor, or has no log, is skipped.
    actorBase->OnDamage(hitResult);
    if (const engine::Ref<QZActor> attacker = hitResult.attackerActor(); attacker && attacker->battleLogBase())
        attacker->battleLogBase()->OnGiveDamage(&hitResult);
}

// What its abilities make of it

float MAState::attackCoolTime() const {
    return abilityStateBase->attackCoolTimeRatio();
}

float MAState::skillCoolTime() const {
    // The block's value is a reduction: a ratio of 1 less 0.3 leaves 0.7. The floor of 0 keeps a
    // large reduction from making the cool time negative.
    return std::max(0.0f, abilityStateBase->skillCoolTimeRatio() - status.skillCoolTime);
}

// The ability state tells what is possible for moving, attacking and skills, so these three are
// negated. Immunity to hit motions and targetOff already are refusals and pass through unchanged.
bool MAState::canNotMove() const {
    return !abilityStateBase->moveable();
}

bool MAState::canNotAttack() const {
    return !abilityStateBase->attackPossibility();
}

bool MAState::canNotSkill() const {
    return !abilityStateBase->skillPossibility();
}

bool MAState::canNotHitMotion() const {
    return abilityStateBase->hitMotionImmune();
}

bool MAState::canNotTarget() const {
    return abilityStateBase->targetOff();
}

} // namespace game
