#include "sdk/native/Native.h"

#include "engine/objects/Scenes.h"
#include "engine/platform/MainThreadQueue.h"

namespace game {

NativeClass::NativeClass(std::string name) : m_name(std::move(name)) {
    if (!NativeRuntime::Current().HasClass(m_name)) throw NativeError("There is no native class " + m_name);
}

void PostEngineMessage(std::string objectName, std::string method, std::string text) {
    engine::MainThreadQueue::Post(
        [objectName = std::move(objectName), method = std::move(method), text = std::move(text)] {
            if (const auto receiver = engine::Scenes::FindObject(objectName)) receiver->SendMessage(method, text);
        });
}

} // namespace game
