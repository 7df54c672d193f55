/// The envelope of the game server's requests and replies. A request is an encrypted header that names session and
/// command, a separator, and the encrypted JSON; a reply is encrypted JSON, for some commands compressed first.
///
/// The cipher is AES in CBC mode. Bytes travel in std::string; what fails gives none, never the bytes as they were.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {
class JsonValue;
}

namespace game {

/// One for each request; its reply is read with it too.
class HTTPPacketEncoder {
public:
    static constexpr std::string_view seperate = "\n\r\n\r";
    static constexpr std::size_t LargestBody = 0xFA300;

    // The session's, from the reply to PreLogin on. Never shown or logged.
    static inline std::string aesKey;
    static inline std::string sessID;
    /// Known to client and server: for every header, and for the commands that need no session.
    static std::string promisedKey();

    explicit HTTPPacketEncoder(std::string command) : m_command(std::move(command)) {}

    /// None for a body that is too long, and without a key for the command.
    std::optional<std::string> EncodePacket(const engine::JsonValue& jsonDatas) const;
    std::optional<std::string> MakeHeader(std::size_t bodySize) const;

    bool isUsePromisedKeyPacket() const;
    bool IsCompressedPacket() const;
    /// The key for the request's body and for its reply.
    std::string Key() const { return isUsePromisedKeyPacket() ? promisedKey() : aesKey; }

    /// The key has 16 characters. The first vector is the key itself, or else zeros.
    static std::optional<std::string> AESEncrypt(std::string_view bytes, std::string_view key, bool isKeyIvSame = true);

private:
    std::string m_command;
};

class HTTPPacketDecoder {
public:
    /// A reply that is larger, packed or unpacked, is refused.
    static constexpr std::size_t LargestReply = 16 * 1024 * 1024;

    /// Bytes that can't be decrypted are taken as they are: a server without the session's key answers in plain JSON.
    static std::optional<std::string> DecodePacket(const HTTPPacketEncoder& encoder, std::string_view reply);
    /// Of a key of 24 or 32 characters, the first 16 count.
    static std::optional<std::string> AESDecrypt(std::string_view encrypted, std::string_view key);
};

} // namespace game
