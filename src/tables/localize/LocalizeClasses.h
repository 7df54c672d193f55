/// The classes of this folder by name, for templates and saved data assets.
#pragma once

namespace game {

void RegisterLocalizeClasses();

} // namespace game
