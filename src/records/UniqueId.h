/// The number of an owned thing (a medal, an item) or of an actor, across all players.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game::unique {

struct id {
    constexpr id() = default;
    /// The thing 0 is nobody's.
    constexpr id(std::int64_t high, std::int64_t low) : usn(low == 0 ? 0 : high), osn(low) {}

    static constexpr id Create(std::int64_t usn, std::int64_t osn) { return {usn, osn}; }
    /// The id of a thing of the signed-in player.
    static id Create(std::int64_t osn);
    static std::vector<id> Create(const std::vector<std::int64_t>& osns);

    /// "usn osn", as `ToString` writes it.
    static std::optional<id> TryParse(std::string_view text);
    std::string ToString() const { return std::to_string(usn) + " " + std::to_string(osn); }

    bool operator==(const id&) const = default;

    /// No thing.
    static const id zero;

    std::int64_t usn = 0; ///< its owner
    std::int64_t osn = 0; ///< the thing among the owner's
};

inline constexpr id id::zero{};

/// Hashes the keys of maps.
struct comparer {
    std::size_t operator()(const id& key) const {
        const auto both = static_cast<std::uint64_t>(key.usn ^ key.osn);
        return static_cast<std::uint32_t>(both ^ (both >> 32));
    }
};

} // namespace game::unique

template <>
struct std::hash<game::unique::id> : game::unique::comparer {};
