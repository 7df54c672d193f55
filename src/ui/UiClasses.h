/// The classes of the interface by name, for templates and saved data assets.
#pragma once

namespace game {

void RegisterUiClasses();

} // namespace game
