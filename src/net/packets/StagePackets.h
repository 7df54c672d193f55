/// The commands of stages, the train, wanted dungeons and the stages' rankings.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/EventRecords.h"
#include "records/server/SeasonPassRecords.h"
#include "records/server/StageRecords.h"

namespace game {

// The exchanges of one stage run in order: this request asks whether it may be played, StartStage
// brings a gameKey, and ReviveStage and FinishStage carry that key back. The exchange for a new
// medal and the train's finish follow the same pattern with packets of their own.
struct PossibleStageRequest : HttpRequestPacket {
    HTTP_REQUEST(PossibleStageRequest, "PossibleStage")
    std::int32_t stageID = 0;
};

struct PossibleStageResponse : HttpResponsePacket {
    HTTP_RESPONSE(PossibleStageResponse)
    std::int32_t stageID = 0;
    // Starts at 0, the value that permits play, so a response that nobody has filled in reads as
    // permission.
    std::int32_t status = 0;                 ///< 0 when the stage may be played.
    engine::NullableList<std::int32_t> qzps; ///< The characters that it can give.
    // Kept apart from systemFriends, though both hold the same record, so the receiver can still
    // tell the two sources apart.
    RecordList<FriendInfo> friends;
    RecordList<FriendInfo> systemFriends;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::string usedMedal;
};

struct StartStageRequest : HttpRequestPacket {
    HTTP_REQUEST(StartStageRequest, "StartStage")
    std::int32_t stageID = 0;
    // Six separate fields and no list: the position in the team is part of the field's name. A
    // slot that isn't set goes out as 0.
    std::int64_t medalNo1 = 0;
    std::int64_t medalNo2 = 0;
    std::int64_t medalNo3 = 0;
    std::int64_t medalNo4 = 0;
    std::int64_t medalNo5 = 0;
    std::int64_t medalNo6 = 0;
    std::int64_t friendUserNo = 0; ///< Who owns the first medal that isn't the player's.
    std::int32_t friendSlotNo = 0; ///< Its slot, from 1.
    // Has no counterpart in MurrowTrainStartRequest, nor has overloadItemISN; the train's request
    // leaves both out.
    std::int64_t ownerUserNo = 0;  ///< Who opened the wanted dungeon.
    std::int64_t overloadItemISN = 0;
};

struct StartStageResponse : HttpResponsePacket {
    HTTP_RESPONSE(StartStageResponse)
    std::int64_t gameKey = 0; ///< Goes back with the finish and each revival.
    std::int32_t stageID = 0;
    std::int32_t cleared = 0; ///< 1 when the player has cleared it before.
    std::shared_ptr<EnergyInfo> eInfo;
    RecordList<ItemInfo> items;
    std::int32_t isFriendCallUp = 0;
    std::int32_t isOverloadMode = 0;

