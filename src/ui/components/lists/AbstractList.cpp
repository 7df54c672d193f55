#include "ui/components/lists/AbstractList.h"

namespace game {

CLASS_TABLE(AbstractList)

} // namespace game
