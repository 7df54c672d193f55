/*
 * Writes command line values into the fields of a record that is known only by its class table.
 * Each neighbouring pair of texts is tried as key and value, the key is looked up among the
 * fields, and the field's type decides how the value is parsed. Parsers give an empty optional for
 * what they can't read; that travels up as false and ends as an Error.
 */
#include "core/text/GetArguments.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"
#include "engine/base/TextCase.h"
#include "engine/content/EnumValue.h"

namespace game {

using engine::ValueKind;

namespace {

std::optional<bool> ParseFlag(std::string_view text) {
    if (!text.starts_with('!')) return engine::ParseBool(text);
    const std::optional<bool> opposite = engine::ParseBool(text.substr(1));
    // What can't be parsed stays none instead of being turned into a flag.
    return opposite ? std::optional(!*opposite) : std::nullopt;
}

std::optional<int64_t> FindMember(const engine::EnumTable& table, std::string_view text) {
    // The first match in the order of the table wins. Only names count here, so a member's number
    // is not accepted unless it is also a name.
    for (const engine::EnumMember& member : table.members)
        if (engine::EqualsIgnoreCase(member.name, text)) return member.value;
    return std::nullopt;
}

// `T` comes from the parser's result and must be the field's own type, as the cast is unchecked.
// Without a value the field keeps what it had.
template <class T>
bool Store(void* field, std::optional<T> value) {
    if (value) *static_cast<T*>(field) = *std::move(value);
    return value.has_value();
}

bool SetField(const engine::ValueType& type, void* field, const std::string& text) {
    switch (type.kind) {
    case ValueKind::Bool:
        return Store(field, ParseFlag(text));
    case ValueKind::Int32:
        return Store(field, engine::ParseInt32(text));
    case ValueKind::Int64:
        return Store(field, engine::ParseInt64(text));
    case ValueKind::Float:
        return Store(field, engine::ParseFloat(text));
    case ValueKind::Double:
        return Store(field, engine::ParseDouble(text));
    case ValueKind::Text:
        return Store(field, std::optional(text));
    case ValueKind::Enumeration: {
        const std::optional<int64_t> member = type.enumeration ? FindMember(type.enumeration(), text) : std::nullopt;
        if (member) engine::SetEnumValue(type, field, *member);
        return member.has_value();
    }
    case ValueKind::List: {
        if (type.element->kind != ValueKind::Text) return false;
        // Empty parts are kept: "a;;b" makes three texts. The parts only point into `text`, so
        // they are copied into strings for the field.
        const std::vector<std::string_view> parts = StringExtension::Split(text, ';');
        return Store(field, std::optional(std::vector<std::string>(parts.begin(), parts.end())));
    }
    // A field of any other kind can't be set from here, and naming one in a pair raises the Error.
    default:
        return false;
    }
}

} // namespace

void GetArguments(std::span<const std::string> commandLine, const engine::ClassTable& recordClass, void* record) {
    // Written as `index + 1` because `size() - 1` would wrap around for an empty command line.
    for (size_t index = 0; index + 1 < commandLine.size(); ++index) {
        const std::string& key = commandLine[index];
        const std::string& value = commandLine[index + 1];
        // A text with "-" in front is never a value: in "-debug -level 3", `-debug` is passed over
        // and `-level` gets 3.
        if (!key.starts_with('-') || value.empty() || value.starts_with('-')) continue;
        const engine::Member* field = recordClass.FindField(std::string_view(key).substr(1));
        // A field named twice keeps the later value. Fields set before an Error stay set.
        if (field && !SetField(*field->type, field->In(record), value))
            throw engine::Error("\"" + value + "\" is no value for " + key);
    }
}

} // namespace game
