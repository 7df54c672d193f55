/// The classes of this folder that templates and data assets find by name.
#pragma once

namespace game {

void RegisterAssetClasses();

} // namespace game
