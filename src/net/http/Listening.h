/// A component of some class that handles the servers' messages from its creation step to its destruction step:
///
///     class MailBox : public Listening<ViewControllerInMain> {
///         ENGINE_CLASS(MailBox, Listening<ViewControllerInMain>)
#pragma once

#include "net/http/MessageListener.h"

namespace game {

template <class Component>
class Listening : public Component, public IMessageListener {
public:
    using Component::Component;

    MessageListener* Listener() override { return m_listener.get(); }

protected:
    void OnCreate() override {
        if (!m_listener) m_listener = std::make_unique<MessageListener>(*this);
        Component::OnCreate();
    }
    void OnDestroy() override {
        m_listener.reset();
        Component::OnDestroy();
    }

private:
    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
