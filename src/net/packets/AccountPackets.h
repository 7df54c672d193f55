/// The commands of signing in, of the account's slots and of the daily upkeep.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/ConnectInfo.h"
#include "records/server/EventRecords.h"
#include "records/server/PvpRecords.h"
#include "records/server/SeasonPassRecords.h"
#include "records/server/ShopRecords.h"
#include "records/server/StageRecords.h"

namespace game {

// Requests pair a type with the command's name in HTTP_REQUEST. The two are given separately and
// may differ, as with LogoutRequest and "LogOut", so renaming a type must leave the string alone.
struct GetVersionRequest : HttpRequestPacket {
    HTTP_REQUEST(GetVersionRequest, "GetVersion")
    std::string ver;
};

// Adds no field of its own, which is why its table is empty.
struct GetVersionResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetVersionResponse)
};

// Has to come before PreLogin and DeleteAccountSlot where these need a slot's user number or
// `dk4a`, since its reply delivers both.
struct GetAccountInfoRequest : HttpRequestPacket {
    HTTP_REQUEST(GetAccountInfoRequest, "GetAccountInfo")
    std::string pID;
    std::string platform;
    std::string lang;
    std::string country;
    std::string de; ///< The device's model.
    std::string deviceId;
};

struct GetAccountInfoResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetAccountInfoResponse)
    std::string dk4a; ///< The key for deleting a slot. Never log it.
    // Searched by the `slot` number inside the records, not by position in the list.
    RecordList<UserSlot> userSlots;

    // Derived from the slots, unlike PreLoginResponse::isNew, which the reply states as a number.
    bool isNew() const { return UserSlot::IsNewAccount(userSlots); }
    /// Null for a number that no slot has.
    std::shared_ptr<UserSlot> GetUserSlot(std::int32_t slot) const;
    // Goes through GetUserSlot and gives 0 when no slot has the number, so callers need no null
    // check.
    std::int64_t GetUserNo(std::int32_t slot) const;
};

/// `userNo` is that of the slot, 0 for an empty one.
struct PreLoginRequest : HttpRequestPacket {
    // Repeats the six fields of GetAccountInfoRequest and adds those for the chosen slot and the
    // client.
    HTTP_REQUEST(PreLoginRequest, "PreLogin")
    std::string pID;
    std::string platform;
    std::string lang;
    std::string country;
    std::string de;
    std::string deviceId;
    std::string adid;
    std::string gameToken;
    std::string client_ip;
    std::string ver;
    std::int32_t slot = 0;
};

// `sessID` and `clientID` arrive with key characters at their ends. Take the ids from
// realSessionID and realClientID, and treat the raw fields as secret, because together they
// contain the whole key.
struct PreLoginResponse : HttpResponsePacket {
    HTTP_RESPONSE(PreLoginResponse)
    /// Each of the two ids ends in one half of the session's key.
    static constexpr std::size_t SUBSTRING_LENGTH_AES_KEY = 8;

    Base64String nick;
    // Its last 8 characters are the first half of aesKey.
    std::string sessID;
    // Its last 8 characters are the second half of aesKey.
    std::string clientID;
    std::string userTag;
    std::int32_t blocked = 0;
    std::int64_t userNo = 0;
    // A number in the reply; IsNew turns it into a bool, and anything but 0 counts as new.
    std::int32_t isNew = 0;

    std::string realSessionID() const;
    std::string realClientID() const;
    // Built anew from the raw ids at each call, so it changes if either of them is overwritten.
    std::string aesKey() const;
    bool IsNew() const { return isNew != 0; }
    // Forwards to IsNew, so both names give the same answer.
    bool isNewAsBool() const { return IsNew(); }
};

// Carries no slot number, unlike PreLoginRequest.
struct LoginRequest : HttpRequestPacket {
    HTTP_REQUEST(LoginRequest, "Login")
    std::string ver;
    std::string appToken;
    std::string platform;
    std::string pID;
};

