/*
 * Both results run through the eight parts in one order, charID first.
 */
#include "state/UserPartsData.h"

#include "engine/base/NumberFormat.h"

namespace game {

std::string UserPartsData::ToString() const {
    return engine::Format("{0}.{1}.{2}.{3}.{4}.{5}.{6}.{7}", charID, hair, face, top, bottom, shoes, cap, glasses);
}

std::int32_t UserPartsData::GetHashCode() const {
    constexpr std::uint32_t Start = 2835568788; // it wraps on purpose
    constexpr std::uint32_t Factor = 2773833001;
    std::uint32_t hash = Start;
    // Each step multiplies all that came before, so reordering this list would change the hashes,
    // and with them the names of files.
    for (const std::int32_t part : {charID, hair, face, top, bottom, shoes, cap, glasses})
        hash = hash * Factor + static_cast<std::uint32_t>(part);
    return static_cast<std::int32_t>(hash);
}

} // namespace game
