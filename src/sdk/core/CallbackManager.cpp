/*
 * Connects numbered native replies to the handlers waiting for them. AddHandler stores a handler
 * under a fresh number, the reply carries that number back to the receiver's Callback, and
 * GetHandler looks it up again. The receiver registers itself in s_receiver when created and
 * clears it when destroyed.
 */
#include "sdk/core/CallbackManager.h"

#include "engine/base/Error.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Scenes.h"
#include "sdk/core/CallbackMessage.h"

#include <atomic>
#include <unordered_map>

namespace game::ZanthorS {

namespace {

// Never destroyed: what the handlers have captured may need an engine to end.
std::unordered_map<std::int32_t, CallbackManager::OnResponse>& Handlers() {
    static auto& handlers = *new std::unordered_map<std::int32_t, CallbackManager::OnResponse>;
    return handlers;
}

} // namespace

CLASS_TABLE(ZTCallbackReceiver, METHOD(Callback))

void ZTCallbackReceiver::Callback(const std::string& res) {
    const CallbackMessage message(res);
    // A reply without "handlerNum" reads as 0 and is dropped. The handler runs as a copy, so it
    // may remove its own number while running.
    if (const auto handler = CallbackManager::GetHandler(message.GetHandlerNum())) handler(message);
}

void ZTCallbackReceiver::OnCreate() {
    // If another receiver is registered, the setter destroys this one's object.
    if (CallbackManager::ZanthorCallbackReceiver().Get() != this) CallbackManager::SetZanthorCallbackReceiver(this);
    Owner().KeepAcrossScenes();
}

void ZTCallbackReceiver::OnDestroy() {
    // A destroyed duplicate must not unregister the receiver that stays.
    if (CallbackManager::s_receiver.Get() == this) CallbackManager::SetZanthorCallbackReceiver(nullptr);
}

std::int32_t CallbackManager::AddHandler(OnResponse handler) {
    if (!handler) return 0;
    const std::int32_t handlerNum = GetetHandlerNum();
    Handlers().emplace(handlerNum, std::move(handler));
    return handlerNum;
}

std::int32_t CallbackManager::GetetHandlerNum() {
    static std::atomic<std::int32_t> last = 0;
    // Incrementing before reading makes the first number 1, which keeps 0 free to mean "no
    // handler".
    return ++last;
}

CallbackManager::OnResponse CallbackManager::GetHandler(std::int32_t handlerNum) {
    if (handlerNum == 0) return nullptr;
    const auto found = Handlers().find(handlerNum);
    if (found == Handlers().end()) throw engine::Error("No reply handler has the number " + std::to_string(handlerNum));
    return found->second;
}

void CallbackManager::RemoveHandler(std::int32_t handlerNum) {
    // An unknown number is ignored here, but a reply that arrives after the removal raises an
    // Error in GetHandler.
    Handlers().erase(handlerNum);
}

engine::Ref<ZTCallbackReceiver> CallbackManager::ZanthorCallbackReceiver() {
    if (!engine::Engine::IsRunning()) return nullptr;
    if (s_receiver) return s_receiver;
    // Adopts a receiver already in the scenes before making one, so that no second one appears.
    const auto living = engine::Scenes::Find<ZTCallbackReceiver>();
    s_receiver = living.empty() ? engine::GameObject::Make("ZTCallbackReceiver")->AddComponent<ZTCallbackReceiver>()
                                : living.front();
    return s_receiver;
}

void CallbackManager::SetZanthorCallbackReceiver(const engine::Ref<ZTCallbackReceiver>& value) {
    if (value.Get() == s_receiver.Get()) return;
    // Only a new receiver meeting a registered one is destroyed; null always gets through and
    // clears the registration.
    if (s_receiver && value)
        engine::Destroy(&value->Owner());
    else
        s_receiver = value;
}

} // namespace game::ZanthorS
