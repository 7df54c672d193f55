/// Numbers and flags as trigger files write them. Each raises an Error that quotes a malformed text.
#pragma once

#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"

#include <string>

namespace game::TriggerTexts {

template <class T>
T Needed(const std::optional<T>& value, std::string_view text, std::string_view expected) {
    if (!value) throw engine::Error('"' + std::string(text) + "\" is no " + std::string(expected));
    return *value;
}

inline bool ToBool(std::string_view text) {
    return Needed(engine::ParseBool(text), text, "True or False");
}
inline std::int32_t ToInteger(std::string_view text) {
    return Needed(engine::ParseInt32(text), text, "whole number");
}
inline float ToFloat(std::string_view text) {
    return Needed(engine::ParseFloat(text), text, "number");
}

/// What stands between the first separator and the second, or the end; none without a separator.
inline std::optional<std::string_view> SecondPiece(std::string_view text, char separator) {
    const std::size_t first = text.find(separator);
    if (first == std::string_view::npos) return std::nullopt;
    text.remove_prefix(first + 1);
    return text.substr(0, text.find(separator));
}

} // namespace game::TriggerTexts
