/// Reads little-endian values from bytes that may be cut short or hostile.
#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Error.h"

namespace engine {

/// The bytes ended too early or hold a length that can't be true. The message says where.
class ByteReadError : public Error {
public:
    using Error::Error;
};

/// The bytes must outlive the reader. Every read that goes wrong throws ByteReadError and moves nothing.
class ByteReader {
public:
    explicit ByteReader(std::span<const std::uint8_t> bytes) : m_bytes(bytes) {}
    explicit ByteReader(std::string_view bytes)
        : m_bytes(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()) {}

    bool ReadBool() { return ReadUInt8() != 0; }
    std::uint8_t ReadUInt8() { return ReadNumber<std::uint8_t>(); }
    std::uint16_t ReadUInt16() { return ReadNumber<std::uint16_t>(); }
    std::int16_t ReadInt16() { return ReadNumber<std::int16_t>(); }
    std::uint32_t ReadUInt32() { return ReadNumber<std::uint32_t>(); }
    std::int32_t ReadInt32() { return ReadNumber<std::int32_t>(); }
    std::uint64_t ReadUInt64() { return ReadNumber<std::uint64_t>(); }
    std::int64_t ReadInt64() { return ReadNumber<std::int64_t>(); }
    float ReadFloat() { return ReadNumber<float>(); }

    /// UTF-8 text behind its byte length, which is written in groups of 7 bits.
    std::string ReadText() { return std::string(ReadTextView()); }
    /// Like `ReadText`, without a copy: a piece of the bytes.
    std::string_view ReadTextView();

    std::span<const std::uint8_t> ReadBytes(std::size_t count);

    /// A 32-bit count of items that take at least `bytesPerItem` each, so that memory may be reserved for it.
    std::size_t ReadCount(std::size_t bytesPerItem);

    std::size_t position() const { return m_position; }
    std::size_t bytesLeft() const { return m_bytes.size() - m_position; }

private:
    template <class Number>
    Number ReadNumber() {
        static_assert(std::endian::native == std::endian::little);
        Number value;
        std::memcpy(&value, ReadBytes(sizeof(Number)).data(), sizeof(Number));
        return value;
    }
    [[noreturn]] void Fail(std::size_t position, std::string_view what) const;

    std::span<const std::uint8_t> m_bytes;
    std::size_t m_position = 0;
};

} // namespace engine
