/// What an avatar looks like: its character and what it wears, by the keys of the tables; 0 for nothing.
#pragma once

#include "tables/TableEnum.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct UserPartsData {
    using Parts = TableEnum::Parts;

    /// From the form of ToString. What is no number is skipped, and what is missing then is 0.
    static UserPartsData FromText(std::string_view text);
    /// For a player whose own avatar isn't known.
    static UserPartsData CreateDummyData();
    /// Raises an Error for what is worn in none of the seven places.
    static Parts GetPartsType(TableEnum::ItemType itemType);

    bool IsEmpty() const { return charID == 0; }
    /// 0 for a character that the table doesn't have.
    TableEnum::Gender GetGender() const;

    /// -1 for a place that isn't one of the seven; setting such a place changes nothing.
    std::int32_t GetPartsID(Parts parts) const;
    void SetParts(Parts parts, std::int32_t partsID);
    void SetParts(TableEnum::ItemType itemType, std::int32_t partsID) { SetParts(GetPartsType(itemType), partsID); }
    /// The first place where it is worn; 0 for none.
    Parts GetParts(std::int32_t partsID) const;
    bool Contain(std::int32_t partsID) const { return GetParts(partsID) != Parts{}; }
    std::vector<std::int32_t> ToList(bool includeAvatarID) const;

    bool operator==(const UserPartsData&) const = default;
    /// All of them in this order with dots between, as servers write it.
    std::string ToString() const;
    /// Equal parts have the same code on every device and at every start: files are named by it.
    std::int32_t GetHashCode() const;

    std::int32_t charID = 0;
    std::int32_t hair = 0;
    std::int32_t face = 0;
    std::int32_t top = 0;
    std::int32_t bottom = 0;
    std::int32_t shoes = 0;
    std::int32_t cap = 0;
    std::int32_t glasses = 0;
};

} // namespace game
