/*
 * Collects the fields of one log in an ordered map, where a value is either a 32-bit number or a
 * text. The AddToMap overloads bring other types into one of these forms and store them through
 * Put. Gains and uses go into four separate lists, which are no part of the map and so don't
 * appear in ToString. The methods that add something return the builder, so calls can be chained.
 * The holders are found on demand and kept in mutable fields, which lets const methods look them
 * up.
 */
#include "logs/ZTLogBuilder.h"

#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Saturate.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/quests/QuestTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/WealthTF.h"

#include <cmath>

namespace game {

ZTLogBuilder ZTLogBuilder::CreateSimpleLog(ChannelType channelType) {
    ZTLogBuilder log;
    log.AddNow().AddChannelType(channelType);
    return log;
}

ZTLogBuilder ZTLogBuilder::CreateDefaultLog(ChannelType channelType) {
    ZTLogBuilder log = CreateSimpleLog(channelType);
    // The 0 asks for the account's own level. The order of these calls is the order of the keys in
    // the body.
    log.AddUserType().AddLevel(0).AddTopClear().AddTopQuest().AddFQ7();
    return log;
}

// Values

ZTLogBuilder& ZTLogBuilder::Put(Key key, Value value) {
    // The key is copied, so a caller may pass a view of a temporary text such as the one from
    // SlotKey.
    m_map.insert_or_assign(std::string(key), std::move(value));
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddToMap(Key key, std::int32_t value) {
    return Put(key, value);
}

ZTLogBuilder& ZTLogBuilder::AddToMap(Key key, std::string_view value) {
    return Put(key, std::string(value));
}

ZTLogBuilder& ZTLogBuilder::AddToMap(Key key, std::int64_t value) {
    // Value has no 64-bit form, so the argument's type decides how a number is written: a 64-bit 7
    // becomes the text "7", a 32-bit 7 stays a number.
    return Put(key, std::to_string(value));
}

ZTLogBuilder& ZTLogBuilder::AddToMap(Key key, float value) {
    engine::Log::Warning(engine::Format("[ZTLog] float type error. key={0}, value={1}", key, value));
    // 2.1 becomes 3, and -2.5 becomes -2.
    return Put(key, engine::ToInt32(std::ceil(value)));
}

ZTLogBuilder& ZTLogBuilder::AddDataArray(Key key, const std::vector<std::int32_t>& values) {
    // Widened so that both overloads share one way of writing a list.
    return AddDataArray(key, std::vector<std::int64_t>(values.begin(), values.end()));
}

ZTLogBuilder& ZTLogBuilder::AddDataArray(Key key, const std::vector<std::int64_t>& values) {
    return values.empty() ? *this : AddToMap(key, StringExtension::ToStringWithToken(values, ","));
}

void ZTLogBuilder::AppendArgs(std::string& list, std::initializer_list<std::int64_t> fields) {
    // The comma goes in front of an entry and only when the list has one already, so the text must
    // start out empty and never ends in a comma.
    if (!list.empty()) list += ',';
    list += StringExtension::ToStringWithToken(fields, "-");
}

std::string ZTLogBuilder::SlotKey(std::size_t index, std::string_view suffix) {
    // Slots count from 1 in the keys: index 5 with "_ID" gives "Medal_6_ID".
    return ("Medal_" + std::to_string(index + 1)).append(suffix);
}

std::string ZTLogBuilder::ToString() const {
    std::string members;
    for (const auto& [key, value] : m_map) {
        const std::string* text = std::get_if<std::string>(&value);
        members += (members.empty() ? "\"" : ",\"") + key + "\":";
        // Texts are quoted and numbers aren't: Level as 3 and Flag as "Y" give (Count=2)
        // {"Level":3,"Flag":"Y"}.
        members += text ? '"' + *text + '"' : std::to_string(std::get<std::int32_t>(value));
    }
    return "(Count=" + std::to_string(m_map.size()) + ") {" + members + "}";
}

// What was gained and spent

ZTLogBuilder& ZTLogBuilder::AddGoodsGetUseInfo(GetUse getUse, WealthType id, std::int64_t getUseCount,
                                               std::int64_t resultCount) {
    if (getUseCount <= 0) return *this;
    // Wealth has no level, grade or unique number, so these keep their 0.
    goodsGetUseList.push_back({.getUseType = getUse,
                               .id = static_cast<std::int32_t>(id),
                               .getUseCount = getUseCount,
                               .resultCount = resultCount});
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddMedalGetUseInfo(GetUse getUse, std::int32_t id, std::int32_t level, std::int32_t grade,
                                               std::int64_t unique) {
    // A medal is a single piece, so there is no count to test, and both count fields stay 0.
    medalGetUseList.push_back({.getUseType = getUse, .id = id, .level = level, .grade = grade, .unique = unique});
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddEquipGetUseInfo(GetUse getUse, std::int32_t id, std::int32_t grade,
                                               std::int64_t uniqueID) {
    // As with medals, one entry is one piece; the level stays 0 as well.
    equipGetUseList.push_back({.getUseType = getUse, .id = id, .grade = grade, .unique = uniqueID});
    return *this;
}

ZTLogBuilder& ZTLogBuilder::AddConsumeGetUseInfo(GetUse getUse, std::int32_t id, std::int64_t getUseCount,
                                                 std::int64_t resultCount, std::int64_t uniqueID) {
    if (getUseCount <= 0) return *this;
    // Unlike wealth, a consumable also carries the unique number of its stack; level and grade
    // stay 0.
    consumeGetUseList.push_back(
        {.getUseType = getUse, .id = id, .unique = uniqueID, .getUseCount = getUseCount, .resultCount = resultCount});
    return *this;
}

// The holders

const engine::Ref<WealthTF>& ZTLogBuilder::wealthTF() const {
    return FindHolder(m_wealthTF);
}

const engine::Ref<UserInfoTF>& ZTLogBuilder::userInfoTF() const {
    return FindHolder(m_userInfoTF);
}

const engine::Ref<QuestTF>& ZTLogBuilder::questTF() const {
    return FindHolder(m_questTF);
}

const engine::Ref<StageTF>& ZTLogBuilder::stageTF() const {
    return FindHolder(m_stageTF);
}

const engine::Ref<SeasonPassTF>& ZTLogBuilder::seasonPassTF() const {
    return FindHolder(m_seasonPassTF);
}

const engine::Ref<ItemInven>& ZTLogBuilder::itemInvenTF() const {
    // The inventories come from InvenTF and not from FindHolder, so the test is written out here.
    // A null result isn't final: the next call asks again. The reference returned is to the
    // builder's own field and lasts no longer than the builder.
    if (!m_itemInvenTF) m_itemInvenTF = InvenTF::Items();
    return m_itemInvenTF;
}

const engine::Ref<MedalInven>& ZTLogBuilder::medalInvenTF() const {
    if (!m_medalInvenTF) m_medalInvenTF = InvenTF::Medals();
    return m_medalInvenTF;
}

} // namespace game
