/*
 * Splits a marked-up text into plain text, spans of one look and links. The parser copies what
 * lies between tags, applies each tag it knows to the current look and starts a new span behind
 * it; anything else in angle brackets stays in the text as it is. Each span notes where it starts
 * in both the plain text and the source, so a place in one can be found in the other.
 */
#include "engine/fonts/Markup.h"

#include "engine/base/NumberParse.h"
#include "engine/base/Utf16.h"

#include <algorithm>
#include <array>
#include <utility>

namespace engine {

namespace {

enum class TagKind : std::uint8_t { Color, Size, Bold, Italic, Underline, Strikethrough, Link };

struct Tag {
    TagKind kind = TagKind::Bold;
    bool isEnd = false;
    std::string value;
    MarkupLook change; ///< Only what the tag's kind is about.
};

struct NamedColor {
    std::string_view name;
    Color32 color;
};

constexpr std::array<NamedColor, 23> NamedColors = {{
    {"aqua", {0, 255, 255}},    {"black", {0, 0, 0}},       {"blue", {0, 0, 255}},          {"brown", {165, 42, 42}},
    {"cyan", {0, 255, 255}},    {"darkblue", {0, 0, 160}},  {"fuchsia", {255, 0, 255}},     {"gray", {128, 128, 128}},
    {"green", {0, 128, 0}},     {"grey", {128, 128, 128}},  {"lightblue", {173, 216, 230}}, {"lime", {0, 255, 0}},
    {"magenta", {255, 0, 255}}, {"maroon", {128, 0, 0}},    {"navy", {0, 0, 128}},          {"olive", {128, 128, 0}},
    {"orange", {255, 165, 0}},  {"purple", {128, 0, 128}},  {"red", {255, 0, 0}},           {"silver", {192, 192, 192}},
    {"teal", {0, 128, 128}},    {"white", {255, 255, 255}}, {"yellow", {255, 255, 0}},
}};

// Counts both brackets. It keeps a text with many "<" and no ">" from being searched to its end
// each time.
constexpr std::size_t LongestTag = 256;
constexpr float LargestSize = 1000.0f;

// Names must match exactly, in lower case.
std::optional<Color32> ParseColor(std::string_view text) {
    if (text.starts_with('#')) return Color32::FromHtml(text);
    for (const NamedColor& named : NamedColors) {
        if (named.name == text) return named.color;
    }
    return std::nullopt;
}

/// False when the text is no size.
bool ParseSize(std::string_view text, MarkupLook& look) {
    const bool isPercentage = text.ends_with('%');
    if (isPercentage) text.remove_suffix(1);
    const std::optional<float> number = ParseFloat(text);
    // Written as a negation so that a value that is not a number fails too. The limit holds for
    // percentages as well: "1000%" passes and gives a factor of 10.
    if (!number || !(*number > 0.0f) || *number > LargestSize) return false;
    if (isPercentage) {
        look.sizeFactor = *number / 100.0f;
    } else {
        look.fixedSize = *number;
    }
    return true;
}

/// Reads what stands between "<" and ">". None when it is no tag of ours, or one that makes no sense.
std::optional<Tag> ParseTag(std::string_view text) {
    constexpr std::array<std::pair<std::string_view, TagKind>, 7> Names = {{
        {"color", TagKind::Color},
        {"size", TagKind::Size},
        {"b", TagKind::Bold},
        {"i", TagKind::Italic},
        {"u", TagKind::Underline},
        {"s", TagKind::Strikethrough},
        {"link", TagKind::Link},
    }};
    Tag tag;
    tag.isEnd = text.starts_with('/');
    if (tag.isEnd) text.remove_prefix(1);

    const std::size_t equals = text.find('=');
    const std::string_view name = text.substr(0, equals);
    const auto* known = std::ranges::find(Names, name, &std::pair<std::string_view, TagKind>::first);
    if (known == Names.end()) return std::nullopt;
    tag.kind = known->second;
    // An end tag carries no value: "</color=red>" stays text.
    if (tag.isEnd) return equals == text.npos ? std::optional(tag) : std::nullopt;

    const bool takesValue = tag.kind == TagKind::Color || tag.kind == TagKind::Size || tag.kind == TagKind::Link;
    // Turns down both "<b=1>" and "<color>".
    if (takesValue != (equals != text.npos)) return std::nullopt;
    if (!takesValue) return tag;

    std::string_view value = text.substr(equals + 1);
    // Quotes go only as a pair; the size check keeps a lone quote from counting as both.
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    tag.value = value;
    if (tag.kind == TagKind::Color) {
        tag.change.color = ParseColor(value);
        if (!tag.change.color) return std::nullopt;
    }
    if (tag.kind == TagKind::Size && !ParseSize(value, tag.change)) return std::nullopt;
    return tag;
}

// Runs once over one source. `m_look` is at each moment the sum of the tags in `m_open`, oldest
// first.
class Parser {
public:
    explicit Parser(std::u16string_view source) : m_source(source) {}

