/// The commands of the friend list and of visits to a friend's lobby.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/StageRecords.h"

namespace game {

// Has no parameters and returns the player's friends and the system's in separate lists.
struct FriendListRequest : HttpRequestPacket {
    HTTP_REQUEST(FriendListRequest, "FriendList")
};

struct FriendListResponse : HttpResponsePacket {
    HTTP_RESPONSE(FriendListResponse)
    RecordList<FriendInfo> friends;
    RecordList<FriendInfo> systemFriends;
    // A single record beside the lists; null until the reply fills it.
    std::shared_ptr<FriendInfo> sampleSystemFriend;
    // DeleteFriendResponse sends this count again, so the stored value can be renewed without
    // fetching the list.
    std::int32_t remainDeleteCount = 0;
};

struct RecommendFriendListRequest : HttpRequestPacket {
    HTTP_REQUEST(RecommendFriendListRequest, "RecommendFriendList")
};

struct RecommendFriendListResponse : HttpResponsePacket {
    HTTP_RESPONSE(RecommendFriendListResponse)
    RecordList<FriendInfo> recommendUserList;
};

// The command is "FriendRequestList", close to "FriendRequest", which AddFriendRequest sends. The
// first reads requests, the second makes one.
struct AddFriendReceiveListRequest : HttpRequestPacket {
    HTTP_REQUEST(AddFriendReceiveListRequest, "FriendRequestList")
};

struct AddFriendReceiveListResponse : HttpResponsePacket {
    HTTP_RESPONSE(AddFriendReceiveListResponse)
    RecordList<FriendInfo> reqFriendList;
};

struct AddFriendRequest : HttpRequestPacket {
    // The reply type is AddFriendRequestResponse, since this type's name already ends in Request.
    HTTP_REQUEST(AddFriendRequest, "FriendRequest")
    std::int64_t targetUserNo = 0;
};

struct AddFriendRequestResponse : HttpResponsePacket {
    // Called "friend" in the reply; the table maps the name.
    HTTP_RESPONSE(AddFriendRequestResponse)
    std::int64_t friendNo = 0; ///< Who was asked.
};

// Serves both answers to a friend request. With `deny` left at 0 it accepts.
struct AcceptFriendRequest : HttpRequestPacket {
    HTTP_REQUEST(AcceptFriendRequest, "AcceptFriend")
    std::int64_t targetUserNo = 0;
    std::int32_t deny = 0; ///< 1 refuses.
};

// `deny` changes its meaning between request and reply: a flag of 32 bits there, a user number of
// 64 bits here. Do not test it for 1.
struct AcceptFriendResponse : HttpResponsePacket {
    // `addFriend` is a pointer and may be null, so check it before adding a friend to a list.
    HTTP_RESPONSE(AcceptFriendResponse)
    std::shared_ptr<FriendInfo> addFriend;
    std::int64_t deny = 0; ///< Whose request was refused.
};

struct DeleteFriendRequest : HttpRequestPacket {
    HTTP_REQUEST(DeleteFriendRequest, "DeleteFriend")
    std::int64_t targetUserNo = 0;
};

struct DeleteFriendResponse : HttpResponsePacket {
    // Names the deleted friend, so the caller can remove the entry without remembering the
    // request.
    HTTP_RESPONSE(DeleteFriendResponse)
    std::int64_t deleteFriendNo = 0;
    std::int32_t remainDeleteCount = 0;
};

struct SearchUserRequest : HttpRequestPacket {
    HTTP_REQUEST(SearchUserRequest, "SearchUser")
    std::string searchWord;
};

struct SearchUserResponse : HttpResponsePacket {
    // The result is a list even though the field's name is in the singular; it may be empty.
    HTTP_RESPONSE(SearchUserResponse)
    RecordList<FriendInfo> searchUserInfo;
};

struct SendFriendshipPointRequest : HttpRequestPacket {
    HTTP_REQUEST(SendFriendshipPointRequest, "SendFriendshipPoint")
    std::int64_t targetUserNo = 0;
    std::int32_t targetType = 0;
};

// Spelled with a capital S in "Ship", unlike the request.
struct SendFriendShipPointResponse : HttpResponsePacket {
    HTTP_RESPONSE(SendFriendShipPointResponse)
    struct FriendShipPointInfo {
        ENGINE_RECORD(FriendShipPointInfo)
        std::int64_t userNo = 0;
        // Comes with a `userNo` for each record, so one reply can renew the times of several
        // friends.
        std::int64_t ngTime = 0; ///< From when a point may be sent again.
    };

