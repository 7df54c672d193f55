/// The commands of fights against a recorded defence ("NonSync"), in real time ("Sync") and between friends.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/ConnectInfo.h"
#include "records/server/EventRecords.h"
#include "records/server/PvpRecords.h"
#include "records/server/SeasonPassRecords.h"

namespace game {

struct NonSyncPVPEnterLobbyRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPEnterLobbyRequest, "NonSyncPVPEnterLobby")
};

// The record pointers are null until set, while the times and counts start at 0, so a missing time
// cannot be told from 0.
struct NonSyncPVPEnterLobbyResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPEnterLobbyResponse)
    std::shared_ptr<PVPOperation> nsOperate;
    std::shared_ptr<PVPUserPlay> nsMyPVPInfo;
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
    // A single record in spite of the List in its name; NonSyncPVPRefreshMatchListResponse brings
    // another to put in its place.
    std::shared_ptr<PVPMatchingUserInfo> nsMatchList; ///< The one opponent.
    RecordList<PVPMatchingNpcInfo> nsNpcList;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<AllSimpleEventInfo> events;
    std::shared_ptr<PVPWeeklyReward> pvpWeeklyReward;
    std::int32_t defenseHistoryNew = 0;
    // Belongs with nonSyncPVPRewardCount. The pair comes again in the finish and reset replies, so
    // it has three sources and the latest reply should win.
    std::int64_t nextNonSyncPVPRewardTime = 0;
    std::int32_t nonSyncPVPRewardCount = 0;
    RecordList<PVPWinReward> nonSyncPVPRewardList;

    // True for any value but 0, so 3 gives true just as 1 does. A reply that leaves the field out
    // keeps 0 and gives false.
    bool IsNewHistory() const { return defenseHistoryNew != 0; }
};

struct NonSyncPVPRefreshMatchListRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPRefreshMatchListRequest, "NonSyncPVPRefreshMatchList")
};

// Has no nsNpcList, so the list from the lobby reply stays in use after a refresh.
struct NonSyncPVPRefreshMatchListResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPRefreshMatchListResponse)
    std::shared_ptr<PVPUserPlay> nsMyPVPInfo;
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
    std::shared_ptr<PVPMatchingUserInfo> nsMatchList;
    std::shared_ptr<CashInfo> cInfo;
    std::int64_t gold = Unchanged;
};

struct NonSyncPVPGetMatchUserDetailRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPGetMatchUserDetailRequest, "NonSyncPVPGetMatchUserDetail")
    std::int64_t targetUserNo = 0;
};

// Sets the deck that other players fight against. The attacking deck is not taken from here, since
// NonSyncPVPStartRequest sends its own.
struct NonSyncPVPChangeDefenceDeckRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPChangeDefenceDeckRequest, "NonSyncPVPChangeDefenceDeck")
    std::int64_t medalNo1 = 0;
    std::int64_t medalNo2 = 0;
    std::int64_t medalNo3 = 0;
    std::int64_t medalNo4 = 0;
    std::int64_t medalNo5 = 0;
    std::int64_t medalNo6 = 0;
};

// Names the opponent and the attacking deck in one request; slots that are not filled stay 0.
struct NonSyncPVPStartRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPStartRequest, "NonSyncPVPStart")
    std::int64_t targetUserNo = 0;
    std::int64_t medalNo1 = 0;
    std::int64_t medalNo2 = 0;
    std::int64_t medalNo3 = 0;
    std::int64_t medalNo4 = 0;
    std::int64_t medalNo5 = 0;
    std::int64_t medalNo6 = 0;
};

struct NonSyncPVPStartResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPStartResponse)
    std::int32_t stageID = 0;
    // Keep this until the fight ends, because NonSyncPVPFinishRequest has to send it back in its
    // own gameKey.
    std::int64_t gameKey = 0;
    std::shared_ptr<BatteryInfo> pbInfo;
};

/// The result and the statistics are those of FinishStageRequest.
struct NonSyncPVPFinishRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPFinishRequest, "NonSyncPVPFinish")
    std::int32_t finished = 0;
    // Has 64 bits, while clearTime in SyncPVPFinishResponse has 32, so code for both needs the
    // wider type.
    std::int64_t clearTime = 0;
    std::int64_t gameKey = 0;
    // Text that comes back under the same name in ReplayDataInfo when the replay is asked for.
    std::string replayData;
    // The fields from here to qitem stand in SyncPVPFinishRequest too, so a change to one set
    // concerns the other.
    std::string kqz;
    std::string uqz;
    std::string udm;
    std::int32_t acsk = 0;
    std::int32_t tgsk = 0;
    std::string qitem;
};