/// The same reply is read as DeckResponse and ShopPopupResponse.
struct LoginResponse : HttpResponsePacket {
    HTTP_RESPONSE(LoginResponse)
    std::shared_ptr<LoginAccountInfo> accountInfo;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    // Like the other shared pointers here it starts out null and stays so until a record is put
    // in; test it before use.
    std::shared_ptr<Quest> quest;
    engine::NullableList<std::int32_t> achQIDs; ///< The quests completed at this login.
    RecordList<OpenedWorld> openedWorlds;
    std::int32_t unreadMailCount = 0;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
    std::shared_ptr<PurchaseHistoryInfos> purHisInfo;
    std::int64_t midnight = 0; ///< The next boundaries of the server's calendar.
    // RenewTimeResponse brings `midnight`, `initWeek`, `initMonth` and `day` again under the same
    // names.
    std::int64_t initWeek = 0;
    std::int64_t initMonth = 0;
    std::int32_t day = 0; ///< The day of the week.
    std::shared_ptr<UserLikeItInfo> userLikeItInfo;
    std::shared_ptr<DictionaryInfo> pages;
    std::shared_ptr<AllEventInfo> events;
    RecordList<UserEventState> eventSt;
    std::shared_ptr<PVPUserRank> nsMyRankInfo;
    std::shared_ptr<PVPWeeklyReward> pvpWeeklyReward;
    std::shared_ptr<SeasonPassData> sp;
    std::shared_ptr<SeasonPassInfo> spInfo;
    std::int64_t nextSyncPVPRewardTime = 0;
    // 64 bits wide, while its counterpart nonSyncPVPRewardCount has 32; mind this when one piece
    // of code handles both.
    std::int64_t syncPVPRewardCount = 0;
    std::int64_t nextNonSyncPVPRewardTime = 0;
    std::int32_t nonSyncPVPRewardCount = 0;
    RecordList<UserAttendanceState> userAttendanceInfo;
    std::int32_t fq = 0; ///< For the game logs.
    std::int32_t defenseHistoryNew = 0;

    // Any number but 0 counts as new history, so a count would work as well as a flag.
    bool IsPvpNewHistory() const { return defenseHistoryNew != 0; }
};

// Takes no parameters of its own; the reply holds what ChatReqLogin needs for its key and time
// stamp.
struct GetLoginHashRequest : HttpRequestPacket {
    HTTP_REQUEST(GetLoginHashRequest, "GetLoginHash")
};

/// What opens the chat and relay servers.
struct GetLoginHashResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetLoginHashResponse)
    Base64String nick;
    // Belongs to `loginKey`: pass on the two from the same reply, never one from an older one.
    std::int64_t loginTimestamp = 0;
    std::string loginKey;
    RecordList<ConnectInfo> chatServerList;
    std::int64_t userNo = 0;
};

struct GetHushelMessageRequest : HttpRequestPacket {
    HTTP_REQUEST(GetHushelMessageRequest, "GetHushelMessage")
};

// The same messages can also arrive over the chat connection, in ChatResNotifyHushelMessage.
struct GetHushelMessageResponse : HttpResponsePacket {
    HTTP_RESPONSE(GetHushelMessageResponse)
    /// A message of the guide.
    struct Hushel {
        // Has the same three fields, in the same widths, as ChatHushel; change both together.
        ENGINE_RECORD(Hushel)
        std::int32_t type = 0;
        std::int64_t value = 0;
        std::int64_t endTime = 0;

        // The cast checks nothing. A number that the enum does not name comes through unchanged,
        // so a switch over the result needs a default branch.
        TableEnum::HushelGuideType GuideType() const { return static_cast<TableEnum::HushelGuideType>(type); }
    };

    RecordList<Hushel> hushel;
};

struct LogoutRequest : HttpRequestPacket {
    HTTP_REQUEST(LogoutRequest, "LogOut")
    std::string pID;
};

struct LogoutResponse : HttpResponsePacket {
    // Starts at 0, so a reply that has not been read does not look like a success.
    HTTP_RESPONSE(LogoutResponse)
    std::int32_t succ = 0;
};

// Has the same fields as ChangeAccountWithoutSessionRequest; the type chosen decides which command
// is sent.
struct ChangeAccountRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeAccountRequest, "ChangeAccount")
    std::string oldPID;
    std::string newPID;
    std::int32_t channelCode = 0;
};

struct ChangeAccountWithoutSessionRequest : HttpRequestPacket {
    // The command's name is shorter than the type's; the string is what counts for the server.
    HTTP_REQUEST(ChangeAccountWithoutSessionRequest, "ChangeAccountWoSess")
    std::string oldPID;
    std::string newPID;
    std::int32_t channelCode = 0;
};

