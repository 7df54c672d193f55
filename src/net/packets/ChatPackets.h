/// The messages of the chat server's TCP protocol. Those named ChatReq go to the server, all others come from it.
#pragma once

#include "engine/classes/EnumTable.h"
#include "net/tcp/ProtoBuf.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

enum class ChatType : std::int32_t { PUBLIC = 0 };
ENGINE_ENUM(ChatType)

enum class ChatResultEnum : std::int32_t {
    SUCCESS = 1,
    INVALID_LOGIN_PARAMETER = 30001,
    DUPLICATION_LOGIN = 30002,
    NOT_AUTHENTICATION_USER = 30003,
    INVALID_ROOM_NO = 30004,
    NO_ROOM_AVAILABLE = 30005,
    NOT_EXISTS_USER = 30006,
    MAINTENANCE = 30007,
    NEED_TO_RESTART = 30008,
};
ENGINE_ENUM(ChatResultEnum)

// The session

struct ChatReqLogin : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqLogin)
    std::int64_t userNo = 0;
    std::string nick; ///< in Base64
    std::string key;  ///< from the login hash, as is its time stamp
    std::int64_t timestamp = 0;
    std::string pid;
};

struct ChatResLogin : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResLogin)
};

struct ChatReqPing : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqPing)
};

struct ChatResPong : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResPong)
};

struct ChatFailed : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatFailed)
    ChatResultEnum ret = ChatResultEnum::SUCCESS;
    std::string command; ///< that failed
    std::string reason;
};

// Rooms and their lines

struct ChatReqJoinRecommendedRoom : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqJoinRecommendedRoom)
};

struct ChatResJoinRecommendedRoom : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResJoinRecommendedRoom)
    std::int32_t roomNo = 0;
};

struct ChatReqJoinRoom : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqJoinRoom)
    std::int32_t roomNo = 0;
};

struct ChatResJoinRoom : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResJoinRoom)
    std::int32_t roomNo = 0;
};

struct ChatReqChat : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqChat)
    ChatType type{};
    std::string message;
};

struct Chat : ProtoBufMessage {
    PROTOBUF_MESSAGE(Chat)
    ChatType type{};
    std::string message;
    std::int64_t userNo = 0; ///< the writer's number
    std::string nick;
};

struct ChatLocaleMessage {
    ENGINE_RECORD(ChatLocaleMessage)
    std::string locale;  ///< "en-us"
    std::string message; ///< in Base64
};

struct ChatResSystemNotice : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResSystemNotice)
    std::int32_t noticeType = 0;
    std::vector<ChatLocaleMessage> localeMessage;
};

// Friendly matches. This client sends its own side of them over HTTP.

struct ChatReqFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqFriendlyMatch)
    std::int64_t targetUserNo = 0; ///< who is invited
    std::string host;              ///< where the relay is on which the inviter waits
    std::int32_t port = 0;
    std::int32_t frameID = 0;
    std::string nick;
    std::string avatarInfo;
};

/// Another player invites this one.
struct ChatResNotifyFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResNotifyFriendlyMatch)
    std::int64_t targetUserNo = 0; ///< who invites
    std::string host;              ///< where the relay is on which the inviter waits
    std::int32_t port = 0;
    std::int32_t frameID = 0;
    std::string nick;
    std::string avatarInfo;
};

struct ChatResFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResFriendlyMatch)
    ChatResultEnum ret = ChatResultEnum::SUCCESS;
};

struct ChatReqAcceptFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqAcceptFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

struct ChatResAcceptFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResAcceptFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

struct ChatReqCancelFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqCancelFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

struct ChatResCancelFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResCancelFriendlyMatch)
    std::int64_t targetUserNo = 0;
};

struct ChatReqDenyFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqDenyFriendlyMatch)
    std::int64_t targetUserNo = 0;
    std::int32_t reason = 0;
};

struct ChatResDenyFriendlyMatch : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResDenyFriendlyMatch)
    std::int64_t targetUserNo = 0;
    std::int32_t reason = 0; ///< 0: the player declined; 1: the player was busy
};

// Who is online

struct ChatReqOnlineUser : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqOnlineUser)
    std::vector<std::int64_t> userNo;
};

struct ChatResOnlineUser : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResOnlineUser)
    std::vector<std::int64_t> userNo;
};

struct ChatReqNotifyOffline : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqNotifyOffline)
    std::vector<std::int64_t> userNo;
};

struct ChatResNotifyOnOffline : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResNotifyOnOffline)
    std::int32_t isOnline = 0; ///< 1 for yes
    std::int64_t targetUserNo = 0;
};

// The guide's private messages

struct ChatHushel {
    ENGINE_RECORD(ChatHushel)
    std::int32_t type = 0;
    std::int64_t value = 0;
    std::int64_t endTime = 0;
};

struct ChatReqNotifyHushelMessage : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatReqNotifyHushelMessage)
    ChatHushel hushel;
    std::vector<std::int64_t> targetUserNo;
};

struct ChatResNotifyHushelMessage : ProtoBufMessage {
    PROTOBUF_MESSAGE(ChatResNotifyHushelMessage)
    std::vector<ChatHushel> hushel;
};

} // namespace game
