/// How often each number has come up, as a battle's play log tells the server.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>

namespace game {

class KeyAndCount {
public:
    void Add(std::int32_t value) { ++m_counts[value]; }
    void Clear() { m_counts.clear(); }

    /// How many were added.
    std::int32_t Count() const;
    /// The sum of all that were added.
    std::int32_t Total() const;
    /// "120-2,95-1", in the order in which the keys first came.
    std::string GetKeyAndCountArrayString() const;

private:
    engine::OrderedMap<std::int32_t, std::int32_t> m_counts;
};

} // namespace game
