/// Hashes of texts, and the scrambling of bytes with a key. Peers and stored data know their values.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace game {

namespace StringExtension {

std::uint64_t HashString(std::string_view text);

} // namespace StringExtension

namespace SundriesFunc {

/// The hash of command names and action keys.
std::int32_t MakeStringHash(std::string_view text);

std::array<std::uint8_t, 16> MD5Bytes(std::string_view phrase);

/// Lower-case digits, filled with zeros on the left to at least 32.
std::string HashBytes16ToHexString(std::span<const std::uint8_t> hashBytes);

std::string MD5Hash(std::string_view phrase);

/// Changes the bytes in place; the same key turns them back. An empty key leaves them alone.
void XORByteArray(std::string& bytes, std::string_view key);

/// The result is text again: bytes that are no valid UTF-8 are lost to U+FFFD.
std::string XORString(std::string_view text, std::string_view key);

} // namespace SundriesFunc

} // namespace game
