#include "net/http/HttpPackets.h"

#include "core/text/CompressUtil.h"

namespace game {

CLASS_TABLE(HttpPacketHeader, FIELD(command))
CLASS_TABLE(HttpRequestPacket, FIELD(sessID), FIELD(userNo), FIELD(cKey))
CLASS_TABLE(HttpResponsePacket, FIELD(err), FIELD(desc), FIELD(now), PROPERTY(blockMsg, SetBlockMsg))

void HttpResponsePacket::SetBlockMsg(const std::string& text) {
    m_blockMsg = CompressUtil::Base64Decode(text).value_or(text);
}

} // namespace game
