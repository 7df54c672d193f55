/// Sends a log to the developers: one form with the log, a target and a hash made with a key that the endpoint shares.
///
/// Posting blocks the main thread for up to ten seconds. Replies to other requests are delivered meanwhile.
#pragma once

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>

namespace game::UploadLog {

/// "Model_userTag_1.0.0_1614827000_CUR.log"
std::string GetLogFileName(std::string_view tag);

/// Posts a file for the game server's target. False when there is no such file, or it didn't arrive.
bool PostLogFile(const std::string& fileName, const std::string& filePath);
/// Posts a text for the CDN's zone.
bool PostLogText(const std::string& fileName, std::string_view logText);

struct Posting {
    bool isStored = false;
    std::string text; ///< the endpoint's reply, or the error

    explicit operator bool() const { return isStored; }
};
Posting PostLog(std::string_view target, const std::string& url, std::string_view aesKey, std::string_view fileName,
                std::string_view bytes, std::chrono::milliseconds timeLimit = std::chrono::seconds(10));

/// Base64 of a random vector and, encrypted with it by AES-256, the MD5 digest of the bytes.
std::string GenerateCryptoHash(std::string_view bytes, std::string_view key);
/// The MD5 digest of the key, then the digests of all that there is so far, up to `keysize` bytes.
std::string KeyFromKey(std::string_view key, std::size_t keysize);

} // namespace game::UploadLog
