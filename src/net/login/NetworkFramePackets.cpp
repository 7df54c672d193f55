/*
 * Builds each request, sends it and returns an operation that a routine can await. Send creates
 * the operation, and Post registers its listener and hands the request to SessionManager. The
 * reply reaches OnReceive through the class table, which stores it and calls Finish. A good reply
 * ends the wait, while a failed one leaves the routine suspended. Login steps also publish their
 * command for as long as they wait.
 */
#include "net/login/NetworkFramePackets.h"

#include "core/config/Config.h"
#include "core/prefs/UserPlayerPrefs.h"
#include "logs/ZTLogManager.h"
#include "net/http/SessionManager.h"
#include "net/packets/DeckSlotsOf.h"
#include "net/packets/WornParts.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizationManager.h"

namespace game::NetworkFramePackets {

// These tables tie a reply's command to OnReceive. An operation whose command is missing here
// would never hear its reply and would wait for ever.
CLASS_TABLE(SendGetVersionAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("GetVersion", Last))
CLASS_TABLE(SendGetAccountInfoAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("GetAccountInfo", Last))
CLASS_TABLE(SendPreLoginAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("PreLogin", Last))
CLASS_TABLE(SendLoginAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("Login", Last))
CLASS_TABLE(SendLoginHash, METHOD(OnReceive), PROTOCOL_METHOD("GetLoginHash", Last))
CLASS_TABLE(SendGetHushelMessage, METHOD(OnReceive), PROTOCOL_METHOD("GetHushelMessage", Last))
CLASS_TABLE(SendChangeAccountAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("ChangeAccount", Last),
            PROTOCOL_METHOD("ChangeAccountWoSess", Last))
CLASS_TABLE(DeleteAccountSlotAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("DeleteAccountSlot", Last))
CLASS_TABLE(CreateUserCharacterAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("CustomUserCharacter", Last))
CLASS_TABLE(ChangeLobbyDeckAsyncOperation, METHOD(OnReceive), PROTOCOL_METHOD("ChangeLobbyDeck", Last))
CLASS_TABLE(SendNonSyncPVPGetTopRankList, METHOD(OnReceive), PROTOCOL_METHOD("NonSyncPVPGetTopRankList", Last))

namespace {

// Holds one command at a time. Login steps must follow one another, since the end of any step
// clears the text, whoever set it.
std::string g_commandOfLoginStep;

/// Ends with the wait, also where somebody stops it.
struct LoginStep {
    explicit LoginStep(std::string command) { g_commandOfLoginStep = std::move(command); }
    ~LoginStep() { g_commandOfLoginStep.clear(); }
    LoginStep(const LoginStep&) = delete;
    LoginStep& operator=(const LoginStep&) = delete;
};

const std::string& Version() {
    return engine::SystemFacts::Current().applicationVersion;
}

// Fills the members that GetAccountInfo and PreLogin share, so both describe the device alike.
// Request must have all of them.
template <class Request>
Request FromThisDevice(std::string pID) {
    Request request;
    request.pID = std::move(pID);
    request.platform = GetPlatform();
    request.lang = LocalizationManager::Instance().currentLocalizeInfo().locale().server();
    request.country = Plugins::zanthorS().GetCountryCode();
    request.de = engine::SystemFacts::Current().deviceModel;
    request.deviceId = Plugins::zanthorS().GetZTDeviceKey();
    return request;
}

} // namespace

// The SDK switch is asked first: with it off, even an Android device reports "editor". With it on,
// a platform that is neither Android nor iOS does so too.
std::string GetPlatform() {
    if (!Config::Instance().useZanthorS()) return "editor";
    return Config::isDevice_Android() ? "android" : Config::isDevice_IOS() ? "ios" : "editor";
}

// Runs on the finished object, not from a constructor, so that the virtual GetClass reaches the
// derived class's table.
void AbstractAsyncOperation::Post(const HttpRequestPacket& request, std::function<void(bool)> callback) {
    m_command = request.command;
    // Listening starts before the request goes out, so the reply can't come while nobody is
    // registered for it.
    m_listener = std::make_unique<MessageListener>(*this);
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

// Stops listening after the first reply, good or bad. On failure m_wait stays true, so code behind
// the co_await never runs with a failed response.
void AbstractAsyncOperation::Finish(const HttpResponsePacket& reply) {
    m_listener->Finalization();
    m_wait = reply.IsFail();
}

// Takes the pointer by value, so the routine itself keeps the operation alive while it waits. The
// operation must come from a Start, as only Post sets its command. After a failure the wait goes
// on, and with it the command stays readable through CommandOfLoginStep.
engine::Routine WaitAsLoginStep(std::shared_ptr<AbstractAsyncOperation> operation) {
    const LoginStep step(operation->command());
    co_await operation;
}

const std::string& CommandOfLoginStep() {
    return g_commandOfLoginStep;
}

// The login

auto SendGetVersionAsyncOperation::Start() -> std::shared_ptr<Self> {
    GetVersionRequest request;
    request.ver = Version();
    return Send<Self>(request);
}

auto SendGetAccountInfoAsyncOperation::Start(std::string playerID, bool isMine) -> std::shared_ptr<Self> {
    // The id is copied here because the next line still needs it; it may be moved only there.
    const auto operation = Send<Self>(FromThisDevice<GetAccountInfoRequest>(playerID));
    operation->m_playerID = std::move(playerID);
    operation->m_isMine = isMine;
    return operation;
}

// Hides the base's OnReceive and so has to call it, or the reply would not be stored and the wait
// would not end. Another player's look-up (m_isMine false) must not overwrite the user's own
// delete key and slots.
void SendGetAccountInfoAsyncOperation::OnReceive(const GetAccountInfoResponse& reply) {
    BaseAsyncOperation::OnReceive(reply);
    if (reply.IsFail() || !m_isMine) return;
    UserInfoTF& user = Holder<UserInfoTF>();
    user.SetDeleteKey(reply.dk4a);
    user.SetUserSlots(reply.userSlots);
}

auto SendPreLoginAsyncOperation::Start(std::string pID, std::int64_t userNo, int slot) -> std::shared_ptr<Self> {
    auto request = FromThisDevice<PreLoginRequest>(std::move(pID));
    request.adid = Plugins::utility().platformADID;
    request.gameToken = Plugins::zanthorS().GetGameToken("none");
    request.client_ip = engine::LocalNetworkAddress();
    request.ver = Version();
    request.slot = slot;
    request.userNo = userNo;
    return Send<Self>(request);
}

// Sets no session values itself: after a good PreLogin, SessionManager adds sessID and userNo to
// each later request.
auto SendLoginAsyncOperation::Start(std::string pID) -> std::shared_ptr<Self> {
    LoginRequest request;
    request.ver = Version();
    request.appToken = Plugins::zanthorS().GetGameToken("none");
    request.platform = GetPlatform();
    request.pID = std::move(pID);
    return Send<Self>(request);
}

auto SendLoginHash::Start() -> std::shared_ptr<Self> {
    return Send<Self>(GetLoginHashRequest());
}

auto SendGetHushelMessage::Start() -> std::shared_ptr<Self> {
    return Send<Self>(GetHushelMessageRequest());
}

// The account

auto SendChangeAccountAsyncOperation::Start(const std::string& oldPID, const std::string& newPID, int channelCode)
    -> std::shared_ptr<Self> {
    // Generic because the two requests are separate types that share these three members.
    const auto send = [&](auto request) {
        request.oldPID = oldPID;
        request.newPID = newPID;
        request.channelCode = channelCode;
        return Send<Self>(request);
    };
    // The login state picks the request. The two go out under different commands, and the class
    // table lists both for the same OnReceive.
    return UserInfoTF::login ? send(ChangeAccountRequest()) : send(ChangeAccountWithoutSessionRequest());
}

auto DeleteAccountSlotAsyncOperation::Start(std::string playerID, const UserSlot& userSlot, std::string dk4a)
    -> std::shared_ptr<Self> {
    DeleteAccountSlotRequest request;
    request.pID = std::move(playerID);
    request.slot = userSlot.slot;
    request.dk4a = std::move(dk4a);
    request.userNo = userSlot.userNo;
    // Counted before the request is sent, so it still includes the slot to be deleted: with 3
    // slots the log gets 2.
    const int slotCount = Holder<UserInfoTF>().userSlotCount();
    // Captures copies, since the callback runs after Start has returned and the caller's userSlot
    // may be gone. It doesn't hold the operation either, so the local data is removed even if
    // nobody waits any longer.
    return Send<Self>(request, [userSlot, slotCount](bool isDeleted) {
        if (!isDeleted) return;
        ZTLogManager::Instance().DeleteUserSlot(userSlot.userNo, userSlot.slot, slotCount - 1);
        UserPlayerPrefs::DeleteUserPlayerPrefsList(userSlot.userTag);
        // The look-up that tells the new slots may fail.
        if (const auto user = FindHolder<UserInfoTF>()) user->RemoveUserSlot(userSlot.slot);
    });
}

auto CreateUserCharacterAsyncOperation::Start(std::string_view nick, int charID, int hair, int eye, int top, int bottom,
                                              int shoes) -> std::shared_ptr<Self> {
    CreateUserCharacterRequest request;
    // The nick travels as Base64, not as plain text.
    request.nick = Base64String::Convert(nick);
    SetWornParts(request, {charID, hair, eye, top, bottom, shoes});
    return Send<Self>(request);
}

// Changes no local deck, neither on sending nor on the reply, which the inherited OnReceive merely
// stores.
auto ChangeLobbyDeckAsyncOperation::Start(std::span<const unique::id> deck) -> std::shared_ptr<Self> {
    ChangeLobbyDeckRequest request;
    SetDeckSlots(request, DeckSlotsOf(deck));
    return Send<Self>(request);
}

// The ranking is kept only in the operation, so the caller must hold on to it and read response()
// after the wait.
auto SendNonSyncPVPGetTopRankList::Start(int tier) -> std::shared_ptr<Self> {
    NonSyncPVPGetTopRankListRequest request;
    request.tier = tier;
    return Send<Self>(request);
}

} // namespace game::NetworkFramePackets
