/*
 * Makes and checks tokens that consist of a random salt and an HMAC-SHA256 over salt and player
 * id. Nothing is stored: the check takes the salt from the token, signs again with the same key
 * and compares the two texts.
 */
#include "sdk/desktop/GameToken.h"

#include "core/text/Hashing.h"
#include "engine/base/Error.h"
#include "sdk/desktop/Desktop.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace game::Desktop {

namespace {

constexpr size_t TokenSaltLength = 16;

std::string SignToken(std::string_view salt, std::string_view playerId, std::string_view key) {
    const std::string message = std::string(salt).append(playerId);
    std::array<std::uint8_t, 32> signature{};
    if (!HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
              reinterpret_cast<const std::uint8_t*>(message.data()), message.size(), signature.data(), nullptr))
        throw engine::Error("a game token can't be signed");
    return std::string(salt) + SundriesFunc::HashBytes16ToHexString(signature);
}

} // namespace

std::string IssueGameToken(std::string_view playerId, std::string_view key) {
    return SignToken(RandomText(TokenSaltLength), playerId, key);
}

bool IsGameTokenOf(std::string_view token, std::string_view playerId, std::string_view key) {
    const std::string genuine = SignToken(token.substr(0, TokenSaltLength), playerId, key);
    // The sizes are compared first because CRYPTO_memcmp reads that many bytes from both. A token
    // shorter than 16 characters is taken whole as the salt, so the genuine text comes out longer
    // and can't match.
    return token.size() == genuine.size() && CRYPTO_memcmp(token.data(), genuine.data(), genuine.size()) == 0;
}

} // namespace game::Desktop
