/*
 * Keeps a single network component alive across scene changes and drives SessionManager through
 * it: started on creation, updated each frame, finalized on destruction. On starting, it
 * re-registers the singletons that still have a listener. A good PreLogin reply passes through
 * here to give the encoder and later requests their session values.
 */
#include "net/login/NetworkFrame.h"

#include "core/ComponentSingleton.h"
#include "net/http/PacketCodec.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"

namespace game {

CLASS_TABLE(NetworkFrame, METHOD(OnRecvPreLogin), PROTOCOL_METHOD("PreLogin", First))

namespace {

// Skips null, which a failed dynamic_cast gives, and singletons that are registered already, so
// none is refreshed twice.
void ListenAgain(IMessageListener* singleton) {
    if (singleton && singleton->Listener() && !SessionManager::Instance().ContainListener(*singleton))
        singleton->Listener()->Refresh(singleton->GetClass());
}

} // namespace

void NetworkFrame::OnCreate() {
    if (s_instance) {
        // Set before DestroyNow, because OnDestroy reads it: otherwise the duplicate would
        // finalize the running SessionManager and clear s_instance.
        m_foreceDestroy = true;
        engine::DestroyNow(&Owner());
        return;
    }
    s_instance = this;
    Owner().KeepAcrossScenes();
    ListeningComponent::OnCreate();
    SessionManager::Instance().Initialization();

    // The end of the last frame dropped all listeners, also those that outlived it.
    for (const engine::Ref<engine::Component>& singleton : ComponentSingletonManager::listCreatedSingleton())
        ListenAgain(dynamic_cast<IMessageListener*>(singleton.Get()));
    for (AbstractSingleton* singleton : SingletonManager::listCreatedSingleton())
        ListenAgain(dynamic_cast<IMessageListener*>(singleton));
}

void NetworkFrame::OnFrame() {
    SessionManager::Instance().Update();
}

void NetworkFrame::OnDestroy() {
    ListeningComponent::OnDestroy();
    if (m_foreceDestroy) return;
    SessionManager::Instance().Finalization();
    s_instance = nullptr;
}

void NetworkFrame::OnRecvPreLogin(const PreLoginResponse& response) {
    // A failed reply leaves the earlier session values in place.
    if (response.IsFail()) return;
    HTTPPacketEncoder::sessID = response.realSessionID();
    HTTPPacketEncoder::aesKey = response.aesKey();
    SessionManager& session = SessionManager::Instance();
    session.AddRequestNecessaryKey("sessID", response.realSessionID(), true);
    session.AddRequestNecessaryKey("userNo", std::to_string(response.userNo), true);
}

} // namespace game
