/// Plays a recorded battle back. Its `doUpdate` is on from the loading of a replay to the end of its battle.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"

namespace game {

// TODO: ask for a replay, load its record and feed its commands to the units.
class ReplayControlTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(ReplayControlTF, ListeningComponent)

public:
    /// The holder's `doUpdate`; false without a holder.
    static bool IsReplay();

    /// The records are being fed.
    bool play = false;
};

} // namespace game
