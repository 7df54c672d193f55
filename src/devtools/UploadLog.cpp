#include "devtools/UploadLog.h"

#include "core/config/Config.h"
#include "core/text/CompressUtil.h"
#include "core/text/Hashing.h"
#include "core/time/TimeManager.h"
#include "devtools/ToolSettings.h"
#include "devtools/transfer/BlockingHttp.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/TextCase.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

namespace game::UploadLog {

namespace {

constexpr std::size_t BlockBytes = 16;
constexpr std::size_t KeyBytes = 32;

std::array<std::uint8_t, BlockBytes> RandomBlock() {
    std::array<std::uint8_t, BlockBytes> block{};
    if (RAND_bytes(block.data(), block.size()) != 1) throw engine::Error("The system gives no random bytes");
    return block;
}

/// The name holds the device's model and the player's tag, which may neither end its line nor name a folder.
std::string FormFileName(std::string_view fileName) {
    std::string escaped;
    for (const char letter : fileName) {
        const auto code = static_cast<unsigned char>(letter);
        const bool isPlain = code >= ' ' && letter != '"' && letter != '/' && letter != '\\';
        escaped += isPlain ? std::string(1, letter) : engine::Format("%{0:X2}", code);
    }
    return escaped;
}

bool PostToEndpoint(std::string_view target, const std::string& fileName, std::string_view bytes) {
    const ToolSettings settings = ToolSettings::Load();
    if (!ToolSettings::AreSet("The log upload", {settings.logUploadURL, settings.logUploadKey})) return false;
    const Posting posting = PostLog(target, settings.logUploadURL, settings.logUploadKey, fileName, bytes);
    if (!posting) engine::Log::Warning(fileName + " was not sent: " + posting.text);
    return posting.isStored;
}

} // namespace

std::string GetLogFileName(std::string_view tag) {
    const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    return engine::Format("{0}_{1}_{2}_{3}_{4}.log", Plugins::utility().GetModelName(), user ? user->userTag() : "",
                          engine::SystemFacts::Current().applicationVersion, TimeManager::Instance()->now(), tag);
}

bool PostLogFile(const std::string& fileName, const std::string& filePath) {
    const engine::FileResult<std::string> bytes = engine::Files::Read(filePath);
    return bytes && PostToEndpoint(Config::Instance().webServerTarget(), fileName, *bytes);
}

bool PostLogText(const std::string& fileName, std::string_view logText) {
    return PostToEndpoint(Config::Instance().cdnZone(), fileName, logText);
}

Posting PostLog(std::string_view target, const std::string& url, std::string_view aesKey, std::string_view fileName,
                std::string_view bytes, std::chrono::milliseconds timeLimit) {
    const std::string boundary = SundriesFunc::HashBytes16ToHexString(RandomBlock());
    std::string form;
    const auto add = [&](const std::string& description, std::string_view content) {
        form += "--" + boundary + "\r\nContent-Disposition: form-data; " + description + "\r\n\r\n";
        form.append(content).append("\r\n");
    };
    add("name=\"hash\"", GenerateCryptoHash(bytes, aesKey));
    add("name=\"target\"", engine::ToLower(target));
    add("name=\"file\"; filename=\"" + FormFileName(fileName) + "\"\r\nContent-Type: application/octet-stream", bytes);
    form += "--" + boundary + "--\r\n";

    const auto request = engine::HttpRequest::Create(engine::HttpMethod::Post, url);
    request->SetHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
    request->SetBody(std::move(form));
    request->Send();
    if (!BlockUntilDone(*request, timeLimit)) return {.text = "timeout!"};

    const engine::HttpResponse* reply = request->Response();
    if (!reply) return {.text = request->ErrorText()};
    if (!reply->IsSuccess()) return {.text = engine::Format("HTTP status {0}", reply->status)};
    return {.isStored = reply->body.find("success") != std::string::npos, .text = reply->body};
}

std::string GenerateCryptoHash(std::string_view bytes, std::string_view key) {
    const auto digest = SundriesFunc::MD5Bytes(bytes);
    const auto vector = RandomBlock();
    const std::string cipherKey = KeyFromKey(key, KeyBytes);

    std::array<std::uint8_t, 2 * BlockBytes> encrypted{}; // the digest, and a whole block of padding
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 &EVP_CIPHER_CTX_free);
    int length = 0;
    if (!EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr,
                            reinterpret_cast<const std::uint8_t*>(cipherKey.data()), vector.data()) ||
        !EVP_EncryptUpdate(cipher.get(), encrypted.data(), &length, digest.data(), digest.size()) ||
        !EVP_EncryptFinal_ex(cipher.get(), encrypted.data() + length, &length))
        throw engine::Error("AES is not available");
    return CompressUtil::Base64Encode(
        std::string(vector.begin(), vector.end()).append(encrypted.begin(), encrypted.end()));
}

std::string KeyFromKey(std::string_view key, std::size_t keysize) {
    std::string derived;
    do {
        const auto digest = SundriesFunc::MD5Bytes(derived.empty() ? key : derived);
        derived.append(digest.begin(), digest.end());
    } while (derived.size() < keysize);
    derived.resize(keysize);
    return derived;
}

} // namespace game::UploadLog
