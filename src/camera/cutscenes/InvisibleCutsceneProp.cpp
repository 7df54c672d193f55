#include "camera/cutscenes/InvisibleCutsceneProp.h"

namespace game {

CLASS_TABLE(InvisibleCutsceneProp)

} // namespace game
