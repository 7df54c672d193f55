#include "screens/lobby/LobbyDecoItemData.h"

namespace game {

CLASS_TABLE(LobbyDecoItemData)

} // namespace game
