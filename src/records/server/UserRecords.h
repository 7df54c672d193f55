/// The player's account, and other players as friends and profiles.
#pragma once

#include "records/ComponentItemData.h"
#include "records/NewState.h"
#include "records/server/InventoryRecords.h"
#include "records/server/ServerRecord.h"

namespace game {

struct LoginAccountInfo {
    ENGINE_RECORD(LoginAccountInfo)
    std::int64_t lastLoginTime = 0; ///< Before this login.
    std::int64_t userNo = 0;
    std::int32_t isNew = 0;
    Base64String nick;
    std::int64_t gold = 0;
    std::int64_t cash = 0;
    std::int64_t cashPay = 0;
    std::int64_t exp = 0;
    std::int32_t level = 0;
    std::int32_t energy = 0;
    std::int32_t energyMaxCount = 0;
    std::int64_t energyChargeTime = 0;
    std::int32_t pvpBattery = 0;
    std::int32_t pvpMaxBattery = 0;
    std::int64_t pvpBatteryChargeTime = 0;
    std::int64_t fsPnt = 0;
    std::int64_t pvpCoin = 0;
    std::int32_t maxMedalCnt = 0;
    std::int32_t maxInvenCnt = 0;
    std::int32_t lastStageID = 0;
    std::int32_t lastMainQuestID = 0;
    std::string avatarInfo; ///< The text form of UserPartsData.
    std::int32_t frameID = 0;
    Base64String introMessage;
    std::int64_t titleMedalNo = 0;
    std::string lobbyData;
    std::int32_t userType = 0;

    bool IsNew() const { return isNew != 0; }
};

/// One of the accounts of a player id.
struct UserSlot {
    ENGINE_RECORD(UserSlot)
    std::int32_t slot = 0; ///< Slots are found by this, not by their place in the list.
    std::int64_t userNo = 0;
    Base64String nick;
    std::string avatarInfo;
    std::int32_t frameID = 0;
    std::int64_t lastLoginTime = 0;
    std::int32_t level = 0;
    std::string userTag; ///< The player's stored settings are kept under it.
    std::int32_t blockMessageNo = 0;
    std::int64_t blockExpiringDate = 0;

    static bool IsNewAccount(const RecordList<UserSlot>& slots) { return slots.empty(); }
};

/// An effect on the whole account that lasts for a time.
struct PeriodSkillInfo : ComponentItemData {
    ENGINE_RECORD(PeriodSkillInfo)
    std::int32_t id = 0; ///< In THFixedTermAbility.
    TableEnum::StageType stageType{};
    std::int64_t expireTime = 0;
    std::int32_t rewardCount = 0;

    std::string_view prefix() const override { return "PeriodSkillInfo"; }
};

struct PVPUserRank : ComponentItemData {
    ENGINE_RECORD(PVPUserRank)
    std::int64_t userNo = 0;
    std::int32_t seasonID = 0;
    std::int32_t tier = 0;
    std::int32_t rank = 0; ///< The place among `totalUser` players.
    std::int32_t point = 0;
    std::int32_t totalUser = 0;

    std::string_view prefix() const override { return "PVPUserRank"; }
};

/// A friend, a candidate, a system friend or a player who was searched for.
struct FriendInfo : ComponentItemData {
    ENGINE_RECORD(FriendInfo)
    std::int64_t userNo = 0;
    Base64String nick;
    std::int32_t level = 0;
    std::int64_t lastLoginTime = 0;
    std::int64_t ngTime = 0;       ///< From when a friendship point may be sent again.
    std::int64_t ntTime = 0;       ///< From when the medal may be called into a stage again.
    std::int64_t receivedTime = 0; ///< The time of the friend request.
    std::shared_ptr<PVPUserRank> rankInfo;
    std::string avatarInfo;
    std::int32_t frameID = 0;
    Base64String introMessage;
    std::string userTag;
    std::shared_ptr<MedalInfo> medal; ///< Offered for calling into a stage.
    RecordList<ItemInfo> items;       ///< That medal's equipment.

    // The client's own marks.

    NewState newState{};
    NewState isCoolTimeNewMark{};

    bool isSystemFriend() const { return userNo >= 10 && userNo <= 99; }

    std::string_view prefix() const override { return "FriendInfo"; }
};

struct UserProfile {
    ENGINE_RECORD(UserProfile)
    std::int64_t userNo = 0;
    Base64String nick;
    std::string avatarInfo;
    std::int32_t frameID = 0;
    std::int32_t level = 0;
    std::string userTag;
    Base64String introMessage;
    std::int32_t tier = 0;
    std::int32_t point = 0;
};

struct UserLikeItInfo {
    ENGINE_RECORD(UserLikeItInfo)
    std::int64_t fromLikeIt = 0; ///< The likes that the player's lobby has received.
};

struct FriendshipPointInfo {
    ENGINE_RECORD(FriendshipPointInfo)
    std::int64_t userNo = 0;
    std::int64_t mailGiftExpireTime = 0;
    std::int64_t mailTakenExpireTime = 0;
};

} // namespace game
