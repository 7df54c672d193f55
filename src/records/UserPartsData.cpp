#include "records/UserPartsData.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/NumberFormat.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game {

namespace {

/// In the order of the places, whose numbers begin with 1.
constexpr std::int32_t UserPartsData::* WornParts[] = {
    &UserPartsData::hair,  &UserPartsData::face, &UserPartsData::top,    &UserPartsData::bottom,
    &UserPartsData::shoes, &UserPartsData::cap,  &UserPartsData::glasses};

/// Null for a place without a field.
std::int32_t UserPartsData::* FieldOf(TableEnum::Parts parts) {
    const auto place = static_cast<size_t>(parts) - 1;
    return place < std::size(WornParts) ? WornParts[place] : nullptr;
}

} // namespace

UserPartsData UserPartsData::FromText(std::string_view text) {
    std::vector<std::int32_t> ids = StringExtension::SplitAsIntArray(text, '.');
    ids.resize(1 + std::size(WornParts));
    return {ids[0], ids[1], ids[2], ids[3], ids[4], ids[5], ids[6], ids[7]};
}

UserPartsData UserPartsData::CreateDummyData() {
    return {101, 10101001, 10102001, 10103001, 10104001, 10105001, 10106001, 10107001};
}

TableEnum::Parts UserPartsData::GetPartsType(TableEnum::ItemType itemType) {
    using enum TableEnum::ItemType;
    if (itemType < Parts_Hair || itemType > Parts_Glasses) throw engine::Error(engine::EnumText(itemType));
    return static_cast<Parts>(static_cast<int>(itemType) - static_cast<int>(Parts_Hair) + 1);
}

TableEnum::Gender UserPartsData::GetGender() const {
    const THPlayerCharList* row = GTableMng::Instance().Key2Item<THPlayerCharList>(charID);
    return row ? row->gender : TableEnum::Gender{};
}

std::int32_t UserPartsData::GetPartsID(Parts parts) const {
    const auto field = FieldOf(parts);
    return field ? this->*field : -1;
}

void UserPartsData::SetParts(Parts parts, std::int32_t partsID) {
    if (const auto field = FieldOf(parts)) this->*field = partsID;
}

TableEnum::Parts UserPartsData::GetParts(std::int32_t partsID) const {
    for (size_t place = 0; place < std::size(WornParts); ++place)
        if (this->*WornParts[place] == partsID) return static_cast<Parts>(place + 1);
    return {};
}

std::vector<std::int32_t> UserPartsData::ToList(bool includeAvatarID) const {
    std::vector<std::int32_t> ids;
    if (includeAvatarID) ids.push_back(charID);
    for (const auto field : WornParts)
        ids.push_back(this->*field);
    return ids;
}

std::string UserPartsData::ToString() const {
    return engine::Format("{0}.{1}.{2}.{3}.{4}.{5}.{6}.{7}", charID, hair, face, top, bottom, shoes, cap, glasses);
}

std::int32_t UserPartsData::GetHashCode() const {
    constexpr std::uint32_t Start = 2835568788; // it wraps on purpose
    constexpr std::uint32_t Factor = 2773833001;
    std::uint32_t hash = Start;
    for (const std::int32_t part : {charID, hair, face, top, bottom, shoes, cap, glasses})
        hash = hash * Factor + static_cast<std::uint32_t>(part);
    return static_cast<std::int32_t>(hash);
}

} // namespace game
