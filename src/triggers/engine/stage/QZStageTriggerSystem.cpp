#include "triggers/engine/stage/QZStageTriggerSystem.h"

#include "battle/flow/GameTimerTF.h"
#include "state/TFMng.h"
#include "triggers/engine/stage/SystemTwins.h"

namespace game {

float QZStageTriggerSystem::timer() const {
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    return timers && TFMng::isInitialized() ? timers->GetTime(TimerType::Stage) : 0.0f;
}

void QZStageTriggerSystem::Free() {
    onClickButtonSystem.Finalization();
    listReservedUnitGroupInfo.clear();
    TriggerSystem::Free();
}

bool QZStageTriggerSystem::Update() {
    const CallScope call(*this);
    // A stage timer that was set back would otherwise hold all ticks until it has caught up.
    const float now = timer();
    if (lastUpdateTime > now) lastUpdateTime = 0.0f;
    if (lastUpdateEventAreaTime > now) lastUpdateEventAreaTime = 0.0f;

    if (!TriggerSystem::Update()) return false;
    OnEvent(EventType::OnGameTime);
    OnEvent(EventType::OnGameTimeByCustomValue);
    OnEvent(EventType::OnKeepInsideEventArea);
    OnEvent(EventType::OnKeepInsideEventAreaByTeam);
    return true;
}

void QZStageTriggerSystem::ReserveUnitGroup(const unique::id& uniqueID, std::int32_t unitGroupID) {
    const auto earlier = std::ranges::find(listReservedUnitGroupInfo, uniqueID, &ReservedUnitGroup::uniqueID);
    if (earlier == listReservedUnitGroupInfo.end())
        listReservedUnitGroupInfo.push_back({uniqueID, unitGroupID});
    else
        earlier->unitGroupID = unitGroupID;
}

// These events do their work when they are asked and never match, so their triggers stay for good.
void QZStageTriggerSystem::CreateDefaultEvent() {
    for (const char* event :
         {"OnUnitCreateSystem", "OnUnitDeadSystem", "OnPlayerTagSystem", "OnPlayerTagCancelSystem",
          "OnUnitReviveSystem", "OnGachaDirecting", "OnDestroyGachaDirecting", "OnOpenCloseUISystem"})
        AddBuiltInTrigger(event);
}

void QZStageTriggerSystem::OnPreEvent(EventType eventType, TriggerArguments& arguments) {
    const std::optional<EventType> twin = TakeSystemTwin(eventType, arguments);
    if (!twin) return;
    const CompanionScope companion(*this);
    OnEvent(*twin, arguments);
}

} // namespace game