// Brings the old and the new rank together, nsMyOldRankInfo and nsMyRankInfo, so the change can be
// shown without keeping the rank from before the fight.
struct NonSyncPVPFinishResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPFinishResponse)
    std::int32_t finished = 0;
    // Both point fields are signed, so the type allows a loss such as -12 as well as a gain.
    std::int32_t myAddPoint = 0;
    std::int32_t targetAddPoint = 0;
    std::shared_ptr<PVPUserPlay> nsMyPVPInfo;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
    std::shared_ptr<PVPUserRank> nsTargetRankInfo;
    std::shared_ptr<PVPUserRank> nsMyOldRankInfo;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    // The three balances keep Unchanged when they are not set. The reward time and count further
    // down start at 0 instead, so their default does not show whether they were sent.
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<AllSimpleEventInfo> events;
    std::int64_t nextNonSyncPVPRewardTime = 0;
    std::int32_t nonSyncPVPRewardCount = 0;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

struct NonSyncPVPRewardResetRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPRewardResetRequest, "NonSyncPVPRewardReset")
};

// Brings the renewed time and count, and cInfo for the cash; there is no gold field here.
struct NonSyncPVPRewardResetResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPRewardResetResponse)
    std::int64_t nextNonSyncPVPRewardTime = 0;
    std::int32_t nonSyncPVPRewardCount = 0;
    std::shared_ptr<CashInfo> cInfo;
};

struct NonSyncPVPGetHistoryListRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPGetHistoryListRequest, "NonSyncPVPGetHistoryList")
};

// The flag comes again with the list, so the older one from the lobby reply can be replaced.
struct NonSyncPVPGetHistoryListResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPGetHistoryListResponse)
    RecordList<PVPHistoryInfo> nsHistory;
    std::int32_t defenseHistoryNew = 0;

    // Uses the same test as the lobby reply; a new rule would have to go into both.
    bool IsNewHistory() const { return defenseHistoryNew != 0; }
};

struct NonSyncPVPGetTopRankListRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPGetTopRankListRequest, "NonSyncPVPGetTopRankList")
    std::int32_t tier = 0;
};

// The player's own rank is a PVPUserRank and the lists hold PVPUserInfo, so the own entry cannot
// be put into a list as it is.
struct NonSyncPVPGetTopRankListResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPGetTopRankListResponse)
    RecordList<PVPUserInfo> nsTopRankList;
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
    RecordList<PVPUserInfo> nsFriendList;
};

struct NonSyncPVPGetReplayDataRequest : HttpRequestPacket {
    HTTP_REQUEST(NonSyncPVPGetReplayDataRequest, "NonSyncPVPGetReplayData")
    std::int64_t replayID = 0;
};

// All the content lies one level down in nsReplayData, so test that pointer before the pointers
// inside it.
struct NonSyncPVPGetReplayDataResponse : HttpResponsePacket {
    HTTP_RESPONSE(NonSyncPVPGetReplayDataResponse)
    struct ReplayDataInfo {
        // Uses ENGINE_RECORD and not HTTP_RESPONSE, as this is a part of a reply and not a packet
        // itself.
        ENGINE_RECORD(ReplayDataInfo)
        std::shared_ptr<PVPTargetUserDetail> attakUserDetail;
        std::shared_ptr<PVPTargetUserDetail> defenceUserDetail;
        // Compare this with a player's number to learn who won; there is no separate win flag.
        std::int64_t winUserNo = 0;
        // Points go by role here, not as mine and the target's as in NonSyncPVPFinishResponse. A
        // viewer who was the defender must read defenceUserAddPoint.
        std::int32_t attackUserAddPoint = 0;
        std::int32_t defenceUserAddPoint = 0;
        std::int32_t stageID = 0;
        std::shared_ptr<PVPUserInfo> attackUserInfo;
        std::shared_ptr<PVPUserInfo> defenceUserInfo;
        std::shared_ptr<PVPUserRank> nsMyOldRankInfo;
        std::string replayData;
    };

    std::shared_ptr<ReplayDataInfo> nsReplayData;
};

struct SyncPVPEnterLobbyRequest : HttpRequestPacket {
    HTTP_REQUEST(SyncPVPEnterLobbyRequest, "SyncPVPEnterLobby")
};

// Offers no match list, unlike the lobby reply of the other mode; it brings friends and the server
// in syncPvpServer instead.
struct SyncPVPEnterLobbyResponse : HttpResponsePacket {
    HTTP_RESPONSE(SyncPVPEnterLobbyResponse)
    std::shared_ptr<PVPOperation> nsOperate;
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
    RecordList<PVPMatchingFriendInfo> friends;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<AllSimpleEventInfo> events;
    // Null until set, so test it before a connection is tried.
    std::shared_ptr<ConnectInfo> syncPvpServer;
    // Not the same as nextSyncPVPRewardTime below, which is the one that the finish and reset
    // replies renew.
    std::int64_t nextRewardTime = 0;
    std::int64_t nextSyncPVPRewardTime = 0;
    // Has 64 bits against the 32 of nonSyncPVPRewardCount, so code for both modes should hold
    // counts in 64 bits.
    std::int64_t syncPVPRewardCount = 0;
    RecordList<PVPWinReward> syncPVPRewardList;
};

