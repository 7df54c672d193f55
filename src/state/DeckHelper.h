/// A deck of medals.
#pragma once

#include "records/UniqueId.h"

#include <algorithm>
#include <vector>

namespace game {

class DeckHelper {
public:
    explicit DeckHelper(std::vector<unique::id> medals) : m_medals(std::move(medals)) {}

    /// The medal's place; none for one outside the deck.
    std::optional<int> IndexOf(const unique::id& medal) const {
        const auto found = std::ranges::find(m_medals, medal);
        if (found == m_medals.end()) return std::nullopt;
        return static_cast<int>(found - m_medals.begin());
    }

private:
    std::vector<unique::id> m_medals;
};

} // namespace game
