/*
 * Keeps a label in step with a plain text or with the text of an id. The functions that set a text
 * record what to show and then go through RefreshText, which looks up a non-empty id in StringMng
 * and hands the result to the virtual SetLabelText. RefreshFont takes a font from the subclass's
 * FindFont and also settles which set of texts RefreshText reads, so it has to run first.
 */
#include "tables/localize/LocalizeText.h"

#include "engine/base/Utf16.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/SceneLabel.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(LocalizeText, FIELD(id), FIELD(fontName), METHOD(SetText))
CLASS_TABLE(LocalizeMeshText)
CLASS_TABLE(LocalizeMeshTextN)
CLASS_TABLE(LocalizeUIText)
CLASS_TABLE(Text3DLocalize)
CLASS_TABLE(LocalizeUITextWithLimitation, FIELD(charLimitCount), FIELD(replaceChar))

void LocalizeText::OnCreate() {
    ComponentEx::OnCreate();
    RefreshFont();
    // What was set earlier counts; the label holds only what became of it.
    if (m_originalText.empty()) m_originalText = text();
    RefreshText();
}

void LocalizeText::SetText(std::string text) {
    // With the id left in place, RefreshText would look it up and overwrite the plain text.
    id.clear();
    m_arguments.clear();
    m_originalText = std::move(text);
    RefreshText();
}

void LocalizeText::SetTextByTableID(std::string textId, std::vector<engine::FormatArgument> arguments) {
    id = std::move(textId);
    SetTextByFormat(std::move(arguments));
}

void LocalizeText::SetTextByFormat(std::vector<engine::FormatArgument> arguments) {
    m_arguments = std::move(arguments);
    m_originalText.clear();
    if (!callAwake()) RefreshFont(); // the font says whether the id is a built-in one
    RefreshText();
}

bool LocalizeText::RefreshText() {
    if (!id.empty()) {
        const StringMng& texts = StringMng::Instance();
        m_originalText = m_isBuiltInFont ? texts.GetBuiltInString(id) : texts.GetString(id);
        // The arguments stay stored, so a later refresh fills them in again. An empty list skips
        // the formatting, and a placeholder such as "{0}" stays in the text as written.
        if (!m_arguments.empty()) m_originalText = engine::Format(m_originalText, m_arguments);
    }
    SetLabelText(m_originalText);
    return !id.empty();
}

bool LocalizeText::RemoveFont() {
    engine::TextHolder* const holder = label();
    if (!holder) return false;
    // Only the label is emptied. The id and its arguments remain, so RefreshFont followed by
    // RefreshText brings the text back.
    if (!id.empty()) holder->SetText("");
    holder->SetFont(nullptr);
    return true;
}

bool LocalizeText::RefreshFont() {
    const FontRecord& record = FindFont(FontName());
    engine::TextHolder* const holder = label();
    // Leaving here keeps m_isBuiltInFont as it was, so ids are still looked up in the same set of
    // texts as before.
    if (!record.font || !holder) return false;
    holder->SetFont(record.font);
    if (record.look) record.look->ApplyTo(*holder);
    m_isBuiltInFont = record.isBuiltIn;
    return true;
}

engine::TextHolder* LocalizeText::label() const {
    return Owner().FindInterface<engine::TextHolder>();
}

std::string LocalizeText::text() const {
    const engine::TextHolder* const holder = label();
    return holder ? holder->Text() : std::string();
}

void LocalizeText::SetLabelText(std::string_view text) {
    if (engine::TextHolder* const holder = label()) holder->SetText(text);
}

engine::Color LocalizeText::color() const {
    if (const auto graphic = GetComponent<engine::Label>()) return graphic->GetColor();
    if (const auto inScene = GetComponent<engine::SceneLabel>()) return inScene->GetColor();
    return engine::Color::White();
}

void LocalizeText::SetColor(const engine::Color& color) {
    if (const auto graphic = GetComponent<engine::Label>()) graphic->SetColor(color);
    if (const auto inScene = GetComponent<engine::SceneLabel>()) inScene->SetColor(color);
}

const FontRecord& LocalizeMeshText::FindFont(const std::string& name) const {
    return StringMng::Instance().GetMeshTextFontInfo(name);
}

const FontRecord& LocalizeUIText::FindFont(const std::string& name) const {
    return StringMng::Instance().GetEngineFontInfo(name);
}

void LocalizeUITextWithLimitation::SetLabelText(std::string_view text) {
    // The limit counts only what is kept of the text, and replaceChar comes on top: with a limit
    // of 5, "ABCDEFGH" becomes "ABCDE...". A limit of 0 leaves just replaceChar of a text that
    // isn't empty. A negative limit is raised to 0 for the cast, but the test below lets such
    // texts through whole.
    const auto limit = static_cast<size_t>(std::max(charLimitCount, 0));
    if (charLimitCount < 0 || engine::Utf16Length(text) <= limit)
        LocalizeUIText::SetLabelText(text);
    else
        LocalizeUIText::SetLabelText(engine::Utf16Substring(text, 0, limit) + replaceChar);
}

} // namespace game
