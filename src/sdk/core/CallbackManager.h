/// The handlers of the native SDK's replies by number, and the scene object that the replies are sent to.
#pragma once

#include "engine/objects/Component.h"

#include <cstdint>
#include <functional>
#include <string>

namespace game::ZanthorS {

class CallbackMessage;

/// At most one lives, across scenes. The native side knows it by its object's name.
class ZTCallbackReceiver : public engine::Component {
    ENGINE_CLASS(ZTCallbackReceiver, engine::Component)
public:
    /// A reply that can't be read, or names a handler that never was, raises an Error.
    void Callback(const std::string& res);

protected:
    void OnCreate() override;
    void OnDestroy() override;
};

class CallbackManager {
public:
    using OnResponse = std::function<void(const CallbackMessage&)>;

    /// The handler's number; 0 for no handler. It stays, and runs for every reply with its number, however late: what
    /// it captures must not dangle.
    static std::int32_t AddHandler(OnResponse handler);
    /// A number that was never given before, from 1.
    static std::int32_t GetetHandlerNum();
    /// None for 0. Raises an Error for another number that isn't registered.
    static OnResponse GetHandler(std::int32_t handlerNum);
    static void RemoveHandler(std::int32_t handlerNum);

    /// Finds or makes the receiver. Absent only while no engine runs.
    static engine::Ref<ZTCallbackReceiver> ZanthorCallbackReceiver();
    /// While another receiver is registered, this destroys the object of the new one.
    static void SetZanthorCallbackReceiver(const engine::Ref<ZTCallbackReceiver>& value);

private:
    friend ZTCallbackReceiver;

    static inline engine::Ref<ZTCallbackReceiver> s_receiver;
};

} // namespace game::ZanthorS
