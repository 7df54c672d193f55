/// Keeps a folder of the built-in content from a build that it isn't meant for.
#pragma once

#include <string>

namespace engine::Resources {

/// Assets and scenes whose paths begin so, as "Tools/", aren't there. An empty text withholds nothing.
void Withhold(std::string pathStart);

} // namespace engine::Resources
