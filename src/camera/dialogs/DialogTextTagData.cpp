#include "camera/dialogs/DialogTextTagData.h"

#include "core/text/StringExtension.h"
#include "engine/base/Utf16.h"

namespace game {

DialogTextTagData::DialogTextTagData(std::string raw, int start, int end)
    : isEnd(raw.starts_with("</")), start(start), end(end) {
    if (isEnd) StringExtension::ReplaceAll(raw, "</", "");
    raw.erase(0, raw.find_first_not_of('<'));
    raw.erase(raw.find_last_not_of('>') + 1);
    for (const std::string_view token : StringExtension::Split(raw, ' ')) {
        // A value keeps further "=": links and addresses of pictures have them.
        const size_t equals = token.find('=');
        std::optional<std::string> value;
        if (equals != std::string_view::npos) value = token.substr(equals + 1);
        if (parameters.empty()) tagName = token.substr(0, equals);
        parameters.emplace(token.substr(0, equals), std::move(value));
    }
    parameters.try_emplace(tagName);
}

DialogTextTags FindTags(std::u16string_view message) {
    DialogTextTags tags;
    for (size_t start = message.find(u'<'); start != std::u16string_view::npos;) {
        const size_t end = message.find_first_of(u">\n\u200D", start);
        if (end == std::u16string_view::npos) break;
        if (message[end] == u'>')
            tags.emplace_back(engine::ToUtf8(message.substr(start, end - start + 1)), static_cast<int>(start),
                              static_cast<int>(end));
        start = message.find(u'<', end);
    }
    return tags;
}

std::u16string StripTags(std::u16string_view message, DialogTextTags& tags) {
    std::u16string text;
    std::vector<DialogTextTagData*> open;
    size_t taken = 0;
    for (DialogTextTagData& tag : tags) {
        text += message.substr(taken, static_cast<size_t>(tag.start) - taken);
        taken = static_cast<size_t>(tag.end) + 1;
        const int removed = tag.start - static_cast<int>(text.size());
        tag.start -= removed;
        tag.end -= removed;

        if (!tag.isEnd) {
            open.push_back(&tag);
        } else if (!open.empty()) {
            if (open.back()->tagName == tag.tagName) open.back()->charLength = tag.start - open.back()->start;
            open.pop_back();
        }
    }
    return text += message.substr(taken);
}

} // namespace game
