#include "screens/medal/OnUpdateItems.h"

namespace game {

CLASS_TABLE(OnUpdateItems, FIELD(blockInvoke))

} // namespace game
