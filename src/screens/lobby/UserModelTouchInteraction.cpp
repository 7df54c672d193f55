/*
 * Registers the component's class with a table that lists no members.
 */
#include "screens/lobby/UserModelTouchInteraction.h"

namespace game {

CLASS_TABLE(UserModelTouchInteraction)

} // namespace game
