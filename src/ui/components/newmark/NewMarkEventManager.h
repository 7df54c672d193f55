/// Has the small badges for new things counted anew when an answer of the server may have changed them.
#pragma once

#include "core/Singleton.h"
#include "net/http/MessageListener.h"

#include <memory>

namespace game {

class NewMarkEventManager : public Singleton<NewMarkEventManager>, public IMessageListener {
    ENGINE_RECORD(NewMarkEventManager)

public:
    void Initialization() override;
    void Finalization() override;

    /// Has all marks count anew, also for who has changed a new state without the server.
    static void Dispatch();
    /// For destruction steps, which may run when the event bus is gone.
    static void DispatchWhenDestroy();

    const engine::ClassTable& GetClass() const override { return Class(); }
    MessageListener* Listener() override { return m_listener.get(); }

private:
    friend Singleton;
    NewMarkEventManager() = default;

    void OnRefresh(const HttpResponsePacket& response);

    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
