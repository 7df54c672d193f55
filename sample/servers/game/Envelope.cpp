#include "sample/servers/game/Envelope.h"

#include "net/http/PacketCodec.h"

#include <snappy.h>

namespace standin {

using game::HTTPPacketEncoder;

namespace {

constexpr std::size_t BlockSize = 16;
constexpr std::size_t LargestHeader = 33 * BlockSize;

/// Takes a text with its length byte off the front.
std::optional<std::string> TakeText(std::string_view& bytes) {
    if (bytes.empty()) return std::nullopt;
    const std::size_t length = static_cast<unsigned char>(bytes[0]);
    if (length >= bytes.size()) return std::nullopt;
    std::string text(bytes.substr(1, length));
    bytes.remove_prefix(1 + length);
    return text;
}

std::optional<Envelope> ReadHeader(std::string_view header, std::string_view body) {
    if (!header.starts_with('\xFC')) return std::nullopt;
    header.remove_prefix(1);
    const std::optional<std::string> sessionId = TakeText(header);
    const std::optional<std::string> command = TakeText(header);
    if (!sessionId || !command || header.size() != 3) return std::nullopt;
    const auto byte = [&](std::size_t index) { return std::size_t{static_cast<unsigned char>(header[index])}; };
    if ((byte(0) | byte(1) << 8 | byte(2) << 16) != body.size()) return std::nullopt;
    return Envelope{*sessionId, *command, std::string(body)};
}

} // namespace

std::optional<Envelope> Envelope::Open(std::string_view bytes, std::string_view promisedKey) {
    constexpr std::string_view separator = HTTPPacketEncoder::seperate;
    // The separator's bytes may also stand within the header, by chance.
    for (std::size_t end = BlockSize; end <= std::min(LargestHeader, bytes.size()); end += BlockSize) {
        if (!bytes.substr(end).starts_with(separator)) continue;
        if (const auto header = game::HTTPPacketDecoder::AESDecrypt(bytes.substr(0, end), promisedKey))
            if (auto envelope = ReadHeader(*header, bytes.substr(end + separator.size()))) return envelope;
    }
    return std::nullopt;
}

bool Envelope::NeedsSession() const {
    return !HTTPPacketEncoder(command).isUsePromisedKeyPacket();
}

std::string Envelope::Seal(std::string json, std::string_view key) const {
    // The client would try to decrypt whole blocks, and now and then succeed.
    if (key.empty()) return json.size() % BlockSize == 0 ? json + " " : json;
    if (HTTPPacketEncoder(command).IsCompressedPacket()) {
        const std::string plain = std::move(json);
        snappy::Compress(plain.data(), plain.size(), &json);
    }
    return HTTPPacketEncoder::AESEncrypt(json, key).value();
}

} // namespace standin
