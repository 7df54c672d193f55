/// One holder's change of the render layer on which a thing in the scene is drawn. Of several at once the latest shows,
/// and after the last the thing is on its own layer again.
#pragma once

#include "effects/layers/StageLayerUse.h"
#include "engine/objects/GameObject.h"

namespace game {

class LayerChange {
public:
    LayerChange() = default;
    LayerChange(const LayerChange&) = delete; // the thing knows it by its address
    LayerChange& operator=(const LayerChange&) = delete;

    /// Moves the thing with all below it, in place of an earlier change. The stage shows the layer meanwhile.
    void Begin(const engine::Ref<engine::GameObject>& thing, int layer);
    /// Leaves a thing alone that has gone to its pool, where whoever gets it next sets its layer, or that somebody else
    /// has put on another layer.
    void End();

private:
    StageLayerUse m_stageUse;
};

} // namespace game
