/// For those who raise events: `TriggerEvent::EventType` and the arguments.
#pragma once

#include "triggers/engine/core/TriggerComponent.h"
