// What MASkillBase reads from the tables without an actor.
#include "battle/abilities/AbilityTable.h"
#include "battle/skills/MASkillBase.h"
#include "core/text/StringExtension.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/SkillRows.h"

namespace game {

namespace {

using SkillRows = std::vector<const THCharSkill*>;

// An unknown character gives an empty list, which KeysOf turns into nullopt.
SkillRows SkillRowsOf(std::int32_t charTableID) {
    const GTableMng& tables = GTableMng::Instance();
    const auto* character = tables.Key2Item<THCharList>(charTableID);
    return character ? tables.Value2Items<THCharSkill>("skillGroupID", character->skillGroupID) : SkillRows();
}

// Keeps two cases apart: nullopt when there are no rows to look at, and an empty list when there
// are rows but none passes the test.
template <class Test>
std::optional<MASkillBase::Numbers> KeysOf(const SkillRows& rows, Test test) {
    if (rows.empty()) return std::nullopt;
    MASkillBase::Numbers keys;
    for (const THCharSkill* row : rows)
        if (test(*row)) keys.push_back(row->key);
    return keys;
}

} // namespace

// The result runs parallel to the input. An unknown key gets 0 instead of being left out, so three
// keys with the second unknown may give 3, 0, 1.
MASkillBase::Numbers MASkillBase::GetSkillLevelArray(const Numbers& skills) {
    Numbers levels;
    for (const std::int32_t key : skills) {
        const THCharSkill* row = GTableMng::Instance().Key2Item<THCharSkill>(key);
        levels.push_back(row ? row->skillLevel : 0);
    }
    return levels;
}

// Takes the level exactly as asked. Unlike the overload with three levels it has no fallback, so a
// level that no row has gives an empty list.
std::optional<MASkillBase::Numbers> MASkillBase::GetSkillTableIDList(std::int32_t charTableID,
                                                                     std::int32_t skillLevel) {
    return KeysOf(SkillRowsOf(charTableID), [&](const THCharSkill& row) { return row.skillLevel == skillLevel; });
}

std::optional<MASkillBase::Numbers> MASkillBase::GetSkillTableIDList(std::int32_t charTableID,
                                                                     std::int32_t normalSkillLevel,
                                                                     std::int32_t activeSkillLevel,
                                                                     std::int32_t tagSkillLevel) {
    const SkillRows rows = SkillRowsOf(charTableID);
    // The levels are settled over all rows before the filter runs. With Normal rows at 1, 2 and 3,
    // asking for 5 settles on 3, and asking for 2 stays at 2.
    const std::int32_t normalMax = GetSkillTypeMaxLevel(rows, SkillType::Normal, normalSkillLevel);
    const std::int32_t activeMax = GetSkillTypeMaxLevel(rows, SkillType::Active, activeSkillLevel);
    const std::int32_t tagMax = GetSkillTypeMaxLevel(rows, SkillType::Tag, tagSkillLevel);
    return KeysOf(rows, [&](const THCharSkill& row) {
        if (row.skillType == SkillType::Normal) return row.skillLevel == normalMax;
        if (row.skillType == SkillType::Active) return row.skillLevel == activeMax;
        if (row.skillType == SkillType::Tag) return row.skillLevel == tagMax;
        // Skills of other types pass at whatever level they have.
        return true;
    });
}

// Returns the asked level if a row of that type has it, otherwise the highest there is, even one
// above the asked: rows at 2 and 4 give 4 for a level of 1. Rows of level 0 are passed over, so
// asking for 0 gives the highest too, and 0 comes back when nothing else exists.
std::int32_t MASkillBase::GetSkillTypeMaxLevel(std::span<const THCharSkill* const> rows, SkillType type,
                                               std::int32_t level) {
    std::int32_t highest = 0;
    for (const THCharSkill* row : rows) {
        if (row->skillType != type || row->skillLevel == 0) continue;
        if (row->skillLevel == level) return level;
        highest = std::max(highest, row->skillLevel);
    }
    return highest;
}

std::string MASkillBase::SkillInfo::GetSkillDescription(std::string_view key, const Numbers& skillAbilityIDList) {
    std::string text = StringMng::Get(key);
    // Placeholders count from 1, so the first ability fills {time1}. An ability without data is
    // skipped but keeps its number, and its placeholders stay in the text.
    for (size_t place = 1; place <= skillAbilityIDList.size(); ++place) {
        const auto data = AbilityTable::Instance().GetData(skillAbilityIDList[place - 1]);
        if (!data) continue;
        const auto fill = [&](std::string_view name, const std::string& value) {
            // The closing brace is part of the search, which keeps {time1} from matching inside
            // {time10}.
            StringExtension::ReplaceAll(text, "{" + std::string(name) + engine::ToText(place) + "}", value);
        };
        fill("ability_value", data->abilityValueDesc);
        fill("time", engine::ToText(data->time));
        // Tick is a factor on the time: a tick of 3 and a time of 0.5 give 1.5.
        fill("tick", engine::ToText(static_cast<float>(data->tick) * data->time));
    }
    return text;
}

std::string MASkillBase::SkillInfo::GetSkillDescription(const THCharSkill& row) {
    // All three ids go in unfiltered, so that the number in a placeholder always matches its
    // column.
    return GetSkillDescription(row.desc, {row.skillAbilityID1, row.skillAbilityID2, row.skillAbilityID3});
}

std::string MASkillBase::SkillInfo::GetSkillDescription(const ViewData& viewData) {
    return GetSkillDescription(viewData.descKey, viewData.skillAbilityIDList);
}

} // namespace game
