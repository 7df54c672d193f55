/// Text that may be absent, for the places where "none" and "" mean different things.
#pragma once

#include <optional>
#include <string>

namespace engine {

using NullableText = std::optional<std::string>;

/// For showing and joining, where an absent text reads as an empty one.
inline const std::string& TextOrEmpty(const NullableText& text) {
    static const std::string Empty;
    return text ? *text : Empty;
}

inline bool IsNoneOrEmpty(const NullableText& text) {
    return !text || text->empty();
}

} // namespace engine
