/// What the result screens show. The battle's rules fill these records from the server's reply to the finish.
#pragma once

#include "engine/base/OrderedMap.h"
#include "records/medals/MedalData.h"
#include "records/server/EventRecords.h"
#include "records/server/InventoryRecords.h"
#include "records/server/PvpRecords.h"

namespace game {

struct StageClearBaseResultInfo {
    /// Absent rewards leave an empty list.
    void SetRewardItems(const RecordList<RewardInfo>& rewards);
    void SetFeverEvents(const std::shared_ptr<AllSimpleEventInfo>& info);

    std::int32_t clearTime = 0; ///< In seconds.
    std::vector<std::shared_ptr<RewardInfo>> listRewardItem;
    std::vector<std::shared_ptr<SimpleEventInfo>> feverEvents; ///< The bonus events that ran at the finish.
};

struct StageClearResultInfo : StageClearBaseResultInfo {
    enum class ResultType : std::int32_t { None = 0, Success = 1, TrainFail = 2 };
    using Medals = std::vector<std::shared_ptr<MedalInfo>>;
    using LastMedalInfos = engine::OrderedMap<std::int64_t, LastMedalInfo>;

    Medals medalList;           ///< The deck's medals, as the reply gave them.
    LastMedalInfos dicPrevInfo; ///< By medal number: each as it was before the reply.
    std::int32_t stageBaseExp = 0;
    bool isFriendCallUp = false;
    bool isStandAlone = false;
    ResultType resultType = ResultType::None;
    TableEnum::StageType stageType{};
    bool useOverload = false;
};

struct PvPStageClearResultInfo : StageClearBaseResultInfo {
    /// A lower number is a higher tier.
    bool IsTierUp() const;
    std::int32_t GetBeforeTier() const;

    std::int32_t myModifyPoint = 0;
    std::int32_t enemyModifyPoint = 0;
    std::int32_t conditionStreakBonusCnt = 0; ///< How many streak bonuses the battle won, or below 0 lost.
    std::shared_ptr<PVPUserInfo> myUserInfo;
    std::shared_ptr<PVPUserInfo> enemyUserInfo;
    std::shared_ptr<PVPUserRank> myOldRankInfo;
};

} // namespace game
