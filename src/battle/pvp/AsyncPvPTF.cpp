#include "battle/pvp/AsyncPvPTF.h"

namespace game {

CLASS_TABLE(AsyncPvPTF)

} // namespace game
