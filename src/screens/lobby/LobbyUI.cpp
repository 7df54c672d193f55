#include "screens/lobby/LobbyUI.h"

#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE(LobbyUI, VARIABLE_PROPERTY(LobbyEntered), TRIGGER_ACCESS, VARIABLE_PROPERTY(DoingEntryAction),
            TRIGGER_ACCESS)

} // namespace game
