#include "battle/pvp/BattleRecord.h"

#include "net/http/SessionManager.h"
#include "net/tcp/PacketHelper.h"

#include <cmath>
#include <limits>

namespace game::BattleRecord {

namespace {

using PacketConverter::ConvertToBytes;

constexpr std::string_view UnitCommands[] = {
    "CmdAction",     "CmdMixedAction",   "CmdStopMixedAction", "CmdMove",      "CmdMoveTarget",
    "CmdStop",       "CmdLook",          "CmdLookTarget",      "CmdWarp",      "CmdUseSkill",
    "CmdAddAbility", "CmdMagnetism",     "CmdAddBasicAbility", "CmdDie",       "CmdTag",
    "CmdRevive",     "CmdInvincibility", "CmdGhostMode",       "CmdHoldingHP", "ChangeTarget",
    "OnDamage",      "OnAbility"};
constexpr std::size_t MostEntries = 256; // a key is one byte

/// One entry of the header.
struct HeaderDic {
    std::string command;
    std::size_t dataLength = 0;

    bool operator==(const HeaderDic&) const = default;
};

/// The session knows a command only once a handler of it has lived, and no unit need have been made yet.
SessionManager& SessionWithUnitCommands() {
    SessionManager& session = SessionManager::Instance();
    for (const std::string_view command : UnitCommands)
        session.MakeCmdStringHash(command);
    return session;
}

void WriteText(std::string_view text, std::string& bytes) {
    std::size_t count = text.size();
    for (; count >= 0x80; count >>= 7)
        bytes += static_cast<char>(0x80 | (count & 0x7f));
    bytes += static_cast<char>(count);
    bytes += text;
}

std::string_view ReadText(BytesBuffer& buffer) {
    std::size_t count = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        const auto group = buffer.Take<std::uint8_t>();
        count |= static_cast<std::size_t>(group & 0x7f) << shift;
        if (group < 0x80) return buffer.Take(count);
    }
    buffer.Fail();
    return {};
}

/// The packet's entry is added if it is the first of its kind.
std::size_t KeyOf(const ProtoBufPacket& packet, std::vector<HeaderDic>& entries) {
    HeaderDic entry{packet.header.command, packet.body.datas.size()};
    const auto key = static_cast<std::size_t>(std::ranges::find(entries, entry) - entries.begin());
    if (key == entries.size()) entries.push_back(std::move(entry));
    return key;
}

std::vector<HeaderDic> ReadEntries(BytesBuffer& buffer) {
    const SessionManager& session = SessionWithUnitCommands();
    const auto count = buffer.Take<std::int32_t>();
    if (count < 0 || std::cmp_greater(count, MostEntries)) buffer.Fail();
    std::vector<HeaderDic> entries;
    while (std::ssize(entries) < count && !buffer.HasFailed()) {
        const auto hash = buffer.Take<std::int32_t>();
        entries.push_back({session.CmdHashToString(hash), buffer.Take<std::uint16_t>()});
    }
    return entries;
}

/// Without its kind or its entry a record has no known end, so nothing behind it can be read.
std::optional<RecordInfo> ReadRecord(BytesBuffer& buffer, const std::vector<HeaderDic>& entries) {
    const auto kind = static_cast<PacketType>(buffer.Take<std::uint8_t>());
    const auto tick = buffer.Take<float>();
    if (!std::isfinite(tick)) return std::nullopt;
    if (kind == PacketType::Http) return RecordHttpInfo{{tick}, std::string(ReadText(buffer))};

    const auto key = buffer.Take<std::uint8_t>();
    if (kind != PacketType::Socket || key >= entries.size()) return std::nullopt;
    return RecordSocketInfo{{tick}, {{entries[key].command}, {std::string(buffer.Take(entries[key].dataLength))}}};
}

} // namespace

float TickOf(const RecordInfo& record) {
    return std::visit([](const RecordInfoBase& base) { return base.tick; }, record);
}

bool IsUnitCommand(std::string_view command) {
    return std::ranges::find(UnitCommands, command) != std::end(UnitCommands);
}

std::optional<std::string> Write(const std::vector<RecordInfo>& records, std::string_view version) {
    std::vector<HeaderDic> entries;
    std::string body;
    ConvertToBytes(static_cast<std::int32_t>(records.size()), body);
    for (const RecordInfo& record : records) {
        const auto* socket = std::get_if<RecordSocketInfo>(&record);
        ConvertToBytes(static_cast<std::uint8_t>(socket ? PacketType::Socket : PacketType::Http), body);
        ConvertToBytes(TickOf(record), body);
        if (socket) {
            ConvertToBytes(static_cast<std::uint8_t>(KeyOf(socket->packet, entries)), body);
            body += socket->packet.body.datas;
        } else {
            WriteText(std::get<RecordHttpInfo>(record).json, body);
        }
    }
    if (entries.size() > MostEntries) return std::nullopt;

    const SessionManager& session = SessionWithUnitCommands();
    std::string bytes;
    WriteText(version, bytes);
    ConvertToBytes(static_cast<std::int32_t>(entries.size()), bytes);
    for (const HeaderDic& entry : entries) {
        if (entry.dataLength > std::numeric_limits<std::uint16_t>::max()) return std::nullopt;
        ConvertToBytes(session.CmdStringToHash(entry.command), bytes);
        ConvertToBytes(static_cast<std::uint16_t>(entry.dataLength), bytes);
    }
    return bytes + body;
}

std::optional<std::vector<RecordInfo>> Read(std::string_view bytes, std::string_view version) {
    BytesBuffer buffer(bytes);
    if (bytes.size() > MostBytes || ReadText(buffer) != version) return std::nullopt;
    const std::vector<HeaderDic> entries = ReadEntries(buffer);
    const auto count = buffer.Take<std::int32_t>();
    if (std::cmp_greater(count, MostRecords)) return std::nullopt;

    std::vector<RecordInfo> records;
    while (std::ssize(records) < count && !buffer.HasFailed()) {
        std::optional<RecordInfo> record = ReadRecord(buffer, entries);
        if (!record) return std::nullopt;
        records.push_back(std::move(*record));
    }
    if (buffer.HasFailed()) return std::nullopt;
    return records;
}

} // namespace game::BattleRecord
