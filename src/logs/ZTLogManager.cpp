/*
 * Routes server replies to the handlers that log them and carries each log from opening to
 * sending. The class table binds a protocol name and a phase to each reply handler, and one custom
 * event to the first entry into the lobby. A log passes through Send, which opens and fills a
 * builder, and then SendGameLog, which turns the builder's map into JSON. Gains, costs and a
 * matching funnel step re-enter Send as logs of their own, so one reply can end in several logs
 * under the same player number. Initialization sets up the listeners and the funnel table that
 * this path relies on.
 */
#include "logs/ZTLogManager.h"

#include "core/config/Config.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/json/JsonValue.h"
#include "logs/GameLogs.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/ItemPackets.h"
#include "net/packets/MailPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ProfilePackets.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/QuestPackets.h"
#include "net/packets/RelayPackets.h"
#include "net/packets/ShopPackets.h"
#include "net/packets/StagePackets.h"
#include "sdk/core/Log.h"
#include "state/UserInfoTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/EventRows.h"

namespace game {

// clang-format off
CLASS_TABLE(ZTLogManager,
    METHOD(OnRecvPreLogin), PROTOCOL_METHOD("PreLogin", ZTLogPre),
    METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", ZTLogPost),
    METHOD(OnRecvCreateUserCharacter), PROTOCOL_METHOD("CustomUserCharacter", ZTLogPre),
    METHOD(OnRecvChangeUserCharacter), PROTOCOL_METHOD("ChangeUserCharacter", ZTLogPre),
    METHOD(OnRecvUnlockUserCharParts), PROTOCOL_METHOD("UnlockUserCharParts", ZTLogPre),
    METHOD(OnRecvCustomUserLobby), PROTOCOL_METHOD("CustomUserLobby", ZTLogPre),
    METHOD(OnRecvUnlockUserLobbyPart), PROTOCOL_METHOD("UnlockUserLobbyPart", ZTLogPre),
    METHOD(OnRecvChangeLobbyDeck), PROTOCOL_METHOD("ChangeLobbyDeck", ZTLogPost),
    METHOD(OnRecvChangeNickName), PROTOCOL_METHOD("ChangeUserNick", ZTLogPre),
    METHOD(OnRecvChangeUserFrame), PROTOCOL_METHOD("ChangeUserFrame", ZTLogPre),
    METHOD(OnRecvUnlockUserFrame), PROTOCOL_METHOD("UnlockUserFrameParts", ZTLogPre),
    METHOD(OnRecvChangeIntroMessage), PROTOCOL_METHOD("ChangeUserIntroMessage", ZTLogPre),
    METHOD(OnRecvBuyGoods), PROTOCOL_METHOD("BuyGoods", ZTLogPre),
    METHOD(OnRecvChargeEnergyByItem), PROTOCOL_METHOD("ChargeEnergyByItem", ZTLogPre),
    METHOD(OnRecvRandomPickByItem), PROTOCOL_METHOD("RandomPickByItem", ZTLogPre),
    METHOD(OnRecvChoiceItem), PROTOCOL_METHOD("ChoiceItem", ZTLogPre),
    METHOD(OnRecvExpandInventory), PROTOCOL_METHOD("ExpandInventory", ZTLogPre),
    METHOD(OnRecvSellItem), PROTOCOL_METHOD("SellItem", ZTLogPre),
    METHOD(OnRecvAbilityActivateByItem), PROTOCOL_METHOD("AbilityActivateByItem", ZTLogPre),
    METHOD(OnRecvReviveAndHealByItem), PROTOCOL_METHOD("ReviveAndHealByItem", ZTLogPre),
    METHOD(OnRecvEnchantItem), PROTOCOL_METHOD("EnchantItem", ZTLogPre),
    METHOD(OnRecvEquipItem), PROTOCOL_METHOD("EquipItem", ZTLogPre),
    METHOD(OnRecvStartStage), PROTOCOL_METHOD("StartStage", ZTLogPre), PROTOCOL_METHOD("MurrowTrainStart", ZTLogPre),
    METHOD(OnRecvStartAsyncPvP), PROTOCOL_METHOD("NonSyncPVPStart", ZTLogPre),
    METHOD(OnRecvStartGame), PROTOCOL_METHOD("ResStartGame", ZTLogPost),
    METHOD(OnRecvFinishStage), PROTOCOL_METHOD("FinishStage", ZTLogPre),
    METHOD(OnRecvMurrowTrainFinish), PROTOCOL_METHOD("MurrowTrainFinish", ZTLogPre),
    METHOD(OnRecvFinishNonSyncPvP), PROTOCOL_METHOD("NonSyncPVPFinish", ZTLogPre),
    METHOD(OnRecvFinishPvP), PROTOCOL_METHOD("SyncPVPFinish", ZTLogPre),
    METHOD(OnRecvAsyncPvPRelay), PROTOCOL_METHOD("NonSyncPVPGetReplayData", ZTLogPre),
    METHOD(OnRecvNonSyncPVPRefreshMatchList), PROTOCOL_METHOD("NonSyncPVPRefreshMatchList", ZTLogPre),
    METHOD(OnRecvReviveStage), PROTOCOL_METHOD("ReviveStage", ZTLogPre),
    METHOD(OnRecvSyncPVPRewardReset), PROTOCOL_METHOD("SyncPVPRewardReset", ZTLogPre),
    METHOD(OnRecvNonSyncPVPRewardReset), PROTOCOL_METHOD("NonSyncPVPRewardReset", ZTLogPre),
    METHOD(OnRecvStartStageForNewMedal), PROTOCOL_METHOD("StartStageForNewMedal", ZTLogPre),
    METHOD(OnRecvFinishStageForNewMedal), PROTOCOL_METHOD("FinishStageForNewMedal", ZTLogPre),
    METHOD(OnRecvSellMedal), PROTOCOL_METHOD("SellMedal", ZTLogPre),
    METHOD(OnRecvExchangeWantedItem), PROTOCOL_METHOD("ExchangeWantedItem", ZTLogPre),
    METHOD(OnRecvFusionFennik), PROTOCOL_METHOD("FusionFennik", ZTLogPre),
    METHOD(OnRecvExpUpFennikByItem), PROTOCOL_METHOD("ExpUpFennikByItem", ZTLogPre),
    METHOD(OnRecvFennikLevelUp), PROTOCOL_METHOD("FennikLevelup", ZTLogPre),
    METHOD(OnRecvRankUpFennik), PROTOCOL_METHOD("RankUpFennik", ZTLogPre),
    METHOD(OnRecvSkillUpFennikByItem), PROTOCOL_METHOD("SkillUpFennikByItem", ZTLogPre),
    METHOD(OnRecvSkillUpFennik), PROTOCOL_METHOD("SkillUpFennik", ZTLogPre),
    METHOD(OnRecvChangeMedalName), PROTOCOL_METHOD("ChangeMedalName", ZTLogPre),
    METHOD(OnRecvCompleteQuest), PROTOCOL_METHOD("CompleteQuest", ZTLogPre),
    METHOD(OnReceiveGetQuestReward), PROTOCOL_METHOD("GetQuestReward", ZTLogPre),
    METHOD(OnRecvReceivePost), PROTOCOL_METHOD("AcquireMailItem", ZTLogPre),
    METHOD(OnRecvReceiveNoticePost), PROTOCOL_METHOD("ReadNotice", ZTLogPre),
    METHOD(OnRecvGetAttendanceInfo), PROTOCOL_METHOD("AttendanceInfo", ZTLogPre),
    METHOD(OnRecvGetSeasonPassReward), PROTOCOL_METHOD("GetSeasonPassReward", ZTLogPre),
    METHOD(OnRecvExchangeSeasonPoint), PROTOCOL_METHOD("ExchangeSeasonPoint", ZTLogPre),
    METHOD(OnRecvCompleteGeneralPage), PROTOCOL_METHOD("CompleteGeneralPage", ZTLogPre),
    METHOD(OnRecvCompleteLegendaryPage), PROTOCOL_METHOD("CompleteLegendPage", ZTLogPre),
    METHOD(OnRecvAcquireFriendshipPoint), PROTOCOL_METHOD("AcquireFriendshipPoint", ZTLogPre),
    METHOD(OnRecvAcceptFriend), PROTOCOL_METHOD("AcceptFriend", ZTLogPre),
    METHOD(OnRecvDeleteFriend), PROTOCOL_METHOD("DeleteFriend", ZTLogPre),
    METHOD(OnRecvFriendshipPoint), PROTOCOL_METHOD("SendFriendshipPoint", ZTLogPre),
    METHOD(OnRecvFriendLobbyLikeIt), PROTOCOL_METHOD("FriendLobbyLikeIt", ZTLogPre),
    METHOD(OnFirstLobbyEnterEvent), CUSTOM_EVENT(FirstLobbyEnter, First))
// clang-format on

namespace {

using GetUseInfo = ZTLogBuilder::GetUseInfo;

// Picks the fields a log starts with before its own are added. With None the builder starts out
// empty. Any opening that is neither None nor Simple gets the default fields, and only
// DefaultWithNewChannels asks for refreshed channels instead of the saved ones.
ZTLogBuilder OpenGameLog(GameLog::Opening opening) {
    using enum GameLog::Opening;
    if (opening == None) return {};
    if (opening == Simple) return ZTLogBuilder::CreateSimpleLog();
    return ZTLogBuilder::CreateDefaultLog(opening == DefaultWithNewChannels ? ZTLogBuilder::ChannelType::Refreshed
                                                                            : ZTLogBuilder::ChannelType::Saved);
}

// Starts from an explicit JSON object, so a log without fields still goes out as an empty object.
// The generic lambda is compiled for each type the variant can hold, so a type added to it must
// also be convertible to JsonValue.
engine::JsonValue GameLogBody(const ZTLogBuilder::Map& map) {
    engine::JsonValue body = engine::JsonValue::Object();
    for (const auto& [key, value] : map)
        body[key] = std::visit([](const auto& held) { return engine::JsonValue(held); }, value);
    return body;
}

} // namespace

void ZTLogManager::Initialization() {
    Singleton::Initialization();
    m_listener.reset(); // an owner has one listener at a time
    // The reset above can't be left to this assignment: make_unique builds the new listener before
    // the assignment destroys the old one, so for a moment there would be two.
    m_listener = std::make_unique<MessageListener>(*this);
    CustomEventManager::Instance()->AddListener(*this);
    // The result is ignored on purpose of the flow: without the table m_funnelLogTable stays null,
    // SendFunnelLog returns at once, and the other logs still go out.
    LoadFunnelLogTable();
}

void ZTLogManager::Finalization() {
    m_listener.reset();
    // At shutdown the event manager may not exist any more, so ask before calling Instance().
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    // The pointer is shared, so the reset below only gives up this owner's part; Free is called
    // explicitly and doesn't wait for the last owner. The pointer is null if the table didn't
    // load.
    if (m_funnelLogTable) m_funnelLogTable->Free();
    m_funnelLogTable.reset();
    Singleton::Finalization();
}

// Sending

bool ZTLogManager::EnableZTLog() {
    // In the editor logs are on whatever the two settings say; elsewhere both must be on.
    return Config::isEditor() || (Config::Instance().useZTLog() && Config::Instance().useZanthorS());
}

std::string ZTLogManager::GetPcSeq() {
    // Number 0 becomes an empty text, not "0"; 42 becomes "42". As Send's default argument this is
    // evaluated anew at each call, so a log takes the number that holds at that moment.
    return UserInfoTF::usn == 0 ? "" : std::to_string(UserInfoTF::usn);
}

void ZTLogManager::Send(const GameLog& kind, const Fill& fill, const std::string& pcSeq) {
    // Checked before the builder is opened, so that fill doesn't run at all while logs are off.
    if (!EnableZTLog()) return;
    try {
        ZTLogBuilder log = OpenGameLog(kind.opening);
        // An empty fill is allowed: the log then has just the fields of its opening. Fill runs
        // before Send returns, which is why callers may capture locals by reference.
        if (fill) fill(log);
        SendGameLog(kind.logId, kind.detailId, pcSeq, log);
    } catch (...) {
        // Catches whatever opening, filling or sending throws. Follow-up logs have their own Send
        // and thus their own catch, so one that fails doesn't keep the next from going out.
        engine::Log::CurrentException(engine::Format("the game log {0}/{1}", kind.logId, kind.detailId));
    }
}

void ZTLogManager::SendGameLog(std::int32_t logId, std::int32_t detailId, const std::string& pcSeq,
                               const ZTLogBuilder& logBuilder) {
    // Checked again because this method is public and can be called without Send.
    if (!EnableZTLog()) return;
    // The log itself goes before its follow-ups; if building its body throws, none of them is
    // sent.
    ZanthorS::Log::SendGameLog(logId, detailId, pcSeq, GameLogBody(logBuilder.map()));
    SendGetUseLog(logId, detailId, pcSeq, logBuilder);
    SendFunnelLog(logId, detailId, pcSeq, logBuilder.map());
}

void ZTLogManager::SendGetUseLog(std::int32_t logId, std::int32_t detailId, const std::string& pcSeq,
                                 const ZTLogBuilder& logBuilder) {
    // Ties a follow-up to the log that caused it. If log 10/3 lists two goods, two goods logs go
    // out, each with LogId 10 and LogDetailId 3. The detail type comes from the causing builder,
    // not from the new one passed in.
    const auto addCause = [&](ZTLogBuilder& log) -> ZTLogBuilder& {
        return log.AddToMap("LogId", logId)
            .AddToMap("LogDetailId", detailId)
            .AddToMap("DetailType", logBuilder.getUseDetailType);
    };
    // Sends one log per entry, and nothing for an empty list. Since it goes through Send, a
    // follow-up can match a funnel row too.
    const auto sendEach = [&](const GameLog& kind, const std::vector<GetUseInfo>& list, const auto& describe) {
        for (const GetUseInfo& info : list)
            Send(kind, [&](ZTLogBuilder& log) { describe(log.AddToMap("GetUseType", info.getUseType), info); }, pcSeq);
    };
    sendEach(GameLogs::GoodsGetUse, logBuilder.goodsGetUseList, [&](ZTLogBuilder& log, const GetUseInfo& goods) {
        addCause(log.AddToMap("GoodsMaterialId", goods.id))
            .AddToMap("Count", goods.getUseCount)
            .AddToMap("ResultCount", goods.resultCount);
    });
    // Medal and equipment logs take no counts from their entries, unlike goods and consumables.
    sendEach(GameLogs::MedalGetUse, logBuilder.medalGetUseList, [&](ZTLogBuilder& log, const GetUseInfo& medal) {
        addCause(log.AddMedal("Medal", medal.id, medal.level, medal.grade, medal.unique));
    });
    sendEach(GameLogs::EquipGetUse, logBuilder.equipGetUseList, [&](ZTLogBuilder& log, const GetUseInfo& equip) {
        addCause(log.AddEquip("Equip", equip.id, equip.grade, equip.unique));
    });
    sendEach(GameLogs::ConsumeGetUse, logBuilder.consumeGetUseList, [&](ZTLogBuilder& log, const GetUseInfo& item) {
        // Count and remainder are cast to 32 bits here, while goods pass theirs on as they are.
        log.AddConsume("Consume", item.id, static_cast<std::int32_t>(item.getUseCount), item.unique);
        addCause(log.AddToMap("Consume_RemainCount", static_cast<std::int32_t>(item.resultCount)));
    });
}

// The funnel: the steps on a new player's way, to see where players leave.

bool ZTLogManager::LoadFunnelLogTable() {
    GTableMng::TableEntry entry;
    entry.path = funnelLogTablePath;
    entry.isBuiltIn = true;
    m_funnelLogTable = GTableMng::Instance().LoadAndAddTable(entry);
    return m_funnelLogTable != nullptr;
}

void ZTLogManager::SendFunnelLog(std::int32_t logId, std::int32_t detailId, const std::string& pcSeq,
                                 const ZTLogBuilder::Map& map) {
    // A row that named the funnel's own log would match without end.
    if (!m_funnelLogTable || (logId == GameLogs::Funnel.logId && detailId == GameLogs::Funnel.detailId)) return;
    // FindItem yields a single row, so a log sends at most one funnel step even if several rows
    // fit it.
    const THFunnelLog* step = m_funnelLogTable->FindItem<THFunnelLog>(
        [&](const THFunnelLog& row) { return FindFunnelLog(row, logId, detailId, map); });
    if (step)
        Send(GameLogs::Funnel, [step](ZTLogBuilder& log) { log.AddNow().AddToMap("FunnelType", step->key); }, pcSeq);
}

// Tells whether a log reaches a row's step. Both ids must match; a row for 10/3 without a key then
// accepts every 10/3 log, while one with a key also needs that field to hold the row's value.
bool ZTLogManager::FindFunnelLog(const THFunnelLog& row, std::int32_t logId, std::int32_t detailId,
                                 const ZTLogBuilder::Map& map) {
    if (row.logID != logId || row.logDetailID != detailId) return false;
    if (row.logKey == TableEnum::LogKey::None) return true;
    // The key's enum text is looked up as a field name, so it must be spelled exactly as the log's
    // field. A log without that field doesn't match.
    const auto found = map.find(engine::EnumText(row.logKey));
    // Variants are equal only if they hold the same type as well as the same value, so a field
    // stored as text never equals a number.
    return found != map.end() && found->second == ZTLogBuilder::Value(row.logValue);
}

} // namespace game
