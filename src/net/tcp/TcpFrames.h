/// The frames of the chat and the relay: a length as a varint, then a ProtoBufPacket whose command and body are
/// scrambled with a key that the servers share.
#pragma once

#include "net/tcp/ProtoBufPacket.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

std::string MakeFrame(std::string_view command, std::string_view datas, std::string_view key);

/// Finds the frames in the bytes of one connection, however they are cut into chunks.
class FrameParser {
public:
    static constexpr size_t LongestFrame = 1024 * 1024;

    explicit FrameParser(std::string key) : m_key(std::move(key)) {}

    /// Appends the packets that the chunk completes. A frame that can't be decoded is dropped, and what follows it
    /// waits for the next chunk. False when the connection must end: after a length that is none or is too long, no
    /// later frame can be found.
    bool Parse(std::string_view chunk, std::vector<ProtoBufPacket>& packets);

private:
    std::string m_key;
    std::string m_fragmentedData;
};

} // namespace game