    // For "a <b>x</b>" the plain text is "a x", and the spans start at plain 0, 2 and 3 and source
    // 0, 5 and 10, the middle one bold.
    MarkupText Run() {
        m_text.plain.reserve(m_source.size());
        // StartSpan looks at the last span, so there must be one from the start.
        m_text.spans.push_back({});
        std::size_t unit = 0;
        while (unit < m_source.size()) {
            const std::size_t tagStart = std::min(m_source.find(u'<', unit), m_source.size());
            m_text.plain += m_source.substr(unit, tagStart - unit);
            unit = tagStart;
            if (unit == m_source.size()) break;

            const std::size_t tagEnd = m_source.substr(0, unit + LongestTag).find(u'>', unit);
            const std::optional<Tag> tag =
                tagEnd == m_source.npos ? std::nullopt : ParseTag(ToUtf8(m_source.substr(unit + 1, tagEnd - unit - 1)));
            // Only the "<" is taken as text and the search goes on right behind it, so a tag after
            // a stray "<" is still found.
            if (!tag) {
                m_text.plain += m_source[unit++];
                continue;
            }
            unit = tagEnd + 1;
            Apply(*tag);
            StartSpan(unit);
        }
        // A link without an end tag reaches to the end of the text.
        if (m_hasOpenLink) CloseLink();
        return std::move(m_text);
    }

private:
    std::uint32_t PlainEnd() const { return static_cast<std::uint32_t>(m_text.plain.size()); }

    // Links don't nest: a new one ends the one before, and they stay out of `m_open` because they
    // don't change the look.
    void Apply(const Tag& tag) {
        if (tag.kind == TagKind::Link) {
            if (m_hasOpenLink) CloseLink();
            if (tag.isEnd) return;
            m_text.links.push_back({tag.value, PlainEnd(), PlainEnd()});
            m_hasOpenLink = true;
            return;
        }
        if (!tag.isEnd) {
            m_open.push_back(tag);
            Change(m_look, tag);
            return;
        }
        // Ends the latest of its kind, also where tags overlap instead of nesting.
        const auto latest =
            std::find_if(m_open.rbegin(), m_open.rend(), [&](const Tag& open) { return open.kind == tag.kind; });
        // An end tag with nothing to end changes no look, but it still vanishes from the text.
        if (latest == m_open.rend()) return;
        // `base` points one past what the reverse iterator means, hence the step back.
        m_open.erase(std::prev(latest.base()));
        // The look is built anew because an older tag of the same kind may show again: in
        // "<color=red><color=blue>x</color>y" the y is red.
        m_look = {};
        for (const Tag& open : m_open)
            Change(m_look, open);
    }

    static void Change(MarkupLook& look, const Tag& tag) {
        switch (tag.kind) {
        case TagKind::Color:
            look.color = tag.change.color;
            break;
        case TagKind::Size:
            // Both fields are copied, so an inner size replaces an outer one altogether;
            // percentages don't multiply.
            look.sizeFactor = tag.change.sizeFactor;
            look.fixedSize = tag.change.fixedSize;
            break;
        case TagKind::Bold:
            look.isBold = true;
            break;
        case TagKind::Italic:
            look.isItalic = true;
            break;
        case TagKind::Underline:
            look.isUnderlined = true;
            break;
        case TagKind::Strikethrough:
            look.isStruckThrough = true;
            break;
        case TagKind::Link:
            break;
        }
    }

    void CloseLink() {
        m_text.links.back().plainEnd = PlainEnd();
        m_hasOpenLink = false;
    }

    void StartSpan(std::size_t sourceStart) {
        // A span without text gives way to the next.
        if (m_text.spans.back().plainStart == PlainEnd()) m_text.spans.pop_back();
        // Since empty spans are replaced, `plainStart` rises strictly from span to span, which
        // searches by it rely on.
        m_text.spans.push_back({PlainEnd(), static_cast<std::uint32_t>(sourceStart), m_look});
    }

    std::u16string_view m_source;
    MarkupText m_text;
    std::vector<Tag> m_open;
    MarkupLook m_look;
    bool m_hasOpenLink = false;
};

} // namespace

MarkupText ParseMarkup(std::u16string_view source) {
    return Parser(source).Run();
}

} // namespace engine
