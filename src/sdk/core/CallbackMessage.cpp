/*
 * Parses a native reply once and answers typed reads from the resulting object. Numbers and flags
 * first become text through TextForm and are then parsed, so quoted and bare values take the same
 * path. Lists, dictionaries and results are instead checked for their JSON kind, and a mismatch
 * gives null or no result rather than an Error.
 */
#include "sdk/core/CallbackMessage.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/NumberParse.h"
#include "sdk/core/Log.h"
#include "sdk/crash/Secrets.h"

namespace game::ZanthorS {

using engine::JsonValue;

namespace {

template <class Value>
Value ReadParsed(const JsonValue& data, std::string_view key, std::optional<Value> (*parse)(std::string_view),
                 const char* kind) {
    const engine::NullableText text = DicExtension::GetString(data, key);
    // Absent and null both end here as 0 or false, so callers that must tell them from a real 0
    // have to look at the key itself.
    if (!text) return {};
    if (const std::optional<Value> value = parse(*text)) return *value;
    // The message names the key but not the value, which may be secret.
    throw engine::Error("\"" + std::string(key) + "\" in a reply of the SDK is no " + kind);
}

} // namespace

engine::NullableText DicExtension::TextForm(const JsonValue& value) {
    if (value.IsNull()) return std::nullopt;
    if (const std::string* text = value.AsText()) return *text;
    // A JSON true becomes "True", while the text "true" has already been returned unchanged above.
    if (const std::optional<bool> flag = value.AsBool()) return *flag ? "True" : "False";
    return value.ToText();
}

engine::NullableText DicExtension::GetString(const JsonValue& data, std::string_view key) {
    if (const JsonValue* value = data.Find(key)) return TextForm(*value);
    engine::Log::Info("key not found : " + std::string(key));
    return std::nullopt;
}

std::int32_t DicExtension::GetInt(const JsonValue& data, std::string_view key) {
    return ReadParsed(data, key, &engine::ParseInt32, "32-bit number");
}

bool DicExtension::GetBool(const JsonValue& data, std::string_view key) {
    return ReadParsed(data, key, &engine::ParseBool, "flag");
}

CallbackMessage::CallbackMessage(std::string message) : m_message(std::move(message)) {
    std::optional<JsonValue> parsed = JsonValue::Parse(m_message);
    // Later reads rely on m_messageDic being an object, so a valid list or bare number is refused
    // as well.
    if (!parsed || !parsed->IsObject()) throw engine::Error("A reply of the SDK is no JSON object");
    m_messageDic = std::move(*parsed);
}

const JsonValue* CallbackMessage::FindOrWarn(std::string_view key) const {
    const JsonValue* value = m_messageDic.Find(key);
    if (!value) Log::Warning("[CallbackMessage] Key not found : " + std::string(key));
    return value;
}

const JsonValue* CallbackMessage::GetList(std::string_view key) const {
    const JsonValue* value = FindOrWarn(key);
    // The pointer leads into this message's own JSON and must not outlive it. A value of another
    // kind gives null without a warning.
    return value && value->IsList() ? value : nullptr;
}

const JsonValue* CallbackMessage::GetDictionary(std::string_view key) const {
    const JsonValue* value = FindOrWarn(key);
    return value && value->IsObject() ? value : nullptr;
}

std::optional<Result> CallbackMessage::GetResult() const {
    const JsonValue* result = m_messageDic.Find("result");
    if (!result || !result->IsObject()) return std::nullopt;
    return Result{DicExtension::GetString(*result, "domain"), DicExtension::GetInt(*result, "code"),
                  DicExtension::GetInt(*result, "detailCode"), DicExtension::GetString(*result, "message")};
}

Result CallbackMessage::GetResultOrFailure() const {
    const std::optional<Result> result = GetResult();
    const JsonValue* code = result ? m_messageDic.Find("result")->Find("code") : nullptr;
    // GetResult reads a missing or null code as 0, so the raw key is checked again. A reply whose
    // "result" holds only a "domain" has code 0 there, but JSON_PARSING_FAIL here.
    if (code && !code->IsNull()) return *result;
    return {Result::ZANTHORS_DOMAIN, Result::JSON_PARSING_FAIL, "The reply has no result"};
}

std::string CallbackMessage::ToLogText() const {
    return WithoutSecrets(m_message);
}

} // namespace game::ZanthorS
