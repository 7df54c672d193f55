/// Builds the body of one game log: named values in the order of their first writing. It sends nothing.
///
///     ZTLogBuilder log = ZTLogBuilder::CreateDefaultLog();
///     log.AddToMap("ItemId", goodsId).AddUseGold(reply.gold).AddArrGetEquip(reply.items);
///
/// The holders are read when a field is added. What is gained or spent is the difference between a reply and them, so a
/// log must be built before they take that reply. The groups of fields are in `fields/`.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/objects/Ref.h"
#include "records/UniqueId.h"
#include "records/items/WealthType.h"
#include "records/server/ServerRecord.h"
#include "tables/TableEnum.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace game {

class ItemInven;
class MedalInven;
class QuestTF;
class QZItem;
class QZMedal;
class SeasonPassTF;
class StageTF;
class UserInfoTF;
class WealthTF;
struct AccountLevelInfo;
struct BatteryInfo;
struct CashInfo;
struct CollectionGroup;
struct EnergyInfo;
struct ItemInfo;
struct MedalInfo;
struct PeriodSkillInfo;
struct PVPUserPlay;
struct PVPUserRank;
struct RewardInfo;
struct SeasonPassInfo;
struct SellItemInfo;
struct UnlockUserLobbyPartResponse;
struct UserEventState;
struct UserPartsData;

class ZTLogBuilder {
public:
    using Value = std::variant<std::int32_t, std::string>;
    using Map = engine::OrderedMap<std::string, Value>;
    using Key = std::string_view;
    /// A record of a reply; null where the server has left it out.
    template <class T>
    using Record = const std::shared_ptr<T>&;

    enum class GetUse : std::int32_t { Get = 1, Use = 2 };
    /// One thing that was gained or spent. Each becomes a log of its own after this one.
    struct GetUseInfo {
        GetUse getUseType{};
        std::int32_t id = 0; ///< a kind of wealth, a character or an item
        std::int32_t level = 0;
        std::int32_t grade = 0;
        std::int64_t unique = 0;
        std::int64_t getUseCount = 0;
        std::int64_t resultCount = 0; ///< what is held afterwards
    };
    /// What went into a fusion.
    struct MaterialItem {
        TableEnum::ItemType type{};
        unique::id uniqueID;
        std::int32_t remainCount = 0;
    };
    /// A reward that is no wealth.
    struct UnpackedReward {
        TableEnum::ItemType itemType{};
        std::int32_t itemID = 0;
        std::int32_t getAmount = 0;
    };
    using GoodsRewards = engine::OrderedMap<WealthType, std::int64_t>;

    // The openings

    /// The connected channels are asked for once in a process, and then only on demand.
    enum class ChannelType { Saved, Refreshed };
    /// The time and the channels.
    static ZTLogBuilder CreateSimpleLog(ChannelType channelType = ChannelType::Saved);
    /// The time, the channels, and how far the player has come.
    static ZTLogBuilder CreateDefaultLog(ChannelType channelType = ChannelType::Saved);

    // Values. A key that is written again keeps its place.

    ZTLogBuilder& AddToMap(Key key, std::int32_t value);
    ZTLogBuilder& AddToMap(Key key, std::string_view value);
    /// As a text of digits.
    ZTLogBuilder& AddToMap(Key key, std::int64_t value);
    /// Rounded up, with a warning.
    ZTLogBuilder& AddToMap(Key key, float value);
    ZTLogBuilder& AddToMap(Key key, std::same_as<bool> auto flag) { return AddToMap(key, flag ? "Y" : "N"); }
    template <class Enumeration>
        requires std::is_enum_v<Enumeration>
    ZTLogBuilder& AddToMap(Key key, Enumeration value) {
        return AddToMap(key, static_cast<std::int32_t>(value));
    }
    // "7,8,9"; an empty list writes no key.
    ZTLogBuilder& AddDataArray(Key key, const std::vector<std::int32_t>& values);
    ZTLogBuilder& AddDataArray(Key key, const std::vector<std::int64_t>& values);

    const Map& map() const { return m_map; }
    /// For people to read: its texts aren't escaped.
    std::string ToString() const;

    // What was gained and spent. A count below 1 adds nothing.

