/*
 * Prints a message piece by piece after working out its final layout. SetMessageTextSequential
 * separates the tags from the text, has the hidden label break it into lines, cuts it into one
 * piece per UTF-16 unit and then appends these to the visible label. The tags in tagData, the
 * pieces and the handlers' Show all count in the same units, so a step that inserts text must move
 * the tags along. Handlers must be configured before measuring and placed after it.
 */
#include "camera/dialogs/DialogTextPrefabParts.h"

#include "camera/dialogs/DialogTextWith.h"
#include "core/sound/SoundMng.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioSource.h"

namespace game {

CLASS_TABLE(DialogText, NEEDED_FIELD(hiddenMessageText), NEEDED_FIELD(messageText), NEEDED_FIELD(withBase),
            FIELD(waitCharacterSeconds), FIELD(waitEndMessageSeconds), FIELD(typingSound), METHOD(SetBlock),
            METHOD(ClearMessageText), METHOD(ResetScrollPosition))
CLASS_TABLE(DialogTextPrefabParts, METHOD(ClearMessageText), METHOD(ResetScrollPosition))

void DialogText::OnCreate() {
    ComponentEx::OnCreate();
    with.clear();
    for (engine::Component* component : withBase->Components())
        if (DialogTextWith* handler = component->As<DialogTextWith>()) with.emplace_back(handler);
    scrollRect = GetComponent<engine::ScrollView>();
    for (const engine::Ref<DialogTextWith>& handler : with)
        handler->fontSize = messageText->FontSize();
}

void DialogText::SetMessageText(std::string_view text) {
    messageText->SetText(text);
}

void DialogText::ClearMessageText() {
    for (const engine::Ref<DialogTextWith>& handler : with)
        handler->RemoveAll();
    messageText->SetText("");
    ResetScrollPosition();
}

void DialogText::ResetScrollPosition() {
    if (!scrollRect) return;
    scrollRect->StopMovement();
    scrollRect->Content()->SetAnchoredPosition({});
}

// Printing

engine::Routine DialogText::SetMessageTextSequential(std::string localizedMessage) {
    m_printingMessage = true;
    std::u16string text = GetStringAndTags(engine::ToUtf16(localizedMessage), tagData);
    // Comes before measuring because a handler may change the label's line spacing, which the
    // hidden label copies next.
    for (const engine::Ref<DialogTextWith>& handler : with)
        handler->SetConfiguration(*messageText, tagData);
    co_await SetHiddenMessageText(text, [&text](std::u16string wrapped) { text = std::move(wrapped); });
    ApplyTagStringList(text);

    sequentialMessage.clear();
    StopTypingSound(); // of a print that was cut short
    updateSource = SoundMng::Instance().PlaySound(typingSound, 1.0f, 1.0f, SoundMng::Repeat::Forever);
    // Letters that are due within one frame come together.
    double due = engine::Clock::UnscaledNow();
    for (size_t index = 0; index < listSplitString.size(); ++index) {
        sequentialMessage += listSplitString[index];
        messageText->SetText(sequentialMessage);
        for (const engine::Ref<DialogTextWith>& handler : with)
            handler->Show(static_cast<int>(index));
        // m_block is read again for each piece, so clearing it during a pause takes effect when
        // that pause ends, and the rest follows without waiting.
        if (!m_block || index + 1 == listSplitString.size()) continue;
        // A run of spaces passes without pauses up to its last one. The line above has already
        // sent the final index away, so index + 1 exists.
        if (listSplitString[index] == " " && listSplitString[index + 1] == " ") continue;
        // Counts from the planned time and not from now, so slow frames do not stretch the print.
        // With 0.03 seconds a letter and a frame that ends at 0.1, the letters due at 0.03, 0.06
        // and 0.09 come together and the next waits 0.02.
        due += waitCharacterSeconds;
        if (const double wait = due - engine::Clock::UnscaledNow(); wait > 0.0)
            co_await engine::WaitRealSeconds(static_cast<float>(wait));
    }

    for (const engine::Ref<DialogTextWith>& handler : with)
        handler->ShowAll();
    StopTypingSound();
    m_printingMessage = false;
}

void DialogText::StopTypingSound() {
    const engine::Ref<engine::AudioSource> source = std::exchange(updateSource, nullptr);
    // A source that has another clip by now is left playing.
    if (source && source->Clip() == typingSound) SoundMng::Instance().StopSound(source);
}

std::u16string DialogText::GetStringAndTags(std::u16string input, DialogTextTags& tags) const {
    tags = FindTags(input);
    // Each handler gets the text and tags as the one before it left them, so their order on
    // withBase counts.
    for (const engine::Ref<DialogTextWith>& handler : with)
        handler->ConvertString(input, tags);
    return StripTags(input, tags);
}

void DialogText::ApplyTagStringList(std::u16string_view text) {
    // The mask keeps the top six bits, which are 0xD800 for the first unit of a surrogate pair:
    // 0xD83D matches, its partner 0xDE00 does not. The first unit keeps an empty piece, so that
    // indexes still match the tags.
    const auto beginsPair = [text](size_t index) { return (text[index] & 0xFC00) == 0xD800; };
    listSplitString.assign(text.size(), {});
    for (size_t index = 0; index < text.size(); ++index) {
        // A character of two units comes whole with the second.
        if (beginsPair(index)) continue;
        const size_t first = index > 0 && beginsPair(index - 1) ? index - 1 : index;
        std::string piece = engine::ToUtf8(text.substr(first, index - first + 1));
        // Every further tag wraps the result so far, which puts the last one in tagData outermost.
        for (const DialogTextTagData& tag : tagData)
            if (tag.Encloses(static_cast<int>(index))) piece = GetTag(tag, std::move(piece));
        listSplitString[index] = std::move(piece);
    }
}

std::string DialogText::GetTag(const DialogTextTagData& tag, std::string text) const {
    // A claimed tag is drawn by its handler, so its letters get no markup from it.
    if (std::ranges::any_of(with, [&](const auto& handler) { return handler->Claims(tag); })) return text;
    const std::string value = tag.mainParameter() ? '=' + *tag.mainParameter() : "";
    return '<' + tag.tagName + value + '>' + text + "</" + tag.tagName + '>';
}

// Measuring

engine::Routine DialogText::SetHiddenMessageText(std::u16string text, std::function<void(std::u16string)> callback) {
    hiddenMessageText->Owner().SetActive(true);
    hiddenMessageText->SetFont(messageText->GetFont());
    hiddenMessageText->SetFontSize(messageText->FontSize());
    hiddenMessageText->SetLineSpacing(messageText->LineSpacing(), messageText->ExtraLineSpacing());
    hiddenMessageText->SetText(engine::ToUtf8(text));
    // Gives the label time to lay the text out, since InsertLineFeeds reads the lines it has
    // placed.
    co_await engine::WaitRealSeconds(TIME_WAIT);

    InsertLineFeeds(text);
    hiddenMessageText->SetText(engine::ToUtf8(text));
    co_await engine::WaitRealSeconds(TIME_WAIT);

    // The visible label has its final size before the first letter, and the handlers read their
    // places while the hidden label is still active.
    messageText->Place().SetSize(hiddenMessageText->Place().Size());
    for (const engine::Ref<DialogTextWith>& handler : with)
        handler->RemoveAndSet(*hiddenMessageText, tagData);
    callback(std::move(text));
    hiddenMessageText->Owner().SetActive(false);
}

void DialogText::InsertLineFeeds(std::u16string& text) {
    const std::vector<engine::TextLine>& lines = hiddenMessageText->Placed().Lines();
    // Goes from the last line to the first, because a feed moves everything behind it. With lines
    // at 0, 5 and 9, the feed at 9 leaves 5 valid; the other way round, 9 would have become 10.
    for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
        if (line->start == 0 || line->start > text.size() || text[line->start - 1] == u'\n') continue;
        text.insert(line->start, 1, u'\n');
        const auto place = static_cast<int>(line->start);
        for (DialogTextTagData& tag : tagData) {
            // For a feed at 5, a tag that starts at 7 moves to 8, while one that starts at 3 with
            // 4 letters reaches past the feed and grows to 5.
            if (tag.start >= place) {
                ++tag.start;
                ++tag.end;
            } else if (tag.start + tag.charLength > place) {
                ++tag.charLength;
            }
        }
    }
}

} // namespace game
