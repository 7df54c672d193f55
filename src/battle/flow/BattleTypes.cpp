#include "battle/flow/BattleTypes.h"

namespace game {

ENUM_TABLE(BattleRuleType, MEMBER(Normal), MEMBER(PvP), MEMBER(Defence), MEMBER(Escort), MEMBER(Infiltration),
           MEMBER(Lobby), MEMBER(PvPAsync), MEMBER(Coop), MEMBER(Cutscene))
ENUM_TABLE(BattleResultType, MEMBER(Success), MEMBER(Fail), MEMBER(Draw), MEMBER(FailDraw), MEMBER(Giveup))
ENUM_TABLE(DeckStatus, MEMBER(None), MEMBER(Active), MEMBER(Bench), MEMBER(Drag))
ENUM_TABLE(RestrictiveTagAreaSpace, MEMBER(Local), MEMBER(World))
ENUM_TABLE(TimerType, MEMBER(Application), MEMBER(Stage), MEMBER(Replay), MEMBER(Stage_Realtime))

} // namespace game
