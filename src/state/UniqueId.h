/// The number of an owned thing (a medal, an item) across all players.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game::unique {

struct id {
    std::int64_t usn = 0; ///< its owner
    std::int64_t osn = 0; ///< the thing among the owner's

    /// "usn osn", as `ToString` writes it. A thing 0 is nobody's.
    static std::optional<id> TryParse(std::string_view text);
    std::string ToString() const { return std::to_string(usn) + " " + std::to_string(osn); }

    bool operator==(const id&) const = default;
};

} // namespace game::unique
