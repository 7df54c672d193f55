/*
 * Computes MD5 digests of files and texts and writes them as hexadecimal digits or base64.
 * `DigestOf` feeds a file through OpenSSL in pieces, so memory use doesn't grow with its size; its
 * empty optional becomes an empty string in the public functions.
 */
#include "assets/catalogue/MD5Hash.h"

#include "core/text/CompressUtil.h"
#include "core/text/Hashing.h"

#include <fstream>
#include <limits>
#include <openssl/evp.h>
#include <optional>

namespace game {

namespace {

using Digest = std::array<std::uint8_t, 16>;

std::optional<Digest> DigestOf(const std::string& path,
                               std::int64_t bytesLeft = std::numeric_limits<std::int64_t>::max()) {
    std::ifstream file(path, std::ios::binary);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    if (!file || !EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr)) return std::nullopt;
    std::vector<char> bytes(64 * 1024);
    while (bytesLeft > 0 && file) {
        // With 100,000 bytes in the file and a limit of 70,000, the first pass reads 65,536 and
        // the second the remaining 4,464. A limit of zero gives the digest of no bytes, not a
        // failure.
        file.read(bytes.data(), std::min<std::int64_t>(bytesLeft, std::ssize(bytes)));
        EVP_DigestUpdate(context.get(), bytes.data(), static_cast<std::size_t>(file.gcount()));
        bytesLeft -= file.gcount();
    }
    Digest digest;
    // Reaching the end of the file sets the fail bit as well, so only `bad` marks a real reading
    // error.
    if (file.bad() || !EVP_DigestFinal_ex(context.get(), digest.data(), nullptr)) return std::nullopt;
    return digest;
}

std::string InBase64(const Digest& digest) {
    // Encodes the 16 raw bytes, not their hexadecimal digits.
    return CompressUtil::Base64Encode({reinterpret_cast<const char*>(digest.data()), digest.size()});
}

} // namespace

std::string MD5Hash::GetMD5HashFromFile(const std::string& path, std::int64_t readSize) {
    const std::optional<Digest> digest = DigestOf(path, readSize);
    return digest ? SundriesFunc::HashBytes16ToHexString(*digest) : "";
}

std::string MD5Hash::GetMD5HashAsBase64FromFile(const std::string& path) {
    const std::optional<Digest> digest = DigestOf(path);
    return digest ? InBase64(*digest) : "";
}

std::string MD5Hash::GetMD5HashAsBase64FromText(std::string_view text) {
    return InBase64(SundriesFunc::MD5Bytes(text));
}

} // namespace game
