/*
 * Keeps the units in a vector that may have gaps. Remove empties a place and stacks its index, and
 * Add fills the index on top of that stack before it lets the vector grow: from A, B, C, removing
 * B and adding D gives A, D, C.
 */
#include "triggers/engine/core/UnitIdSet.h"

#include <algorithm>

namespace game {

bool UnitIdSet::Add(const unique::id& unit) {
    if (Contains(unit)) return false;
    if (m_freePlaces.empty()) {
        m_places.emplace_back(unit);
        return true;
    }
    m_places[m_freePlaces.back()] = unit;
    m_freePlaces.pop_back();
    return true;
}

bool UnitIdSet::Remove(const unique::id& unit) {
    const auto place = std::ranges::find(m_places, std::optional(unit));
    if (place == m_places.end()) return false;
    place->reset();
    m_freePlaces.push_back(static_cast<std::size_t>(place - m_places.begin()));
    // Without this, the next unit would take the place freed last instead of place 0.
    if (empty()) Clear();
    return true;
}

void UnitIdSet::Clear() {
    m_places.clear();
    m_freePlaces.clear();
}

bool UnitIdSet::Contains(const unique::id& unit) const {
    return std::ranges::find(m_places, std::optional(unit)) != m_places.end();
}

std::vector<unique::id> UnitIdSet::ToList() const {
    std::vector<unique::id> units;
    units.reserve(size());
    for (const std::optional<unique::id>& place : m_places)
        if (place) units.push_back(*place);
    return units;
}

} // namespace game
