/// A component that handles the servers' messages from its creation step to its destruction step.
#pragma once

#include "core/ComponentEx.h"
#include "net/http/MessageListener.h"

namespace game {

class ListeningComponent : public ComponentEx, public IMessageListener {
    ENGINE_CLASS(ListeningComponent, ComponentEx)

public:
    MessageListener* Listener() override { return m_listener.get(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
