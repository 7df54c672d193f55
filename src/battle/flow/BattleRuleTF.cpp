#include "battle/flow/BattleRuleTF.h"

namespace game {

CLASS_TABLE(BattleRuleTF)

} // namespace game
