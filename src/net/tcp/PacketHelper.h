/// The values of battle commands as they travel over the relay: one after the other, little-endian, without a word of
/// their types. The receiver knows them from its handler's parameters.
///
///     numbers, flags    as they lie in memory; enumerations as 32 bits; vectors as their floats
///     texts             16 bits of length, then UTF-8
///     lists             16 bits of length, 16 bits of how many elements follow: those before the first absent one
///     records           their own fields, then those of their bases, nearest first; then what their hooks add
#pragma once

#include "engine/classes/ClassTable.h"

#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Marks in the class table of a record.

/// After FIELD(...): the field doesn't travel.
#define NO_ENCODE_PACKET MARK("NoEncodePacket", nullptr, 0, 0)
/// After FIELD(...): the field travels in the form of that compressor (PacketCompress.h).
#define COMPRESSED_FIELD(compressor) MARK("FieldCompress", #compressor, 0, 0)
/// After METHOD(...) for `void (std::string& bytes) const`, which appends bytes of its own behind the fields.
#define ENCODE_PACKET_FUNC MARK("EncodePacketFunc", nullptr, 0, 0)
/// After METHOD(...) for `void (BytesBuffer& buffer)`, which takes them.
#define DECODE_PACKET_FUNC MARK("DecodePacketFunc", nullptr, 0, 0)

namespace game {

/// Bytes from a peer, taken from the front. Past their end it gives zeros, and the whole decoding fails.
class BytesBuffer {
public:
    explicit BytesBuffer(std::string_view bytes) : m_rest(bytes) {}

    /// Empty when there aren't that many.
    std::string_view Take(size_t count);
    template <class T>
        requires std::is_arithmetic_v<T>
    T Take() {
        T value{};
        const std::string_view bytes = Take(sizeof(T));
        if constexpr (std::is_same_v<T, bool>)
            value = !bytes.empty() && bytes.front() != 0;
        else if (!bytes.empty())
            std::memcpy(&value, bytes.data(), sizeof(T));
        return value;
    }

    std::string_view Rest() const { return m_rest; }
    void Fail() { m_hasFailed = true; }
    bool HasFailed() const { return m_hasFailed; }

private:
    std::string_view m_rest;
    bool m_hasFailed = false;
};

namespace PacketConverter {

template <class T>
    requires std::is_arithmetic_v<T>
void ConvertToBytes(T value, std::string& bytes) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof(T));
}

} // namespace PacketConverter

/// Points to a value of any kind that class tables know.
struct PacketValue {
    template <class T>
    PacketValue(const T& value) : type(engine::TypeOf<T>()), value(&value) {}

    const engine::ValueType* type;
    const void* value;
};

/// As one value among others, these are the arguments of a command, which may be compressed:
///
///     const PacketValue arguments[] = {position, index};
///     session.SendPacket("CmdStop", RecursiveRecv::No, {shortId, time, PacketValues(arguments)});
using PacketValues = std::span<const PacketValue>;

/// For each parameter of a command's handlers its mark of compression, or null.
using ParameterAttributes = std::span<const engine::Member* const>;

/// Decoded values, as a method of a class table takes them.
class PacketArguments {
public:
    static constexpr size_t Most = 8;

    PacketArguments() = default;
    ~PacketArguments();
    PacketArguments(const PacketArguments&) = delete;
    PacketArguments& operator=(const PacketArguments&) = delete;

    /// A fresh value. Raises an Error for one too many, and for a list or a shared record outside a record.
    void* Add(const engine::ValueType& type);
    const void* const* Addresses() const { return m_addresses; }

private:
    struct alignas(std::string) Room {
        char bytes[sizeof(std::string)];
    };

    size_t m_count = 0;
    const engine::ValueType* m_types[Most];
    void* m_addresses[Most];
    Room m_rooms[Most];
};

namespace PacketHelper {

/// The attributes apply to a command's arguments only if those are exactly as many. Raises an Error for a value that
/// has no form or is too long.
std::string ToBytes(ParameterAttributes listAttributes, PacketValues objects);

/// Decodes one value for each type, from byte `dataSkipSize` on; a protocol-buffers message takes all of the data.
/// Where there are fewer attributes than types, they belong to the last ones. False for data that ends early or is
/// damaged.
bool ToPacket(std::span<const engine::ValueType* const> types, std::string_view data, size_t dataSkipSize,
              ParameterAttributes listAttributes, PacketArguments& values);

} // namespace PacketHelper

} // namespace game
