/*
 * Passes the steps of a component's life on to an event bound in a template, provided that the
 * step is listed in eventType. A second component switches renderers on and off through methods
 * that events can call.
 */
#include "core/scene/EngineEventListener.h"

#include "core/scene/SceneObjects.h"
#include "engine/draw/scene/Renderer.h"

namespace game {

ENUM_TABLE(EngineEventType, MEMBER(None), MEMBER(OnCreation), MEMBER(OnFirstFrame), MEMBER(OnEnabled),
           MEMBER(OnDisabled), MEMBER(OnDestruction))

CLASS_TABLE(EngineEventListener, FIELD(eventType), FIELD(onEvent), METHOD(CallEvent))
CLASS_TABLE(ObjectActiveDeactiveImp, METHOD(OnActive), METHOD(OnDeactive))

void EngineEventListener::CallEvent() {
    onEvent.Call();
}

void EngineEventListener::CallEventOf(EventType step) {
    // A step listed twice still calls the event once. No override passes None, so listing it has
    // no effect.
    if (std::ranges::find(eventType, step) != eventType.end()) CallEvent();
}

void EngineEventListener::OnCreate() {
    CallEventOf(EventType::OnCreation);
}

void EngineEventListener::OnFirstFrame() {
    CallEventOf(EventType::OnFirstFrame);
}

void EngineEventListener::OnEnable() {
    CallEventOf(EventType::OnEnabled);
}

void EngineEventListener::OnDisable() {
    CallEventOf(EventType::OnDisabled);
}

void EngineEventListener::OnDestroy() {
    CallEventOf(EventType::OnDestruction);
}

namespace {

// Switches the renderers and not the object, which stays active. Earlier states aren't remembered:
// showing also enables renderers that were off before the hiding.
void ShowAll(const engine::GameObject& object, bool shown) {
    for (const engine::Ref<engine::Renderer>& renderer :
         SundriesFunc::GetComponentsInChildren<engine::Renderer>(object))
        renderer->SetEnabled(shown);
}

} // namespace

void ObjectActiveDeactiveImp::OnActive() {
    ShowAll(Owner(), true);
}

void ObjectActiveDeactiveImp::OnDeactive() {
    ShowAll(Owner(), false);
}

} // namespace game
