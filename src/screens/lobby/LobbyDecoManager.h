/// The decorations that stand in the lobby.
#pragma once

#include "core/ComponentEx.h"
#include "state/LobbyDeco.h"

namespace game {

class LobbyDecoManager : public ComponentEx {
    ENGINE_CLASS(LobbyDecoManager, ComponentEx)

public:
    /// Whether enough of the decorations belong to one set.
    // TODO: the rest of the class: placing the decorations.
    static bool CheckLobbyFullSet(const LobbyDeco& dicDeco, std::int32_t checkGroupID);
};

} // namespace game
