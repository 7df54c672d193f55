/// The road of a trigger through the relay, so that all peers of a battle start it.
#pragma once

#include "net/http/MessageListener.h"

namespace game {

class TriggerSystem;

class TriggerRelay final : public IMessageListener {
    ENGINE_RECORD(TriggerRelay)

public:
    explicit TriggerRelay(TriggerSystem& system);

    void Send(std::int32_t id);
    void OnRecvTriggerEvent(std::int32_t id);

    const engine::ClassTable& GetClass() const override { return Class(); }
    MessageListener* Listener() override { return &m_listener; }

private:
    TriggerSystem& m_system;
    MessageListener m_listener;
};

} // namespace game