    // Only exactly 1 counts as yes. Any other number, the initial 0 included, means no.
    bool IsFriendCallUp() const { return isFriendCallUp == 1; }
    bool isOverloadModeAsBoolean() const { return isOverloadMode == 1; }
};

struct ReviveStageRequest : HttpRequestPacket {
    HTTP_REQUEST(ReviveStageRequest, "ReviveStage")
    std::int32_t stageID = 0;
    std::int64_t gameKey = 0;
};

struct ReviveStageResponse : HttpResponsePacket {
    HTTP_RESPONSE(ReviveStageResponse)
    std::shared_ptr<CashInfo> cInfo;
    // Starts as Unchanged and not as 0, so that a balance which really is 0 can be told from one
    // that the reply doesn't mention. Check for it before showing or storing the amount.
    std::int64_t gold = Unchanged;
    std::int32_t enchantSuccess = 0;
};

struct FinishStageRequest : HttpRequestPacket {
    HTTP_REQUEST(FinishStageRequest, "FinishStage")
    std::int32_t finished = 0; ///< 0 success, 1 failure, 2 draw, 3 failure by draw, 4 given up.
    std::int32_t stageID = 0;
    std::int32_t clearTime = 0;
    std::int64_t gameKey = 0;
    std::string kqz;       ///< Pairs: a character, how many were killed.
    std::string uqz;       ///< Pairs, one for each slot: a character, its percent of HP.
    // Equal amounts are counted together: 500 dealt three times is one pair of 500 and 3, not
    // three entries.
    std::string udm;       ///< Pairs: an amount of damage, how often it was dealt.
    std::int32_t acsk = 0; ///< Active skills used.
    std::int32_t tgsk = 0; ///< Tag skills used.
    std::string qitem;     ///< Pairs: a quest item, how many were dropped.
};

struct FinishStageResponse : HttpResponsePacket {
    HTTP_RESPONSE(FinishStageResponse)
    std::int32_t finishStage = 0; ///< The result that the server has accepted.
    std::int64_t gameKey = 0;
    // The three balances here each start as Unchanged, so one reply may update some of them and
    // leave the others alone.
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    // The shared records from here on start null, and null means that the reply brought none. Test
    // each before use, as IsFirstClear does with sInfo.
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::shared_ptr<Quest> quest;
    std::shared_ptr<SeasonPassInfo> spInfo;
    std::shared_ptr<StageClearInfo> sInfo;
    std::shared_ptr<WantedStageInfo> openWantedStage;
    std::shared_ptr<AllSimpleEventInfo> events;
    std::shared_ptr<DeckInfo> deckInfo;
    std::int32_t isOverloadMode = 0;

    // The count already includes the run just finished: a first success gives clearCount 1 and
    // true, a second gives 2 and false. A result other than 0 or a missing sInfo gives false too,
    // so false doesn't prove an earlier clear.
    bool IsFirstClear() const { return finishStage == 0 && sInfo && sInfo->clearCount < 2; }
    bool isOverloadModeAsBoolean() const { return isOverloadMode == 1; }
};

// The stage that is played for a new medal.

struct PossibleStageForNewMedalRequest : HttpRequestPacket {
    HTTP_REQUEST(PossibleStageForNewMedalRequest, "PossibleStageForNewMedal")
    std::int32_t stageID = 0;
};

// Offers the same two lists of friends as PossibleStageResponse, but has no status field: nothing
// in this reply refuses the stage.
struct PossibleStageForNewMedalResponse : HttpResponsePacket {
    HTTP_RESPONSE(PossibleStageForNewMedalResponse)
    std::int32_t stageID = 0;
    RecordList<FriendInfo> systemFriends;
    RecordList<FriendInfo> friends;
    std::shared_ptr<FriendInfo> sampleSystemFriend;
};

// Sends the stage alone, without medals or a friend, unlike StartStageRequest.
struct StartStageForNewMedalRequest : HttpRequestPacket {
    HTTP_REQUEST(StartStageForNewMedalRequest, "StartStageForNewMedal")
    std::int32_t stageID = 0;
};

// Not derived from StartStageResponse: it brings the key and the cleared flag but neither energy
// nor items, so code written for the ordinary start can't take it.
struct StartStageForNewMedalResponse : HttpResponsePacket {
    HTTP_RESPONSE(StartStageForNewMedalResponse)
    std::int64_t gameKey = 0;
    std::int32_t stageID = 0;
    std::int32_t cleared = 0;
};

// A short form of FinishStageRequest without the tallies of kills, damage and skills. It isn't
// related to it by type, so a change there doesn't reach this one.
struct FinishStageForNewMedalRequest : HttpRequestPacket {
    HTTP_REQUEST(FinishStageForNewMedalRequest, "FinishStageForNewMedal")
    std::int32_t finished = 0;
    std::int32_t stageID = 0;
    std::int64_t gameKey = 0;
    std::int32_t clearTime = 0;
};

struct FinishStageForNewMedalResponse : HttpResponsePacket {
    HTTP_RESPONSE(FinishStageForNewMedalResponse)
    std::int64_t gameKey = 0;
    std::int32_t finishStage = 0;
    std::shared_ptr<Quest> quest;
    RecordList<FriendInfo> systemFriends;
    std::shared_ptr<AllSimpleEventInfo> events;
};

// The train.

struct MurrowTrainEnterLobbyRequest : HttpRequestPacket {
    HTTP_REQUEST(MurrowTrainEnterLobbyRequest, "MurrowTrainEnterLobby")
};

struct MurrowTrainEnterLobbyResponse : HttpResponsePacket {
    // The nested records are declared from the inside out, because each is the element of a list
    // in the next: StageInfo in StagePlayInfo, and that in PlayInfo.
    HTTP_RESPONSE(MurrowTrainEnterLobbyResponse)
    struct StageInfo {
        ENGINE_RECORD(StageInfo)
        std::int32_t rType = 0;
        std::int32_t cTime = 0;
        std::int32_t stageID = 0;

