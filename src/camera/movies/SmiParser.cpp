#include "camera/movies/SmiParser.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"
#include "engine/content/TextAsset.h"

namespace game {

namespace {

constexpr std::string_view SyncTag = "<SYNC Start=";
constexpr std::string_view ClassTag = "<P Class=";
constexpr std::string_view BreakTag = "<br>";

using CaptionLines = std::deque<std::string_view>;

bool Holds(std::string_view line, std::string_view part) {
    return line.find(part) != std::string_view::npos;
}

std::string_view CaptionClassOf(std::string_view language) {
    if (language == "Korean") return "KRCC";
    if (language == "Japanese") return "JPCC";
    if (language == "English") return "ENCC";
    if (language == "Chinese" || language == "ChineseSimplified") return "CNCC";
    return {};
}

CaptionLines SplitIntoLines(std::string_view text) {
    CaptionLines lines;
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of("\r\n"), text.size());
        lines.push_back(text.substr(0, end));
        text.remove_prefix(end);
        text.remove_prefix(text.starts_with("\r\n") ? 2 : std::min<size_t>(1, text.size()));
    }
    return lines;
}

/// Takes the lines that continue the caption.
std::string ReadCaption(std::string_view part, CaptionLines& lines) {
    std::string caption = part.empty() ? "" : std::string(part) + '\n';
    for (bool goesOn = part.empty() || Holds(part, BreakTag); goesOn && !lines.empty(); lines.pop_front()) {
        part = lines.front();
        if (Holds(part, SyncTag) || Holds(part, ClassTag)) break;
        caption.append(part) += '\n';
        goesOn = Holds(part, BreakTag);
    }
    StringExtension::ReplaceAll(caption, BreakTag, "\r\n");
    return caption;
}

} // namespace

void SmiParser::LoadSmi(const engine::Ref<engine::TextAsset>& textAsset, std::string_view language) {
    listCaptions.clear();
    const std::string_view languageClass = CaptionClassOf(language);
    if (!textAsset || languageClass.empty()) return;
    CaptionLines lines = SplitIntoLines(textAsset->Text());
    if (lines.empty() || lines.front() != "<SAMI>") return;
    while (!lines.empty() && !Holds(lines.front(), "<BODY>"))
        lines.pop_front();

    while (!lines.empty() && !Holds(lines.front(), "</BODY>")) {
        const std::string_view line = lines.front();
        lines.pop_front();
        size_t lastIndex = 0;
        const std::optional<std::int32_t> start = engine::ParseInt32(ParseTag(line, SyncTag, lastIndex));
        if (!start || ParseTag(line, ClassTag, lastIndex) != languageClass) continue;
        listCaptions.push_back({*start, Holds(line, "&nbsp;") ? "" : ReadCaption(line.substr(lastIndex), lines)});
    }
}

std::string_view SmiParser::ParseTag(std::string_view line, std::string_view tag, size_t& lastIndex) {
    lastIndex = 0;
    const size_t found = line.find(tag);
    if (found == std::string_view::npos) return {};
    const size_t start = found + tag.size();
    const size_t end = line.find('>', start);
    if (end == std::string_view::npos) return {};
    lastIndex = end + 1;
    return line.substr(start, end - start);
}

std::optional<std::string> SmiParser::GetCurrentString(std::int32_t curTime) {
    if (listCaptions.empty() || listCaptions.front().syncStart > curTime) return std::nullopt;
    std::string caption = std::move(listCaptions.front().caption);
    listCaptions.pop_front();
    return caption;
}

} // namespace game
