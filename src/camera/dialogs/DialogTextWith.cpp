#include "camera/dialogs/DialogTextWith.h"

#include "engine/base/NumberParse.h"
#include "engine/base/Utf16.h"
#include "ui/framework/ViewFunctions.h"

namespace game {

CLASS_TABLE(DialogTextWith, FIELD(tagNames), FIELD(space), FIELD(baseObject))
CLASS_TABLE(DialogTextHelper)

namespace {

/// The nearest one for an index outside the text, as that of an empty tag at its start.
engine::TextUnit CharacterAt(std::span<const engine::TextUnit> characters, int index) {
    if (characters.empty()) return {};
    return characters[static_cast<size_t>(std::clamp(index, 0, static_cast<int>(characters.size()) - 1))];
}

/// The middle of the tag's characters, at the top of the last one's line.
engine::Vector2 TopOfTag(std::span<const engine::TextUnit> characters, const DialogTextTagData& tag) {
    const engine::TextUnit last = CharacterAt(characters, tag.start + tag.charLength - 1);
    return {(CharacterAt(characters, tag.start).x + last.x + last.width) * 0.5f, last.y};
}

} // namespace

void DialogTextWith::RemoveAndSet(engine::Label& text, const DialogTextTags& tags) {
    RemoveAll();
    Set(text, tags);
}

std::int32_t DialogTextWith::GetValueFromParameter(const DialogTextTagData::Parameters& parameters,
                                                   std::string_view key, std::int32_t defaultValue) {
    const auto found = parameters.find(key);
    if (found == parameters.end() || !found->second) return defaultValue;
    return engine::ParseInt32(*found->second).value_or(defaultValue);
}

// Making room

void DialogTextWith::ConvertString(std::u16string& input, DialogTextTags& tags) {
    const std::u16string blanks(static_cast<size_t>(std::max(space, 0)), u' ');
    InsertBeforeTags(input, tags, [&](size_t index) { return tags[index].isEnd ? blanks : u""; });
}

void DialogTextWith::InsertBlocks(std::u16string& input, DialogTextTags& tags, engine::Label& messageText,
                                  const std::function<float(size_t)>& height) const {
    InsertBeforeTags(input, tags, [&](size_t index) {
        const float blockHeight = height(index);
        if (!tags[index].isEnd) return std::u16string(u"\n");
        return engine::ToUtf16(SundriesFunc::ConvertHeightToBlankString(messageText, blockHeight));
    });
}

void DialogTextWith::InsertBeforeTags(std::u16string& input, DialogTextTags& tags,
                                      const std::function<std::u16string(size_t)>& insertion) const {
    int sum = 0;
    for (size_t index = 0; index < tags.size(); ++index) {
        DialogTextTagData& tag = tags[index];
        if (Claims(tag)) {
            const std::u16string inserted = insertion(index);
            input.insert(static_cast<size_t>(tag.start + sum), inserted);
            sum += static_cast<int>(inserted.size());
        }
        tag.start += sum;
        tag.end += sum;
    }
}

// Objects

engine::Vector2 DialogTextWith::OnCharacters(Characters characters, const DialogTextTagData& tag) const {
    const engine::Vector2 top = TopOfTag(characters, tag);
    return {std::nearbyint(top.x), std::nearbyint(top.y - fontSize * 0.5f)};
}

engine::Vector2 DialogTextWith::AboveCharacters(Characters characters, const DialogTextTagData& tag) {
    const engine::Vector2 top = TopOfTag(characters, tag);
    return {std::nearbyint(top.x), std::nearbyint(top.y)};
}

engine::Vector2 DialogTextWith::AsBlock(Characters characters, const DialogTextTagData& tag) {
    return {0.0f, std::nearbyint(CharacterAt(characters, tag.start).y)};
}

engine::Ref<engine::GameObject> DialogTextWith::MakeObject(const engine::Vector2& place, UsePool usePool) {
    const engine::Ref<engine::GameObject> object = SundriesFunc::Instantiate(baseObject, usePool);
    if (!object) return nullptr;
    object->SetParent(&Owner(), engine::KeepPlace::Local);
    object->SetLocalScale(baseObject->LocalScale());
    object->SetLocalPosition({place.x, place.y, 0.0f});
    return object;
}

engine::Vector2 DialogTextWith::BaseSize() const {
    const engine::CanvasRect* rect = baseObject ? engine::CanvasRect::Find(*baseObject) : nullptr;
    return rect ? rect->SizeDelta() : engine::Vector2();
}

std::optional<std::string> DialogTextHelper::FindTag(const engine::ClassTable& kind) {
    if (!dialogTextList) dialogTextList = Owner().GetComponentsInChildren<DialogTextWith>(engine::Search::WithInactive);
    for (const engine::Ref<DialogTextWith>& handler : *dialogTextList)
        if (handler && handler->GetClass().Is(kind) && !handler->tagNames.empty()) return handler->tagNames.front();
    return std::nullopt;
}

} // namespace game
