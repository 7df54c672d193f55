#include "triggers/engine/stage/TriggerTouchReceiver.h"

#include "engine/canvas/widgets/Button.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

CLASS_TABLE(TriggerTouchReceiver, METHOD(OnTouchUp))

// A pooled copy is created again and again, and listens once.
void TriggerTouchReceiver::OnCreate() {
    ComponentEx::OnCreate();
    const engine::Ref<engine::Button> button = Owner().GetComponent<engine::Button>();
    if (!button) return;
    button->Clicked().Remove<&TriggerTouchReceiver::OnTouchUp>(this);
    button->Clicked().Add<&TriggerTouchReceiver::OnTouchUp>(this);
}

void TriggerTouchReceiver::OnTouchUp() {
    TellStageAndQuests(TriggerEvent::EventType::OnTouchObject, {&Owner()});
}

} // namespace game
