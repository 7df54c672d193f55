#include "triggers/engine/core/TriggerRelay.h"

#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/ClientSessionInfo.h"
#include "triggers/engine/core/TriggerSystem.h"

namespace game {

CLASS_TABLE(TriggerRelay, METHOD(OnRecvTriggerEvent), PROTOCOL_METHOD("OnTriggerEvent", First))

TriggerRelay::TriggerRelay(TriggerSystem& system) : m_system(system), m_listener(*this) {}

void TriggerRelay::Send(std::int32_t id) {
    SessionManager::GetClientSessionInfo(NetworkFrame::relaySocketLayer)
        .SendPacket("OnTriggerEvent", RecursiveRecv::No, {id});
}

void TriggerRelay::OnRecvTriggerEvent(std::int32_t id) {
    m_system.OnRecvTriggerEvent(id);
}

} // namespace game
