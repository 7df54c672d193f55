/// The words that the battle's rules, deck and clocks share with actors, triggers and screens.
#pragma once

#include "engine/classes/EnumTable.h"

namespace game {

enum class BattleRuleType : std::int32_t {
    Normal,
    PvP,
    Defence,
    Escort,
    Infiltration,
    Lobby,
    PvPAsync,
    Coop,
    Cutscene
};
ENGINE_ENUM(BattleRuleType)

/// The server's finish codes are the same numbers.
enum class BattleResultType : std::int32_t { Success, Fail, Draw, FailDraw, Giveup };
ENGINE_ENUM(BattleResultType)

enum class DeckStatus : std::int32_t {
    None,   ///< not placed yet
    Active, ///< on the field
    Bench,  ///< resting, shown on a card
    Drag,   ///< being dragged from its card
};
ENGINE_ENUM(DeckStatus)

/// What the angle of a restrictive tag area is measured from: the unit's facing, or the world's forward axis.
enum class RestrictiveTagAreaSpace : std::int32_t { Local, World };
ENGINE_ENUM(RestrictiveTagAreaSpace)

enum class TimerType : std::int32_t { Application, Stage, Replay, Stage_Realtime };
ENGINE_ENUM(TimerType)

} // namespace game
