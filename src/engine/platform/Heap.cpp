#include "engine/platform/Heap.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#else
#include <malloc.h>
#endif

namespace engine {

std::size_t HeapBytes() {
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
#endif
}

void GiveBackFreeMemory() {
#if !__has_feature(address_sanitizer)
    malloc_trim(0);
#endif
}

} // namespace engine
