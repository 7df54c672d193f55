#include "engine/canvas/widgets/TextEditor.h"
#include "engine/base/Utf16.h"

namespace engine {

namespace {

bool IsSecondHalf(char16_t unit) {
    return unit >= 0xDC00 && unit <= 0xDFFF;
}

bool IsBlank(char16_t unit) {
    return unit == u' ' || unit == u'\n' || unit == u'\t' || unit == u'\u3000';
}

} // namespace

void TextEditor::SetText(std::string text) {
    m_text = std::move(text);
    m_units = ToUtf16(m_text);
    m_caret = Held(m_caret);
    m_anchor = Held(m_anchor);
}

size_t TextEditor::Held(size_t place) const {
    if (place >= m_units.size()) return m_units.size();
    return place > 0 && IsSecondHalf(m_units[place]) ? place - 1 : place;
}

std::string TextEditor::Selected() const {
    return ToUtf8(std::u16string_view(m_units).substr(SelectionStart(), SelectionEnd() - SelectionStart()));
}

std::string TextEditor::Unselected() const {
    if (!HasSelection()) return m_text;
    return ToUtf8(std::u16string(m_units).erase(SelectionStart(), SelectionEnd() - SelectionStart()));
}

void TextEditor::MoveTo(size_t place, Selecting selecting) {
    m_caret = Held(place);
    if (selecting == Selecting::No) m_anchor = m_caret;
}

void TextEditor::SelectAll() {
    m_anchor = 0;
    m_caret = m_units.size();
}

size_t TextEditor::Before(size_t place, Step step) const {
    if (step == Step::Character) return place == 0 ? 0 : Held(place - 1);
    while (place > 0 && IsBlank(m_units[place - 1]))
        --place;
    while (place > 0 && !IsBlank(m_units[place - 1]))
        --place;
    return place;
}

size_t TextEditor::Behind(size_t place, Step step) const {
    if (step == Step::Character) {
        const bool isPair = place + 1 < m_units.size() && IsSecondHalf(m_units[place + 1]);
        return std::min(place + (isPair ? 2 : 1), m_units.size());
    }
    while (place < m_units.size() && !IsBlank(m_units[place]))
        ++place;
    while (place < m_units.size() && IsBlank(m_units[place]))
        ++place;
    return place;
}

void TextEditor::Insert(std::string_view text) {
    const std::u16string units = ToUtf16(text);
    const size_t start = SelectionStart();
    m_units.replace(start, SelectionEnd() - start, units);
    m_text = ToUtf8(m_units);
    m_caret = m_anchor = start + units.size();
}

void TextEditor::Erase(size_t place) {
    if (!HasSelection()) m_anchor = Held(place);
    Insert({});
}

} // namespace engine
