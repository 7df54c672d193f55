/// How much memory the program has taken and not given back.
#pragma once

#include <cstddef>

namespace engine {

std::size_t HeapBytes();

} // namespace engine
