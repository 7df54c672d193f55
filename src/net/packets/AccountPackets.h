/// The commands of signing in and what goes with it.
#pragma once

#include "net/http/HttpPackets.h"

namespace game {

struct LoginResponse : HttpResponsePacket {
    ENGINE_DERIVED_RECORD(LoginResponse, HttpResponsePacket)

    // The next boundaries of the server's calendar, seconds since 1970.
    std::int64_t midnight = 0;
    std::int64_t initWeek = 0;
    std::int64_t initMonth = 0;
    std::int32_t day = 0; ///< of the week
};

/// Asks for the boundaries of the server's calendar alone.
struct RenewTimeRequest : HttpRequestPacket {
    RenewTimeRequest() : HttpRequestPacket("RenewTime") { hideIndicator = true; }
};

struct RenewTimeResponse : HttpResponsePacket {
    ENGINE_DERIVED_RECORD(RenewTimeResponse, HttpResponsePacket)

    std::int64_t midnight = 0;
    std::int64_t initWeek = 0;
    std::int64_t initMonth = 0;
    std::int32_t day = 0;
};

} // namespace game
