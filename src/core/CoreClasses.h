/// The classes of this folder that templates, scenes and data assets find by name.
#pragma once

namespace game {

void RegisterCoreClasses();

} // namespace game
