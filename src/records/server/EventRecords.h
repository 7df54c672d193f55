/// Events, their banners and the attendance boards.
#pragma once

#include "records/ComponentItemData.h"
#include "records/server/ServerRecord.h"

namespace game {

struct DateTime;

/// The JSON inside the "extraValue" texts of shop events.
struct EventExtraValueObject {
    struct TargetGoodsID {
        ENGINE_RECORD(TargetGoodsID)
        std::int64_t goodsID = 0;
    };

    struct ShopEventState {
        ENGINE_RECORD(ShopEventState)
        std::int32_t gID = 0;
        std::int32_t bCnt = 0; ///< How often it was bought during the event.
    };
};

/// An event that runs or is announced.
struct EventInfo {
    ENGINE_RECORD(EventInfo)
    enum class Type : std::int32_t {
        None = 0,
        TicketDiscount = 1,
        DropUp = 2,
        ItemUp = 3,
        GoldUp = 4,
        ExpUp = 5,
        ShopFirstRewardX2 = 6,
        EventStage = 9
    };

    std::int64_t eventNo = 0;
    std::int32_t eventType = 0;
    std::int32_t eventValue = 0; ///< A rate or an amount.
    std::string extraValue;
    std::int64_t startTime = 0;
    std::int64_t endTime = 0;   ///< Its last second.
    std::int32_t startHour = 0; ///< The event runs from this hour on, each day.
    std::int32_t startMin = 0;
    std::int32_t endHour = 0;
    std::int32_t eneMin = 0;                            ///< This minute still belongs to it.
    engine::NullableList<std::int32_t> targetDayOfWeek; ///< Without any, or with a 0, every day.
    engine::NullableList<std::int32_t> targetStages;
    Base64String title;

    Type type() const { return static_cast<Type>(eventType); }
    bool IsStageEventType() const { return type() >= Type::TicketDiscount && type() <= Type::ExpUp; }
    bool IsShopEventType() const { return type() == Type::ShopFirstRewardX2; }

    bool IsInTime(std::int64_t now) const { return startTime <= now && now <= endTime; }
    bool HasDayOfWeek() const;
    std::int64_t startSecondsUnderDay() const;
    std::int64_t endSecondsUnderDay() const;
    // Today's window. One that reaches over midnight is not found again on the next day.
    std::int64_t GetStartTimeAsSeconds() const;
    std::int64_t GetEndTimeAsSeconds() const;
    bool IsInDailyTime(std::int64_t now) const {
        return GetStartTimeAsSeconds() <= now && now <= GetEndTimeAsSeconds();
    }
    bool IsDoingEvent() const;
    bool IsComingEvent() const { return ServerNow() < GetStartTimeAsSeconds(); }

    bool HasTargetStage() const { return targetStages.IsPresent(); }
    bool HasStage(std::int32_t stage) const;
    /// Whether it is a shop event about these goods.
    bool HasGoods(std::int64_t goodsID) const;

private:
    mutable RecordList<EventExtraValueObject::TargetGoodsID> m_targetGoods;
};

struct SimpleEventInfo {
    ENGINE_RECORD(SimpleEventInfo)
    std::int64_t eNo = 0;
    std::int32_t eType = 0;
    Base64String title;
};

// Two readings of the one member "events" of a reply.

struct AllEventInfo {
    ENGINE_RECORD(AllEventInfo)
    RecordList<EventInfo> events;
};

struct AllSimpleEventInfo {
    ENGINE_RECORD(AllSimpleEventInfo)
    RecordList<SimpleEventInfo> apEvents; ///< The events that applied to a battle.
};

/// The player's state in one event.
struct UserEventState {
    ENGINE_RECORD(UserEventState)
    std::int64_t eventNo = 0;
    std::string extraValue;

    /// Absent for a text that is empty or can't be read.
    RecordList<EventExtraValueObject::ShopEventState> ConvertExValToShopEventStateList() const;
};

struct EventBannerInfo {
    ENGINE_RECORD(EventBannerInfo)
    std::int32_t nKey = 0;
    std::int32_t UILinkType = 0; ///< What it opens.
    std::string name;
    std::int32_t step = 0;
    std::int64_t startTime = 0; ///< When the promotion starts, 0 for none.
    std::int64_t endTime = 0;
    std::string bannerImg;
    std::string directBtn; ///< The label of its button.
    std::string desc;
    std::int32_t questID = 0;

    DateTime sDateTime() const;
    DateTime eDateTime() const;
    bool IsPromotion() const;
};

enum class AttendanceCategory : std::int32_t { None = 0, Monthly = 1, Event = 2 };

/// One attendance board.
struct AttendanceInfo : ComponentItemData {
    ENGINE_RECORD(AttendanceInfo)
    std::int32_t attendanceId = 0;
    std::int32_t rewardId = 0; ///< The group of its daily rewards.
    std::int32_t attendType = 0;
    std::int32_t category = 0;
    std::int32_t sort = 0;
    std::int32_t attendRequireCount = 0; ///< For the final reward.
    std::int32_t periodType = 0;
    std::int32_t userType = 0;  ///< 0 for everyone, 1 new players, 2 returning ones.
    std::int64_t startDate = 0; ///< Both 0 for always.
    std::int64_t endDate = 0;
    std::int64_t displayDate = 0;
    std::int32_t rewardType = 0; ///< The type of the final reward.
    std::int32_t rewardValue = 0;
    std::int32_t rewardQty = 0;
    std::string attendanceIcon;
    Base64String mainImgPath;
    std::int32_t prefabType = 0; ///< 1 monthly, 2 event, 3 returning player.
    std::int32_t fennikId = 0;
    Base64String attendanceTitle;
    Base64String attendanceNote;

    /// Whether it is meant for the player.
    bool CheckUserType() const;
    bool CheckTimeForDisplay() const;
    bool CheckTime() const;
    AttendanceCategory categoryAsEnum() const { return static_cast<AttendanceCategory>(category); }
    std::string iconAssetPath() const;

    std::string_view prefix() const override { return "AttendanceInfo"; }
};

struct AttendanceDailyRewardInfo {
    ENGINE_RECORD(AttendanceDailyRewardInfo)
    std::int32_t rewardId = 0;
    std::int32_t day = 0;
    std::int32_t specialDay = 0; ///< 1 on a highlighted day.
    std::int32_t itemType = 0;
    std::int32_t itemValue = 0;
    std::int32_t itemQty = 0;
};

struct UserAttendanceState {
    ENGINE_RECORD(UserAttendanceState)
    std::int32_t attendanceId = 0;
    std::int32_t attendCount = 0;
    std::int64_t rewardDate = 0; ///< The date of the last reward.

    bool IsAttendanceToday() const;
};

} // namespace game
