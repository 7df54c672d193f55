/// Lists that tables and servers write as one text, taken apart and put together.
#pragma once

#include "engine/base/NumberFormat.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game::StringExtension {

/// An absent text equals nothing, not even another absent one.
constexpr bool CustomEquals(std::optional<std::string_view> origin, std::optional<std::string_view> find) {
    return origin && origin == find;
}

bool Contains(std::string_view text, std::string_view value, bool ignoreCase);

/// Changes every `from` in the text; an empty one is nowhere.
void ReplaceAll(std::string& text, std::string_view from, std::string_view to);

/// The parts between separators, empty ones too: always at least one. They point into the text.
std::vector<std::string_view> Split(std::string_view text, char separator);

/// What is no number is skipped; zeros too, unless `containZero`.
std::vector<std::int32_t> SplitAsIntArray(std::string_view text, char separator, bool containZero = true);
std::vector<std::int64_t> SplitAsLongArray(std::string_view text, char separator);

/// "a:1,b,c:2:9" gives (a, 1) and (c, 2): an item needs two parts, and has no use for more.
std::vector<std::pair<std::string, std::string>> SplitToPairValueInArray(std::string_view text, char arraySeparator,
                                                                         char separator);

/// Numbers or texts, joined.
template <class Items>
std::string ToStringWithToken(const Items& items, std::string_view token) {
    std::string text;
    bool isFirst = true;
    for (const auto& item : items) {
        if (!isFirst) text += token;
        text += engine::ToText(item);
        isFirst = false;
    }
    return text;
}

/// What follows the first, or the last, separator; empty when there is none.
std::string SubstringWithIndex(std::string_view text, char separator);
std::string SubstringWithLastIndex(std::string_view text, char separator);

/// One part of the split text; -1 is the last. Throws when there is no such part.
std::string SplitTake(std::string_view text, char separator, int take);

/// Joins `count` parts from `startIndex` on, at least one. Of a negative count, -1 goes up to the last part and -2 up
/// to the one before. Throws when a part is missing.
std::string SplitJoin(std::string_view text, char separator, std::string_view joiner, int startIndex, int count);

} // namespace game::StringExtension
