#include "ui/parts/families/SetByItem.h"

namespace game {

CLASS_TABLE(SetByItem)

} // namespace game
