/// A reply of the native SDK, and the typed reads of its JSON.
#pragma once

#include "engine/classes/NullableList.h"
#include "engine/content/json/JsonValue.h"
#include "sdk/core/Result.h"

namespace game::ZanthorS {

/// Reads on any JSON object, by the text form of the value: 196611 and "196611" read alike. An absent key is logged
/// and gives none, 0 or false, as null does without a line. A value that doesn't parse raises an Error.
namespace DicExtension {

engine::NullableText GetString(const engine::JsonValue& data, std::string_view key);
std::int32_t GetInt(const engine::JsonValue& data, std::string_view key);
bool GetBool(const engine::JsonValue& data, std::string_view key);

/// A text itself, a flag as "True" or "False", anything else as its JSON; none for null.
engine::NullableText TextForm(const engine::JsonValue& value);

/// What `read` makes of each entry, in order; absent for what is no list.
template <class Read>
auto ReadEach(const engine::JsonValue* list, Read read) {
    using List = engine::NullableList<std::invoke_result_t<Read, const engine::JsonValue&>>;
    if (!list || !list->IsList()) return List();
    List entries = List::Empty();
    for (const engine::JsonValue& entry : list->GetItems())
        entries.push_back(read(entry));
    return entries;
}

} // namespace DicExtension

namespace Utils {

/// For arguments that cross as JSON text. None for null.
inline engine::NullableText ToJson(const engine::JsonValue& value) {
    return value.IsNull() ? engine::NullableText() : value.ToText();
}
/// None for an absent list.
inline engine::NullableText ToJson(const engine::NullableList<std::string>& texts) {
    if (!texts.IsPresent()) return std::nullopt;
    return engine::JsonValue::List({texts.begin(), texts.end()}).ToText();
}

} // namespace Utils

class CallbackMessage {
public:
    /// Raises an Error for a text that is no JSON object. No error of this class repeats what the reply holds.
    explicit CallbackMessage(std::string message);

    const engine::JsonValue& messageDic() const { return m_messageDic; }

    engine::NullableText GetString(std::string_view key) const { return DicExtension::GetString(m_messageDic, key); }
    std::int32_t GetInt(std::string_view key) const { return DicExtension::GetInt(m_messageDic, key); }
    bool GetBool(std::string_view key) const { return DicExtension::GetBool(m_messageDic, key); }
    /// Null for an absent key, with a warning, and for a value of another kind.
    const engine::JsonValue* GetList(std::string_view key) const;
    const engine::JsonValue* GetDictionary(std::string_view key) const;

    std::optional<Result> GetResult() const;
    /// What callbacks get: a reply that names no result code counts as a failure.
    Result GetResultOrFailure() const;
    std::int32_t GetHandlerNum() const { return GetInt("handlerNum"); }

    /// The text as it came. It may hold codes and keys: the log gets `ToLogText`.
    const std::string& ToString() const { return m_message; }
    /// The text with the values of codes, keys and tokens hidden.
    std::string ToLogText() const;

private:
    const engine::JsonValue* FindOrWarn(std::string_view key) const;

    std::string m_message;
    engine::JsonValue m_messageDic;
};

} // namespace game::ZanthorS
