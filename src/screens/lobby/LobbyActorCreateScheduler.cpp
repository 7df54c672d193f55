#include "screens/lobby/LobbyActorCreateScheduler.h"

#include "battle/actors/QZActor.h"
#include "battle/stage/QZStage.h"
#include "core/util/RaisedFlag.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/inventory/QZMedal.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

namespace game {

namespace {
constexpr const char* QueueIndicator = "WaitQueueAndCleanup";
}

void LobbyActorCreateScheduler::Add(const CreateActorJob& job) {
    waitJobQueue.push_back(job);
    isProcessingEnd = false;
}

bool LobbyActorCreateScheduler::Contains(std::int32_t charID) const {
    return std::ranges::find(waitJobQueue, charID, &CreateActorJob::charListTableID) != waitJobQueue.end();
}

void LobbyActorCreateScheduler::ProcessCreateActor() {
    if (!currentData) currentRoutine.reset();
    if (isWaitingCleanup) return;
    if (!currentData && !waitJobQueue.empty()) StartNextJob();
    if (!isWaitingCleanup && std::exchange(isProcessingEnd, false))
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCompleteDisposeLobbyDeckUnitAsyncAll);
}

void LobbyActorCreateScheduler::StartNextJob() {
    currentData = waitJobQueue.front();
    waitJobQueue.pop_front();
    // The medal may have left its slot while the job waited.
    const engine::Ref<QZMedal> medal = Holder<LobbyTF>().GetDeckMedal(currentData->deckIndex);
    if (!medal) return waitJobQueue.empty() ? OnActorCreated(nullptr) : StartNextJob();

    const ActorOptions options = {
        .usingType = UsingType::Lobby, .defaultTeam = currentData->team, .scaleFactor = currentData->scale};
    currentRoutine = engine::AsyncStepExecutor::Start(
        QZActor::CreateActorAsync(*medal, options, std::bind_front(&LobbyActorCreateScheduler::OnActorCreated, this)));
}

void LobbyActorCreateScheduler::OnActorCreated(const engine::Ref<QZActor>& actor) {
    if (actor && currentData) Place(actor, CreateActorJob(*currentData));
    currentData.reset();
    if (waitJobQueue.empty()) isProcessingEnd = true;
}

void LobbyActorCreateScheduler::Place(const engine::Ref<QZActor>& actor, const CreateActorJob& job) const {
    actor->Owner().SetPosition(job.position);
    actor->Owner().SetForward(job.direction);
    actor->triggerUnitGroupID = job.unitGroupID;
    actor->CmdAction("Stand", 0, 3.0f, Immediate::No);

    TellStageAndQuests(TriggerEvent::EventType::OnUnitCreate,
                       {job.unitGroupID, std::vector<unique::id>{actor->uniqueID()}, true});
    if (!IsInPlay(actor)) return;
    if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->AddDynamicReflectionRenderer(actor->Owner());
    if (loadedCompleteListener) loadedCompleteListener(actor);
}

void LobbyActorCreateScheduler::Cleanup() {
    currentData.reset();
    waitJobQueue.clear();
    isProcessingEnd = isWaitingCleanup = false;
    if (auto routine = std::exchange(currentRoutine, std::nullopt)) routine->Stop();
}

engine::Routine LobbyActorCreateScheduler::WaitQueueAll() {
    LoadingIndicatorHold indicator(QueueIndicator);
    indicator.Begin();
    while (currentRoutine && !isProcessingEnd)
        co_await engine::NextFrame();
}

engine::Routine LobbyActorCreateScheduler::WaitQueueAndCleanup() {
    {
        LoadingIndicatorHold indicator(QueueIndicator);
        indicator.Begin();
        const RaisedFlag waiting(isWaitingCleanup);
        while (currentRoutine)
            co_await engine::NextFrame();
    }
    Cleanup();
}

} // namespace game
