#include "core/CoreClasses.h"

#include "core/CustomEventManager.h"
#include "core/VariableFrameRateControl.h"
#include "core/config/MainFrameSettings.h"
#include "core/log/DeviceException.h"
#include "core/time/TimeManager.h"
#include "core/util/EngineEventListener.h"

namespace game {

void RegisterCoreClasses() {
    static const engine::ClassTable* const classes[] = {
        &CustomEventManager::Class(),       &CustomEventDispatcher::Class(),  &TimeManager::Class(),
        &VariableFrameRateControl::Class(), &MainFrameSettings::Class(),      &DeviceException::Class(),
        &EngineEventListener::Class(),      &ObjectActiveDeactiveImp::Class()};
    engine::Classes::Register(classes);
}

} // namespace game
