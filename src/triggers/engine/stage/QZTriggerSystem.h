/// The triggers of the running stage.
#pragma once

#include "triggers/engine/core/TriggerEvent.h"

#include <any>
#include <vector>

namespace game {

class QZTriggerSystem {
public:
    /// Tells them what happened, with up to five arguments. Without a stage nobody hears it.
    // TODO: pass the event to the triggers of the stage.
    static void OnEvent(TriggerEvent::EventType eventType, const std::vector<std::any>& arguments = {}) {}
};

} // namespace game
