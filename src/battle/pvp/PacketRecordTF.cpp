#include "battle/pvp/PacketRecordTF.h"

namespace game {

CLASS_TABLE(PacketRecordTF)

} // namespace game
