#include "screens/gacha/GachaDirectingCutScene.h"

namespace game {

CLASS_TABLE(GachaDirectingCutScene)

} // namespace game
