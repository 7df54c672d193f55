#include "screens/sample/AutoPlayHUD.h"

namespace game {

CLASS_TABLE(AutoPlayHUD)

} // namespace game
