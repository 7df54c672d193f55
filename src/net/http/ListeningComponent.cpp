#include "net/http/ListeningComponent.h"

namespace game {

CLASS_TABLE(ListeningComponent)

void ListeningComponent::OnCreate() {
    ComponentEx::OnCreate();
    m_listener = std::make_unique<MessageListener>(*this);
}

void ListeningComponent::OnDestroy() {
    m_listener.reset();
    ComponentEx::OnDestroy();
}

} // namespace game
