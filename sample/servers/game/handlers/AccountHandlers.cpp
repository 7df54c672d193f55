// The slots of a player id, the login, and the upkeep of a session.

#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/GuideNews.h"
#include "sample/servers/game/rules/Progress.h"
#include "sdk/desktop/GameToken.h"

namespace standin {

using namespace game;

namespace {

constexpr std::int32_t SlotCount = 3;
constexpr std::size_t LongestPlayerID = 64;

void RequirePlayerID(const std::string& playerID) {
    Require(!playerID.empty() && playerID.size() <= LongestPlayerID);
}

void RequireGameToken(const Call& call, const std::string& token, const std::string& playerID) {
    if (call.world.admitsWithoutSdk) return;
    Require(Desktop::IsGameTokenOf(token, playerID, call.world.gameTokenKey), Code::LostSession);
}

/// For the commands whose success is all that they tell.
template <class Request>
void Accept(Call&, const Request&, HttpResponsePacket&) {}

// Slots

void GetAccountInfo(Call& call, const GetAccountInfoRequest& request, GetAccountInfoResponse& reply) {
    RequirePlayerID(request.pID);
    reply.dk4a = call.world.deleteKeys[request.pID] = MakeSecret(16);
    reply.userSlots = RecordList<UserSlot>::Empty();
    for (std::int32_t slot = 0; slot < SlotCount; ++slot) {
        const Account* account = call.FindAccount(request.pID, slot);
        if (!account) continue;
        const LoginAccountInfo& info = account->info;
        reply.userSlots.push_back(std::make_shared<UserSlot>(UserSlot{.slot = slot,
                                                                      .userNo = info.userNo,
                                                                      .nick = info.nick,
                                                                      .avatarInfo = info.avatarInfo,
                                                                      .frameID = info.frameID,
                                                                      .lastLoginTime = info.lastLoginTime,
                                                                      .level = info.level,
                                                                      .userTag = account->userTag}));
    }
}

void DeleteAccountSlot(Call& call, const DeleteAccountSlotRequest& request, DeleteAccountSlotResponse&) {
    const auto key = call.world.deleteKeys.find(request.pID);
    Require(key != call.world.deleteKeys.end() && key->second == request.dk4a, Code::LostSession);
    const Account* account = call.FindAccount(request.pID, request.slot);
    Require(account && account->info.userNo == request.userNo, Code::NoSuchAccount);
    call.DeleteAccount(request.userNo);
}

/// The player goes on under another id. Accounts stay with the id that made them.
template <class Request>
void ChangeAccount(Call&, const Request& request, ChangeAccountResponse& reply) {
    RequirePlayerID(request.newPID);
    reply.oldPID = request.oldPID;
    reply.curPID = request.newPID;
}

// The login

void PreLogin(Call& call, const PreLoginRequest& request, PreLoginResponse& reply) {
    RequirePlayerID(request.pID);
    RequireGameToken(call, request.gameToken, request.pID);
    Require(request.slot >= 0 && request.slot < SlotCount);
    const Account* existing = call.FindAccount(request.pID, request.slot);
    Require(request.userNo == (existing ? existing->info.userNo : 0), Code::NoSuchAccount);
    if (existing) {
        call.ActAs(request.userNo);
    } else {
        call.MakeAccount(call.NextUserNo(), call.world.newPlayerKit, request.pID, request.slot);
        call.account().info.isNew = reply.isNew = 1;
    }
    call.account().language = request.lang;

    constexpr std::size_t half = PreLoginResponse::SUBSTRING_LENGTH_AES_KEY;
    const Session& session = call.world.sessions[call.userNo()] = {MakeSecret(22), MakeSecret(2 * half), "", 0};
    reply.sessID = session.id + session.key.substr(0, half);
    reply.clientID = request.pID + session.key.substr(half);
    reply.userNo = call.userNo();
    reply.nick = call.account().info.nick;
    reply.userTag = call.account().userTag;
}

void Login(Call& call, const LoginRequest& request, LoginResponse& reply) {
    Account& account = call.account();
    Require(request.pID == account.playerID, Code::NoSuchAccount);
    RequireGameToken(call, request.appToken, request.pID);
    OfferQuests(call);
    GrantForEndedQuests(call);

    reply.accountInfo = std::make_shared<LoginAccountInfo>(account.info);
    reply.medals = Shared(account.medals);
    reply.items = Shared(account.items);
    account.info.lastLoginTime = call.now;
    account.info.isNew = 0;
}

void TellDecks(Call& call, const LoginRequest&, DeckResponse& reply) {
    reply.userDeckInfo = Shared(call.account().decks);
}

template <class Request>
void TellCalendar(Call& call, const Request&, RenewTimeResponse& reply) {
    const Calendar calendar = Calendar::At(call.now);
    reply.day = calendar.day;
    reply.midnight = calendar.midnight;
    reply.initWeek = calendar.weekEnd;
    reply.initMonth = calendar.monthEnd;
}

void GetLoginHash(Call& call, const GetLoginHashRequest&, GetLoginHashResponse& reply) {
    Session& session = call.world.sessions.at(call.userNo());
    reply.loginKey = session.loginKey = MakeSecret(32);
    reply.loginTimestamp = session.loginTimestamp = call.now;
    reply.nick = call.account().info.nick;
    reply.userNo = call.userNo();
    reply.chatServerList = Shared(call.world.chatServers);
}

void GetHushelMessage(Call& call, const GetHushelMessageRequest&, GetHushelMessageResponse& reply) {
    using Hushel = GetHushelMessageResponse::Hushel;
    for (const ChatHushel& news : NewsForGuide(call))
        reply.hushel.push_back(std::make_shared<Hushel>(Hushel{news.type, news.value, news.endTime}));
}

void Logout(Call& call, const LogoutRequest&, LogoutResponse& reply) {
    call.world.sessions.erase(call.userNo());
    reply.succ = 1;
}

// The profile

void ChangeLanguageCode(Call& call, const ChangeLanguageCodeRequest& request, HttpResponsePacket&) {
    call.account().language = request.lang;
}

} // namespace

void AddAccountHandlers(Handlers& handlers) {
    handlers.Add(Accept<GetVersionRequest>);
    handlers.Add(GetAccountInfo);
    handlers.Add(DeleteAccountSlot);
    handlers.Add(ChangeAccount<ChangeAccountRequest>);
    handlers.Add(ChangeAccount<ChangeAccountWithoutSessionRequest>);
    handlers.Add(PreLogin);
    handlers.Add(Login);
    handlers.Add(TellDecks);
    handlers.Add(TellCalendar<LoginRequest>);
    handlers.Add(TellCalendar<RenewTimeRequest>);
    handlers.Add(GetLoginHash);
    handlers.Add(GetHushelMessage);
    handlers.Add(Accept<IamAliveRequest>);
    handlers.Add(Logout);
    handlers.Add(ChangeLanguageCode);
}

} // namespace standin
