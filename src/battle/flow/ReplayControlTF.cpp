#include "battle/flow/ReplayControlTF.h"

namespace game {

CLASS_TABLE(ReplayControlTF)

} // namespace game
