/// Marks on objects that only help an author to lay out a stage's triggers. The client removes such objects.
#pragma once

#include "core/ComponentEx.h"

namespace game {

/// Stands for one event area, below an object that holds all of them.
class TriggerEventAreaBehaviour : public ComponentEx {
    ENGINE_CLASS(TriggerEventAreaBehaviour, ComponentEx)

protected:
    void OnFrame() override;
};

class TriggerLevelLoadBehaviour : public ComponentEx {
    ENGINE_CLASS(TriggerLevelLoadBehaviour, ComponentEx)

protected:
    void OnCreate() override;
    void OnFrame() override;
};

} // namespace game
