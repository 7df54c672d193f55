/// What one TCP frame carries: a command and the bytes of its arguments.
#pragma once

#include <string>

namespace game {

struct ProtoBufPacket {
    struct Header {
        std::string command;
    } header;
    struct Body {
        std::string datas;
    } body;
};

} // namespace game
