/// Writes the little-endian values that ByteReader reads.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// Appends each value to the end of one vector, with no padding and no mark of its type, so a
// reader must ask for the same types in the same order. The numbers wider than a byte go through
// WriteNumber to WriteBytes.
class ByteWriter {
public:
    void WriteBool(bool value) { WriteUInt8(value ? 1 : 0); }
    void WriteUInt8(std::uint8_t value) { m_bytes.push_back(value); }
    void WriteUInt16(std::uint16_t value) { WriteNumber(value); }
    void WriteInt16(std::int16_t value) { WriteNumber(value); }
    void WriteUInt32(std::uint32_t value) { WriteNumber(value); }
    void WriteInt32(std::int32_t value) { WriteNumber(value); }
    void WriteUInt64(std::uint64_t value) { WriteNumber(value); }
    void WriteInt64(std::int64_t value) { WriteNumber(value); }
    void WriteFloat(float value) { WriteNumber(value); }

    /// UTF-8 text behind its byte length, which is written in groups of 7 bits.
    void WriteText(std::string_view text);
    void WriteBytes(std::span<const std::uint8_t> bytes);

    // The writer's own vector, not a copy: later writes show in it and may move its data.
    const std::vector<std::uint8_t>& bytes() const { return m_bytes; }

private:
    template <class Number>
    void WriteNumber(Number value) {
        // The memory is copied as it lies, so 0x0102 becomes 02 01 only on a little-endian
        // machine.
        static_assert(std::endian::native == std::endian::little);
        std::uint8_t bytes[sizeof(Number)];
        std::memcpy(bytes, &value, sizeof(Number));
        WriteBytes(bytes);
    }

    std::vector<std::uint8_t> m_bytes;
};

} // namespace engine
