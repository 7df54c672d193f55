#include "net/packets/StagePackets.h"

namespace game {

CLASS_TABLE(WantedStageInfo, FIELD(userNo), FIELD(nick), FIELD(TTL))
CLASS_TABLE(ListWantedStageResponse, FIELD(wantedStageList))

} // namespace game
