/// What the player sees of a failed reply, and where the game goes from there.
#pragma once

namespace game {

struct HttpResponsePacket;

namespace ServerErrors {

/// Starts what belongs to the reply's code. False only without a reply.
inline bool CheckHttpPacketError(const HttpResponsePacket* response) {
    return response != nullptr; // TODO: the table of codes
}

} // namespace ServerErrors

} // namespace game
