/*
 * Works out keys as an HMAC-SHA256 of the caller's text under a secret made of the stored salt and
 * the machine's id. The first call creates the salt in the device's state. If the salt or the id
 * changes, the keys change too, and what was encrypted or digested under the old ones no longer
 * matches.
 */
#include "sdk/desktop/KeyStore.h"

#include "engine/base/Files.h"
#include "engine/base/NumberFormat.h"
#include "sdk/desktop/Desktop.h"
#include "sdk/desktop/DeviceState.h"

#include <openssl/hmac.h>
#include <openssl/sha.h>

namespace game::Desktop {

struct KeyStoreState {
    ENGINE_RECORD(KeyStoreState)
    static constexpr const char* Section = "keyStore";
    std::string salt;
};
CLASS_TABLE_NAMED("Desktop.KeyStoreState", KeyStoreState, FIELD(salt))

std::string KeyFor(std::string_view text) {
    std::string secret = DeviceState::Change<KeyStoreState>([](KeyStoreState& state) {
        if (state.salt.empty()) state.salt = RandomText(32);
        return state.salt;
    });
    // Containers often have no id; there the salt is all.
    if (const auto systemId = engine::Files::Read("/etc/machine-id")) secret += *systemId;

    std::array<unsigned char, SHA256_DIGEST_LENGTH> digest;
    if (!HMAC(EVP_sha256(), secret.data(), static_cast<int>(secret.size()),
              reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest.data(), nullptr))
        throw NativeError("The key store can't work out a key");
    std::string digits;
    // Two digits for each byte, 10 as 0a, so 32 bytes give 64 digits.
    for (const unsigned char byte : digest)
        digits += engine::ToText(static_cast<int>(byte), "x2");
    return digits;
}

} // namespace game::Desktop
