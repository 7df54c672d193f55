/// The text of a dialog, written letter by letter. Tags that one of its handlers claims (DialogTextWith.h) become
/// objects over the text; all others go to the label's own markup.
///
///     text->SetBlock(true); // false, at a touch, writes the rest at once
///     co_await text->SetMessageTextSequential("Take <color=#e8731a>this</color> <icon=UI/Item/Coin></icon>!");
#pragma once

#include "camera/dialogs/DialogTextTagData.h"
#include "core/ComponentEx.h"

namespace engine {
class AudioClip;
class AudioSource;
class Label;
class ScrollView;
} // namespace engine

namespace game {

class DialogTextWith;

class DialogText : public ComponentEx {
    ENGINE_CLASS(DialogText, ComponentEx)

public:
    /// Real seconds of each of the two waits for the layout.
    static constexpr float TIME_WAIT = 0.05f;

    /// Ends when the whole text stands there.
    engine::Routine SetMessageTextSequential(std::string localizedMessage);
    /// Shows the text at once, as it is.
    void SetMessageText(std::string_view text);
    void ClearMessageText();
    void ResetScrollPosition();

    /// Whether printing pauses between the letters.
    bool block() const { return m_block; }
    void SetBlock(bool block) { m_block = block; }
    /// Stays true for a print that was stopped before its end.
    bool printingMessage() const { return m_printingMessage; }

    /// How long a whole message stands when the dialog goes on by itself.
    float waitEndMessageSeconds = 1.5f;

protected:
    void OnCreate() override;
    void OnDisable() override { StopTypingSound(); }

private:
    std::u16string GetStringAndTags(std::u16string input, DialogTextTags& tags) const;
    /// Lays the text out unseen and fixes its line breaks, so that no word jumps while it is written.
    engine::Routine SetHiddenMessageText(std::u16string text, std::function<void(std::u16string)> callback);
    void InsertLineFeeds(std::u16string& text);
    /// Each piece has its own markup, so that a half-written message shows no broken tag.
    void ApplyTagStringList(std::u16string_view text);
    std::string GetTag(const DialogTextTagData& tag, std::string text) const;
    void StopTypingSound();

    engine::Ref<engine::Label> hiddenMessageText;
    engine::Ref<engine::Label> messageText;
    engine::Ref<engine::GameObject> withBase; // has the handlers; its origin is the pivot of both labels
    float waitCharacterSeconds = 0.03f;
    engine::AssetRef<engine::AudioClip> typingSound;

    std::vector<engine::Ref<DialogTextWith>> with;
    std::vector<std::string> listSplitString;
    std::string sequentialMessage;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::AudioSource> updateSource;
    DialogTextTags tagData;
    bool m_block = false;
    bool m_printingMessage = false;
};

} // namespace game
