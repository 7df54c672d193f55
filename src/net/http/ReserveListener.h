/// Keeps the messages for a kind of listener that doesn't exist yet, and hands them over when it asks.
#pragma once

#include "net/http/MessageListener.h"

namespace game {

class ReserveListenerImp;

class ReserveListener final : public IMessageListener {
public:
    explicit ReserveListener(const engine::ClassTable& listenerType);
    ~ReserveListener();

    /// Calls the target's handlers with all that it didn't hear itself. The messages stay for another call.
    void Flush(IMessageListener& target);
    /// Keeps no more messages.
    void Dispose();

    const engine::ClassTable& GetClass() const override { return m_listenerType; }
    MessageListener* Listener() override;

private:
    const engine::ClassTable& m_listenerType;
    std::unique_ptr<ReserveListenerImp> m_listenerImp;
    bool m_disposed = false;
};

} // namespace game
