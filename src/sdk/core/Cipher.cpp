/*
 * Passes text to the native cipher class and returns its answer. Encrypt and Decrypt both go
 * through Implementation(), which picks the Android class or the stub at the first call and keeps
 * it. On the stub both answer with a default NativeText, so a caller there gets no error, only the
 * warning from ClassLoader.
 */
#include "sdk/core/Cipher.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

ENUM_TABLE(CipherType, MEMBER(RC4_40), MEMBER(AES_128_CBC))

struct ICipher : KitImplementation {
    virtual NativeText Encrypt(const NativeText& cleartext, CipherType type) { return {}; }
    virtual NativeText Decrypt(const NativeText& encrypted, CipherType type) { return {}; }
};

namespace {

struct CipherPlatform final : ICipher {};

struct CipherAndroid final : AndroidKit<ICipher> {
    CipherAndroid() : AndroidKit("Cipher") {}

    NativeText Encrypt(const NativeText& cleartext, CipherType type) override {
        return Call<NativeText>("ztg_cipher_encrypt", cleartext, type);
    }
    NativeText Decrypt(const NativeText& encrypted, CipherType type) override {
        return Call<NativeText>("ztg_cipher_decrypt", encrypted, type);
    }
};

} // namespace

NativeText Cipher::Encrypt(const NativeText& cleartext) {
    Log::Debug("[Cipher] Encrypt");
    return Implementation().Encrypt(cleartext, m_cipherType);
}

NativeText Cipher::Decrypt(const NativeText& encrypted) {
    Log::Debug("[Cipher] Decrypt");
    return Implementation().Decrypt(encrypted, m_cipherType);
}

std::string Cipher::ToString() const {
    return "[Cipher] CipherType(" + engine::EnumText(m_cipherType) + ")";
}

// A copy of a Cipher made after the first call shares this implementation; one made earlier
// creates its own.
ICipher& Cipher::Implementation() {
    if (!m_cipher) m_cipher = ClassLoader::GetTargetClass<ICipher, CipherAndroid, CipherPlatform>();
    return *m_cipher;
}

} // namespace game::ZanthorS
