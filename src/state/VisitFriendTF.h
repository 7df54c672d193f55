/// The lobby of the friend whom the player is visiting.
#pragma once

#include "core/ComponentEx.h"
#include "state/LobbyDeco.h"

namespace game {

class VisitFriendTF : public ComponentEx {
    ENGINE_CLASS(VisitFriendTF, ComponentEx)

public:
    const LobbyDeco& lobbyDeco() const { return m_lobbyDeco; }

private:
    LobbyDeco m_lobbyDeco;
};

} // namespace game
