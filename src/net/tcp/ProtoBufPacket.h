/// What one TCP frame carries: a command and the bytes of its arguments.
#pragma once

#include "engine/classes/ClassTable.h"

#include <string>

namespace game {

struct ProtoBufPacketHeader {
    ENGINE_RECORD(ProtoBufPacketHeader)
    std::string command;
};

struct ProtoBufPacketBody {
    ENGINE_RECORD(ProtoBufPacketBody)
    std::string datas; ///< a protocol-buffers message, or the values of a relay command
};

struct ProtoBufPacket {
    ENGINE_RECORD(ProtoBufPacket)
    ProtoBufPacketHeader header;
    ProtoBufPacketBody body;
};

} // namespace game
