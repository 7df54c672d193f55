// The fields of the shop, the lobby, quests, the season pass and timed effects.
#include "engine/base/Log.h"
#include "engine/base/TextCase.h"
#include "engine/content/json/JsonValue.h"
#include "logs/ZTLogBuilder.h"
#include "net/packets/ProfilePackets.h"
#include "records/stages/StageData.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/UserInfoTF.h"
#include "state/events/EventTF.h"
#include "state/inventory/InvenTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/StageRows.h"

namespace game {

namespace {

/// The item types of decorations count on from this one.
constexpr std::int32_t LobbyPartsTypeBase = 900;

/// Null, and so without members, for a text that is no JSON.
engine::JsonValue ReadLobbyData(std::string_view lobbyData) {
    return engine::JsonValue::Parse(lobbyData).value_or(nullptr);
}

/// The empty text for a place that the lobby hasn't got.
ZTLogBuilder::Value PresentDecoration(const LobbyDeco& deco, std::string_view place) {
    // The place is looked up in lower case, so "Wall" and "wall" find the same entry; a key with
    // capitals in deco would never be found.
    const auto found = deco.find(engine::ToLower(place));
    return found == deco.end() ? ZTLogBuilder::Value("") : found->second;
}

// A quest that the table doesn't know counts as type 0, so a log line is still written for it.
std::int32_t QuestTypeNumber(std::int32_t questID) {
    const THQuestList* quest = GTableMng::Instance().Key2Item<THQuestList>(questID);
    return quest ? static_cast<std::int32_t>(quest->questType) : 0;
}

// Hands out the holder's own list and no copy, so callers see the effects as they are held at the
// moment of the call.
const PeriodAccountEffectTF::Skills& HeldPeriodSkills() {
    return Holder<PeriodAccountEffectTF>().listSkill();
}

} // namespace

// The shop

ZTLogBuilder& ZTLogBuilder::AddCategory(std::int32_t goodsId) {
    const auto goods = Holder<ShopTF>().GetShopGoodsInfo(goodsId);
    // Goods that the shop doesn't know get category 0, and the field is written all the same.
    return AddToMap("Category", goods ? goods->category : 0);
}

// Writes 1 as soon as one event state belongs to a ShopFirstRewardX2 event and has these goods in
// its list, else 0. A state whose event can't be found is passed over, and so an empty list gives
// 0.
ZTLogBuilder& ZTLogBuilder::AddEventFirstBuy(std::int32_t goodsId, const RecordList<UserEventState>& eventStates) {
    const bool isFirstBuy = std::ranges::any_of(eventStates, [goodsId](const auto& state) {
        const auto event = Holder<EventTF>().GetEventInfo(state->eventNo);
        return event && event->type() == EventInfo::Type::ShopFirstRewardX2 &&
               std::ranges::any_of(state->ConvertExValToShopEventStateList(),
                                   [goodsId](const auto& bought) { return bought->gID == goodsId; });
    });
    return AddToMap("EventFirstBuy", isFirstBuy ? 1 : 0);
}

// The lobby

ZTLogBuilder& ZTLogBuilder::AddChangeLobbyPartsID(std::string_view data) {
    // The parsed value gets a name of its own so that it outlives the loop over its members.
    const engine::JsonValue places = ReadLobbyData(data);
    for (const auto& [place, value] : places.GetMembers()) {
        // "tier" is a member of the same object but no place, so it has to be skipped before its
        // value is read as an item.
        if (engine::EqualsIgnoreCase(place, "tier")) continue;
        const std::optional<std::int64_t> number = value.AsInt64();
        // The range is checked before the cast below: 4294967301 would otherwise turn into item 5.
        if (!number || !std::in_range<std::int32_t>(*number)) {
            engine::Log::Error("[ZTLog] The decoration of \"" + place + "\" is no item.");
            continue;
        }
        const auto itemID = static_cast<std::int32_t>(*number);
        // This has to run while userInfoTF still holds the old decoration. Afterwards the old and
        // the new item would be equal, and the change would be skipped as none.
        const Value before = PresentDecoration(userInfoTF()->lobbyDeco(), place);
        if (before == Value(itemID) || !itemInvenTF()->ContainsByItemID(itemID)) continue;
        // The type is logged as its distance from the base: an item of type 903 gives 3.
        AddToMap("LobbyPartsType", static_cast<std::int32_t>(GetItemType(itemID)) - LobbyPartsTypeBase)
            .AddToMap("AfterLobbyPartsID", itemID)
            .Put("BeforeLobbyPartsID", before);
    }
    return *this;
}

// Finds the place that the answer gives to the unlocked item and logs what the lobby still shows
// there. The text stays empty if the answer has no item or no place holds it; if several places
// do, the last one counts.
ZTLogBuilder& ZTLogBuilder::AddBeforeLobbyPartsID(const UnlockUserLobbyPartResponse& res) {
    Value before = "";
    const engine::JsonValue places = ReadLobbyData(res.lobbyData);
    for (const auto& [place, value] : places.GetMembers())
        if (res.item && value.AsInt64() == res.item->itemID)
            before = PresentDecoration(userInfoTF()->lobbyDeco(), place);
    return Put("BeforeLobbyParts_ID", before);
}

// A deck slot without a medal adds no fields at all, so the keys of a line depend on which slots
// are filled.
ZTLogBuilder& ZTLogBuilder::AddLobbyDeckInfo() {
    LobbyTF& lobby = Holder<LobbyTF>();
    for (int index = 0; index < LobbyTF::deckCount; ++index)
        if (const engine::Ref<QZMedal> medal = lobby.GetDeckMedal(index))
            AddMedal(SlotKey(static_cast<std::size_t>(index)), medal);
    return *this;
}

// Quests

ZTLogBuilder& ZTLogBuilder::AddQuestInfo(std::int32_t questID) {
    return AddToMap("QuestID", questID).AddToMap("QuestType", QuestTypeNumber(questID));
}

ZTLogBuilder& ZTLogBuilder::AddArrQuestInfo(const std::vector<std::int32_t>& completeQuestIds) {
    // An empty list is reported but doesn't end the method: the field is still written, as an
    // empty text.
    if (completeQuestIds.empty()) engine::Log::Error("[ZTLog] AddArrQuestInfo is null!");
    std::string list;
    // Each quest adds a pair of ID and type, in the order of the given IDs.
    for (const std::int32_t questID : completeQuestIds)
        AppendArgs(list, {questID, QuestTypeNumber(questID)});
    return AddToMap("ArrQuestInfo", list);
}

// The season pass

ZTLogBuilder& ZTLogBuilder::AddSeasonPassInfo(Record<SeasonPassInfo> spInfo) {
    // With spInfo, the number, the premium flag and the rank's key come from that record; without
    // it they come from the held season pass. One line thus doesn't mix the season of an answer
    // with the flag of the state.
    const SeasonPassTF& pass = *seasonPassTF();
    return AddToMap("SeasonNo", spInfo ? spInfo->spNo : pass.currentSeasonNo())
        .AddToMap("SeasonPremiumYN", spInfo ? spInfo->buyYN == 1 : pass.buyPremiumPass())
        .AddToMap("SeasonRank", spInfo ? pass.GetSeasonGradeForLog(spInfo->lastGrd, true) : pass.userSeasonGradeView());
}

ZTLogBuilder& ZTLogBuilder::AddRewardSeasonRank(std::int32_t grdKey) {
    return AddToMap("RewardSeasonRank", seasonPassTF()->GetSeasonGradeForLog(grdKey, false));
}

// Any type other than the premium track's number is logged as false, unknown numbers included.
ZTLogBuilder& ZTLogBuilder::AddRewardPremiumYN(std::int32_t type) {
    return AddToMap("RewardPremiumYN", type == static_cast<std::int32_t>(SeasonPassTF::Track::Premium));
}

// Reads the rank that is held now, so it has to be called before the season pass takes over a new
// one.
ZTLogBuilder& ZTLogBuilder::AddBeforeSeasonRank() {
    return AddToMap("BeforeSeasonRank", seasonPassTF()->userSeasonGradeView());
}

// Timed effects

ZTLogBuilder& ZTLogBuilder::AddStageBuffList(std::int32_t stageID) {
    const THStageList* stage = GTableMng::Instance().Key2Item<THStageList>(stageID);
    // For an unknown stage the field is written as an empty text instead of being left out.
    return stage ? AddBuffList("ArrStageBuff", stage->stageType) : AddToMap("ArrStageBuff", "");
}

ZTLogBuilder& ZTLogBuilder::AddBuffList(Key key, TableEnum::StageType stageType) {
    std::string list;
    for (const auto& skill : HeldPeriodSkills()) {
        // StageType::None switches the filter off, so each held effect fits; otherwise the
        // effect's own stage type has to match.
        const bool fits =
            stageType == TableEnum::StageType::None || StageData::IsValidStageType(skill->stageType, stageType);
        // An effect that ends at this very moment no longer counts, as the comparison is strict.
        if (fits && skill->expireTime > ServerNow()) AppendArgs(list, {skill->id});
    }
    return AddToMap(key, list);
}

// Lists the effects that are new against the held ones, so it has to run before the holder takes
// them over; later each would find itself there and the list would be empty.
ZTLogBuilder& ZTLogBuilder::AddArrGetBuffList(const RecordList<PeriodSkillInfo>& datas) {
    std::string list;
    for (const auto& skill : datas) {
        const auto isSame = [&](const auto& held) {
            // The end time belongs to the comparison so that a prolonged effect counts as gained:
            // with effect 7 held until 1000, an incoming 7 until 2000 is listed, and one until
            // 1000 is not.
            return held->id == skill->id && held->expireTime == skill->expireTime;
        };
        if (std::ranges::none_of(HeldPeriodSkills(), isSame)) AppendArgs(list, {skill->id});
    }
    return AddToMap("ArrGetBuff", list);
}

} // namespace game
