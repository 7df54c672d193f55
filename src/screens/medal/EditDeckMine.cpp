#include "screens/medal/EditDeckMine.h"

namespace game {

CLASS_TABLE(EditDeckMine)
CLASS_TABLE(EditDeckMinePrefabParts)

} // namespace game
