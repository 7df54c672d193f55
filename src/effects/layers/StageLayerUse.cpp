/*
 * Counts a layer as used on the current stage; forgetting the stage afterwards makes a second
 * GiveBack do nothing.
 */
#include "effects/layers/StageLayerUse.h"

#include "battle/stage/QZStage.h"

namespace game {

void StageLayerUse::Take(int layer) {
    GiveBack();
    m_stage = QZStage::currentStage();
    m_layer = layer;
    if (m_stage) m_stage->AddUsingLayerCount(m_layer, 1);
}

void StageLayerUse::GiveBack() {
    if (m_stage) m_stage->RemoveUsingLayerCount(m_layer, 1);
    m_stage = nullptr;
}

} // namespace game
