/// How bodies are encrypted between the client and its servers: AES in CBC mode, the key also being the vector.
/// Bytes travel in std::string; what fails gives none, never the bytes as they were.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game {

namespace HTTPPacketEncoder {

/// The key has 16 characters.
std::optional<std::string> AESEncrypt(std::string_view bytes, std::string_view key);

} // namespace HTTPPacketEncoder

namespace HTTPPacketDecoder {

std::optional<std::string> AESDecrypt(std::string_view encrypted, std::string_view key);

} // namespace HTTPPacketDecoder

} // namespace game
