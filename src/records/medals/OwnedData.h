/// The values of one medal and of one item. A live object shares them with the cells that show it; a cell that shows a
/// reward or a friend's medal has its own.
#pragma once

#include "records/NewState.h"
#include "tables/TableEnum.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

struct MedalInfo;

/// `QZMedal::Data`. Ranks are the numbers of TableEnum::RANK.
struct QZMedalData {
    QZMedalData() = default;
    explicit QZMedalData(const MedalInfo& medalInfo);
    std::shared_ptr<QZMedalData> Clone() const { return std::make_shared<QZMedalData>(*this); }

    bool IsMaxLevel() const { return maxLevel != 0 && level >= maxLevel; }
    bool IsMaxRank() const { return curRank >= static_cast<std::int32_t>(TableEnum::RANK::S_Rank); }
    bool IsMaxLevelAndMaxRank() const { return IsMaxLevel() && IsMaxRank(); }
    std::int32_t GetViewLevel() const { return IsMaxLevel() ? maxLevel : level; }

    std::int32_t charListTableID = 0;
    std::int32_t level = 0;
    std::int32_t revisedlevel = 0; ///< As a stage fixes it.
    std::int32_t maxLevel = 0;     ///< The highest level of its rank; 0 when unknown.
    std::int32_t curRank = 0;
    std::int32_t revisedRank = 0;
    std::int32_t baseRank = 0;
    std::int32_t exp = 0; ///< All of it, since level 1.
    std::string portraitName;
    TableEnum::limitedType limitedType{};
    std::string customizedName;
    std::vector<std::int32_t> skills; ///< Keys of THCharSkill, by TableEnum::SkillType.
    std::int32_t totalSkillPoint = 0;
    NewState newState = NewState::New;
};

/// `QZItem::Data`
struct QZItemData {
    std::int32_t itemID = 0;
    std::int32_t rawID = 0; ///< As a reward named it, which may be a group of items.
    std::int32_t grade = 0; ///< How far equipment is enchanted.
    std::int32_t quantity = 0;
    std::string quantityString; ///< Shown in place of the quantity: "3~5".
    std::int32_t selectCount = 0;
    std::vector<std::int32_t> optionData; ///< Keys of THSkillAbility.
    NewState newState = NewState::New;
};

} // namespace game
