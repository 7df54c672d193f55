#include "net/http/PacketCodec.h"

#include "core/config/Config.h"
#include "core/text/CompressUtil.h"
#include "engine/content/json/JsonValue.h"

#include <algorithm>
#include <climits>
#include <memory>
#include <openssl/evp.h>
#include <snappy.h>

namespace game {

namespace {

constexpr size_t KeyLength = 16;

constexpr std::string_view PromisedKeyCommands[] = {"GetNotice",
                                                    "GetVersion",
                                                    "GetAccountInfo",
                                                    "ChangeAccountWoSess",
                                                    "DeleteAccountSlot",
                                                    "PreLogin",
                                                    "httpChatReqOnlineUser",
                                                    "httpChatReqNotifyOffline",
                                                    "httpChatReqFriendlyMatch",
                                                    "httpChatReqCancelFriendlyMatch",
                                                    "httpChatReqAcceptFriendlyMatch",
                                                    "httpChatReqDenyFriendlyMatch"};

constexpr std::string_view CompressedCommands[] = {"GetVersion",
                                                   "Login",
                                                   "NonSyncPVPGetTopRankList",
                                                   "NonSyncPVPGetReplayData",
                                                   "GetGoodsList",
                                                   "FriendList",
                                                   "PossibleStage",
                                                   "SyncPVPEnterLobby",
                                                   "FriendLobby",
                                                   "FriendRequestList",
                                                   "NonSyncPVPEnterLobby",
                                                   "FinishStage",
                                                   "StartStage",
                                                   "EnchantItem",
                                                   "NonSyncPVPFinish",
                                                   "GetQuestReward",
                                                   "StageRankingView",
                                                   "NonSyncPVPStart"};

enum class Direction { Decrypt = 0, Encrypt = 1 };

std::optional<std::string> RunCipher(Direction direction, std::string_view bytes, std::string_view key,
                                     std::string_view vector) {
    constexpr size_t blockLength = 16;
    if (key.size() != KeyLength || bytes.size() > INT_MAX - blockLength) return std::nullopt;

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    const auto* keyBytes = reinterpret_cast<const unsigned char*>(key.data());
    const auto* vectorBytes = reinterpret_cast<const unsigned char*>(vector.data());
    std::string result(bytes.size() + blockLength, '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int length = 0;
    int lastLength = 0;
    const bool isDone =
        context &&
        EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, keyBytes, vectorBytes,
                          static_cast<int>(direction)) == 1 &&
        EVP_CipherUpdate(context.get(), out, &length, reinterpret_cast<const unsigned char*>(bytes.data()),
                         static_cast<int>(bytes.size())) == 1 &&
        EVP_CipherFinal_ex(context.get(), out + length, &lastLength) == 1;
    if (!isDone) return std::nullopt;
    result.resize(static_cast<size_t>(length + lastLength));
    return result;
}

} // namespace

std::string HTTPPacketEncoder::promisedKey() {
    return Config::Instance().promisedKey();
}

bool HTTPPacketEncoder::isUsePromisedKeyPacket() const {
    return std::ranges::count(PromisedKeyCommands, m_command) > 0;
}

bool HTTPPacketEncoder::IsCompressedPacket() const {
    return std::ranges::count(CompressedCommands, m_command) > 0;
}

std::optional<std::string> HTTPPacketEncoder::EncodePacket(const engine::JsonValue& jsonDatas) const {
    const std::optional<std::string> body = AESEncrypt(jsonDatas.ToText(), Key());
    const std::optional<std::string> header = body ? MakeHeader(body->size()) : std::nullopt;
    if (!header) return std::nullopt;
    return *header + std::string(seperate) + *body;
}

std::optional<std::string> HTTPPacketEncoder::MakeHeader(std::size_t bodySize) const {
    if (bodySize > LargestBody) return std::nullopt;
    if (sessID.empty()) sessID.assign(22, '0');

    std::string header = "\xFC";
    header += static_cast<char>(sessID.size()) + sessID;
    header += static_cast<char>(m_command.size()) + m_command;
    for (const int shift : {0, 8, 16})
        header += static_cast<char>(bodySize >> shift);
    return AESEncrypt(header, promisedKey());
}

std::optional<std::string> HTTPPacketEncoder::AESEncrypt(std::string_view bytes, std::string_view key,
                                                         bool isKeyIvSame) {
    const std::string zeros(KeyLength, '\0');
    return RunCipher(Direction::Encrypt, bytes, key, isKeyIvSame ? key : zeros);
}

std::optional<std::string> HTTPPacketDecoder::DecodePacket(const HTTPPacketEncoder& encoder, std::string_view reply) {
    std::optional<std::string> plain = AESDecrypt(reply, encoder.Key());
    if (!plain) return std::string(reply);
    if (!encoder.IsCompressedPacket()) return plain;

    std::size_t length = 0;
    if (!snappy::GetUncompressedLength(plain->data(), plain->size(), &length) || length > LargestReply)
        return std::nullopt;
    return CompressUtil::Decompress(*plain);
}

std::optional<std::string> HTTPPacketDecoder::AESDecrypt(std::string_view encrypted, std::string_view key) {
    if (key.size() == 24 || key.size() == 32) key = key.substr(0, KeyLength);
    return RunCipher(Direction::Decrypt, encrypted, key, key);
}

} // namespace game
