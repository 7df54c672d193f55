/*
 * Passes the events of animation clips on, either to an event bound in the template or as a
 * message to another object. Without a receiving object the message is dropped.
 */
#include "ui/framework/motion/AnimationEvents.h"

#include "engine/animation/AnimationClip.h"

namespace game {

namespace {

// Receivers are found by this text, so their method has to bear exactly this name.
constexpr const char* Message = "ReceiveAnimationEvent";

} // namespace

CLASS_TABLE(AnimationEventReceiver, FIELD(onReceiveEvent), METHOD(SendAnimationEvent))
CLASS_TABLE(AnimationEventSendMessage, FIELD(receiveObject), METHOD(SendEvent), METHOD(SendEventString),
            METHOD(SendEventInteger), METHOD(SendEventFloat), METHOD(SendEventObject), METHOD(SendEventFuntion))

void AnimationEventSendMessage::SendEvent(const engine::ClipEvent& event) {
    if (receiveObject) receiveObject->SendMessage(Message, event);
}

void AnimationEventSendMessage::SendEventString(const std::string& text) {
    if (receiveObject) receiveObject->SendMessage(Message, text);
}

void AnimationEventSendMessage::SendEventInteger(std::int32_t number) {
    if (receiveObject) receiveObject->SendMessage(Message, number);
}

void AnimationEventSendMessage::SendEventFloat(float number) {
    if (receiveObject) receiveObject->SendMessage(Message, number);
}

void AnimationEventSendMessage::SendEventObject(const engine::Ref<engine::Object>& object) {
    if (receiveObject) receiveObject->SendMessage(Message, object);
}

// For events without a value. Clips call the methods by the names in the class table, so the
// spelling has to stay as it is.
void AnimationEventSendMessage::SendEventFuntion() {
    if (receiveObject) receiveObject->SendMessage(Message);
}

} // namespace game
