/*
 * Computes text hashes and MD5 digests, writes digests as hex, and combines bytes with a repeating
 * key. Both text hashes run over UTF-16 units, not UTF-8 bytes, so a character beyond the basic
 * plane counts as two units. They rely on unsigned arithmetic that wraps around, and any change to
 * a constant or a width changes the values.
 */
#include "core/text/Hashing.h"

#include "engine/base/Error.h"
#include "engine/base/Utf16.h"

#include <openssl/evp.h>

namespace game {

namespace {

/// What a character adds to the hash. Others than these repeat the term before them.
std::uint32_t HashTerm(char16_t unit, std::uint32_t before) {
    // Digits give 0 to 18 and letters of either case 10 to 35, so "5" and "a" share the term 10.
    // The sum of the units in `MakeStringHash` still tells them apart.
    if (unit >= u'0' && unit <= u'9') return (unit - u'0') * 2u;
    if (unit >= u'A' && unit <= u'Z') return unit - u'A' + 10u;
    if (unit >= u'a' && unit <= u'z') return unit - u'a' + 10u;
    return unit == u'_' ? 37u : before;
}

} // namespace

std::uint64_t StringExtension::HashString(std::string_view text) {
    std::uint64_t hash = 23;
    // "a" gives 23 * 31 + 97 = 810.
    for (const char16_t unit : engine::ToUtf16(text))
        hash = hash * 31 + unit;
    return hash;
}

std::int32_t SundriesFunc::MakeStringHash(std::string_view text) {
    std::uint32_t total = 0;
    std::uint32_t sum = 0;
    std::uint32_t term = 0;
    std::uint32_t index = 0;
    for (const char16_t unit : engine::ToUtf16(text)) {
        sum += unit;
        term = HashTerm(unit, term);
        // For "a1", the "a" gives 10 * 52 = 520 and the "1" gives (2 + 2 * 1) * 104 = 416. With
        // the sum 97 + 49 = 146 the hash is 936 * 146 = 136656. The scaled term is what a
        // following "-" would repeat. The remainder keeps the shift below 32, beyond which it is
        // undefined.
        term = (term + term * index) * (52u << (index % 32));
        total += term;
        ++index;
    }
    return static_cast<std::int32_t>(total * sum);
}

std::array<std::uint8_t, 16> SundriesFunc::MD5Bytes(std::string_view phrase) {
    std::array<std::uint8_t, 16> digest{};
    if (!EVP_Digest(phrase.data(), phrase.size(), digest.data(), nullptr, EVP_md5(), nullptr)) {
        throw engine::Error("MD5 is not available");
    }
    return digest;
}

std::string SundriesFunc::HashBytes16ToHexString(std::span<const std::uint8_t> hashBytes) {
    constexpr std::string_view Digits = "0123456789abcdef";
    constexpr std::size_t Length = 32;
    // Two bytes get 28 zeros in front. The minimum keeps the subtraction from wrapping when there
    // are more than 16 bytes.
    std::string text(Length - std::min(Length, hashBytes.size() * 2), '0');
    for (const std::uint8_t byte : hashBytes) {
        text += Digits[byte >> 4];
        text += Digits[byte & 15];
    }
    return text;
}

std::string SundriesFunc::MD5Hash(std::string_view phrase) {
    return HashBytes16ToHexString(MD5Bytes(phrase));
}

void SundriesFunc::XORByteArray(std::string& bytes, std::string_view key) {
    // The remainder below would divide by zero.
    if (key.empty()) return;
    for (std::size_t index = 0; index < bytes.size(); ++index) {
        bytes[index] = static_cast<char>(bytes[index] ^ key[index % key.size()]);
    }
}

std::string SundriesFunc::XORString(std::string_view text, std::string_view key) {
    std::string bytes(text);
    if (key.empty()) return bytes;
    XORByteArray(bytes, key);
    // Text and key that are both ASCII give ASCII again, so there nothing is lost and the same key
    // restores the text.
    return engine::ToUtf8(engine::ToUtf16(bytes));
}

} // namespace game
