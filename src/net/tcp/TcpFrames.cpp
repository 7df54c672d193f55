#include "net/tcp/TcpFrames.h"

#include "core/text/Hashing.h"
#include "net/tcp/ProtoBuf.h"

#include <protozero/buffer_string.hpp>
#include <protozero/varint.hpp>

namespace game {

CLASS_TABLE(ProtoBufPacketHeader, FIELD(command))
CLASS_TABLE(ProtoBufPacketBody, FIELD(datas))
CLASS_TABLE(ProtoBufPacket, FIELD(header), FIELD(body))

namespace {

constexpr size_t LongestPrefix = 5;

/// Scrambles a packet; a second call with the same key restores it.
void Scramble(ProtoBufPacket& packet, std::string_view key) {
    SundriesFunc::XORByteArray(packet.header.command, key);
    SundriesFunc::XORByteArray(packet.body.datas, key);
}

} // namespace

std::string MakeFrame(std::string_view command, std::string_view datas, std::string_view key) {
    ProtoBufPacket packet{.header = {.command = std::string(command)}, .body = {.datas = std::string(datas)}};
    Scramble(packet, key);
    const std::string record = ProtoBuf::Encode(packet);
    std::string frame;
    frame.reserve(LongestPrefix + record.size());
    protozero::add_varint_to_buffer(&frame, record.size());
    return frame += record;
}

bool FrameParser::Parse(std::string_view chunk, std::vector<ProtoBufPacket>& packets) {
    m_fragmentedData += chunk;
    std::string_view rest = m_fragmentedData;
    while (!rest.empty()) {
        const std::string_view prefix = rest.substr(0, LongestPrefix);
        if (std::ranges::all_of(prefix, [](char byte) { return byte & 0x80; })) {
            if (prefix.size() == LongestPrefix) return false;
            break;
        }
        const char* start = rest.data();
        const std::uint64_t length = protozero::decode_varint(&start, rest.data() + prefix.size());
        if (length > LongestFrame) return false;
        const std::string_view afterPrefix = rest.substr(static_cast<size_t>(start - rest.data()));
        if (afterPrefix.size() < length) break;

        std::optional<ProtoBufPacket> packet = ProtoBuf::Decode<ProtoBufPacket>(afterPrefix.substr(0, length));
        rest = afterPrefix.substr(length);
        if (!packet) break;
        Scramble(*packet, m_key);
        packets.push_back(std::move(*packet));
    }
    m_fragmentedData.erase(0, m_fragmentedData.size() - rest.size());
    // Nothing but damaged frames would pile up, since each chunk gets past only one.
    return m_fragmentedData.size() <= 2 * LongestFrame;
}

} // namespace game
