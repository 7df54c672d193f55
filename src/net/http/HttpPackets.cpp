#include "net/http/HttpPackets.h"

namespace game {

CLASS_TABLE(HttpPacketHeader, FIELD(command))
CLASS_TABLE(HttpRequestPacket, FIELD(sessID), FIELD(userNo), FIELD(cKey))
CLASS_TABLE(HttpResponsePacket, FIELD(err), FIELD(desc), FIELD(now), PROPERTY(blockMsg, SetBlockMsg))

} // namespace game
