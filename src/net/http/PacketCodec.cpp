#include "net/http/PacketCodec.h"

#include <climits>
#include <memory>
#include <openssl/evp.h>

namespace game {

namespace {

constexpr size_t KeyLength = 16;

enum class Direction { Decrypt = 0, Encrypt = 1 };

std::optional<std::string> Run(Direction direction, std::string_view bytes, std::string_view key) {
    constexpr size_t blockLength = 16;
    if (key.size() != KeyLength || bytes.size() > INT_MAX - blockLength) return std::nullopt;

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    const auto* keyBytes = reinterpret_cast<const unsigned char*>(key.data());
    std::string result(bytes.size() + blockLength, '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int length = 0;
    int lastLength = 0;
    const bool isDone =
        context &&
        EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, keyBytes, keyBytes, static_cast<int>(direction)) ==
            1 &&
        EVP_CipherUpdate(context.get(), out, &length, reinterpret_cast<const unsigned char*>(bytes.data()),
                         static_cast<int>(bytes.size())) == 1 &&
        EVP_CipherFinal_ex(context.get(), out + length, &lastLength) == 1;
    if (!isDone) return std::nullopt;
    result.resize(static_cast<size_t>(length + lastLength));
    return result;
}

} // namespace

std::optional<std::string> HTTPPacketEncoder::AESEncrypt(std::string_view bytes, std::string_view key) {
    return Run(Direction::Encrypt, bytes, key);
}

std::optional<std::string> HTTPPacketDecoder::AESDecrypt(std::string_view encrypted, std::string_view key) {
    return Run(Direction::Decrypt, encrypted, key);
}

} // namespace game