    ZTLogBuilder& AddGoodsGetUseInfo(GetUse getUse, WealthType id, std::int64_t getUseCount, std::int64_t resultCount);
    ZTLogBuilder& AddMedalGetUseInfo(GetUse getUse, std::int32_t id, std::int32_t level, std::int32_t grade,
                                     std::int64_t unique);
    ZTLogBuilder& AddEquipGetUseInfo(GetUse getUse, std::int32_t id, std::int32_t grade, std::int64_t uniqueID);
    ZTLogBuilder& AddConsumeGetUseInfo(GetUse getUse, std::int32_t id, std::int64_t getUseCount,
                                       std::int64_t resultCount, std::int64_t uniqueID);
    std::vector<GetUseInfo> goodsGetUseList;
    std::vector<GetUseInfo> medalGetUseList;
    std::vector<GetUseInfo> equipGetUseList;
    std::vector<GetUseInfo> consumeGetUseList;
    std::int32_t getUseDetailType = 0; ///< goes into the logs of all four lists

    // What the holders have at this moment

    std::int64_t beforeCoin() const;
    std::int64_t beforeCash() const;
    std::int64_t beforeCashPay() const;
    std::int64_t beforeSocialPoint() const;
    std::int64_t beforePVPCoin() const;
    std::int64_t beforeEnergy() const;
    std::int64_t beforeMaxEnergy() const;
    std::int64_t beforePVPEnergy() const;
    std::int64_t beforeMaxPVPEnergy() const;
    std::int64_t beforeSeasonPoint() const;
    std::int64_t beforeLuckyPoint() const;
    std::int64_t beforeExp() const;

    // The device and the account

    ZTLogBuilder& AddNow();
    ZTLogBuilder& AddChannelType(ChannelType channelType);
    ZTLogBuilder& AddUserType();
    /// The account's for a level below 1.
    ZTLogBuilder& AddLevel(std::int32_t level);
    ZTLogBuilder& AddTopClear();
    ZTLogBuilder& AddTopClear(bool isFirstClear, std::int32_t newStageID);
    ZTLogBuilder& AddTopQuest();
    ZTLogBuilder& AddFQ7();
    ZTLogBuilder& AddLastLoginTime();
    /// Guests are told apart by the user's number. It is given, because no holder knows it when a player joins.
    ZTLogBuilder& AddHashed_ChannelUserId(std::int64_t userNo);
    ZTLogBuilder& AddDeviceID();
    ZTLogBuilder& AddAppVersion();
    ZTLogBuilder& AddPatchCount();
    ZTLogBuilder& AddBeforeLevel();
    ZTLogBuilder& AddAfterLevel(std::int32_t level) { return AddToMap("AfterLevel", level); }
    ZTLogBuilder& AddAccountLevelInfo(Record<AccountLevelInfo> info);
    ZTLogBuilder& AddTopMedal();
    ZTLogBuilder& AddMyLike();
    ZTLogBuilder& AddPvpTier();
    /// The log service has no field for it.
    ZTLogBuilder& AddBattlePower() { return *this; }
    ZTLogBuilder& AddInvenUpgradeInfo(TableEnum::InvenType invenType, std::int32_t medalSlotCnt,
                                      std::int32_t itemSlotCnt);
    ZTLogBuilder& AddFriendMailInfo(const std::vector<std::string>& friendMails);
    ZTLogBuilder& AddMyCharacterInfo(const UserPartsData& data);
    ZTLogBuilder& AddEmptyMyCharacterInfo();
    ZTLogBuilder& AddMyConsumeItems(Key key, TableEnum::ItemType itemType);

    // The shop, the lobby, quests, the season pass and timed effects

    ZTLogBuilder& AddCategory(std::int32_t goodsId);
    ZTLogBuilder& AddGachaTenYN(bool isGachaTen) { return AddToMap("GachaTenYN", isGachaTen); }
    ZTLogBuilder& AddEventFirstBuy(std::int32_t goodsId, const RecordList<UserEventState>& eventStates);
    /// Tells of the last place whose decoration differs from the present one.
    ZTLogBuilder& AddChangeLobbyPartsID(std::string_view data);
    ZTLogBuilder& AddBeforeLobbyPartsID(const UnlockUserLobbyPartResponse& res);
    ZTLogBuilder& AddLobbyDeckInfo();
    ZTLogBuilder& AddQuestInfo(std::int32_t questID);
    ZTLogBuilder& AddArrQuestInfo(const std::vector<std::int32_t>& completeQuestIds);
    /// The holder's for null.
    ZTLogBuilder& AddSeasonPassInfo(Record<SeasonPassInfo> spInfo = nullptr);
    ZTLogBuilder& AddRewardSeasonRank(std::int32_t grdKey);
    ZTLogBuilder& AddRewardPremiumYN(std::int32_t type);
    ZTLogBuilder& AddBeforeSeasonRank();
    ZTLogBuilder& AddStageBuffList(std::int32_t stageID);
    /// All that are in force for the type None.
    ZTLogBuilder& AddBuffList(Key key, TableEnum::StageType stageType);
    ZTLogBuilder& AddArrGetBuffList(const RecordList<PeriodSkillInfo>& datas);

