#include "screens/shop/ShopUI.h"

namespace game {

CLASS_TABLE(ShopUI)

} // namespace game
