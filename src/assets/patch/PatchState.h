/// The parts of a patch, as the log service counts them.
#pragma once

#include <cstdint>

namespace game {

enum class PatchState : std::int32_t {
    Essential_Bundle_Download_And_Decompres = 1,
    Additional_Bundle_Download_And_Decompres = 2,
    Background_Bundle_Download = 3,
    Reamin_Bundle_Download_And_Decompres = 4,
};

} // namespace game
