/// What every command of the game server is made of: a request and its answer.
#pragma once

#include "engine/classes/ClassTable.h"

#include <cstdint>
#include <string>

namespace game {

struct HttpPacketHeader {
    ENGINE_RECORD(HttpPacketHeader)

    std::string command;
};

struct HttpRequestPacket : HttpPacketHeader {
    ENGINE_DERIVED_RECORD(HttpRequestPacket, HttpPacketHeader)

    HttpRequestPacket() = default;
    explicit HttpRequestPacket(std::string name) { command = std::move(name); }

    std::string sessID;
    std::int64_t userNo = 0;
    std::string cKey;
    bool hideIndicator = false; ///< this one and the next aren't sent
    bool doNotRetry = false;
};

struct HttpResponsePacket : HttpPacketHeader {
    ENGINE_DERIVED_RECORD(HttpResponsePacket, HttpPacketHeader)

    std::int32_t err = 0;
    std::string desc;
    std::int32_t now = 0; ///< the server's time, seconds since 1970

    bool IsSuccess() const { return err == 0; }
    bool IsFail() const { return err != 0; }
};

} // namespace game
