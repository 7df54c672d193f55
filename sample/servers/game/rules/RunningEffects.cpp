#include "sample/servers/game/rules/RunningEffects.h"

namespace standin {

struct RunningEffects {
    ENGINE_RECORD(RunningEffects)
    std::vector<game::PeriodSkillInfo> effects;
};
CLASS_TABLE(RunningEffects, FIELD(effects))

std::vector<game::PeriodSkillInfo>& EffectsRunningNow(Call& call) {
    std::vector<game::PeriodSkillInfo>& effects = call.Own<RunningEffects>().effects;
    std::erase_if(effects, [&](const game::PeriodSkillInfo& effect) { return effect.expireTime <= call.now; });
    return effects;
}

void StartEffect(Call& call, const game::THFixedTermAbility& term) {
    std::vector<game::PeriodSkillInfo>& effects = EffectsRunningNow(call);
    auto effect = std::ranges::find(effects, term.key, &game::PeriodSkillInfo::id);
    if (effect == effects.end()) {
        effect = effects.emplace(effect);
        effect->id = term.key;
        effect->stageType = term.validStageType;
        effect->expireTime = call.now;
    }
    effect->expireTime += term.fixedTerm;
}

void StartEffect(Call& call, std::int32_t skillAbilityID) {
    const auto terms = call.tables.Where<game::THFixedTermAbility>(
        [=](const game::THFixedTermAbility& term) { return term.skillAbilityID == skillAbilityID; });
    Require(!terms.empty());
    StartEffect(call, *terms.front());
}

} // namespace standin
