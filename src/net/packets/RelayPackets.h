/// The messages that set up and end a live match on the relay. Req goes to the relay, Res comes from it, Both goes
/// either way. The battle's own commands have another form (net/tcp/PacketHelper.h).
#pragma once

#include "engine/classes/EnumTable.h"
#include "net/tcp/ProtoBuf.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// Each value has its number written out, so a value added in between does not shift the others.
// SUCCESS is not the only good result: 100 to 102 are successes too, and a test for SUCCESS alone
// would take SUCCESS_MATCH_WAIT for a failure. No enumerator is 0, so ResultEnum{} would be a
// value without a name.
enum class ResultEnum : std::int32_t {
    SUCCESS = 1,
    SUCCESS_MATCH = 100,
    SUCCESS_MATCH_WAIT = 101,
    SUCCESS_MATCH_DONE = 102,
    // The failures start here. A test for ret >= FAILED is false for 102 and true from 10000 to
    // 19999, which also covers names without the FAILED prefix, such as DUPLICATION_LOGIN at
    // 10402.
    FAILED = 10000,
    FAILED_EXCEPTION = 10001,
    FAILED_NOT_SET_USERINFO = 10002,
    FAILED_NOT_EXIST_SESSION = 10003,
    FAILED_NEED_CLIENT_STATUS = 10004,
    FAILED_INVALID_CLIENT_STATUS = 10005,
    FAILED_NEED_ROOM_STATUS = 10006,
    FAILED_INVALID_ROOM_STATUS = 10007,
    FAILED_ALREADY_GET_OBJECT_LIST = 10008,
    FAILED_NOT_FOUND_LOADING_OBJECT = 10009,
    FAILED_ADD_OBJECT_FAILED = 10010,
    FAILED_NOT_OBJECT_IN_LIST = 10011,
    FAILED_NOT_MATCH_USER_COUNT = 10012,
    FAILED_NOT_EXISTS_ROOM = 10013,
    FAILED_NOT_EXISTS_STAGE_BASE_INFO = 10014,
    FAILED_NOT_EXISTS_ATTACK_DECK_INFO = 10015,
    FAILED_INVALID_USER_NUMBER = 10016,
    FAILED_INVALID_MEDAL_INFO = 10017,
    FAILED_NOT_ENOUGH_TICKET = 10018,
    FAILED_ADD_MATCHING_QUEUE_FAILED = 10019,
    FAILED_NOT_ROOM_MASTER = 10020,
    FAILED_LEAVE_ROOM_BEFORE_LOADING_DONE = 10021,
    FAILED_PLAYING = 10022,
    FAILED_FRIENDLY_MATCH_TIMEOUT = 10023,
    FAILED_ALREADY_BATTLE_ROOM = 10024,
    FAILED_NOT_EXISTS_FRIENDLY_MATCH = 10025,
    FAILED_CANCEL_FRIENDLY_MATCH = 10026,
    FAILED_FULL_BAG_INVEN = 10027,
    FAILED_FULL_MEDAL_INVEN = 10028,
    REQ_LOGIN_FAILED = 10100,
    REQ_LOGIN_FAILED_GET_USERINFO = 10101,
    REQ_LOGIN_FAILED_ADD_SESSION = 10102,
    REQ_MATCH_FAILED = 10300,
    REQ_MATCH_FAILED_TIMEOUT = 10301,
    INVALID_LOGIN_PARAMETER = 10401,
    DUPLICATION_LOGIN = 10402,
    NOT_AUTHENTICATION_USER = 10403,
    SERVER_DISCONNECTED = 19999,
};
ENGINE_ENUM(ResultEnum)

enum class ObjectType : std::int32_t { NONE = 0, STAGE_MAP = 1, CHARACTER = 2, MEDAL = 3, EFFECT = 4, BOSS = 5 };
ENGINE_ENUM(ObjectType)

// What the messages hold

struct stMedalInfo {
    // The st records are parts of messages. They have no ProtoBufMessage base, so they travel as
    // members of a message and not alone.
    ENGINE_RECORD(stMedalInfo)
    std::int32_t slot = 0; ///< in its owner's deck, from 1
    std::int64_t medalNo = 0;
    std::int32_t fennikID = 0;
    std::int32_t rank = 0;
    std::int32_t lv = 0;
    std::int32_t exp = 0;
    std::int64_t eSlot = 0;
    std::int64_t sSlot = 0;
    std::int32_t costumeID = 0;
    std::string skills;
    std::int32_t skillp = 0;
};

struct stItemInfo {
    ENGINE_RECORD(stItemInfo)
    std::int64_t isn = 0;
    std::int32_t itemID = 0;
    std::int32_t qty = 0;
    std::int32_t grade = 0;
    std::int32_t encLv = 0;
    std::string opt;
};

struct stUserRankInfo {
    ENGINE_RECORD(stUserRankInfo)
    std::int32_t seasonID = 0;
    std::int32_t tier = 0;
    std::int32_t rank = 0;
    std::int32_t point = 0;
    std::int32_t totalUser = 0;
};

struct stRoomUserInfo {
    ENGINE_RECORD(stRoomUserInfo)
    std::int64_t userNo = 0;
    std::string nick;
    std::int32_t team = 0;
    std::int32_t level = 0;
    std::int32_t frameID = 0;
    std::string avatarInfo;
    // Held by value, so it is there even for a user without rank data; all its numbers are then 0.
    stUserRankInfo rankInfo;
    // Medals and items are two flat lists side by side; a medal holds no item record itself.
    // Copying a user copies both lists.
    std::vector<stMedalInfo> medals;
    std::vector<stItemInfo> items; ///< that the medals use
};

