/*
 * Picks one property out of a JSON text without building a document. A reader streams the text
 * through ValueFinder, which keeps the first match as text and stops the parse there. The typed
 * getters convert that text and fall back to 0 or false. Each call reads from the start again.
 */
#include "core/util/JsonValues.h"

#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"

#include <rapidjson/encodedstream.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

namespace game::SundriesFunc {

namespace {

/// Stops the reader, by answering false, at the token that follows the property's name.
class ValueFinder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, ValueFinder> {
public:
    explicit ValueFinder(std::string_view property) : m_property(property) {}

    bool Key(const char* name, rapidjson::SizeType length, bool) {
        // Matches at any depth, and the first in the text wins: for "b", {"a":{"b":1},"b":2} gives
        // 1.
        m_isNext = std::string_view(name, length) == m_property;
        return true;
    }
    bool String(const char* text, rapidjson::SizeType length, bool) { return Take({text, length}); }
    bool RawNumber(const char* digits, rapidjson::SizeType length, bool) {
        const std::string_view number(digits, length);
        // Whole numbers keep their digits, as a double would round large 64-bit ones beyond 2^53.
        if (number.find_first_of(".eE") == std::string_view::npos) return Take(number);
        return Take(engine::ToText(engine::ParseDouble(number).value_or(0.0)));
    }
    bool Bool(bool value) { return Take(engine::ToText(value)); }
    /// Null and the start of an object or array.
    bool Default() { return !m_isNext; }

    const std::string& value() const { return m_value; }

private:
    bool Take(std::string_view value) {
        if (m_isNext) m_value = value;
        // False ends the parse, so a later property of that name can't overwrite the value.
        return !m_isNext;
    }

    std::string_view m_property;
    std::string m_value;
    bool m_isNext = false;
};

} // namespace

std::string GetJsonValue(std::string_view text, std::string_view property) {
    rapidjson::MemoryStream bytes(text.data(), text.size());
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
    ValueFinder finder(property);
    // Iterative: a text of nothing but "[" must not use up the stack.
    constexpr unsigned Flags = rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag;
    // The result is ignored: stopping at the match counts as a parse error too, and without a
    // match the value stays empty.
    rapidjson::Reader().Parse<Flags>(stream, finder);
    return finder.value();
}

std::int64_t GetJsonValueLong(std::string_view text, std::string_view property) {
    return engine::ParseInt64(GetJsonValue(text, property)).value_or(0);
}

std::int32_t GetJsonValueInt(std::string_view text, std::string_view property) {
    return engine::ParseInt32(GetJsonValue(text, property)).value_or(0);
}

float GetJsonValueFloat(std::string_view text, std::string_view property) {
    return engine::ParseFloat(GetJsonValue(text, property)).value_or(0.0f);
}

bool GetJsonValueBool(std::string_view text, std::string_view property) {
    const std::string value = GetJsonValue(text, property);
    // The number 1 and the string "1" both arrive here as "1".
    return value == "1" || engine::ParseBool(value).value_or(false);
}

} // namespace game::SundriesFunc
