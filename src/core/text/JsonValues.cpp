/*
 * Parses a JSON text, searches it depth first for a property, and returns the value as text. The
 * typed getters all go through `GetJsonValue` and parse that text again, so a number in quotes
 * reads like a bare one, and a missing property falls back to zero or false. Each call parses the
 * whole text anew, which counts when many values are taken from one large text.
 */
#include "core/text/JsonValues.h"

#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"

#include <optional>
#include <simdjson.h>

namespace game::SundriesFunc {

namespace {

using simdjson::dom::element;
using simdjson::dom::element_type;

// The conversions throw when the type differs, so each case must match its own.
std::string ValueText(const element& value) {
    switch (value.type()) {
    case element_type::STRING:
        return std::string(std::string_view(value));
    case element_type::INT64:
        return engine::ToText(std::int64_t(value));
    // The parser uses this type only for whole numbers too large for a signed 64-bit one.
    case element_type::UINT64:
        return engine::ToText(std::uint64_t(value));
    case element_type::DOUBLE:
        return engine::ToText(double(value));
    case element_type::BOOL:
        return engine::ToText(bool(value));
    default:
        return {};
    }
}

/// In the order of the text: a property, then what its value holds, then the next. The parser limits the depth.
std::optional<element> Find(const element& parent, std::string_view property) {
    if (parent.is_object()) {
        for (const auto& [name, value] : simdjson::dom::object(parent)) {
            // The name is compared before the value is searched: {"a":{"id":1},"id":2} gives 1 for
            // "id", as that one comes first. A match that holds null ends the search as well.
            if (name == property) return value;
            // Values that are neither object nor array give none at once, which ends the
            // recursion.
            if (const std::optional<element> found = Find(value, property)) return found;
        }
    } else if (parent.is_array()) {
        for (const element& value : simdjson::dom::array(parent)) {
            if (const std::optional<element> found = Find(value, property)) return found;
        }
    }
    return std::nullopt;
}

} // namespace

std::string GetJsonValue(std::string_view text, std::string_view property) {
    // Elements point into the parser's memory, so it must live until `ValueText` has copied the
    // value.
    simdjson::dom::parser parser;
    element root;
    if (parser.parse(text.data(), text.size()).get(root) != simdjson::SUCCESS) return {};
    const std::optional<element> value = Find(root, property);
    return value ? ValueText(*value) : std::string();
}

std::int64_t GetJsonValueLong(std::string_view text, std::string_view property) {
    // 0 may thus mean a real zero, a missing property or a value that is no number.
    return engine::ParseInt64(GetJsonValue(text, property)).value_or(0);
}

std::int32_t GetJsonValueInt(std::string_view text, std::string_view property) {
    return engine::ParseInt32(GetJsonValue(text, property)).value_or(0);
}

float GetJsonValueFloat(std::string_view text, std::string_view property) {
    return engine::ParseFloat(GetJsonValue(text, property)).value_or(0.0f);
}

bool GetJsonValueBool(std::string_view text, std::string_view property) {
    // "1" is compared as text, which covers both the number 1 and the string "1".
    const std::string value = GetJsonValue(text, property);
    return value == "1" || engine::ParseBool(value).value_or(false);
}

} // namespace game::SundriesFunc
