/// The server's side of the client's PacketCodec.h.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace standin {

struct Envelope {
    std::string sessionId;
    std::string command;
    std::string encryptedBody;

    /// None for bytes that are no request.
    static std::optional<Envelope> Open(std::string_view bytes, std::string_view promisedKey);
    bool NeedsSession() const;

    /// The bytes of the reply to this request. Without a key they are plain.
    std::string Seal(std::string json, std::string_view key) const;
};

} // namespace standin
