#include "net/packets/AccountPackets.h"

namespace game {

CLASS_TABLE(LoginResponse, FIELD(midnight), FIELD(initWeek), FIELD(initMonth), FIELD(day))
CLASS_TABLE(RenewTimeResponse, FIELD(midnight), FIELD(initWeek), FIELD(initMonth), FIELD(day))

} // namespace game
