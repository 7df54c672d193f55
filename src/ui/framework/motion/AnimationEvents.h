/// What clips do beside moving things: their events call these by name.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace engine {
struct ClipEvent;
} // namespace engine

namespace game {

/// Raises an event of the template.
class AnimationEventReceiver : public engine::Component {
    ENGINE_CLASS(AnimationEventReceiver, engine::Component)

public:
    void SendAnimationEvent() { onReceiveEvent.Call(); }

private:
    engine::BoundEvent<> onReceiveEvent;
};

/// Passes the event on to another object, to whatever has a method `ReceiveAnimationEvent` there.
class AnimationEventSendMessage : public engine::Component {
    ENGINE_CLASS(AnimationEventSendMessage, engine::Component)

public:
    void SendEvent(const engine::ClipEvent& event);
    void SendEventString(const std::string& text);
    void SendEventInteger(std::int32_t number);
    void SendEventFloat(float number);
    void SendEventObject(const engine::Ref<engine::Object>& object);
    void SendEventFuntion();

private:
    engine::Ref<engine::GameObject> receiveObject;
};

} // namespace game
