/// The root of the battle scene.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class BattleFrame : public ComponentEx {
    ENGINE_CLASS(BattleFrame, ComponentEx)

public:
    /// Absent outside battles.
    static engine::Ref<BattleFrame> Instance() { return s_instance; }

protected:
    // TODO: set up the pools, the sound and the stage, and take them down again.
    void OnCreate() override;
    void OnDestroy() override;

private:
    static inline engine::Ref<BattleFrame> s_instance;
};

} // namespace game
