/// The first draft of a view's template: an object for each part that the view's class binds, in its place among the
/// others and with what the part must have. People take it from there.
#pragma once

#include "engine/classes/ClassTable.h"

#include <string>

namespace game {

/// In text form. A part whose class has a template of its own, as "UI/Parts/Button" of the built-in content, becomes a
/// copy of that; so does the frame of a screen, "UI/Parts/Frame".
std::string DraftView(const engine::ClassTable& viewClass);

} // namespace game
