#include "screens/lobby/LobbyUI.h"

namespace game {

CLASS_TABLE(LobbyUI)

} // namespace game
