/// What an avatar looks like: its character and what it wears, by the keys of the tables; 0 for nothing.
#pragma once

#include <cstdint>
#include <string>

namespace game {

struct UserPartsData {
    std::int32_t charID = 0;
    std::int32_t hair = 0;
    std::int32_t face = 0;
    std::int32_t top = 0;
    std::int32_t bottom = 0;
    std::int32_t shoes = 0;
    std::int32_t cap = 0;
    std::int32_t glasses = 0;

    bool operator==(const UserPartsData&) const = default;

    /// All of them in this order with dots between, as servers write it.
    std::string ToString() const;
    /// The same for the same parts on every device and at every start: files are named by it.
    std::int32_t GetHashCode() const;
};

} // namespace game