// No other request of the real-time mode carries a deck, so this command has to set it before a
// fight.
struct ChangeSyncPVPDeckRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeSyncPVPDeckRequest, "ChangeSyncPVPDeck")
    std::int64_t medalNo1 = 0;
    std::int64_t medalNo2 = 0;
    std::int64_t medalNo3 = 0;
    std::int64_t medalNo4 = 0;
    std::int64_t medalNo5 = 0;
    std::int64_t medalNo6 = 0;
};

struct ChangeSyncPVPDeckResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeSyncPVPDeckResponse)
};

// None of this mode's replies has a gameKey field, so the caller must already hold the key from
// another source.
struct SyncPVPFinishRequest : HttpRequestPacket {
    HTTP_REQUEST(SyncPVPFinishRequest, "SyncPVPFinish")
    std::int64_t gameKey = 0;
    std::string kqz;
    std::string uqz;
    std::string udm;
    std::int32_t acsk = 0;
    std::int32_t tgsk = 0;
    std::string qitem;
};

// Has no rank fields and no spInfo, unlike NonSyncPVPFinishResponse, so a handler for both must
// not count on them.
struct SyncPVPFinishResponse : HttpResponsePacket {
    HTTP_RESPONSE(SyncPVPFinishResponse)
    std::int32_t finished = 0;
    std::int32_t myAddPoint = 0;
    std::int32_t targetAddPoint = 0;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::int32_t clearTime = 0;
    // The opponent comes as a full user record, where the other mode gives just a rank in
    // nsTargetRankInfo.
    std::shared_ptr<PVPUserInfo> targetUserInfo;
    std::int64_t nextSyncPVPRewardTime = 0;
    std::int64_t syncPVPRewardCount = 0;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
    std::shared_ptr<AllSimpleEventInfo> events;
};

struct SyncPVPRewardResetRequest : HttpRequestPacket {
    HTTP_REQUEST(SyncPVPRewardResetRequest, "SyncPVPRewardReset")
};

// Brings the same time and count as the finish reply, so both can update the reward display in one
// way.
struct SyncPVPRewardResetResponse : HttpResponsePacket {
    HTTP_RESPONSE(SyncPVPRewardResetResponse)
    std::int64_t nextSyncPVPRewardTime = 0;
    std::int64_t syncPVPRewardCount = 0;
    std::shared_ptr<CashInfo> cInfo;
};

// These go to the HTTP address of the other player's chat server.

struct FriendlyMatchRequest : HttpRequestPacket {
    // The prefix httpChatReq is part of the command string, and the group of friendly-match
    // requests shares it.
    HTTP_REQUEST(FriendlyMatchRequest, "httpChatReqFriendlyMatch")
    std::int64_t targetUserNo = 0;
    std::string host; ///< Where the relay server is.
    // Set it together with host: the default 0 is not a port that one can connect to.
    std::int32_t port = 0;
    // Nothing encodes this, unlike in ChangeUserNickRequest, so put in the readable name.
    std::string nick; ///< As plain text.
    std::string avatarInfo;
    std::int32_t frameID = 0;
};

// targetUserNo is a list here although the request names one player; the accept and deny replies
// have a single number.
struct FriendlyMatchResponse : HttpResponsePacket {
    HTTP_RESPONSE(FriendlyMatchResponse)
    engine::NullableList<std::int64_t> targetUserNo;
};

// Needs no address, because host and port already went out with FriendlyMatchRequest.
struct AcceptFriendlyMatchRequest : HttpRequestPacket {
    HTTP_REQUEST(AcceptFriendlyMatchRequest, "httpChatReqAcceptFriendlyMatch")
    std::int64_t targetUserNo = 0;
};

struct AcceptFriendlyMatchResponse : HttpResponsePacket {
    HTTP_RESPONSE(AcceptFriendlyMatchResponse)
    std::int64_t targetUserNo = 0;
};

struct DenyFriendlyMatchRequest : HttpRequestPacket {
    HTTP_REQUEST(DenyFriendlyMatchRequest, "httpChatReqDenyFriendlyMatch")
    std::int64_t targetUserNo = 0;
    // Starts at 0, so a caller that leaves it out sends the same as one that gives reason 0.
    std::int32_t reason = 0;
};

struct DenyFriendlyMatchResponse : HttpResponsePacket {
    HTTP_RESPONSE(DenyFriendlyMatchResponse)
    std::int64_t targetUserNo = 0;
};

struct CancelFriendlyMatchRequest : HttpRequestPacket {
    HTTP_REQUEST(CancelFriendlyMatchRequest, "httpChatReqCancelFriendlyMatch")
    std::int64_t targetUserNo = 0;
};

// Does not repeat the target, so a handler that needs the number must keep it from the request.
struct CancelFriendlyMatchResponse : HttpResponsePacket {
    HTTP_RESPONSE(CancelFriendlyMatchResponse)
};

} // namespace game
