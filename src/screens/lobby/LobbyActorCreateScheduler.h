/// Makes the actors of the lobby's deck one at a time, so that the lobby stays smooth while it fills.
#pragma once

#include "engine/objects/GameObject.h"
#include "engine/objects/Routine.h"
#include "triggers/actions/units/CreateActorJob.h"

#include <deque>
#include <functional>

namespace game {

class QZActor;

class LobbyActorCreateScheduler {
public:
    using Loaded = std::function<void(const engine::Ref<QZActor>& actor)>;

    void Add(const CreateActorJob& job);
    /// Whether a job of that character waits. The one that is being made doesn't count.
    bool Contains(std::int32_t charID) const;
    void SetLoadedCallback(Loaded callback) { loadedCompleteListener = std::move(callback); }

    /// Once a frame. Raises OnCompleteDisposeLobbyDeckUnitAsyncAll when the queue has drained.
    void ProcessCreateActor();
    /// Drops all jobs, also the one under way.
    void Cleanup();

    // Both wait behind the busy indicator.

    engine::Routine WaitQueueAll();
    /// Lets the job under way finish, and drops the others.
    engine::Routine WaitQueueAndCleanup();

private:
    void StartNextJob();
    void OnActorCreated(const engine::Ref<QZActor>& actor);
    void Place(const engine::Ref<QZActor>& actor, const CreateActorJob& job) const;

    std::deque<CreateActorJob> waitJobQueue;
    std::optional<CreateActorJob> currentData;
    std::optional<engine::RoutineHandle> currentRoutine; // stays until the step after its job has ended
    Loaded loadedCompleteListener;
    bool isProcessingEnd = false;
    bool isWaitingCleanup = false;
};

} // namespace game
