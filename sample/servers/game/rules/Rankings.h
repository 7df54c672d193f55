/// The best clear of each player on the stages that have a ranking: those of the train and the weekly dungeons.
#pragma once

#include "sample/servers/game/Call.h"
#include "tables/rows/StageRows.h"

namespace standin {

struct BestClear {
    ENGINE_RECORD(BestClear)
    std::int32_t stageID = 0;
    std::int32_t seconds = 0;
    std::int64_t day = 0;                ///< The midnight after it.
    std::int32_t earlierSeconds = 0;     ///< The best before that day; 0 for none.
    std::vector<game::MedalInfo> medals; ///< As they were then, with what they wore.
    std::vector<game::ItemInfo> items;
};

/// The caller has cleared the stage with these medals. Only a better time is kept; other stages are passed over. A
/// golden train has no rankings of its own: its clears count for the plain train's stages.
void RecordClear(Call& call, const game::THStageList& cleared, std::int32_t seconds,
                 const std::vector<std::int64_t>& medalNos);

/// The table's players play the stages that their level allows anew every day.
std::optional<BestClear> BestClearOf(Call& call, UserNo user, const game::THStageList& stage);
/// What the player's best was when the day began; 0 for none.
std::int32_t SecondsOfYesterday(const Call& call, const BestClear& clear);

} // namespace standin
