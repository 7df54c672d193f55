/// The members of a trigger unit group, in an order that is the same on every peer.
#pragma once

#include "records/UniqueId.h"

#include <optional>
#include <vector>

namespace game {

/// A new member takes the place that was freed last, so a unit that is tagged in stands where its predecessor stood.
class UnitIdSet {
public:
    /// Each tells whether it changed the set.
    bool Add(const unique::id& unit);
    bool Remove(const unique::id& unit);
    void Clear();

    bool Contains(const unique::id& unit) const;
    std::size_t size() const { return m_places.size() - m_freePlaces.size(); }
    bool empty() const { return size() == 0; }

    /// A copy to walk: commands to units raise events that change the set.
    std::vector<unique::id> ToList() const;

private:
    std::vector<std::optional<unique::id>> m_places;
    std::vector<std::size_t> m_freePlaces;
};

} // namespace game
