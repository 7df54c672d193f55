/// One of the native SDK's ciphers. `Session::GetCipherData` gives them out.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/classes/EnumTable.h"

#include <cstdint>
#include <memory>

namespace game::ZanthorS {

enum class CipherType : std::int32_t { RC4_40 = 0, AES_128_CBC = 1 };
ENGINE_ENUM(CipherType)

struct ICipher;

class Cipher {
public:
    Cipher(ZanthorS::CipherType cipherType, engine::NullableText secretKey, engine::NullableText aesInitialVector)
        : m_cipherType(cipherType),
          m_secretKey(std::move(secretKey)),
          m_aesInitialVector(std::move(aesInitialVector)) {}

    ZanthorS::CipherType CipherType() const { return m_cipherType; }
    const engine::NullableText& SecretKey() const { return m_secretKey; }
    const engine::NullableText& AESInitialVector() const { return m_aesInitialVector; }

    /// The native side uses its own key of this type, not the one that this object holds.
    engine::NullableText Encrypt(const engine::NullableText& cleartext);
    engine::NullableText Decrypt(const engine::NullableText& encrypted);

    /// Names the type alone.
    std::string ToString() const;

private:
    ICipher& Implementation();

    ZanthorS::CipherType m_cipherType;
    engine::NullableText m_secretKey;
    engine::NullableText m_aesInitialVector;
    std::shared_ptr<ICipher> m_cipher;
};

} // namespace game::ZanthorS
