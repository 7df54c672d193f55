/// A stage from its entry cost to its rewards, for all modes that are played that way. The server believes what the
/// client says of the battle itself.
#pragma once

#include "net/packets/StagePackets.h"
#include "sample/servers/game/Call.h"
#include "tables/rows/StageRows.h"

namespace standin {

/// Chances count in ten-thousandths.
inline constexpr std::int32_t Certain = 10000;

/// The battle that a player is in. A new start takes the place of one that was never finished.
struct RunningStage {
    ENGINE_RECORD(RunningStage)
    std::int64_t gameKey = 0; ///< 0 outside a battle
    std::int32_t stageID = 0;
    std::vector<std::int64_t> medals; ///< the player's own that fight
    bool hasFriend = false;           ///< whose medal fights too
    std::int32_t multiple = 1;        ///< of the cost and the gains, by an overload
    bool isOverloaded = false;
    std::int32_t continues = 0;
};

/// A deck that the caller has never had begins as that of the story.
game::DeckInfo& DeckOf(Call& call, game::TableEnum::StageDeck type);
/// Refuses a stage that is unknown, in a closed area, or of an event that doesn't run.
const game::THStageList& OpenStageRow(Call& call, std::int32_t stageID);
/// How many different stages the caller has cleared.
std::int32_t CountClearedStages(Call& call);

/// What the client tells of a battle in any mode, however it has ended.
struct Fighting {
    std::int32_t skills = 0;
    std::int32_t tags = 0;
    std::string felled; ///< pairs of a character and a count
};
// These count for quests.
void CountFighting(Call& call, const game::THStageList& stage, const Fighting& fighting);
void CountVictory(Call& call, const game::THStageList& stage, std::int64_t seconds);

/// Refuses unless that is the caller's battle.
RunningStage& RequireRunning(Call& call, std::int32_t stageID, std::int64_t gameKey);

void StartBattle(Call& call, const game::StartStageRequest& request, game::StartStageResponse& reply);
/// Gives what the battle was.
RunningStage FinishBattle(Call& call, const game::FinishStageRequest& request, game::FinishStageResponse& reply);

// These are for a stage that costs nothing and gives nothing, but counts for quests.

void StartFreeBattle(Call& call, const game::StartStageForNewMedalRequest& request,
                     game::StartStageForNewMedalResponse& reply);
void FinishFreeBattle(Call& call, const game::FinishStageForNewMedalRequest& request,
                      game::FinishStageForNewMedalResponse& reply);

} // namespace standin
