/// The tags of a dialog's message: `<name=value key=value>text</name>`. Places count UTF-16 units.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct DialogTextTagData {
    /// A key without "=" has no value.
    using Parameters = std::map<std::string, std::optional<std::string>, std::less<>>;

    /// `raw` runs from "<" to ">". Of two equal keys the first counts.
    DialogTextTagData(std::string raw, int start, int end);

    /// The value of the tag's name.
    const std::optional<std::string>& mainParameter() const { return parameters.find(tagName)->second; }
    bool Encloses(int index) const { return !isEnd && index >= start && index < start + charLength; }

    bool isEnd = false;
    std::string tagName;
    Parameters parameters;
    int start = 0;      ///< Where its "<" stands; once the tags are stripped, the character that follows it.
    int end = 0;        ///< Where its ">" stands.
    int charLength = 0; ///< How many characters an opening tag encloses, once the tags are stripped.
};

using DialogTextTags = std::vector<DialogTextTagData>;

/// In the message's order. A "<" that has no ">" on its line is text, and so is one in what a player wrote
/// (`EscapeMarkup`).
DialogTextTags FindTags(std::u16string_view message);
/// The message without its tags, which are moved to their places in that text and learn what they enclose. A closing
/// tag ends the innermost open one; under another name it leaves that one empty.
std::u16string StripTags(std::u16string_view message, DialogTextTags& tags);

} // namespace game
