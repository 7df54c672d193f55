#include "battle/flow/KeyAndCount.h"

#include "engine/base/Saturate.h"
#include "records/server/PacketUtility.h"

namespace game {

std::int32_t KeyAndCount::Count() const {
    std::int32_t sum = 0;
    for (const auto& [key, count] : m_counts)
        sum += count;
    return sum;
}

std::int32_t KeyAndCount::Total() const {
    std::int64_t sum = 0;
    for (const auto& [key, count] : m_counts)
        sum += std::int64_t{key} * count;
    return engine::ToInt32(static_cast<double>(sum));
}

std::string KeyAndCount::GetKeyAndCountArrayString() const {
    std::vector<ListForms::NumberPair> pairs;
    for (const auto& [key, count] : m_counts)
        pairs.push_back({key, count});
    return PacketUtility::PairsToStringWithToken(',', '-', pairs);
}

} // namespace game
