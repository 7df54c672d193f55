/// A view that is open throughout a battle. All that it holds comes from its template.
#pragma once

#include "screens/battle/CaptionPool.h"

namespace game {

class AbilityEffectPoolUI : public ViewControllerInGame {
    ENGINE_CLASS(AbilityEffectPoolUI, ViewControllerInGame)

public:
    // These open it before the battle begins.

    static void Cache() { CacheBattleView("AbilityEffectPoolUI"); }
    static engine::Routine CacheAsync() { return CacheBattleViewAsync("AbilityEffectPoolUI"); }
};

} // namespace game
