/// One holder's use of a render layer. The stage runs the camera of a layer only while that has users.
#pragma once

#include "engine/objects/Ref.h"

namespace game {

class QZStage;

class StageLayerUse {
public:
    /// Ends an earlier use, and begins one of that layer. Without a stage nothing is counted.
    void Take(int layer);
    /// Gives back only what was taken, and only to the stage that counted it.
    void GiveBack();

private:
    engine::Ref<QZStage> m_stage;
    int m_layer = 0;
};

} // namespace game
