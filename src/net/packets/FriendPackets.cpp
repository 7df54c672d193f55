/*
 * Lists the fields of the commands for friends, friend requests, friendship points, lobby visits
 * and online state. It holds tables alone, with no logic, so what a reply means has to be read
 * from the header's structs. Nested records are registered under their outer type's name, joined
 * by a dot.
 */
#include "net/packets/FriendPackets.h"

namespace game {

// AddFriendRequestResponse needs NAMED_FIELD because its field is called "friend", a C++ keyword
// that cannot name a member; `friendNo` stands in for it. The names of the friendship point types
// differ in one capital, "Friendship" in the request and "FriendShip" in the reply, and the tables
// must follow the structs' spelling exactly.
CLASS_TABLE(FriendListRequest)
CLASS_TABLE(FriendListResponse, FIELD(friends), FIELD(systemFriends), FIELD(sampleSystemFriend),
            FIELD(remainDeleteCount))
CLASS_TABLE(RecommendFriendListRequest)
CLASS_TABLE(RecommendFriendListResponse, FIELD(recommendUserList))
CLASS_TABLE(AddFriendReceiveListRequest)
CLASS_TABLE(AddFriendReceiveListResponse, FIELD(reqFriendList))
CLASS_TABLE(AddFriendRequest, FIELD(targetUserNo))
CLASS_TABLE(AddFriendRequestResponse, NAMED_FIELD("friend", friendNo))
CLASS_TABLE(AcceptFriendRequest, FIELD(targetUserNo), FIELD(deny))
CLASS_TABLE(AcceptFriendResponse, FIELD(addFriend), FIELD(deny))
CLASS_TABLE(DeleteFriendRequest, FIELD(targetUserNo))
CLASS_TABLE(DeleteFriendResponse, FIELD(deleteFriendNo), FIELD(remainDeleteCount))
CLASS_TABLE(SearchUserRequest, FIELD(searchWord))
CLASS_TABLE(SearchUserResponse, FIELD(searchUserInfo))
CLASS_TABLE(SendFriendshipPointRequest, FIELD(targetUserNo), FIELD(targetType))
CLASS_TABLE_NAMED("SendFriendShipPointResponse.FriendShipPointInfo", SendFriendShipPointResponse::FriendShipPointInfo,
                  FIELD(userNo), FIELD(ngTime))
CLASS_TABLE(SendFriendShipPointResponse, FIELD(sendList))
CLASS_TABLE(FriendLobbyRequest, FIELD(targetUserNo))
CLASS_TABLE_NAMED("FriendLobbyResponse.AccountInfo", FriendLobbyResponse::AccountInfo, FIELD(nick), FIELD(titleMedalNo),
                  FIELD(introMessage), FIELD(userLevel), FIELD(avatarInfo), FIELD(frameID), FIELD(level), FIELD(userNo),
                  FIELD(lobbyData), FIELD(exp))
CLASS_TABLE(FriendLobbyResponse, FIELD(accountInfo), FIELD(userDeckInfo), FIELD(medals), FIELD(items), FIELD(tier),
            FIELD(likeItCount), FIELD(fromLikeIt), FIELD(initLikeItTime), FIELD(point), FIELD(possibleLikeIt))
CLASS_TABLE(FriendLobbyLikeItRequest, FIELD(targetUserNo))
CLASS_TABLE(FriendLobbyLikeItResponse, FIELD(likeItCount), FIELD(fromLikeItCount), FIELD(targetUserNo), FIELD(quest))
CLASS_TABLE(OnlineUserListRequest, FIELD(targetUserNo))
CLASS_TABLE(OnlineUserListResponse, FIELD(onlineUserList))
CLASS_TABLE(OfflineNotifyRequest, FIELD(targetUserNo))

} // namespace game
