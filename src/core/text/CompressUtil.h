/// Snappy blocks and Base64, alone or together. Bytes travel in std::string; what fails gives none.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game::CompressUtil {

/// One raw Snappy block. None when it would be longer than the input, as with very short or random bytes.
std::optional<std::string> Compress(std::string_view bytes);
/// None for a block that would unpack to more than `mostBytes`.
std::optional<std::string> Decompress(std::string_view block, std::size_t mostBytes = SIZE_MAX);

std::string Base64Encode(std::string_view bytes);

/// Forgives blanks where "+" was, missing "=" at the end, and line breaks. An empty text gives none.
std::optional<std::string> Base64Decode(std::string_view text);

std::optional<std::string> CompressAndBase64Encoding(std::string_view bytes);
std::optional<std::string> Base64DecodingAndDecompress(std::string_view text, std::size_t mostBytes = SIZE_MAX);

} // namespace game::CompressUtil