    // Wealth. Each takes the balance of a reply; one that the reply has left out is unchanged.

    /// What was gained or spent; none for the difference between the two balances.
    using Amount = std::optional<std::int64_t>;
    /// Whether the new balance is written too.
    enum class AddMy { No, Yes };

    ZTLogBuilder& AddMyGold();
    ZTLogBuilder& AddMyCash();
    ZTLogBuilder& AddMyCashPay();
    ZTLogBuilder& AddMyFriendshipPoint();
    ZTLogBuilder& AddMySeasonPoint();
    ZTLogBuilder& AddMyLuckyPoint();
    ZTLogBuilder& AddMyPVPCoin();
    ZTLogBuilder& AddMyEnergy();
    ZTLogBuilder& AddMyPVPEnergy();

    ZTLogBuilder& AddGetGold(std::int64_t newValue, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddUseGold(std::int64_t newValue, Amount use = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetCash(Record<CashInfo> newInfo, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddUseCash(Record<CashInfo> newInfo, Amount use = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetCashPay(Record<CashInfo> newInfo, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddUseCashPay(Record<CashInfo> newInfo, Amount use = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetFriendshipPoint(std::int64_t newValue, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddUseFriendshipPoint(std::int64_t newValue, Amount use = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetSeasonPoint(Record<SeasonPassInfo> newInfo, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetLuckyPoint(Record<SeasonPassInfo> newInfo, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddUseLuckyPoint(Record<SeasonPassInfo> newInfo, Amount use = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetPVPCoin(std::int64_t newValue, Amount get = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddUsePVPCoin(std::int64_t newValue, Amount use = {}, AddMy addMy = AddMy::Yes);
    ZTLogBuilder& AddGetEnergy(Record<EnergyInfo> newInfo, Amount get = {});
    ZTLogBuilder& AddUseEnergy(Record<EnergyInfo> newInfo, Amount use = {});
    ZTLogBuilder& AddGetPVPEnergy(Record<BatteryInfo> newInfo, Amount get = {});
    ZTLogBuilder& AddUsePVPEnergy(Record<BatteryInfo> newInfo, Amount use = {});
    ZTLogBuilder& AddMaxEnergy(Record<EnergyInfo> newInfo);

    ZTLogBuilder& AddGetGoods(Key key, std::int64_t get, std::int64_t resultCount, WealthType goodsMaterialId);
    ZTLogBuilder& AddUseGoods(Key key, std::int64_t use, std::int64_t resultCount, WealthType goodsMaterialId);
    /// The balance and the gain of all nine kinds.
    ZTLogBuilder& AddGoodsRewards(const GoodsRewards& goodsRewards, std::int64_t gold, Record<EnergyInfo> eInfo,
                                  Record<CashInfo> cInfo, std::int64_t fsPnt, std::int64_t pvpCoin,
                                  Record<SeasonPassInfo> spInfo, Record<BatteryInfo> pbInfo);

    // Medals. A group is its key with "_ID", "_Level", "_Grade" and "_Unique": all 0 for an absent medal.

    using Medal = const engine::Ref<QZMedal>&;
    using Ids = const std::vector<unique::id>&;
    /// Whether medals that the player has already are left out.
    enum class Medals { All, NewOnly };

    ZTLogBuilder& AddMedal(Key key, std::int32_t id, std::int32_t level, std::int32_t grade, std::int64_t unique);
    ZTLogBuilder& AddMedal(Key key, Medal data);
    ZTLogBuilder& AddMedal(Key key, Record<MedalInfo> data);
    ZTLogBuilder& AddEmptyMedal(Key key) { return AddMedal(key, 0, 0, 0, 0); }
    ZTLogBuilder& AddBeforeAfterMedal(Record<MedalInfo> afterData);
    ZTLogBuilder& AddUseMedal(std::int64_t uniqueID);
    ZTLogBuilder& AddGetMedal(Record<MedalInfo> data);
    // With its equipment and skills; nothing for an absent medal.
    ZTLogBuilder& AddMedalDetail(Key prefix, Medal medal);
    ZTLogBuilder& AddMedalDetail(Key prefix, Record<MedalInfo> medal);
    ZTLogBuilder& AddEmptyMedalDetail(Key prefix);
    ZTLogBuilder& AddArrMedalSkillLevel(Key key, Medal medal);
    ZTLogBuilder& AddArrMedalSkillLevel(Key key, Record<MedalInfo> medal);
    ZTLogBuilder& AddMedalSkillLevelUpInfo(Record<MedalInfo> medal);
    ZTLogBuilder& AddCollection(Record<MedalInfo> data);
    ZTLogBuilder& AddEmptyCollection() { return AddToMap("Collection", ""); }
    ZTLogBuilder& AddArrUseMedal(Ids ids);
    ZTLogBuilder& AddArrGetMedal(const RecordList<MedalInfo>& datas, Medals medals = Medals::NewOnly);

    // Equipment. A group is its key with "_ID", "_Grade" and "_Unique"; a record of another kind of item writes none.

    ZTLogBuilder& AddEquip(Key key, std::int32_t id, std::int32_t grade, std::int64_t unique);
    ZTLogBuilder& AddEquip(Key key, const engine::Ref<QZItem>& data);
    ZTLogBuilder& AddEquip(Key key, Record<ItemInfo> data);
    ZTLogBuilder& AddEmptyEquip(Key key) { return AddEquip(key, 0, 0, 0); }
    ZTLogBuilder& AddBeforeEquip(const unique::id& uniqueID);
    ZTLogBuilder& AddAfterEquip(Record<ItemInfo> data) { return AddEquip("AfterEquip", data); }
    ZTLogBuilder& AddUseEquip(const unique::id& uniqueID);
    ZTLogBuilder& AddGetEquip(Record<ItemInfo> data);
    ZTLogBuilder& AddArrUseEquip(Ids useItems);
    ZTLogBuilder& AddArrUseEquip(const RecordList<SellItemInfo>& datas);
    ZTLogBuilder& AddArrGetEquip(const RecordList<ItemInfo>& datas);

    // All other items. A record tells what is held afterwards.

    using RemainCounts = engine::OrderedMap<unique::id, std::int32_t>;
    using CountsByItemID = engine::OrderedMap<std::int32_t, std::int64_t>;

    ZTLogBuilder& AddConsume(Key key, std::int32_t id, std::int32_t count, std::int64_t unique);
    ZTLogBuilder& AddArrUseConsume(Record<ItemInfo> data);
    ZTLogBuilder& AddArrUseConsume(const RecordList<ItemInfo>& datas);
    ZTLogBuilder& AddArrUseConsume(const RecordList<SellItemInfo>& datas);
    ZTLogBuilder& AddArrUseConsumeByDiffNum(const RemainCounts& datas);
    ZTLogBuilder& AddArrGetConsume(const RecordList<ItemInfo>& datas);
    ZTLogBuilder& AddArrGetConsume(const RecordList<ItemInfo>& arrInfo, const CountsByItemID& datas);
    ZTLogBuilder& AddUseMaterialInfo(const std::vector<MaterialItem>& useMaterials);
    /// What a quest or a mail of that number has brought, but for what went on to the mailbox.
    ZTLogBuilder& AddUnpackgedRewards(std::int64_t refNo, const std::vector<UnpackedReward>& unpackedRewards,
                                      const RecordList<MedalInfo>& medals, const RecordList<ItemInfo>& items,
                                      const RecordList<RewardInfo>& rewards);

    // The deck, slot by slot as "Medal_1" to "Medal_6"

    ZTLogBuilder& AddEmptyMyDeckInfo() { return AddMyDeckInfo(std::vector<unique::id>()); }
    ZTLogBuilder& AddCurrentDeckInfo() { return AddMyDeckInfo(CurrentDeck()); }
    ZTLogBuilder& AddMyDeckInfo(Ids deck);
    /// The current deck, as these records of a battle's end have it.
    ZTLogBuilder& AddMyDeckInfo(const RecordList<MedalInfo>& medals);
    ZTLogBuilder& AddEmptyMyDeckInfoSimple() { return FillSlots("_ID", 0); }
    ZTLogBuilder& AddMyDeckInfoSimple();
    ZTLogBuilder& AddMyDeckHpInfo();
    /// From pairs of a medal's number and its percent of HP; a medal without a pair is unhurt.
    ZTLogBuilder& AddMyDeckHpInfo(std::string_view hpInfo);
    ZTLogBuilder& AddEmptyMyDeckGetExp() { return FillSlots("_GetExp", 0); }
    ZTLogBuilder& AddMyDeckGetExp(const RecordList<MedalInfo>& medals);

    // A battle and the other players in it

    ZTLogBuilder& AddGameModeInfo(std::int32_t stageID);
    ZTLogBuilder& AddIsOverloadMode(std::int32_t isOverloadMode) {
        return AddToMap("OverloadModeYN", isOverloadMode != 0);
    }
    ZTLogBuilder& AddPlayKey(std::int64_t playKey) { return AddToMap("PlayKey", playKey); }
    ZTLogBuilder& AddBattleInfo();
    ZTLogBuilder& AddBattleResult(std::int32_t result);
    ZTLogBuilder& AddOwnerUser(std::int64_t userNo) { return AddToMap("OwnerUser", userNo); }
    ZTLogBuilder& AddBuddyInfo(std::int64_t userNo);
    ZTLogBuilder& AddEmptyBuddyInfo() { return AddToMap("Buddy", "").AddToMap("BuddySlot", 0); }
    ZTLogBuilder& AddPVPUser(std::int64_t userNo);
    ZTLogBuilder& AddPVPInfo(Record<PVPUserRank> pvpUserRank);
    ZTLogBuilder& AddPVPUserPlay(Record<PVPUserPlay> pvpUserPlay);

private:
    /// "Medal_1" for the index 0, with that ending.
    static std::string SlotKey(std::size_t index, std::string_view suffix = "");
    /// Empty without the holder.
    static std::vector<unique::id> CurrentDeck();
    static std::shared_ptr<MedalInfo> FindRewardInfo(const RecordList<MedalInfo>& datas, const unique::id& medal);
    static TableEnum::ItemType GetItemType(std::int32_t itemID);
    /// By how much an amount has grown; 0 if it hasn't.
    static std::int64_t Rise(std::int64_t before, std::int64_t after) {
        before = std::max<std::int64_t>(before, 0);
        return after > before ? after - before : 0;
    }

    // Each adds one entry to a list's text: "1001-3-2-7,1003-1-1-8".
    static void AppendArgs(std::string& list, std::initializer_list<std::int64_t> fields);
    static void AppendCollectionInfo(std::string& list, const CollectionGroup& group);
    static void AppendMedalInfo(std::string& list, const QZMedal& medal);
    static void AppendMedalInfo(std::string& list, const MedalInfo& medal);
    static void AppendEquipInfo(std::string& list, const QZItem& item);
    static void AppendEquipInfo(std::string& list, const ItemInfo& item);
    /// Also notes the gain or the use; nothing for a count below 1.
    void AppendConsumInfo(std::string& list, GetUse getUse, std::int32_t id, std::int64_t count,
                          std::int64_t resultCount, std::int64_t unique);

    ZTLogBuilder& Put(Key key, Value value);
    ZTLogBuilder& FillSlots(std::string_view suffix, std::int32_t value);
    ZTLogBuilder& AddWornEquip(Key prefix, const unique::id& equipIsn);
    ZTLogBuilder& AddMyWealth(WealthType type);
    ZTLogBuilder& AddWealthChange(WealthType type, GetUse getUse, std::int64_t newValue, Amount amount, AddMy addMy);

    // These look into the player's inventories.
    engine::Ref<QZMedal> GetQZMedal(const unique::id& uniqueID) const;
    engine::Ref<QZItem> GetQZItem(const unique::id& uniqueID) const;
    bool ExistsQZItemInInven(const unique::id& uniqueID) const;
    std::int32_t GetQZItemQty(const unique::id& uniqueID) const;

    // Looked up at their first use, and again while they are absent.
    const engine::Ref<WealthTF>& wealthTF() const;
    const engine::Ref<UserInfoTF>& userInfoTF() const;
    const engine::Ref<ItemInven>& itemInvenTF() const;
    const engine::Ref<MedalInven>& medalInvenTF() const;
    const engine::Ref<QuestTF>& questTF() const;
    const engine::Ref<StageTF>& stageTF() const;
    const engine::Ref<SeasonPassTF>& seasonPassTF() const;

    static inline std::string savedChannelType;

    Map m_map;
    mutable engine::Ref<WealthTF> m_wealthTF;
    mutable engine::Ref<UserInfoTF> m_userInfoTF;
    mutable engine::Ref<ItemInven> m_itemInvenTF;
    mutable engine::Ref<MedalInven> m_medalInvenTF;
    mutable engine::Ref<QuestTF> m_questTF;
    mutable engine::Ref<StageTF> m_stageTF;
    mutable engine::Ref<SeasonPassTF> m_seasonPassTF;
};

} // namespace game
