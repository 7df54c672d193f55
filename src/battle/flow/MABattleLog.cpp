#include "battle/flow/MABattleLog.h"

#include "battle/flow/BattleRuleTF.h"
#include "battle/hits/HitResults.h"
#include "state/Holder.h"

namespace game {

CLASS_TABLE(MABattleLog)

namespace {

/// A counter stops at its largest value.
void CountUp(std::int32_t& counter, double amount) {
    counter = engine::ToInt32(counter + amount);
}

} // namespace

void MABattleLog::OnCreate() {
    ComponentEx::OnCreate();
    static_cast<BattleCounters&>(*this) = {};
}

bool MABattleLog::EnableBattleLogging() {
    const engine::Ref<BattleRuleTF> battleRuleTF = FindHolder<BattleRuleTF>();
    return !battleRuleTF || !battleRuleTF->battleEndInTrigger;
}

void MABattleLog::OnRecvDamage(std::int32_t incomeDamage, std::int32_t addDamage) {
    if (!EnableBattleLogging()) return;
    if (incomeDamage > 0)
        CountUp(totalRecvDamage, static_cast<double>(incomeDamage) + addDamage);
    else
        CountUp(totalRecvHeal, -static_cast<double>(incomeDamage));
}

void MABattleLog::OnGiveDamage(const HitResult* hitResult) {
    if (!hitResult || !EnableBattleLogging()) return;
    const std::int32_t amount = engine::ToInt32(std::abs(hitResult->damage));
    if (hitResult->damage < 0.0f) return CountUp(totalGiveHeal, amount);

    CountUp(totalGiveDamage, amount);
    if (hitResult->skillType == TableEnum::SkillType::Normal) CountUp(normalSkillTotalDamage, amount);
    if (hitResult->skillType == TableEnum::SkillType::Active) CountUp(activeSkillTotalDamage, amount);
    if (hitResult->skillType == TableEnum::SkillType::Tag) CountUp(tagSkillTotalDamage, amount);
}

void MABattleLog::OnUseSkill(TableEnum::SkillType skillType) {
    if (!EnableBattleLogging()) return;
    ++totalSkillUseCount;
    if (skillType == TableEnum::SkillType::Normal) ++normalSkillUseCount;
    if (skillType == TableEnum::SkillType::Active) ++activeSkillUseCount;
    if (skillType == TableEnum::SkillType::Tag) ++tagSkillUseCount;
}

void MABattleLog::Revive() {
    if (EnableBattleLogging()) ++reviveCount;
}

void MABattleLog::Die() {
    if (EnableBattleLogging()) ++deathCount;
}

} // namespace game
