/// What each ability does, worked out from the tables once.
#pragma once

#include "core/Singleton.h"
#include "records/MBStateBase.h"
#include "tables/TableEnum.h"

#include <memory>

namespace game {

// TODO: all other values of an ability; these are the ones that equipment gives.
struct AbilityData {
    TableEnum::AbilityID abilityID{};
    AbilityValueType abilityValue{}; ///< A set of them.
    float attackRatio = 0.0f;
    float defenceRatio = 0.0f;
    float criticalRatio = 0.0f;
    float maxHpRatio = 0.0f;
    float criticalDamageRatio = 0.0f;
};

class AbilityTable : public Singleton<AbilityTable> {
public:
    /// By the key of THSkillAbility; null without a row.
    std::shared_ptr<const AbilityData> GetData(std::int32_t skillID) const;

private:
    friend Singleton;
    AbilityTable() = default;
};

} // namespace game
