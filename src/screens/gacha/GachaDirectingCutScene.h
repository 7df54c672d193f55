/// The scene that shows what was drawn.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class GachaDirectingCutScene : public ComponentEx {
    ENGINE_CLASS(GachaDirectingCutScene, ComponentEx)

public:
    /// The one that is playing.
    // TODO: the scene itself, which sets this.
    static inline engine::Ref<GachaDirectingCutScene> currentScene;
};

} // namespace game
