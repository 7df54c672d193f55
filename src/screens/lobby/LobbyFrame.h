/// The root of the lobby scene.
#pragma once

#include "core/ComponentEx.h"
#include "engine/objects/Routine.h"

namespace game {

struct CreateActorJob;

class LobbyFrame : public ComponentEx {
    ENGINE_CLASS(LobbyFrame, ComponentEx)

public:
    /// Absent outside the lobby.
    // TODO: answer with the frame of the lobby scene.
    static engine::Ref<LobbyFrame> Instance() { return nullptr; }

    // TODO: true while a friend's lobby is shown.
    bool IsVisitFriendLobby() const { return false; }
    /// Ends when all actors that the lobby waits for are made.
    // TODO: wait for the queue of actors.
    engine::Routine WaitCreateQueueAll() { co_return; }
    // TODO: queue the job, unless one of its character is waiting.
    void AddActorJob(const CreateActorJob& job) {}
    // TODO: empty the queue of actors, and stop holding it back.
    void ClearWaitingCreateActor() {}

    /// The friend whose lobby is to be entered next; 0 for none.
    std::int64_t reservedVisitFriendUSN = 0;

protected:
    void OnDestroy() override;
};

} // namespace game
