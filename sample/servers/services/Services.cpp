/*
 * Answers the developers' tools over HTTP and keeps what they send as files and lists in one
 * folder. ServeServices makes the folder and then ties each path to a handler; the handlers share
 * no state but that folder. Logs, bug reports and purges are checked before anything is written,
 * while translation needs no key and stores nothing. ToolSettingsFor gives a client the same paths
 * and accounts that the handlers check, so the two have to change together.
 */
#include "sample/servers/services/Services.h"

#include "core/text/CompressUtil.h"
#include "core/text/Hashing.h"
#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/SafePath.h"
#include "engine/content/json/JsonValue.h"

#include <charconv>
#include <filesystem>
#include <openssl/evp.h>

namespace standin {

using engine::JsonValue;

namespace {

constexpr const char* PurgePath = "/ccu/v3/invalidate/url";

/// What stands between the first `start` and the next `end`; empty when either is missing.
std::string_view Between(std::string_view text, std::string_view start, std::string_view end) {
    const std::size_t first = text.find(start);
    if (first == std::string_view::npos) return {};
    text.remove_prefix(first + start.size());
    const std::size_t length = text.find(end);
    return length == std::string_view::npos ? std::string_view() : text.substr(0, length);
}

// Runs from the field's name to the next boundary, then skips the part's other headers up to the
// blank line; the 4 passes over the two line ends there. The result is a view into the request's
// body and mustn't outlive it.
std::string_view FormField(const Request& request, const std::string& name) {
    const std::string boundary = game::StringExtension::SubstringWithIndex(request.Header("Content-Type"), '=');
    const std::string_view part = Between(request.body, "form-data; name=\"" + name + '"', "\r\n--" + boundary);
    const std::size_t gap = part.find("\r\n\r\n");
    return gap == std::string_view::npos ? std::string_view() : part.substr(gap + 4);
}

std::string DigestOf(std::string_view bytes) {
    const auto digest = game::SundriesFunc::MD5Bytes(bytes);
    return {digest.begin(), digest.end()};
}

// The hash is Base64 of 48 bytes: a 16-byte initialization vector, then 32 bytes of AES-256-CBC.
// Decrypted, they must give the log's raw MD5 digest. The key is two such digests of 16 bytes,
// which make the 32 that the cipher needs. Text that isn't Base64 becomes empty and fails the test
// of the size.
bool IsHashOf(std::string_view hash, std::string_view log) {
    const std::string bytes = game::CompressUtil::Base64Decode(hash).value_or("");
    if (bytes.size() != 48) return false;
    const std::string key = DigestOf(ServiceAccount::LogKey) + DigestOf(DigestOf(ServiceAccount::LogKey));
    const auto* const vector = reinterpret_cast<const unsigned char*>(bytes.data());

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 &EVP_CIPHER_CTX_free);
    unsigned char plain[48];
    int length = 0;
    int rest = 0;
    // For a right hash the update gives 16 bytes and holds the last block back; the final call
    // finds that to be all padding and adds 0, so 16 are compared. Wrong padding fails there.
    return EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr,
                              reinterpret_cast<const unsigned char*>(key.data()), vector) &&
           EVP_DecryptUpdate(cipher.get(), plain, &length, vector + 16, 32) &&
           EVP_DecryptFinal_ex(cipher.get(), plain + length, &rest) &&
           std::string(plain, plain + length + rest) == DigestOf(log);
}

Response TakeLog(const std::string& folder, const Request& request) {
    const std::string_view log = FormField(request, "file");
    // The status is 200 even on failure; the outcome is in the text.
    if (!IsHashOf(FormField(request, "hash"), log)) return {200, "wrong hash", {}};
    const std::string name =
        engine::Format("logs/{0}/{1}", FormField(request, "target"), Between(request.body, "filename=\"", "\""));
    const std::optional<std::string> path = engine::JoinBelow(folder, name);
    const bool isStored = path && engine::Files::MakeFolders(std::filesystem::path(*path).parent_path().string()) &&
                          engine::Files::Write(*path, log);
    return {200, isStored ? "success" : "not stored", {}};
}

Response TakeBugReport(const std::string& folder, const Request& request) {
    // QueryValue turns a plus sign into a space, so a token with a plus in it has to come escaped
    // as %2B.
    if (QueryValue(request.query, "AccessToken") != ServiceAccount::BugToken) return {403, "wrong token", {}};
    const std::optional<JsonValue> report = JsonValue::Parse(request.body);
    if (!report || !request.Header("Content-Type").starts_with("application/json")) return {400, "no JSON", {}};
    NoteLine(folder, "bugs.txt", report->ToText());
    return {200, "{}", {}};
}

Response Purge(const std::string& folder, const Request& request) {
    const auto answer = [](int status) {
        return Response{status, engine::Format("{{\"httpStatus\":{0}}}", status), {}};
    };
    if (request.Header("Authorization") != engine::Format("{0};{1};{2}", ServiceAccount::ClientToken,
                                                          ServiceAccount::AccessToken, ServiceAccount::PurgeSecret))
        return answer(401);
    const std::optional<JsonValue> body = JsonValue::Parse(request.body);
    // Null both for a body that isn't JSON and for one without the list, hence one answer for
    // both.
    const JsonValue* objects = body ? body->Find("objects") : nullptr;
    if (!objects) return answer(400);
    for (const JsonValue& address : objects->GetItems())
        if (address.IsText()) NoteLine(folder, "purges.txt", *address.AsText());
    return answer(201);
}

