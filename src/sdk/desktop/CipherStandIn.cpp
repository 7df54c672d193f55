// The native side of the Cipher kit. An encrypted text is Base64.

#include "core/text/CompressUtil.h"
#include "sdk/core/Cipher.h"
#include "sdk/desktop/KeyStore.h"
#include "sdk/desktop/StandIns.h"

#include <openssl/evp.h>
#include <openssl/provider.h>

namespace game::Desktop {

namespace {

using ZanthorS::CipherType;

// What OpenSSL needs for one cipher. Key and vector are passed as bare pointers, so their lengths
// have to suit the algorithm.
struct CipherKind {
    const char* algorithm;
    const char* provider;
    std::string key;
    NativeText initialVector;
};

// The keys come from KeyFor, so they stay the same from call to call, and a changed label would
// make earlier texts unreadable. One character is one byte of key: 5 make the 40 bits of RC4-40,
// 16 make the 128 of AES. A type other than these two throws.
CipherKind KindOf(CipherType type) {
    if (type == CipherType::RC4_40) return {"RC4-40", "legacy", KeyFor("RC4 key").substr(0, 5), std::nullopt};
    if (type == CipherType::AES_128_CBC)
        return {"AES-128-CBC", "default", KeyFor("AES key").substr(0, 16), KeyFor("AES vector").substr(0, 16)};
    throw NativeError("There is no cipher of the type " + engine::EnumText(type));
}

template <class T, class Free>
std::unique_ptr<T, Free> Owned(T* handle, Free free) {
    return {handle, free};
}

enum class CipherWay { Decrypt, Encrypt };

NativeText RunCipher(CipherType type, CipherWay way, const NativeText& input) {
    if (!input) return std::nullopt;
    const CipherKind kind = KindOf(type);
    const auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };

    // In a library context of its own, the outdated ciphers stay out of the reach of the rest of the client.
    const auto library = Owned(OSSL_LIB_CTX_new(), &OSSL_LIB_CTX_free);
    // The handles are freed in reverse order, so the provider goes before the library context that
    // it was loaded into.
    const auto provider = Owned(OSSL_PROVIDER_load(library.get(), kind.provider), &OSSL_PROVIDER_unload);
    const auto cipher = Owned(EVP_CIPHER_fetch(library.get(), kind.algorithm, nullptr), &EVP_CIPHER_free);
    const auto run = Owned(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);

    // Leaves room for the padding: 20 bytes under AES-CBC become 32, of which Update writes 16 and
    // Final the other 16. The text is cut to body + rest afterwards.
    std::string output(input->size() + EVP_MAX_BLOCK_LENGTH, '\0');
    auto* const written = reinterpret_cast<unsigned char*>(output.data());
    int body = 0;
    int rest = 0;
    // The first failure ends the chain, so Final runs only after Update has set body. When
    // decrypting AES, Final also refuses a text whose padding is wrong, and the answer is none.
    if (!cipher || !run ||
        !EVP_CipherInit(run.get(), cipher.get(), bytes(kind.key),
                        kind.initialVector ? bytes(*kind.initialVector) : nullptr, way == CipherWay::Encrypt) ||
        !EVP_CipherUpdate(run.get(), written, &body, bytes(*input), static_cast<int>(input->size())) ||
        !EVP_CipherFinal(run.get(), written + body, &rest))
        return std::nullopt;
    output.resize(static_cast<size_t>(body + rest));
    return output;
}

NativeText EncryptText(const NativeText& cleartext, CipherType type) {
    const NativeText encrypted = RunCipher(type, CipherWay::Encrypt, cleartext);
    return encrypted ? NativeText(CompressUtil::Base64Encode(*encrypted)) : std::nullopt;
}

NativeText DecryptText(const NativeText& encrypted, CipherType type) {
    // None stays none, and an empty text goes in as it is, past the Base64 step.
    return RunCipher(type, CipherWay::Decrypt,
                     engine::IsNoneOrEmpty(encrypted) ? encrypted : CompressUtil::Base64Decode(*encrypted));
}

// Hands out the same key and vector that RunCipher uses, as JSON; the vector has no value for RC4.
std::string CipherData(CipherType type) {
    const CipherKind kind = KindOf(type);
    return Keys({{"cipherTypeNum", static_cast<std::int32_t>(type)},
                 {"secretKey", kind.key},
                 {"aesInitialVector", kind.initialVector}})
        .ToText();
}

} // namespace

void AddCipher(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("Cipher"))
        .Static("ztg_cipher_encrypt", &EncryptText)
        .Static("ztg_cipher_decrypt", &DecryptText);
    natives.Class(NativeNames::Kit("Session")).Static("ztg_session_getCipherData", &CipherData);
}

} // namespace game::Desktop
