/// A recorded battle: the commands of its units, each with its time, and the text in which they travel.
///
///     version       a text: the count of its bytes in groups of 7 bits, low group first, then UTF-8
///     H             int32
///     H entries     int32 hash of a command, uint16 length of its data; an entry's key is its place
///     R             int32
///     R records     uint8 kind, float32 tick; then for Http a text, and for Socket a uint8 key and the data
///
/// Numbers are little-endian. The whole is one Snappy block in Base64.
#pragma once

#include "net/tcp/ProtoBufPacket.h"

#include <optional>
#include <variant>
#include <vector>

namespace game {

enum class PacketType : std::uint8_t { Http = 0, Socket = 1 };

struct RecordInfoBase {
    float tick = 0.0f; ///< By the stage's timer.
};

struct RecordHttpInfo : RecordInfoBase {
    static constexpr PacketType packetType = PacketType::Http;
    std::string json;
};

struct RecordSocketInfo : RecordInfoBase {
    static constexpr PacketType packetType = PacketType::Socket;
    ProtoBufPacket packet;
};

using RecordInfo = std::variant<RecordHttpInfo, RecordSocketInfo>;

namespace BattleRecord {

/// The text of a battle that has no record.
inline constexpr const char* NoRecord = "empty";
/// Far above what the longest battle makes. A stranger's record may cost no more than this.
inline constexpr std::size_t MostBytes = 4 << 20;
inline constexpr std::size_t MostRecords = 100'000;

float TickOf(const RecordInfo& record);
/// Whether units send that command. No other one is recorded, or played back.
bool IsUnitCommand(std::string_view command);

/// None for records that the layout can't carry. A command has an entry for each length that its data comes in.
std::optional<std::string> Write(const std::vector<RecordInfo>& records, std::string_view version);
/// None for bytes of another version, and for damaged ones. A hash without a command reads as the empty name.
std::optional<std::vector<RecordInfo>> Read(std::string_view bytes, std::string_view version);

} // namespace BattleRecord

} // namespace game
