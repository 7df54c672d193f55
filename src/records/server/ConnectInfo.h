/// The address of a chat or relay server.
#pragma once

#include "records/server/ServerRecord.h"

namespace game {

struct ConnectInfo {
    ENGINE_RECORD(ConnectInfo)
    enum class ServerType : std::int32_t { Relay = 7, Session = 8, Chat = 9 };

    std::int32_t serverNo = 0;
    std::string host;
    std::int32_t tcpPort = 0;
    std::int32_t httpPort = 0;
    ServerType serverType{};
};

} // namespace game
