#include "screens/lobby/QZLobbyStage.h"

namespace game {

CLASS_TABLE(QZLobbyStage)

} // namespace game