        // Here 0 means cleared, which is also the initial value, so a StageInfo that was never
        // filled in passes as cleared.
        bool IsClear() const { return rType == 0; }
    };

    struct StagePlayInfo {
        ENGINE_RECORD(StagePlayInfo)
        std::int32_t level = 0;
        std::int32_t gt = 0;
        RecordList<StageInfo> stageList;

        // Any number but 0 counts, unlike the flags in this header that must be exactly 1.
        bool IsGoldTrain() const { return gt != 0; }
        // True for exactly one stage. An empty list gives false, so it can't stand for the end of
        // the run.
        bool IsLast() const { return stageList.size() == 1; }
    };

    /// The current run.
    struct PlayInfo {
        ENGINE_RECORD(PlayInfo)
        std::int32_t stage = 0;
        std::int32_t orderID = 0; ///< The category of its ranking.
        std::int32_t level = 0;
        std::string usedMedal; ///< Pairs: a medal's number, its percent of HP.
        RecordList<StagePlayInfo> stagePlayInfo;
    };

    /// The player's result in the previous season.
    struct Record {
        ENGINE_RECORD(Record)
        std::int32_t prevOrderID = 0;
        std::int32_t cTime = 0;
        std::int32_t level = 0;
        std::int32_t stageID = 0;
        std::int32_t honorRank = 0;
        std::int32_t allClear = 0;

        bool IsAllClear() const { return allClear == 1; }
    };

    // Null until a reply brings a run; likewise prevRecord for a player's earlier result. Test
    // both before reading them.
    std::shared_ptr<PlayInfo> mtPlayInfo;
    std::shared_ptr<Record> prevRecord;
    std::int32_t seasonFirst = 0;

    bool IsSeasonFirstEnter() const { return seasonFirst == 1; }
};

struct MurrowTrainStartRequest : HttpRequestPacket {
    HTTP_REQUEST(MurrowTrainStartRequest, "MurrowTrainStart")
    std::int32_t stageID = 0;
    std::int64_t medalNo1 = 0;
    std::int64_t medalNo2 = 0;
    std::int64_t medalNo3 = 0;
    std::int64_t medalNo4 = 0;
    std::int64_t medalNo5 = 0;
    std::int64_t medalNo6 = 0;
    std::int64_t friendUserNo = 0;
    std::int32_t friendSlotNo = 0;
};

// Adds no field, but has a class of its own, so that the train's reply is told from the ordinary
// one while code for a StartStageResponse can still read it.
struct MurrowTrainStartResponse : StartStageResponse {
    ENGINE_DERIVED_RECORD(MurrowTrainStartResponse, StartStageResponse)
};

// Written out by hand where other requests use HTTP_REQUEST, because it extends another request.
// It needs its own NAME, command and PacketClass; a field added to FinishStageRequest comes along
// by inheritance.
struct MurrowTrainFinishRequest : FinishStageRequest {
    ENGINE_DERIVED_RECORD(MurrowTrainFinishRequest, FinishStageRequest)
    static constexpr const char* NAME = "MurrowTrainFinish";
    // The base's constructor runs first, so this assignment has the last word on the command.
    // Without it the packet would not go out under the train's name.
    MurrowTrainFinishRequest() { command = NAME; }
    // Hands out the derived class's table. With the base's table, hpInfo would not be among the
    // fields described.
    const engine::ClassTable& PacketClass() const override { return Class(); }
    std::string hpInfo; ///< Pairs, one for each slot: a medal's number, its percent of HP.
};

struct MurrowTrainFinishResponse : FinishStageResponse {
    ENGINE_DERIVED_RECORD(MurrowTrainFinishResponse, FinishStageResponse)
    std::string hpInfo;
};

// Names one medal, while the reply's resultHp is a list of pairs: read the percentages from there
// and don't assume the effect on medalNo.
struct ReviveAndHealByItemRequest : HttpRequestPacket {
    HTTP_REQUEST(ReviveAndHealByItemRequest, "ReviveAndHealByItem")
    std::int64_t medalNo = 0;
    std::string item; ///< The pair of its number and 1.
};

struct ReviveAndHealByItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(ReviveAndHealByItemResponse)
    std::string resultHp; ///< Pairs: a medal's number, its percent of HP.
    std::shared_ptr<ItemInfo> item;
};

