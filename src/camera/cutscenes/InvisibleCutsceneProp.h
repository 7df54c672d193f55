/// Marks a part of a stage that is hidden while a cutscene plays.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class InvisibleCutsceneProp : public ComponentEx {
    ENGINE_CLASS(InvisibleCutsceneProp, ComponentEx)
};

} // namespace game
