/// The memory that the program takes from the system.
#pragma once

#include <cstddef>

namespace engine {

/// How much the program has taken and not freed.
std::size_t HeapBytes();

/// Gives the system back what is free. Else each thread's heap would keep as much as its largest job has ever needed.
void GiveBackFreeMemory();

} // namespace engine
