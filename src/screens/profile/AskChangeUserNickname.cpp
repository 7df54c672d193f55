#include "screens/profile/AskChangeUserNickname.h"

#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"

namespace game {

CLASS_TABLE(AskChangeUserNickname, METHOD(OnAsk), PROTOCOL_METHOD("ChangeUserNick", First))

void AskChangeUserNickname::OnCreate() {
    if (!m_listener) m_listener = std::make_unique<MessageListener>(*this);
}

void AskChangeUserNickname::OnDestroy() {
    if (m_listener) m_listener->Finalization();
    m_listener.reset();
}

void AskChangeUserNickname::Ask() {
    SessionManager::Instance().RequestHttpPost(ChangeUserNickRequest(inputText()));
}

bool AskChangeUserNickname::Check(std::string& errorCode) {
    errorCode = TFMng::Instance().GetTF<UserInfoTF>()->CheckNickNameIsAvailable(inputText()).value_or("");
    return errorCode.empty();
}

std::string AskChangeUserNickname::initialText() const {
    return TFMng::Instance().GetTF<UserInfoTF>()->userName();
}

} // namespace game
