/// The requests of the start and of the account screens, each as something to wait for:
///
///     const auto login = NetworkFramePackets::SendLoginAsyncOperation::Start(playerID);
///     co_await login;
///     Use(login->response());
///
/// They end only with a good reply, after all other listeners have heard it. After a failure the error's box shows the
/// way on. Replies are matched by their command, so only one of a kind waits at a time.
#pragma once

#include "engine/objects/Routine.h"
#include "net/http/MessageListener.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/PvpPackets.h"
#include "records/UniqueId.h"

#include <functional>

namespace game::NetworkFramePackets {

/// "android", "ios", or "editor" without the platform SDK.
std::string GetPlatform();

class AbstractAsyncOperation : public engine::AsyncOperation, public IMessageListener {
public:
    bool keepWaiting() override { return m_wait; }
    MessageListener* Listener() override { return m_listener.get(); }
    const std::string& command() const { return m_command; }

protected:
    template <class Operation>
    static std::shared_ptr<Operation> Send(const HttpRequestPacket& request,
                                           std::function<void(bool)> callback = nullptr) {
        const auto operation = std::make_shared<Operation>();
        operation->Post(request, std::move(callback));
        return operation;
    }
    void Finish(const HttpResponsePacket& reply);

private:
    void Post(const HttpRequestPacket& request, std::function<void(bool)> callback);

    std::unique_ptr<MessageListener> m_listener;
    std::string m_command;
    bool m_wait = true;
};

/// Waits for an operation that the login can't do without: if it fails, the error's box leads back to the title.
engine::Routine WaitAsLoginStep(std::shared_ptr<AbstractAsyncOperation> operation);
/// The command of that operation; empty while no login waits.
const std::string& CommandOfLoginStep();

template <class T>
class BaseAsyncOperation : public AbstractAsyncOperation {
public:
    // To be asked once the operation has ended.
    const T& response() const { return m_response; }
    bool isSuccess() const { return m_response.IsSuccess(); }

protected:
    void OnReceive(const T& reply) {
        m_response = reply;
        Finish(reply);
    }

private:
    T m_response;
};

/// Gives an operation the table that names its handler.
#define REQUEST_OPERATION(Type)                                                                                        \
    ENGINE_RECORD(Type)                                                                                                \
    const ::engine::ClassTable& GetClass() const override {                                                            \
        return Class();                                                                                                \
    }

class SendGetVersionAsyncOperation : public BaseAsyncOperation<GetVersionResponse> {
    REQUEST_OPERATION(SendGetVersionAsyncOperation)
    static std::shared_ptr<Self> Start();
};

/// The slots of the player's own id go to UserInfoTF too.
class SendGetAccountInfoAsyncOperation : public BaseAsyncOperation<GetAccountInfoResponse> {
    REQUEST_OPERATION(SendGetAccountInfoAsyncOperation)
    static std::shared_ptr<Self> Start(std::string playerID, bool isMine);

    const std::string& playerID() const { return m_playerID; }
    bool isMine() const { return m_isMine; }

private:
    void OnReceive(const GetAccountInfoResponse& reply);

    std::string m_playerID;
    bool m_isMine = false;
};

/// Opens the session. `userNo` is 0 for an empty slot.
class SendPreLoginAsyncOperation : public BaseAsyncOperation<PreLoginResponse> {
    REQUEST_OPERATION(SendPreLoginAsyncOperation)
    static std::shared_ptr<Self> Start(std::string pID, std::int64_t userNo, int slot);
};

class SendLoginAsyncOperation : public BaseAsyncOperation<LoginResponse> {
    REQUEST_OPERATION(SendLoginAsyncOperation)
    static std::shared_ptr<Self> Start(std::string pID);
};

class SendLoginHash : public BaseAsyncOperation<GetLoginHashResponse> {
    REQUEST_OPERATION(SendLoginHash)
    static std::shared_ptr<Self> Start();
};

class SendGetHushelMessage : public BaseAsyncOperation<GetHushelMessageResponse> {
    REQUEST_OPERATION(SendGetHushelMessage)
    static std::shared_ptr<Self> Start();
};

/// Changes the account, with or without a session.
class SendChangeAccountAsyncOperation : public BaseAsyncOperation<ChangeAccountResponse> {
    REQUEST_OPERATION(SendChangeAccountAsyncOperation)
    static std::shared_ptr<Self> Start(const std::string& oldPID, const std::string& newPID, int channelCode);
};

/// What the device has stored for the account goes with it.
class DeleteAccountSlotAsyncOperation : public BaseAsyncOperation<DeleteAccountSlotResponse> {
    REQUEST_OPERATION(DeleteAccountSlotAsyncOperation)
    static std::shared_ptr<Self> Start(std::string playerID, const UserSlot& userSlot, std::string dk4a);
};

class CreateUserCharacterAsyncOperation : public BaseAsyncOperation<CreateUserCharacterResponse> {
    REQUEST_OPERATION(CreateUserCharacterAsyncOperation)
    static std::shared_ptr<Self> Start(std::string_view nick, int charID, int hair, int eye, int top, int bottom,
                                       int shoes);
};

class ChangeLobbyDeckAsyncOperation : public BaseAsyncOperation<ChangeLobbyDeckResponse> {
    REQUEST_OPERATION(ChangeLobbyDeckAsyncOperation)
    static std::shared_ptr<Self> Start(std::span<const unique::id> deck);
};

class SendNonSyncPVPGetTopRankList : public BaseAsyncOperation<NonSyncPVPGetTopRankListResponse> {
    REQUEST_OPERATION(SendNonSyncPVPGetTopRankList)
    static std::shared_ptr<Self> Start(int tier);
};

} // namespace game::NetworkFramePackets
