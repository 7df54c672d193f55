/*
 * Turns the stored account and bucket into request addresses and into the Authorization header of
 * storage requests. ResourcePath joins the two: GetRemoteURL and GetAuthorization both build their
 * path with it, so what is signed matches what is asked for. The hash functions serve this
 * signature and the one for invalidations, and throw when OpenSSL gives no result.
 */
#include "devtools/studio/release/StorageSettings.h"

#include "core/text/CompressUtil.h"
#include "core/text/StringExtension.h"
#include "core/time/DateTime.h"
#include "devtools/studio/release/Programs.h"
#include "engine/content/Resources.h"

#include <openssl/hmac.h>

namespace game::Zanthor::AmazonAWS {

namespace {

/// What follows the domain in an address, and the bucket's name in a signature.
std::string ResourcePath(std::string_view rootDirectory, std::string_view remotePath) {
    // Escapes the whole path and then restores the separators: "a/b" becomes "a%2Fb" and again
    // "a/b". Otherwise folders would melt into one name.
    const auto escaped = [](std::string_view path) {
        std::string text = SundriesFunc::GetCustomEscapedText(path);
        StringExtension::ReplaceAll(text, "%2F", "/");
        return text;
    };
    // Begins and ends with a slash, but an empty root gives a single one. Root "qa" and path
    // "//x.xml" make "/qa/x.xml".
    const std::string root = rootDirectory.empty() ? "/" : '/' + escaped(rootDirectory) + '/';
    // Escaping would turn the "?" into a part of an object's name, so this one value passes
    // unchanged.
    if (remotePath == Settings::DeleteQuery) return root + std::string(remotePath);
    return root + escaped(Utils::WithoutLeadingSlashes(remotePath));
}

} // namespace

CLASS_TABLE_NAMED("AmazonAWS.Settings", Settings, FIELD(m_AccessKeyID), FIELD(m_SecretAccessKey), FIELD(m_BucketName),
                  FIELD(m_BucketDomain), FIELD(m_Region), FIELD(m_DistributionID), FIELD(m_RootDirectory),
                  FIELD(m_ExecutionOfMultiCDN), FIELD(m_InvalidationDomain))

Settings::Settings(std::string accessKeyID, std::string secretAccessKey, std::string bucketName,
                   std::string bucketDomain, std::string rootDirectory)
    : m_AccessKeyID(std::move(accessKeyID)),
      m_SecretAccessKey(std::move(secretAccessKey)),
      m_BucketName(std::move(bucketName)),
      m_BucketDomain(std::move(bucketDomain)),
      m_RootDirectory(std::move(rootDirectory)) {}

// The result goes unchecked into the CreateAsyncOperation functions, which answer missing settings
// with no operation.
engine::Ref<Settings> Settings::GetFromEditor() {
    return engine::Resources::Load<Settings>("Developer/StorageSettings");
}

std::string Settings::GetRemoteURL(std::string_view remotePath) const {
    return WithScheme(m_BucketDomain) + ResourcePath(m_RootDirectory, remotePath);
}

// The root folder is not added: a listing speaks to the bucket itself and narrows its range with a
// prefix among the parameters.
std::string Settings::GetRemoteURLWithParameters(std::string_view parameters) const {
    return WithScheme(m_BucketDomain) + '/' + std::string(parameters);
}

std::string Settings::WithScheme(const std::string& host) {
    return host.find("://") == std::string::npos ? "https://" + host : host;
}

std::string Settings::GetDate(std::int64_t now) {
    // The list starts with Thursday because 1 January 1970 was one. The names are written out,
    // since the format wants English ones in each locale.
    constexpr const char* DaysFrom1970[] = {"Thu", "Fri", "Sat", "Sun", "Mon", "Tue", "Wed"};
    constexpr const char* Months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                      "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const DateTime date = DateTime::FromSeconds(now);
    // 5 March 2019 is day 17960, and 17960 % 7 is 5, "Tue". The second modulo serves days before
    // 1970: -1 % 7 is -1, which becomes 6, "Wed".
    return engine::Format("{0}, {1:00} {2} {3} {4:00}:{5:00}:{6:00} GMT", DaysFrom1970[(date.ToDays() % 7 + 7) % 7],
                          date.day, Months[date.month - 1], date.year, date.hour, date.minute, date.second);
}

// The line end in front leaves the line for the plain Date header empty, as the signature requires
// when x-amz-date is used instead.
std::string Settings::GetXAmzDate(std::string_view date) {
    return date.empty() ? "" : "\nx-amz-date:" + std::string(date);
}

// The order of the lines is fixed by the signature's standard, and lines without a value stay as
// empty ones. The digest is encoded in Base64 from its raw bytes, not from hexadecimal text.
std::string Settings::GetAuthorization(std::string_view method, std::string_view md5AsBase64,
                                       std::string_view contentType, std::string_view date,
                                       std::string_view rootDirectory, std::string_view remotePath) const {
    const std::string signedText =
        engine::Format("{0}\n{1}\n{2}\n{3}\n/{4}{5}", method, md5AsBase64, contentType, GetXAmzDate(date), m_BucketName,
                       ResourcePath(rootDirectory, remotePath));
    return engine::Format("AWS {0}:{1}", m_AccessKeyID,
                          CompressUtil::Base64Encode(Utils::Hmac(Utils::Digest::SHA1, m_SecretAccessKey, signedText)));
}

// Gives raw bytes, 20 for SHA-1 and 32 for SHA-256, which may include zeros. SignInvalidation uses
// one result as the key of the next call, so it must not become text here.
std::string Utils::Hmac(Digest digest, std::string_view key, std::string_view message) {
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!HMAC(digest == Digest::SHA1 ? EVP_sha1() : EVP_sha256(), key.data(), static_cast<int>(key.size()),
              reinterpret_cast<const unsigned char*>(message.data()), message.size(), code, &length))
        throw engine::Error("HMAC is not available");
    return {code, code + length};
}

std::string Utils::SHA256(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_sha256(), nullptr))
        throw engine::Error("SHA-256 is not available");
    return {digest, digest + length};
}

// The cast keeps bytes from 0x80 up from turning negative where char is signed. Two digits per
// byte keep leading zeros: 10 gives "0a".
std::string Utils::ToHex(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes)
        text += engine::ToText(static_cast<unsigned char>(byte), "x2");
    return text;
}

// For a path of slashes only, the search gives npos; the limit to the size then yields an empty
// view where substr would throw. The result points into the caller's text.
std::string_view Utils::WithoutLeadingSlashes(std::string_view path) {
    return path.substr(std::min(path.find_first_not_of('/'), path.size()));
}

bool Utils::ExecuteBat(const std::string& batPath) {
    return Programs::Start(batPath);
}

} // namespace game::Zanthor::AmazonAWS
