/// Events, bonuses, trophies and what is logged.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A banner of an event.
struct THEventBanner : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THEventBanner, TableHeaderInt)
    int32_t step = 0;
    std::string_view name;
    std::string_view desc;
    std::string_view bannerImg;
    TableEnum::UILinkType UILinkType{};
    std::string_view directBtn;
    std::string_view startTime;
    std::string_view endTime;
    int32_t questID = 0;
};

/// A marketing event and when it is reported.
struct THEventLog : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THEventLog, TableHeaderInt)
    TableEnum::eventLog eventType{};
    TableEnum::goalValueType goalValueType{};
    int32_t CompareType = 0;
    int32_t goalValue = 0;
    int32_t ItemQty = 0;
    int32_t repeat = 0;
    TableEnum::ItemType itemType{};
};

/// A reward of an event's stage.
struct THEventRewardList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THEventRewardList, TableHeaderInt)
    int32_t stageID = 0;
    int32_t itemValue = 0;
    int32_t prob = 0;
};

/// A reward for coming back each day.
struct THLoginBonus : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLoginBonus, TableHeaderInt)
    int32_t rewardID = 0;
    int32_t category = 0;
    int32_t day = 0;
    int32_t specialDay = 0;
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0;
    int32_t itemQty = 0;
    std::string_view mailMsg;
    std::string_view mailTitle;
    TableEnum::ItemType bonusItemType{};
    int32_t bonusItemValue = 0;
    int32_t bonusItemQty = 0;
};

/// What a fixed-term service gives.
struct THTermService : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THTermService, TableHeaderInt)
    int32_t fixedTermAbilityID = 0;
    int32_t step = 0;
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0;
    int32_t itemQty = 0;
    std::string_view name;
    std::string_view desc;
};

/// A trophy for the lobby; its key is its item id.
struct THTrophyTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THTrophyTable, TableHeaderInt)
    std::string_view prefabName;
    int32_t questID = 0;
    TableEnum::unlockType unlockType{};
    int32_t unlockValue1 = 0; ///< a quest id, or the kind of wealth paid
    int32_t unlockValue2 = 0; ///< the amount paid
};

/// A step of the funnel; its key is what is reported.
struct THFunnelLog : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THFunnelLog, TableHeaderInt)
    int32_t logID = 0;
    int32_t logDetailID = 0;
    TableEnum::LogKey logKey{}; ///< the field of the log that must hold logValue
    int32_t logValue = 0;
};

} // namespace game
