/// What an ability state asks of a kind: the routine that looks after all its instances of one identifier.
#pragma once

#include "battle/abilities/QZAbility.h"

namespace game {

class IMBHitableObject;
class MBAbilityState;

/// What a kind is told when it is made. The state owns the kind, and outlives it.
struct AbilitySetup {
    MBAbilityState* abilityState = nullptr;
    AbilityList* timeAbilityList = nullptr; ///< The state's list, which all its kinds share.
    IMBHitableObject* hitable = nullptr;
    TableEnum::AbilityID id{};
    TableEnum::BuffType buffType{};
    TableEnum::Apply stack{};
    std::int32_t abnormalStackMax = 0;
};

class IAbility {
public:
    virtual ~IAbility() = default;

    /// When the holder has changed its body, `cloneAbility` is the instance that this one is a copy of; else null.
    virtual bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) = 0;
    /// One frame. False when nothing is left.
    virtual bool UpdateRoutine() = 0;
    virtual void Initialize(const AbilitySetup& setup) = 0;
    /// Ends all instances at once.
    virtual void Clear() = 0;
    /// Clears, and undoes what the kind itself has done to its holder.
    virtual bool Uninitialize() = 0;
    /// Ends the instances up to that grade at the next update, unless an aura holds them. False if there are none.
    virtual bool Remove(std::int32_t grade) = 0;
    virtual bool RemoveGroup(std::int32_t groupID) = 0;
    virtual int AbilityListCount() const = 0;
    virtual TableEnum::AbilityID GetAbilityID() const = 0;
    virtual TableEnum::BuffType IsBuffType() const = 0;
};

} // namespace game
