// Finding friends, and what friends do for each other: they send points and lend a medal.

#include "engine/base/StableSort.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/MailPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Mail.h"
#include "sample/servers/game/rules/Players.h"

namespace standin {

using namespace game;

namespace {

constexpr const char* OwnListIsFull = "W0060001";
constexpr const char* OtherListIsFull = "W0060002";
constexpr const char* PlayerIsGone = "W0060003"; // also for a request or a friendship that is gone
constexpr const char* FriendsAlready = "W0060004";
constexpr const char* PointsWereSent = "W0060005";
constexpr const char* MedalRests = "W0060006";
constexpr const char* NoDeletionLeft = "E0060013";

constexpr std::int32_t DeletionsEachDay = 5;
constexpr std::size_t Recommended = 5;
constexpr std::size_t MostFound = 20;
constexpr std::size_t RequestsOfTablePlayers = 2;

bool Holds(const std::vector<UserNo>& users, UserNo user) {
    return std::ranges::count(users, user) > 0;
}

bool HasRoomForFriend(Call& call, UserNo user) {
    return std::ssize(call.Of<Friendships>(user).friends) < call.tables.Setting("COMMU_FRND_MAX");
}

RecordList<FriendInfo> DescribeAll(Call& call, const std::vector<UserNo>& users) {
    std::vector<FriendInfo> players;
    for (const UserNo user : users)
        players.push_back(DescribePlayer(call, user));
    return Shared(players);
}

void Befriend(Call& call, UserNo other) {
    for (const auto& [one, newFriend] : {std::pair(call.userNo(), other), {other, call.userNo()}}) {
        Friendships& side = call.Of<Friendships>(one);
        std::erase(side.askedBy, newFriend);
        if (!Holds(side.friends, newFriend)) side.friends.push_back(newFriend);
    }
    call.Count(Call::Goal::COUNT_FRND);
}

void MailPoints(Call& call, UserNo sender, UserNo receiver, TableEnum::PostType type) {
    const bool isLoan = type == TableEnum::PostType::FriendPointHelp;
    SendMail(call, receiver,
             {.type = type,
              .message = isLoan ? "MAIL_FRIEND_LOAN" : "MAIL_FRIEND_POINTS",
              .itemID = static_cast<std::int32_t>(WealthType::FriendPoint),
              .quantity = call.tables.Setting(isLoan ? "COMMU_FRND_POINT_LOAN" : "COMMU_FRND_POINT_SEND"),
              .sender = sender});
}

/// Players with an avatar and room for a friend, with whom the caller has nothing to do yet; nearest in level first.
std::vector<UserNo> Strangers(Call& call) {
    const Friendships& own = call.Own<Friendships>();
    std::vector<UserNo> strangers;
    for (const UserNo user : call.Users())
        if (user != call.userNo() && !Holds(own.friends, user) && !Holds(own.askedBy, user) &&
            !Holds(call.Of<Friendships>(user).askedBy, call.userNo()) && HasRoomForFriend(call, user) &&
            !call.Of<Account>(user).info.avatarInfo.empty())
            strangers.push_back(user);
    const auto gap = [&](UserNo user) {
        return std::abs(call.Of<Account>(user).info.level - call.account().info.level);
    };
    engine::StableSort(strangers, [&](UserNo one, UserNo other) { return gap(one) < gap(other); });
    return strangers;
}

// What the table's players do

/// Once a day: those who are friends send points, and others ask to be.
template <class Request>
void BeginDay(Call& call, const Request&, HttpResponsePacket&) {
    Friendships& own = call.Own<Friendships>();
    const std::int64_t today = Calendar::At(call.now).midnight;
    if (std::exchange(own.day, today) == today) return;
    own.deletions = 0;
    for (const UserNo user : FriendsOf(call))
        if (IsTablePlayer(call, user)) MailPoints(call, user, call.userNo(), TableEnum::PostType::FriendPointSend);
    for (const UserNo user : Strangers(call))
        if (IsTablePlayer(call, user) && own.askedBy.size() < RequestsOfTablePlayers) own.askedBy.push_back(user);
}

/// Players of the table have said yes by the time that the caller looks again.
std::vector<UserNo> FriendsByNow(Call& call) {
    for (const UserNo user : call.Users())
        if (Holds(call.Of<Friendships>(user).askedBy, call.userNo()) && IsTablePlayer(call, user) &&
            HasRoomForFriend(call, call.userNo()))
            Befriend(call, user);
    return FriendsOf(call);
}

// The lists

std::int32_t DeletionsLeft(Call& call) {
    return DeletionsEachDay - call.Own<Friendships>().deletions;
}

void FriendList(Call& call, const FriendListRequest&, FriendListResponse& reply) {
    reply.friends = DescribeAll(call, FriendsByNow(call));
    reply.remainDeleteCount = DeletionsLeft(call);
}

void RecommendFriendList(Call& call, const RecommendFriendListRequest&, RecommendFriendListResponse& reply) {
    std::vector<UserNo> strangers = Strangers(call);
    strangers.resize(std::min(strangers.size(), Recommended));
    reply.recommendUserList = DescribeAll(call, strangers);
}

void FriendRequestList(Call& call, const AddFriendReceiveListRequest&, AddFriendReceiveListResponse& reply) {
    std::vector<UserNo>& askers = call.Own<Friendships>().askedBy;
    std::erase_if(askers, [users = call.Users()](UserNo user) { return !users.contains(user); });
    reply.reqFriendList = DescribeAll(call, askers);
}

/// By the whole tag, or a part of the name in either case.
void SearchUser(Call& call, const SearchUserRequest& request, SearchUserResponse& reply) {
    const auto isSameLetter = [](unsigned char one, unsigned char other) {
        return std::tolower(one) == std::tolower(other);
    };
    std::vector<UserNo> found;
    for (const UserNo user : call.Users()) {
        const Account& account = call.Of<Account>(user);
        const std::string nick = account.info.nick.Get();
        const bool matches = account.userTag == request.searchWord ||
                             !std::ranges::search(nick, request.searchWord, isSameLetter).empty();
        if (matches && found.size() < MostFound) found.push_back(user);
    }
    reply.searchUserInfo = DescribeAll(call, found);
}

// Friendships

void FriendRequest(Call& call, const AddFriendRequest& request, AddFriendRequestResponse& reply) {
    const UserNo other = request.targetUserNo;
    Require(other != call.userNo() && call.Users().contains(other), PlayerIsGone);
    Require(!Holds(FriendsOf(call), other), FriendsAlready);
    Require(HasRoomForFriend(call, call.userNo()), OwnListIsFull);
    Require(HasRoomForFriend(call, other), OtherListIsFull);
    std::vector<UserNo>& askers = call.Of<Friendships>(other).askedBy;
    if (!Holds(askers, call.userNo())) askers.push_back(call.userNo());
    reply.friendNo = other;
}

/// A request may be refused, and one of a friend accepted, although it is gone: the client's list may be older.
void AcceptFriend(Call& call, const AcceptFriendRequest& request, AcceptFriendResponse& reply) {
    const UserNo other = request.targetUserNo;
    const bool hasAsked = std::erase(call.Own<Friendships>().askedBy, other) > 0;
    if (request.deny != 0) {
        reply.deny = other;
        return;
    }
    if (!Holds(FriendsOf(call), other)) {
        Require(hasAsked && call.Users().contains(other), PlayerIsGone);
        Require(HasRoomForFriend(call, call.userNo()), OwnListIsFull);
        Require(HasRoomForFriend(call, other), OtherListIsFull);
        Befriend(call, other);
    }
    reply.addFriend = std::make_shared<FriendInfo>(DescribePlayer(call, other));
}

void DeleteFriend(Call& call, const DeleteFriendRequest& request, DeleteFriendResponse& reply) {
    if (Holds(FriendsOf(call), request.targetUserNo)) {
        Require(DeletionsLeft(call) > 0, NoDeletionLeft);
        ++call.Own<Friendships>().deletions;
        std::erase(call.Own<Friendships>().friends, request.targetUserNo);
        std::erase(call.Of<Friendships>(request.targetUserNo).friends, call.userNo());
    }
    reply.deleteFriendNo = request.targetUserNo;
    reply.remainDeleteCount = DeletionsLeft(call);
}

// Points and loans

/// Once a day to each friend.
void SendFriendshipPoint(Call& call, const SendFriendshipPointRequest& request, SendFriendShipPointResponse& reply) {
    std::vector<UserNo> receivers = FriendsOf(call);
    if (request.targetUserNo != 0) {
        Require(Holds(receivers, request.targetUserNo), PlayerIsGone);
        receivers = {request.targetUserNo};
    }
    std::vector<SendFriendShipPointResponse::FriendShipPointInfo> sent;
    for (const UserNo user : receivers) {
        std::int64_t& nextTime = call.Own<Friendships>().WaitsFor(user).nextPoints;
        if (call.now < nextTime) continue;
        nextTime = Calendar::At(call.now).midnight;
        MailPoints(call, call.userNo(), user, TableEnum::PostType::FriendPointSend);
        sent.push_back({user, nextTime});
    }
    Require(!sent.empty(), PointsWereSent);
    call.Count(Call::Goal::COUNT_FRNDPOINT_SEND, static_cast<std::int32_t>(sent.size()));
    reply.sendList = Shared(sent);
}

template <class Request, class Response>
void TellLentMedals(Call& call, const Request&, Response& reply) {
    reply.friends = DescribeAll(call, FriendsByNow(call));
}

/// The lender gets points, and the medal rests for a while.
template <class Start>
void BorrowMedal(Call& call, const Start& request, FriendCallUpInfoResponseBundle& reply) {
    const UserNo lender = request.friendUserNo;
    if (lender == 0) return;
    Require(Holds(FriendsOf(call), lender), PlayerIsGone);
    std::int64_t& nextTime = call.Own<Friendships>().WaitsFor(lender).nextLoan;
    Require(call.now >= nextTime, MedalRests);
    nextTime = call.now + call.tables.Setting("COMMU_FRND_MEDAL_COOLTIME");
    MailPoints(call, call.userNo(), lender, TableEnum::PostType::FriendPointHelp);
    call.Count(Call::Goal::COUNT_FRND_MEDAL);
    using Loan = FriendCallUpInfoResponseBundle::FriendCallUpInfo;
    reply.friendCallUp = std::make_shared<Loan>(Loan{lender, nextTime});
}

} // namespace

void AddFriendHandlers(Handlers& handlers) {
    handlers.Add(BeginDay<LoginRequest>);
    handlers.Add(BeginDay<AccessRewardRequest>);
    handlers.Add(BeginDay<FriendListRequest>);
    handlers.Add(FriendList);
    handlers.Add(RecommendFriendList);
    handlers.Add(FriendRequestList);
    handlers.Add(SearchUser);
    handlers.Add(FriendRequest);
    handlers.Add(AcceptFriend);
    handlers.Add(DeleteFriend);
    handlers.Add(SendFriendshipPoint);
    handlers.Add(TellLentMedals<PossibleStageRequest, PossibleStageResponse>);
    handlers.Add(TellLentMedals<PossibleStageForNewMedalRequest, PossibleStageForNewMedalResponse>);
    handlers.Add(BorrowMedal<StartStageRequest>);
    handlers.Add(BorrowMedal<MurrowTrainStartRequest>);
}

} // namespace standin
