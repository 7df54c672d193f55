/// Marks for those who make effects. The running game reads none of them.
#pragma once

#include "core/ComponentEx.h"

/// In a class table: the component is meant for effect templates. Stands before the fields.
#define FXAssistComponent MARK("FXAssistComponent", nullptr, 0, 0)
/// In a class table: the field before it is meant for effect templates.
#define FXAssistField MARK("FXAssistField", nullptr, 0, 0)

namespace game {

/// The object keeps its shaders.
class FixShader : public engine::Component {
    ENGINE_CLASS(FixShader, engine::Component)
};

/// The object is as clear as the one that it belongs to.
class SubordinationTransparent : public ComponentEx {
    ENGINE_CLASS(SubordinationTransparent, ComponentEx)
};

} // namespace game
