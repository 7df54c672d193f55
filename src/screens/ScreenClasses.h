/// The classes of the screens, for templates.
#pragma once

namespace game {

void RegisterScreenClasses();

} // namespace game