/// From a small phrase book; another sentence stays as it is.
std::string TranslateSentence(std::string_view sentence, std::string_view from, std::string_view to) {
    using Phrase = std::array<std::string_view, 3>;
    constexpr Phrase Languages = {"en", "ko", "ja"};
    constexpr Phrase Phrases[] = {{"Good morning.", "좋은 아침입니다.", "おはようございます。"},
                                  {"Welcome to the garden.", "정원에 오신 것을 환영합니다.", "庭へようこそ。"},
                                  {"Thank you.", "고맙습니다.", "ありがとうございます。"}};
    // The place in Languages is also the column in a phrase: from en to ja is 0 to 2. An unknown
    // language gives 3, the size, and the sentence comes back unchanged.
    const auto source = static_cast<std::size_t>(std::ranges::find(Languages, from) - Languages.begin());
    const auto target = static_cast<std::size_t>(std::ranges::find(Languages, to) - Languages.begin());
    std::string translated(sentence);
    if (std::max(source, target) >= Languages.size()) return translated;
    for (const Phrase& phrase : Phrases)
        game::StringExtension::ReplaceAll(translated, phrase[source], phrase[target]);
    return translated;
}

Response Translate(const Request& request) {
    const std::string from = QueryValue(request.query, "sl");
    const std::string to = QueryValue(request.query, "tl");
    const std::string text = QueryValue(request.query, "q");
    JsonValue sentences = JsonValue::List();
    for (std::size_t start = 0; start < text.size();) {
        // A sentence ends with its full stop or, when none is left, with the text, as npos is
        // greater than size - 1. Of "Thank you. Bye", 14 long, the first ends at 10 and the rest
        // at 14. Empty text doesn't enter the loop, where size - 1 would wrap round.
        const std::size_t end = std::min(text.find('.', start), text.size() - 1) + 1;
        const std::string sentence = text.substr(start, end - start);
        sentences.Add(JsonValue::List({TranslateSentence(sentence, from, to), sentence, nullptr, nullptr, 1}));
        start = end;
    }
    return {200, JsonValue::List({sentences, nullptr, from}).ToText(), {}};
}

} // namespace

void ServeServices(Server& server, const std::string& folder) {
    // Comes first, as the handlers write below this folder.
    if (const engine::FileResult<> made = engine::Files::MakeFolders(folder); !made)
        throw engine::Error(made.error().message);
    // Each bind_front stores its own copy of the folder, so the caller's string needn't outlive
    // this call.
    server.Handle(LogUploadPath, std::bind_front(&TakeLog, folder));
    server.Handle("/BugTracking/Bug/BugInsert", std::bind_front(&TakeBugReport, folder));
    server.Handle(PurgePath, std::bind_front(&Purge, folder));
    server.Handle("/translate_a/single", &Translate);
    ServeStorage(server, folder);
}

game::ToolSettings ToolSettingsFor(const Server& server, const std::string& sampleFolder) {
    game::ToolSettings settings;
    settings.logUploadURL = server.Url(LogUploadPath);
    settings.logUploadKey = ServiceAccount::LogKey;
    settings.purgeProgram = sampleFolder + "/servers/services/purge";
    settings.purgeURL = server.Url(PurgePath);
    settings.purgeClientToken = ServiceAccount::ClientToken;
    settings.purgeAccessToken = ServiceAccount::AccessToken;
    settings.purgeSecret = ServiceAccount::PurgeSecret;
    settings.cdnHost = settings.bugTrackingURL = settings.translationURL = server.Url("");
    settings.bugTestAccessToken = ServiceAccount::BugToken;
    settings.bugTestGameCode = "sample";
    return settings;
}

std::string QueryValue(std::string_view query, std::string_view name) {
    // With & at both ends the first and last parameters are found like the rest, and q isn't found
    // inside seq. escaped is a view into this string, so it has to stay alive through the loop.
    const std::string parameters = engine::Format("&{0}&", query);
    const std::string_view escaped = Between(parameters, engine::Format("&{0}=", name), "&");
    std::string value;
    for (std::size_t index = 0; index < escaped.size(); ++index) {
        unsigned char letter = escaped[index] == '+' ? ' ' : escaped[index];
        // Reads two hex digits and skips them, so %2B becomes a plus sign. A percent sign with
        // fewer than two characters after it stays: 50% comes out as it went in.
        if (letter == '%' && index + 2 < escaped.size()) {
            std::from_chars(&escaped[index + 1], &escaped[index + 1] + 2, letter, 16);
            index += 2;
        }
        value += static_cast<char>(letter);
    }
    return value;
}

void NoteLine(const std::string& folder, std::string_view list, std::string_view line) {
    const engine::FileResult<> added =
        engine::Files::Append(folder + '/' + std::string(list), std::string(line) + '\n');
    // Raised rather than returned, so a handler can't go on to report success for a line that
    // wasn't kept.
    if (!added) throw engine::Error(added.error().message);
}

} // namespace standin