// Wanted dungeons.

struct ListWantedStageRequest : HttpRequestPacket {
    HTTP_REQUEST(ListWantedStageRequest, "ListWantedStage")
};

struct ListWantedStageResponse : HttpResponsePacket {
    HTTP_RESPONSE(ListWantedStageResponse)
    RecordList<WantedStageInfo> wantedStageList;
};

struct ExchangeWantedItemRequest : HttpRequestPacket {
    HTTP_REQUEST(ExchangeWantedItemRequest, "ExchangeWantedItem")
    std::int64_t wantedItemNo = 0;
    std::int32_t makeCharCnt = 0;
};

struct ExchangeWantedItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(ExchangeWantedItemResponse)
    RecordList<MedalInfo> medals;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<ItemInfo> item;
};

// Rankings.

enum class StageRankingTab : std::int32_t { Statistics = 0, Honors = 1, AllUsers = 2, Friends = 3 };

struct StageRankingViewRequest : HttpRequestPacket {
    // The macro supplies NAME, which the constructor below passes to the base. That constructor
    // makes it hard to forget the tab or the category, which would otherwise stay at Statistics
    // and 0.
    HTTP_REQUEST(StageRankingViewRequest, "StageRankingView")
    StageRankingViewRequest(StageRankingTab tab, std::int32_t category)
        : HttpRequestPacket(NAME), rankTy(tab), rankVal(category) {}

    StageRankingTab rankTy{};
    std::int32_t rankVal = 0;
};

struct StageRankingViewResponse : HttpResponsePacket {
    HTTP_RESPONSE(StageRankingViewResponse)
    std::int32_t rankVal = 0;
    std::int64_t nct = 0; ///< When the ranking is next worked out.
    std::shared_ptr<UserInfoWithRanking> myRankInfo;
    RecordList<UserInfoWithRanking> topRanks;
};

struct StageRankingUserDetailRequest : HttpRequestPacket {
    // The constructor takes tab, category, user, but the members are declared and initialised with
    // the user first. Two of the arguments are integers, so swapping category and user at a call
    // still compiles.
    HTTP_REQUEST(StageRankingUserDetailRequest, "StageRankingUserDetail")
    StageRankingUserDetailRequest(StageRankingTab tab, std::int32_t category, std::int64_t user)
        : HttpRequestPacket(NAME), targetUserNo(user), rankTy(tab), rankVal(category) {}

    std::int64_t targetUserNo = 0;
    StageRankingTab rankTy{};
    std::int32_t rankVal = 0;
};

struct StageRankingUserDetailResponse : HttpResponsePacket {
    HTTP_RESPONSE(StageRankingUserDetailResponse)
    std::int64_t targetUserNo = 0;
    std::shared_ptr<ClearDeck> clearDeck;
};

// Sends only the category and no tab, unlike the two ranking requests above.
struct StageUsageStatViewRequest : HttpRequestPacket {
    HTTP_REQUEST(StageUsageStatViewRequest, "StageUsageStatView")
    std::int32_t rankVal = 0;
};

struct StageUsageStatViewResponse : HttpResponsePacket {
    HTTP_RESPONSE(StageUsageStatViewResponse)
    std::int32_t rankVal = 0;
    std::int64_t nct = 0;
    RecordList<MedalUsageStatInfo> usageStat;
};

} // namespace game