/// The reply to both commands that change the account.
struct ChangeAccountResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChangeAccountResponse)
    std::string curPID;
    // The counterpart of `oldPID` in the request, while `curPID` takes the place of `newPID`.
    std::string oldPID;
};

/// `userNo` is that of the slot.
struct DeleteAccountSlotRequest : HttpRequestPacket {
    HTTP_REQUEST(DeleteAccountSlotRequest, "DeleteAccountSlot")
    std::string pID;
    std::int32_t slot = 0;
    // Copied from GetAccountInfoResponse::dk4a, so that reply must have come first. The ban on
    // logging it holds here too.
    std::string dk4a;
};

struct DeleteAccountSlotResponse : HttpResponsePacket {
    HTTP_RESPONSE(DeleteAccountSlotResponse)
};

// The command is called "CustomUserCharacter", not after the type. The caller must encode `nick`
// itself, since the field is a plain string and not a Base64String.
struct CreateUserCharacterRequest : HttpRequestPacket {
    HTTP_REQUEST(CreateUserCharacterRequest, "CustomUserCharacter")
    std::string nick; ///< In Base64.
    std::int32_t charID = 0;
    std::int32_t hair = 0;
    std::int32_t eye = 0; ///< The face.
    std::int32_t top = 0;
    std::int32_t bottom = 0;
    std::int32_t shoes = 0;
};

struct CreateUserCharacterResponse : HttpResponsePacket {
    HTTP_RESPONSE(CreateUserCharacterResponse)
    struct UserCustomizeInfo {
        // Nested, so its table is registered as "CreateUserCharacterResponse.UserCustomizeInfo".
        ENGINE_RECORD(UserCustomizeInfo)
        std::int32_t charID = 0;
        std::int32_t hair = 0;
        std::int32_t eye = 0;
        std::int32_t top = 0;
        std::int32_t bottom = 0;
        std::int32_t shoes = 0;
        // This and the next two have no counterpart in the request, which sends six numbers where
        // the reply has nine.
        std::int32_t cap = 0;
        std::int32_t glasses = 0;
        std::int32_t acc = 0;
    };

    Base64String newNick;
    // Null until the reply has filled it.
    std::shared_ptr<UserCustomizeInfo> userCharacterInfo;
};

struct IamAliveRequest : HttpRequestPacket {
    // Asks for no indicator and no retry, which suits a sign of life that the player did not
    // start. Designated initialisers must keep the order in which the options are declared, so new
    // ones cannot go just anywhere.
    HTTP_REQUEST(IamAliveRequest, "IamAlive", .hideIndicator = true, .doNotRetry = true)
    std::string cID; ///< The player id.
    std::string dID; ///< The device key.
    std::int32_t userLv = 0;
    std::string de;
};

struct IamAliveResponse : HttpResponsePacket {
    HTTP_RESPONSE(IamAliveResponse)
};

/// Asks for the boundaries of the server's calendar alone.
struct RenewTimeRequest : HttpRequestPacket {
    // Hides the indicator but, unlike IamAlive, leaves retries as they are by default.
    HTTP_REQUEST(RenewTimeRequest, "RenewTime", .hideIndicator = true)
};

// Its four fields match those of LoginResponse in name and type, so the same code can take the
// calendar from either; keep them in step.
struct RenewTimeResponse : HttpResponsePacket {
    HTTP_RESPONSE(RenewTimeResponse)
    std::int64_t midnight = 0;
    std::int64_t initWeek = 0;
    std::int64_t initMonth = 0;
    std::int32_t day = 0;
};

// Sends `lang` alone, the field that GetAccountInfo and PreLogin send among others.
struct ChangeLanguageCodeRequest : HttpRequestPacket {
    HTTP_REQUEST(ChangeLanguageCodeRequest, "ChangeLanguageCode")
    std::string lang;
};

// Identifies the account by `pID` alone, without the device and locale fields of
// GetAccountInfoRequest.
struct GetSimpleAccountInfoRequest : HttpRequestPacket {
    HTTP_REQUEST(GetSimpleAccountInfoRequest, "GetSimpleAccountInfo")
    std::string pID;
};

} // namespace game
