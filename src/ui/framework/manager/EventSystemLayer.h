/// Who may keep the interface from taking touches. Each switches its own layer alone.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game::UI {

enum class EventSystemLayer : std::int32_t {
    Loading = 0,     ///< The loading screen.
    Indicator = 1,   ///< The busy indicator.
    UIIndicator = 2, ///< The busy indicator inside the interface.
    UI = 3,          ///< Screens that move or wait.
    Trigger = 4,     ///< A trigger's action.
    Force = 5,       ///< The other way round: while on, touches are taken whatever the others say.
};
ENGINE_ENUM(EventSystemLayer)

} // namespace game::UI
