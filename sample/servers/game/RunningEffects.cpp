/*
 * Keeps a player's timed effects in a record of their own and drops the ended ones whenever the
 * list is fetched, even one expiring right now.
 */
#include "sample/servers/game/RunningEffects.h"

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

} // namespace standin
