#include "sdk/crash/Secrets.h"

#include "engine/base/TextCase.h"
#include "engine/content/json/JsonValue.h"

#include <algorithm>

namespace game {

namespace {

using engine::JsonValue;

constexpr std::string_view Hidden = "***";
constexpr std::string_view SecretNameEnds[] = {"token",     "key",       "otp",    "secret",   "password",
                                               "signature", "sessionid", "sessid", "clientid", "initialvector"};
constexpr std::string_view Blanks = " \t\r\n";
constexpr std::size_t MostMemory = 16 * 1024 * 1024;

bool IsSecretName(std::string_view name) {
    return std::ranges::any_of(SecretNameEnds, [name](std::string_view end) {
        return name.size() >= end.size() && engine::EqualsIgnoreCase(name.substr(name.size() - end.size()), end);
    });
}

// Secrets in JSON, whose names and values are known

JsonValue Masked(const JsonValue& json) {
    if (const std::string* text = json.AsText()) return WithoutSecrets(*text);
    if (json.IsList()) {
        JsonValue items = JsonValue::List();
        for (const JsonValue& item : json.GetItems())
            items.Add(Masked(item));
        return items;
    }
    if (!json.IsObject()) return json;
    JsonValue members = JsonValue::Object();
    for (const auto& [name, value] : json.GetMembers())
        members[name] = !IsSecretName(name) || value.IsNull() || value == "" ? Masked(value) : Hidden;
    return members;
}

// Secrets in any other text

/// Where a secret stands in a text; empty for none.
struct SecretSpan {
    size_t begin = 0;
    size_t end = 0;
};

bool EndsWithSecretName(std::string_view text) {
    return IsSecretName(text.substr(0, text.find_last_not_of("\\\" \t\r\n") + 1));
}

SecretSpan LoginAfter(std::string_view text, size_t scheme) {
    const size_t begin = scheme + 3;
    const size_t at = text.substr(0, text.find_first_of("/ \n", begin)).rfind('@');
    return at != std::string_view::npos && at > begin ? SecretSpan{begin, at} : SecretSpan{};
}

size_t BackslashesBefore(std::string_view text, size_t place) {
    return place - (text.substr(0, place).find_last_not_of('\\') + 1);
}

/// JSON may stand inside of JSON, so a value ends at the next quote that is escaped as deeply as its opening one.
SecretSpan QuotedAfter(std::string_view text, size_t opening) {
    const size_t escapes = BackslashesBefore(text, opening);
    for (size_t quote = opening; (quote = text.find('"', quote + 1)) != std::string_view::npos;)
        if (BackslashesBefore(text, quote) % (2 * escapes + 2) == escapes) return {opening + 1, quote - escapes};
    return {opening + 1, text.size()};
}

SecretSpan ValueAfter(std::string_view text, size_t sign) {
    const size_t begin = text.find_first_not_of("\\ \t\r\n", sign + 1);
    if (begin == std::string_view::npos) return {};
    if (text[begin] == '"') return QuotedAfter(text, begin);
    // Where a list or an object ends can't be told here, so the rest is hidden with it.
    if (text[begin] == '{' || text[begin] == '[') return {begin, text.size()};
    return {begin, std::min(text.find_first_of("\"&,;)}] \r\n", begin), text.size())};
}

/// What follows the ":" or "=" at `sign`, if that is a secret.
SecretSpan SecretAfter(std::string_view text, size_t sign) {
    if (text.substr(sign).starts_with("://")) return LoginAfter(text, sign);
    if (text.substr(sign).starts_with("::") || !EndsWithSecretName(text.substr(0, sign))) return {};
    return ValueAfter(text, sign);
}

} // namespace

std::string WithoutSecrets(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(Blanks);
    const bool mayBeJson = begin != std::string_view::npos && (text[begin] == '{' || text[begin] == '[');
    if (const auto json = mayBeJson ? JsonValue::Parse(text, nullptr, MostMemory) : std::nullopt)
        return Masked(*json).ToText();

    std::string shown;
    size_t copied = 0;
    for (size_t sign = 0; (sign = text.find_first_of(":=", std::max(sign, copied))) != std::string_view::npos; ++sign) {
        const SecretSpan secret = SecretAfter(text, sign);
        if (secret.begin == secret.end) continue;
        shown.append(text.substr(copied, secret.begin - copied)).append(Hidden);
        copied = secret.end;
    }
    return shown.append(text.substr(copied));
}

} // namespace game
