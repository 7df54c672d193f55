/// The commands of quests and of the collection book's pages.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/SeasonPassRecords.h"
#include "records/server/StageRecords.h"

namespace game {

// The constructor takes three 32-bit numbers and then two 64-bit ones. Swapped arguments within
// either group still compile, so callers have to keep the order type, questID, repeatID, delta,
// clientNow.
struct GetQuestListRequest : HttpRequestPacket {
    HTTP_REQUEST(GetQuestListRequest, "GetQuestList")
    GetQuestListRequest(std::int32_t type, std::int32_t questID, std::int32_t repeatID, std::int64_t delta,
                        std::int64_t clientNow)
        : HttpRequestPacket(NAME),
          type(type),
          questID(questID),
          repeatID(repeatID),
          delta(delta),
          clientNow(clientNow) {}

    std::int32_t type = 0;
    std::int32_t questID = 0;
    std::int32_t repeatID = 0;
    std::int64_t delta = 0;
    std::int64_t clientNow = 0;
};

struct GetQuestListResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetQuestListResponse)
    std::shared_ptr<Quest> quest;
};

// Asks for several quests with one command, while CompleteQuestRequest names a single quest by
// number.
struct GetQuestRewardRequest : HttpRequestPacket {
    HTTP_REQUEST(GetQuestRewardRequest, "GetQuestReward")
    explicit GetQuestRewardRequest(const std::vector<std::int32_t>& questIDs);

    // Filled by the constructor through ListForms::IdList, so text put here by other code needs
    // the same form.
    std::string qID; ///< A list of ids.
};

/// The quest holder reads the replies of all commands that can change a quest as this one.
struct GetQuestRewardResponse : HttpResponsePacket {
    // A reply that lacks some of these fields leaves them at their start values: null pointers,
    // and Unchanged for the three balances.
    HTTP_RESPONSE(GetQuestRewardResponse)
    std::shared_ptr<Quest> quest;
    // The ids come back as a list of numbers and not as the text that the request sent.
    engine::NullableList<std::int32_t> qID;
    RecordList<OpenStage> openStages;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    // Unchanged is -1, and it stays -1 when widened to 64 bits. A balance of 0 is therefore a real
    // value to store, and only -1 means that the known balance stays.
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

struct CompleteQuestRequest : HttpRequestPacket {
    HTTP_REQUEST(CompleteQuestRequest, "CompleteQuest")
    std::int32_t qID = 0;
};

// Has the same thirteen fields, with the same types, as GetQuestRewardResponse, which is how one
// reader can serve both. A field added to one is lost to that reader unless the other gets it too.
struct CompleteQuestResponse : HttpResponsePacket {
    HTTP_RESPONSE(CompleteQuestResponse)
    std::shared_ptr<Quest> quest;
    RecordList<OpenStage> openStages;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    engine::NullableList<std::int32_t> qID;
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

struct CompleteGeneralPageRequest : HttpRequestPacket {
    HTTP_REQUEST(CompleteGeneralPageRequest, "CompleteGeneralPage")
    std::int32_t pgID = 0;
};

// Carries no quest, qID, openStages or lvInfo, so a page reward read from here says nothing about
// quests, stages or the account's level.
struct CompleteGeneralPageResponse : HttpResponsePacket {
    HTTP_RESPONSE(CompleteGeneralPageResponse)
    std::int32_t pgID = 0;
    // Test these three against Unchanged before storing them, or a reply without them would set
    // the balance to -1.
    std::int64_t gold = Unchanged;
    std::int64_t fsPnt = Unchanged;
    std::int64_t pvpCoin = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
    std::shared_ptr<SeasonPassInfo> spInfo;
};

struct CompleteLegendPageRequest : HttpRequestPacket {
    HTTP_REQUEST(CompleteLegendPageRequest, "CompleteLegendPage")
    std::int32_t pgID = 0;
};

struct CompleteLegendPageResponse : HttpResponsePacket {
    HTTP_RESPONSE(CompleteLegendPageResponse)
    std::int32_t pgID = 0;
    // One medal and not a list, unlike the medals of a general page. Null means that the reply
    // named none.
    std::shared_ptr<MedalInfo> medal;
    RecordList<RewardInfo> rewards;
};

} // namespace game