// Goes whole into ResJoinRoom, ResUserLeaveRoom and ResStartGame, so a receiver can replace the
// room data it holds instead of merging single fields.
struct stRoomInfo {
    ENGINE_RECORD(stRoomInfo)
    std::int32_t roomNumber = 0;
    std::string roomName;
    std::string passwd;
    std::int64_t roomOwnerUserNo = 0;
    std::int32_t stageID = 0;
};

struct stLoadingObjectInfo {
    ENGINE_RECORD(stLoadingObjectInfo)
    std::string name;
    // The empty braces give 0, which is ObjectType::NONE.
    ObjectType type{};
};

// The session

struct ReqLogin : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqLogin)
    std::int64_t userNo = 0;
    std::string name; ///< as plain text
    std::string key;  ///< from the login hash
};

// ret starts as SUCCESS here and in the other messages that have it, so a reply whose ret was not
// filled in reads as a success.
struct ResLogin : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResLogin)
    ResultEnum ret = ResultEnum::SUCCESS;
};

struct ReqPing : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqPing)
    std::int64_t timeStamp = 0;
};

struct ResPong : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResPong)
    std::int64_t timeStamp = 0;
};

// Its type does not tell which request it answers, so command has to be read to find out what went
// wrong.
struct Failed : ProtoBufMessage {
    PROTOBUF_MESSAGE(Failed)
    ResultEnum ret = ResultEnum::SUCCESS;
    std::string command; ///< that failed
    std::string reason;  ///< an error code of the game server
};

// Matching

struct ReqQuickMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqQuickMatch)
    std::int32_t mode = 0;
};

// Besides the result it names the relay to connect to. The host starts empty and the port at 0, so
// check ret and both of them before connecting.
struct ResQuickMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResQuickMatch)
    ResultEnum ret = ResultEnum::SUCCESS;
    std::string relayHost;
    std::int32_t relayPort = 0;
};

struct ReqFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

// Holds a result and no user number. A client that has asked more than one user has to remember by
// itself whom this answers.
struct ResFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResFriendlyMatch)
    ResultEnum ret = ResultEnum::SUCCESS;
};

struct ReqAcceptFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqAcceptFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

struct ReqCancelFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqCancelFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

struct ResJoinRoom : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResJoinRoom)
    ResultEnum ret = ResultEnum::SUCCESS;
    stRoomInfo roomInfo;
    // Whole user records, so the decks of the players are known from the moment of joining, before
    // the match starts.
    std::vector<stRoomUserInfo> roomUsers;
};

// Does not name the user who left. To find out, compare roomUsers with the list from before: if
// users 1 and 2 were there and 1 remains, 2 has gone.
struct ResUserLeaveRoom : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResUserLeaveRoom)
    ResultEnum ret = ResultEnum::SUCCESS;
    stRoomInfo roomInfo;
    std::vector<stRoomUserInfo> roomUsers; ///< who is still there
};

// The match

struct ReqStartGame : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqStartGame)
    std::int32_t stageID = 0; ///< 0 lets the relay choose
};

// Has no ret, so a refused start cannot be read from it. The stage is found in roomInfo.stageID,
// which matters when the request left the choice to the relay with 0.
struct ResStartGame : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResStartGame)
    stRoomInfo roomInfo;
    std::int64_t gameKey = 0;
};

// Loading goes through four messages: a client lists its objects here, ResLoadingObjectList brings
// a list together with its user, BothLoadingDone reports a finished object and
// ResAllLoadingComplete closes the phase.
struct ReqLoadingObjectList : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqLoadingObjectList)
    std::vector<stLoadingObjectInfo> objectInfos;
};

struct ResLoadingObjectList : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResLoadingObjectList)
    std::int64_t userNo = 0;
    std::vector<stLoadingObjectInfo> objectInfos;
};

// Has room for one object name, so three loaded objects take three messages.
struct BothLoadingDone : ProtoBufMessage {
    PROTOBUF_MESSAGE(BothLoadingDone)
    std::int64_t userNo = 0;
    std::string objectName;
};

struct ResAllLoadingComplete : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResAllLoadingComplete)
    ResultEnum ret = ResultEnum::SUCCESS;
};

struct BothGameData : ProtoBufMessage {
    PROTOBUF_MESSAGE(BothGameData)
    std::int64_t userNo = 0;
    // May contain zero bytes, so take its length from size() and do not treat it as a C string.
    std::string gameData; ///< any bytes
};

// Keeps the user who acted apart from the user acted on; the two numbers must not be swapped.
struct BothDestroyObject : ProtoBufMessage {
    PROTOBUF_MESSAGE(BothDestroyObject)
    std::int64_t actionUserNo = 0;
    std::int64_t targetUserNo = 0;
    std::string objectName;
};

struct ReqReadyTrigger : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqReadyTrigger)
    std::string triggerName;
};

// Carries no user number, so the trigger's name is the only link to an earlier ReqReadyTrigger.
struct ResDoTrigger : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResDoTrigger)
    std::string triggerName;
};

struct ReqGameOver : ProtoBufMessage {
    PROTOBUF_MESSAGE(ReqGameOver)
    std::int32_t finished = 0; ///< the kind of the battle's result
};

// Names the winner and not the kind of result that ReqGameOver reports. A client compares the
// number with its own to learn whether it has won.
struct ResGameOver : ProtoBufMessage {
    PROTOBUF_MESSAGE(ResGameOver)
    std::int64_t winUserNo = 0;
};

} // namespace game
