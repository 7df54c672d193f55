#include "screens/stage/EventStageUI.h"

#include "state/Holder.h"
#include "state/events/EventTF.h"

namespace game {

CLASS_TABLE(EventStageUI)
CLASS_TABLE(EventStageItem)
CLASS_TABLE(EventStageItems, LIST_EVENTS, OVERLOAD(SetItems, void))
CLASS_TABLE(EventStageButton, FIELD(m_Root), FIELD(m_WaitSeconds))
CLASS_TABLE(EventStagesNewMarkPrefabParts)

void EventStageItems::SetItems() {
    if (const engine::Ref<EventTF> events = FindHolder<EventTF>()) SetItems(events->GetEventStages());
}

void EventStageItems::OnFrame() {
    Base::OnFrame();
    const auto hasEnded = [now = ServerNow()](const Item& stage) { return stage->endTime < now; };
    if (std::ranges::any_of(Items(), hasEnded)) SetItems();
}

void EventStageButton::OnEnable() {
    Parts::Show(m_Root, false);
    m_check = StartRoutine(Check(m_Root, m_WaitSeconds));
}

engine::Routine EventStageButton::Check(engine::Ref<engine::GameObject> root, float waitSeconds) {
    const engine::Ref<EventTF> events = FindHolder<EventTF>();
    Parts::Show(root, events && events->HasEventStages());
    co_await engine::WaitRealSeconds(waitSeconds);
}

std::vector<std::shared_ptr<StageData>> EventStagesNewMarkPrefabParts::items() {
    const engine::Ref<EventTF> events = FindHolder<EventTF>();
    return events ? events->GetEventStages() : EventTF::Stages();
}

bool EventStagesNewMarkPrefabParts::IsNew(const std::shared_ptr<StageData>& item) {
    return Base::IsNew(item) || (item && item->newState() != NewState::Old);
}

} // namespace game
