#include "screens/gacha/QZGachaStage.h"

namespace game {

CLASS_TABLE(QZGachaStage)

} // namespace game
