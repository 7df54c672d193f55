/*
 * Packs bytes into Snappy blocks, writes bytes as Base64 text, and undoes both. The combined
 * functions chain the single ones, compress then encode, or decode then decompress, and stop at
 * the first step that gives none. The ways back check their input before the library unpacks it,
 * since its size and letters come from the text itself.
 */
#include "core/text/CompressUtil.h"

#include <algorithm>
#include <openssl/evp.h>
#include <snappy.h>

namespace game::CompressUtil {

std::optional<std::string> Compress(std::string_view bytes) {
    std::string block;
    snappy::Compress(bytes.data(), bytes.size(), &block);
    // A block as long as the input still passes. Empty input gives none, because even an empty
    // block holds its length byte.
    if (block.size() > bytes.size()) return std::nullopt;
    return block;
}

std::optional<std::string> Decompress(std::string_view block, std::size_t mostBytes) {
    // Three bytes give at most 64. A block that promises more is damaged, and must not cost the memory it asks for.
    constexpr std::size_t LargestExpansion = 22;
    std::size_t length = 0;
    if (!snappy::GetUncompressedLength(block.data(), block.size(), &length)) return std::nullopt;
    // This has to come before the allocation below, which takes its size from the block's own
    // header.
    if (length > std::min(block.size() * LargestExpansion, mostBytes)) return std::nullopt;

    std::string bytes(length, '\0');
    if (!snappy::RawUncompress(block.data(), block.size(), bytes.data())) return std::nullopt;
    return bytes;
}

std::string Base64Encode(std::string_view bytes) {
    // One more for the NUL that the encoder writes.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    const int length =
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                        reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(static_cast<std::size_t>(length));
    return text;
}

std::optional<std::string> Base64Decode(std::string_view text) {
    std::string digits(text);
    std::erase_if(digits, [](char letter) { return letter == '\r' || letter == '\n' || letter == '\t'; });
    if (digits.empty()) return std::nullopt;
    std::replace(digits.begin(), digits.end(), ' ', '+');
    // Fills up to whole groups of four: "QUI" becomes "QUI=".
    digits.resize((digits.size() + 3) / 4 * 4, '=');

    // The decoder itself takes "=" anywhere and reads it as zeros, and it drops "-" at the end.
    constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    const std::size_t end = digits.find_last_not_of('=') + 1;
    const std::size_t padding = digits.size() - end;
    // A lone letter in the last group would need three "=" and is refused here. "=" is not in the
    // alphabet, so one before `end` is refused too.
    if (padding > 2 || digits.find_first_not_of(Alphabet) < end) return std::nullopt;

    std::string bytes(digits.size() / 4 * 3, '\0');
    const int length =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(digits.data()), static_cast<int>(digits.size()));
    if (length < 0) return std::nullopt;
    // The decoder counts three bytes for every group, padded or not: "QUI=" gives 3, less 1 for
    // the "=", which leaves "AB".
    bytes.resize(static_cast<std::size_t>(length) - padding);
    return bytes;
}

std::optional<std::string> CompressAndBase64Encoding(std::string_view bytes) {
    const std::optional<std::string> block = Compress(bytes);
    if (!block) return std::nullopt;
    return Base64Encode(*block);
}

std::optional<std::string> Base64DecodingAndDecompress(std::string_view text, std::size_t mostBytes) {
    const std::optional<std::string> block = Base64Decode(text);
    if (!block) return std::nullopt;
    return Decompress(*block, mostBytes);
}

} // namespace game::CompressUtil
