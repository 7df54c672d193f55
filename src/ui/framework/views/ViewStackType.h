/// The layers of the interface, each a stack of views.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/Ref.h"

#include <cstdint>

namespace game {

class ViewControllerStack;

enum class ViewStackType : std::int32_t {
    Common = 0,
    Main = 1, ///< The screens.
    InGame = 2,
    Modal = 3, ///< Popups.
    Alert = 4, ///< Message boxes.
    Splash = 5,
    AutoHide = 6, ///< What goes by itself.
    Top = 7,
};
ENGINE_ENUM(ViewStackType)

namespace ViewControllerStackGetter {

/// Absent without a UI manager, and for a type that isn't there.
engine::Ref<ViewControllerStack> Get(ViewStackType viewStackType);

} // namespace ViewControllerStackGetter

} // namespace game