    RecordList<FriendShipPointInfo> sendList;
};

// Fetches the lobby of the player named by `targetUserNo`; FriendLobbyLikeItRequest takes the same
// number.
struct FriendLobbyRequest : HttpRequestPacket {
    HTTP_REQUEST(FriendLobbyRequest, "FriendLobby")
    std::int64_t targetUserNo = 0;
};

struct FriendLobbyResponse : HttpResponsePacket {
    HTTP_RESPONSE(FriendLobbyResponse)
    struct AccountInfo {
        // A type of its own, apart from the LoginAccountInfo that a login returns.
        ENGINE_RECORD(AccountInfo)
        Base64String nick;
        std::int64_t titleMedalNo = 0;
        Base64String introMessage;
        // Separate from `level` below; the reply sends both, so do not use one for the other.
        std::int32_t userLevel = 0;
        std::string avatarInfo;
        std::int32_t frameID = 0;
        std::int32_t level = 0;
        std::int64_t userNo = 0;
        std::string lobbyData;
        std::int32_t exp = 0;
    };

    std::shared_ptr<AccountInfo> accountInfo;
    RecordList<DeckInfo> userDeckInfo;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
    std::int32_t tier = 0;
    std::int32_t likeItCount = 0;    ///< The likes that the visitor has given.
    // 64 bits wide, as it sums up likes from others, while the visitor's own count has 32.
    std::int64_t fromLikeIt = 0;     ///< The likes that the lobby has received.
    std::int64_t initLikeItTime = 0; ///< When the visitor's count starts again.
    std::int32_t point = 0;
    // The reply's own verdict on whether a like may be given; use it rather than working it out
    // from `likeItCount`.
    bool possibleLikeIt = false;
};

struct FriendLobbyLikeItRequest : HttpRequestPacket {
    HTTP_REQUEST(FriendLobbyLikeItRequest, "FriendLobbyLikeIt")
    std::int64_t targetUserNo = 0;
};

// Brings both counts up to date after a like. `fromLikeItCount` corresponds to `fromLikeIt` in
// FriendLobbyResponse, under a different name.
struct FriendLobbyLikeItResponse : HttpResponsePacket {
    HTTP_RESPONSE(FriendLobbyLikeItResponse)
    std::int32_t likeItCount = 0;
    std::int64_t fromLikeItCount = 0;
    // Tells which lobby the counts belong to, should another one be open by now.
    std::int64_t targetUserNo = 0;
    // Null unless the reply carries a quest.
    std::shared_ptr<Quest> quest;
};

// These go to the chat server's HTTP address.

struct OnlineUserListRequest : HttpRequestPacket {
    // `targetUserNo` is a string here, not the 64-bit number of the other friend commands, because
    // it holds several players at once. ChatReqOnlineUser asks the same over TCP with a vector.
    HTTP_REQUEST(OnlineUserListRequest, "httpChatReqOnlineUser", .hideIndicator = true)
    std::string targetUserNo; ///< A list of numbers.
};

struct OnlineUserListResponse : HttpResponsePacket {
    // Holds numbers alone, so names and other details must come from the friend lists.
    HTTP_RESPONSE(OnlineUserListResponse)
    engine::NullableList<std::int64_t> onlineUserList;
};

struct OfflineNotifyRequest : HttpRequestPacket {
    // Has the same form as OnlineUserListRequest: several numbers in one string, and no indicator.
    // ChatReqNotifyOffline is its TCP counterpart.
    HTTP_REQUEST(OfflineNotifyRequest, "httpChatReqNotifyOffline", .hideIndicator = true)
    std::string targetUserNo;
};

} // namespace game
