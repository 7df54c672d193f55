#include "screens/lobby/LobbyFrame.h"

namespace game {

CLASS_TABLE(LobbyFrame)

} // namespace game
