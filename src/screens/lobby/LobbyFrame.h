/// The root of the lobby scene.
#pragma once

#include "core/ComponentEx.h"
#include "engine/objects/Routine.h"

namespace game {

class LobbyFrame : public ComponentEx {
    ENGINE_CLASS(LobbyFrame, ComponentEx)

public:
    /// Absent outside the lobby.
    static engine::Ref<LobbyFrame> Instance() { return nullptr; }

    /// Ends when all actors that the lobby waits for are made.
    engine::Routine WaitCreateQueueAll() { co_return; }
};

} // namespace game
