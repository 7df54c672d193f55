/*
 * Lists by name the enums, messages and nested records of the chat protocol that the header
 * declares. Messages that contain records, such as ChatResSystemNotice with its ChatLocaleMessage,
 * rely on a table for both types. The two deny messages are the ones marked PROTOBUF_OPTIONAL;
 * their `reason` has a meaning even at 0, where the player declined.
 */
#include "net/packets/ChatPackets.h"

namespace game {

// The enum tables give names alone; the numbers stay in the header, with 1 for SUCCESS and 30001
// to 30008 for the failures. The class tables follow the header's order of members and state no
// field numbers, so check how ProtoBuf.h numbers them before moving an entry.
ENUM_TABLE(ChatType, MEMBER(PUBLIC))
ENUM_TABLE(ChatResultEnum, MEMBER(SUCCESS), MEMBER(INVALID_LOGIN_PARAMETER), MEMBER(DUPLICATION_LOGIN),
           MEMBER(NOT_AUTHENTICATION_USER), MEMBER(INVALID_ROOM_NO), MEMBER(NO_ROOM_AVAILABLE), MEMBER(NOT_EXISTS_USER),
           MEMBER(MAINTENANCE), MEMBER(NEED_TO_RESTART))

CLASS_TABLE(ChatReqLogin, FIELD(userNo), FIELD(nick), FIELD(key), FIELD(timestamp), FIELD(pid))
CLASS_TABLE(ChatResLogin)
CLASS_TABLE(ChatReqPing)
CLASS_TABLE(ChatResPong)
CLASS_TABLE(ChatFailed, FIELD(ret), FIELD(command), FIELD(reason))

CLASS_TABLE(ChatReqJoinRecommendedRoom)
CLASS_TABLE(ChatResJoinRecommendedRoom, FIELD(roomNo))
CLASS_TABLE(ChatReqJoinRoom, FIELD(roomNo))
CLASS_TABLE(ChatResJoinRoom, FIELD(roomNo))
CLASS_TABLE(ChatReqChat, FIELD(type), FIELD(message))
CLASS_TABLE(Chat, FIELD(type), FIELD(message), FIELD(userNo), FIELD(nick))
CLASS_TABLE(ChatLocaleMessage, FIELD(locale), FIELD(message))
CLASS_TABLE(ChatResSystemNotice, FIELD(noticeType), FIELD(localeMessage))

CLASS_TABLE(ChatReqFriendlyMatch, FIELD(targetUserNo), FIELD(host), FIELD(port), FIELD(frameID), FIELD(nick),
            FIELD(avatarInfo))
CLASS_TABLE(ChatResNotifyFriendlyMatch, FIELD(targetUserNo), FIELD(host), FIELD(port), FIELD(frameID), FIELD(nick),
            FIELD(avatarInfo))
CLASS_TABLE(ChatResFriendlyMatch, FIELD(ret))
CLASS_TABLE(ChatReqAcceptFriendlyMatch, FIELD(targetUserNo))
CLASS_TABLE(ChatResAcceptFriendlyMatch, FIELD(targetUserNo))
CLASS_TABLE(ChatReqCancelFriendlyMatch, FIELD(targetUserNo))
CLASS_TABLE(ChatResCancelFriendlyMatch, FIELD(targetUserNo))
CLASS_TABLE(ChatReqDenyFriendlyMatch, FIELD(targetUserNo), FIELD(reason), PROTOBUF_OPTIONAL)
CLASS_TABLE(ChatResDenyFriendlyMatch, FIELD(targetUserNo), FIELD(reason), PROTOBUF_OPTIONAL)

CLASS_TABLE(ChatReqOnlineUser, FIELD(userNo))
CLASS_TABLE(ChatResOnlineUser, FIELD(userNo))
CLASS_TABLE(ChatReqNotifyOffline, FIELD(userNo))
CLASS_TABLE(ChatResNotifyOnOffline, FIELD(isOnline), FIELD(targetUserNo))

CLASS_TABLE(ChatHushel, FIELD(type), FIELD(value), FIELD(endTime))
CLASS_TABLE(ChatReqNotifyHushelMessage, FIELD(hushel), FIELD(targetUserNo))
CLASS_TABLE(ChatResNotifyHushelMessage, FIELD(hushel))

} // namespace game
