/// The stage of the lobby.
#pragma once

#include "battle/stage/QZStage.h"

namespace game {

// TODO: its decoration, its mirrors and its touchable units.
class QZLobbyStage : public QZStage {
    ENGINE_CLASS(QZLobbyStage, QZStage)
};

} // namespace game
