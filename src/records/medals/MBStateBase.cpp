/*
 * Does the arithmetic of stats, partly through tables of member pointers. Changes to the raw
 * values must come before `InitRefresh`, which copies them to the effective ones, and
 * `RefreshState` then applies an item's ratios to those copies.
 */
#include "records/medals/MBStateBase.h"

namespace game {

namespace {

using Stat = float MBStateBase::*;

// `Add` and `Remove` see only the stats in these two tables, so a new one must be listed here to
// be counted.
constexpr Stat RawStats[] = {&MBStateBase::rawHp,         &MBStateBase::rawAtk,      &MBStateBase::rawDef,
                             &MBStateBase::rawMoveSpeed,  &MBStateBase::rawCritical, &MBStateBase::rawCriticalDamage,
                             &MBStateBase::rawShieldPoint};
constexpr Stat EffectiveStats[] = {&MBStateBase::maxHp,          &MBStateBase::hp,
                                   &MBStateBase::maxShieldPoint, &MBStateBase::shieldPoint,
                                   &MBStateBase::attack,         &MBStateBase::defence,
                                   &MBStateBase::moveSpeed,      &MBStateBase::skillCoolTime,
                                   &MBStateBase::critical,       &MBStateBase::criticalDamage};

} // namespace

void MBStateBase::Add(const MBStateBase& stateBase) {
    for (const Stat stat : RawStats)
        this->*stat += stateBase.*stat;
    for (const Stat stat : EffectiveStats)
        this->*stat += stateBase.*stat;
}

void MBStateBase::Remove(const MBStateBase& stateBase) {
    for (const Stat stat : RawStats)
        this->*stat -= stateBase.*stat;
    for (const Stat stat : EffectiveStats)
        this->*stat -= stateBase.*stat;
}

void MBStateBase::SetEquipmentStatusAndState(const std::optional<MBStateBase>& equipBase) {
    if (!equipBase) return;
    // Items compound: a raw 200 with two ratios of 0.1 becomes 220, then 242.
    for (const Stat stat : RawStats)
        this->*stat += this->*stat * (*equipBase).*stat;
    // These are plain sums that `InitRefresh` doesn't reset, so a second call with the same item
    // would count them twice.
    skillCoolTime += equipBase->skillCoolTime;
    critical += equipBase->critical;
    criticalDamage += equipBase->criticalDamage;
    shieldPoint += equipBase->shieldPoint;
}

void MBStateBase::InitRefresh() {
    maxHp = rawHp;
    attack = rawAtk;
    defence = rawDef;
    moveSpeed = rawMoveSpeed;
    // `maxHp` is still the raw HP here: 1000 with a share of 0.2 gives 200, whatever ratio is put
    // on the HP later.
    maxShieldPoint = maxHp * rawShieldPoint;
}

void MBStateBase::RefreshState(const std::optional<MBStateBase>& equipBase) {
    if (!equipBase) return;
    maxHp += maxHp * equipBase->maxHp;
    attack += attack * equipBase->attack;
    defence += defence * equipBase->defence;
    // Speed and shield are added unscaled: a speed of 3 with 0.5 becomes 3.5, where an attack of 3
    // would become 4.5.
    moveSpeed += equipBase->moveSpeed;
    maxShieldPoint += equipBase->maxShieldPoint;
}

} // namespace game
