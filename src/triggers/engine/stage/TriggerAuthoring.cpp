#include "triggers/engine/stage/TriggerAuthoring.h"

#include "core/scene/SceneObjects.h"

namespace game {

CLASS_TABLE(TriggerEventAreaBehaviour)
CLASS_TABLE(TriggerLevelLoadBehaviour)

void TriggerEventAreaBehaviour::OnFrame() {
    SundriesFunc::DestroyImmediate(Owner().Parent(), UsePool::No);
}

void TriggerLevelLoadBehaviour::OnCreate() {
    SundriesFunc::DestroyImmediate(&Owner(), UsePool::No);
}

void TriggerLevelLoadBehaviour::OnFrame() {
    SundriesFunc::DestroyImmediate(&Owner(), UsePool::No);
}

} // namespace game
