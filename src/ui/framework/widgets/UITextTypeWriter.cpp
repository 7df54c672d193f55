/*
 * Shows a message one letter at a time while a sound repeats. `TypeText` ends the typing before it
 * and starts the routine `Type`, which runs to the end of the message unless `Skip` or a new
 * message stops it.
 */
#include "ui/framework/widgets/UITextTypeWriter.h"

#include "engine/base/Utf16.h"
#include "engine/canvas/Label.h"

namespace game {

CLASS_TABLE(UITextTypeWriter, NEEDED_FIELD(text), FIELD(letterPause), FIELD(typingSound), METHOD(TypeText),
            METHOD(Skip))

void UITextTypeWriter::TypeText(std::string msg) {
    m_typing.Stop();
    StopSound();
    // Set before the routine starts, as `Type` reads it.
    m_message = std::move(msg);
    m_typing = StartRoutine(Type());
}

engine::Routine UITextTypeWriter::Type() {
    // Words that are written stay where they are.
    if (text->Wrapping() == engine::TextWrapping::On) text->SetWrapping(engine::TextWrapping::Full);
    text->SetText("");
    PlaySound();
    // The routine's own copy: `letters` and the pieces cut from it must stay valid across the
    // waits.
    const std::string message = m_message;
    const engine::CodePoints letters(message);
    for (auto letter = letters.begin(); letter != letters.end();) {
        // Stepping first makes the position the end of the letter. For "é!" in UTF-8 the cuts are
        // at 2 and 3 bytes, never inside a character.
        ++letter;
        text->SetText(std::string_view(message).substr(0, letter.BytePosition()));
        co_await engine::WaitSeconds(letterPause);
    }
    StopSound();
}

void UITextTypeWriter::Skip() {
    // Stopped first, or the next step would replace the whole message with a shorter piece.
    m_typing.Stop();
    text->SetText(m_message);
    StopSound();
}

void UITextTypeWriter::PlaySound() {
    SoundMng& sounds = SoundMng::Instance();
    m_updateSource = sounds.PlaySound(typingSound, 1.0f, 1.0f, SoundMng::Repeat::Forever);
    m_soundID = sounds.GetUniqueID(m_updateSource);
}

void UITextTypeWriter::StopSound() {
    // Others may use the source meanwhile.
    if (m_soundID != SoundMng::AnyPlay) SoundMng::Instance().StopSound(m_updateSource, m_soundID);
    m_updateSource = nullptr;
    m_soundID = SoundMng::AnyPlay;
}

} // namespace game
