// The logs of friends.
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/MailPackets.h"

namespace game {

// Shared by the five logs that name a single friend, so that they all use the key Buddy. The
// caller decides beforehand whether there is something to log.
void ZTLogManager::SendBuddyLog(const GameLog& kind, std::int64_t userNo) {
    Send(kind, [userNo](ZTLogBuilder& log) { log.AddToMap("Buddy", userNo); });
}

void ZTLogManager::OnRecvAcceptFriend(const AcceptFriendResponse& reply) {
    // A successful reply may still come without the added friend, and then there is no number to
    // log.
    if (reply.IsSuccess() && reply.addFriend) SendBuddyLog(GameLogs::AcceptFriend, reply.addFriend->userNo);
}

void ZTLogManager::OnRecvDeleteFriend(const DeleteFriendResponse& reply) {
    if (reply.IsSuccess()) SendBuddyLog(GameLogs::DeleteFriend, reply.deleteFriendNo);
}

void ZTLogManager::OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& reply) {
    if (reply.IsSuccess()) SendBuddyLog(GameLogs::FriendLobbyLikeIt, reply.targetUserNo);
}

void ZTLogManager::FriendVisit(std::int64_t targetFriend) {
    SendBuddyLog(GameLogs::FriendVisit, targetFriend);
}

void ZTLogManager::FriendScreenshot(std::int64_t targetFriend) {
    SendBuddyLog(GameLogs::FriendScreenshot, targetFriend);
}

void ZTLogManager::SendInvitation() {
    Send(GameLogs::SendInvitation);
}

void ZTLogManager::OnRecvFriendshipPoint(const SendFriendShipPointResponse& reply) {
    // A list that is present but empty passes this check and sends a log with no friends in it.
    if (reply.IsFail() || !reply.sendList.IsPresent()) return;
    // All friends go into one log, so their numbers are gathered first. The lambda only refers to
    // this vector, which lives until Send has returned.
    std::vector<std::int64_t> buddies;
    for (const auto& sent : reply.sendList)
        buddies.push_back(sent->userNo);
    Send(GameLogs::SendSocialPoint, [&](ZTLogBuilder& log) { log.AddDataArray("ArrBuddy", buddies); });
}

void ZTLogManager::OnRecvAcquireFriendshipPoint(const AcquireFriendshipPointResponse& reply) {
    // Without the list of mails nothing is logged, even if the reply succeeded.
    if (reply.IsFail() || !reply.friendMailNos.IsPresent()) return;
    Send(GameLogs::ReceiveFriendPointMail,
         [&](ZTLogBuilder& log) { log.AddGetFriendshipPoint(reply.fsPnt).AddFriendMailInfo(reply.friendMailNos); });
}

} // namespace game
