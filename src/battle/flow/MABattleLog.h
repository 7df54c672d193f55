/// What one actor has done and suffered in its battle, for the game logs. Nothing in the battle depends on it.
#pragma once

#include "core/ComponentEx.h"
#include "tables/TableEnum.h"

namespace game {

struct HitResult;

struct BattleCounters {
    std::int32_t normalSkillUseCount = 0;
    std::int32_t normalSkillTotalDamage = 0;
    std::int32_t activeSkillUseCount = 0;
    std::int32_t activeSkillTotalDamage = 0;
    std::int32_t tagSkillUseCount = 0;
    std::int32_t tagSkillTotalDamage = 0;
    std::int32_t totalSkillUseCount = 0;
    std::int32_t totalGiveDamage = 0;
    std::int32_t totalGiveHeal = 0;
    std::int32_t totalRecvDamage = 0;
    std::int32_t totalRecvHeal = 0;
    std::int32_t deathCount = 0;
    std::int32_t reviveCount = 0;
    std::int32_t battleEntryCount = 0; ///< the deck counts this and the next, also after the battle's end
    std::int32_t restCount = 0;
};

class MABattleLog : public ComponentEx, public BattleCounters {
    ENGINE_CLASS(MABattleLog, ComponentEx)

public:
    /// True until a trigger has ended the battle. Later calls of the functions below don't count.
    static bool EnableBattleLogging();

    /// A damage of 0 or less is healing.
    void OnRecvDamage(std::int32_t incomeDamage, std::int32_t addDamage);
    /// Null counts nothing.
    void OnGiveDamage(const HitResult* hitResult);
    void OnUseSkill(TableEnum::SkillType skillType);
    void Revive();
    void Die();

protected:
    /// An actor that comes from its pool counts from 0 again.
    void OnCreate() override;
};

} // namespace game
