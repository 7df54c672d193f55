/*
 * Splits texts at a separator, picks or rejoins the parts, and searches and replaces in texts.
 * `Split` is the base for the number lists, the pairs, `SplitTake` and `SplitJoin`; it copies
 * nothing, and the others turn its views into values of their own. List readers skip items that
 * don't fit, while access by index throws an Error.
 */
#include "core/text/StringExtension.h"

#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"
#include "engine/base/TextCase.h"

#include <algorithm>
#include <span>

namespace game::StringExtension {

bool Contains(std::string_view text, std::string_view value, bool ignoreCase) {
    // An empty value is found in every text.
    if (!ignoreCase) return text.find(value) != std::string_view::npos;
    return engine::ToUpper(text).find(engine::ToUpper(value)) != std::string::npos;
}

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    // An empty `from` would match at every place, and the loop would not end.
    if (from.empty()) return;
    // The search goes on behind the inserted text, so "a" can become "aa" without being replaced
    // again. `from` and `to` must not point into `text`, which changes during the loop.
    for (std::size_t place = text.find(from); place != std::string::npos; place = text.find(from, place + to.size()))
        text.replace(place, from.size(), to);
}

// "a,,b" gives "a", "" and "b"; "a," gives "a" and ""; an empty text gives one empty part. The
// caller must keep the text alive and unchanged while it uses the parts.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (std::size_t end = text.find(separator); end != std::string_view::npos; end = text.find(separator)) {
        parts.push_back(text.substr(0, end));
        text.remove_prefix(end + 1);
    }
    parts.push_back(text);
    return parts;
}

std::vector<std::int32_t> SplitAsIntArray(std::string_view text, char separator, bool containZero) {
    std::vector<std::int32_t> numbers;
    for (const std::string_view part : Split(text, separator)) {
        const std::optional<std::int32_t> number = engine::ParseInt32(part);
        // Skipped parts leave no gap, so an index here need not be the index in the text: "3,x,7"
        // puts 7 at index 1.
        if (number && (containZero || *number != 0)) numbers.push_back(*number);
    }
    return numbers;
}

std::vector<std::int64_t> SplitAsLongArray(std::string_view text, char separator) {
    std::vector<std::int64_t> numbers;
    for (const std::string_view part : Split(text, separator)) {
        if (const std::optional<std::int64_t> number = engine::ParseInt64(part)) numbers.push_back(*number);
    }
    return numbers;
}

std::vector<std::pair<std::string, std::string>> SplitToPairValueInArray(std::string_view text, char arraySeparator,
                                                                         char separator) {
    std::vector<std::pair<std::string, std::string>> pairs;
    for (const std::string_view item : Split(text, arraySeparator)) {
        const std::vector<std::string_view> parts = Split(item, separator);
        // Pairs keep the order of the text, and a repeated first part is kept each time.
        if (parts.size() >= 2) pairs.emplace_back(parts[0], parts[1]);
    }
    return pairs;
}

// "a/b/c" gives "b/c" here and "c" from `SubstringWithLastIndex`. A separator at the very end
// gives an empty text too, just like none at all.
std::string SubstringWithIndex(std::string_view text, char separator) {
    const std::size_t position = text.find(separator);
    return position == std::string_view::npos ? std::string() : std::string(text.substr(position + 1));
}

std::string SubstringWithLastIndex(std::string_view text, char separator) {
    const std::size_t position = text.rfind(separator);
    return position == std::string_view::npos ? std::string() : std::string(text.substr(position + 1));
}

std::string SplitTake(std::string_view text, char separator, int take) {
    const std::vector<std::string_view> parts = Split(text, separator);
    // Signed, so that a negative `take` can be added: of three parts, -1 gives index 2, and -4
    // gives -1, which throws.
    const int count = static_cast<int>(parts.size());
    const int index = take < 0 ? count + take : take;
    if (index < 0 || index >= count) throw engine::Error("No such part in \"" + std::string(text) + "\"");
    return std::string(parts[static_cast<std::size_t>(index)]);
}

std::string SplitJoin(std::string_view text, char separator, std::string_view joiner, int startIndex, int count) {
    const std::vector<std::string_view> parts = Split(text, separator);
    const int total = static_cast<int>(parts.size());
    // For "a,b,c,d" from index 1, -1 becomes -1 + 4 - 1 + 1 = 3 and takes "b", "c" and "d"; -2
    // becomes 2.
    if (count < 0) count += total - startIndex + 1;
    // Zero, or a negative count that reaches back too far, still takes the part at `startIndex`.
    count = std::max(1, count);
    // The count is compared with what remains, because `startIndex + count` could overflow.
    // `subspan` needs both bounds to hold.
    if (startIndex < 0 || startIndex >= total || count > total - startIndex) {
        throw engine::Error("No such parts in \"" + std::string(text) + "\"");
    }
    return ToStringWithToken(
        std::span(parts).subspan(static_cast<std::size_t>(startIndex), static_cast<std::size_t>(count)), joiner);
}

} // namespace game::StringExtension
