/// A text with a caret and a selection: what keys do to it. Places are UTF-16 units; pairs are never parted.
#pragma once

#include <string>
#include <string_view>

namespace engine {

class TextEditor {
public:
    const std::string& Text() const { return m_text; }
    /// The caret stays where it is, as far as the text reaches.
    void SetText(std::string text);

    size_t Caret() const { return m_caret; }
    size_t SelectionStart() const { return std::min(m_caret, m_anchor); }
    size_t SelectionEnd() const { return std::max(m_caret, m_anchor); }
    bool HasSelection() const { return m_caret != m_anchor; }
    std::string Selected() const;
    /// The text without the selection.
    std::string Unselected() const;

    /// Whether a move of the caret takes the selection's end along.
    enum class Selecting { No, Yes };
    void MoveTo(size_t place, Selecting selecting = Selecting::No);
    void SelectAll();

    enum class Step { Character, Word };
    size_t Before(size_t place, Step step = Step::Character) const;
    size_t Behind(size_t place, Step step = Step::Character) const;

    /// In place of the selection.
    void Insert(std::string_view text);
    /// The selection, or else what lies between the caret and the place.
    void Erase(size_t place);

private:
    size_t Held(size_t place) const;

    std::string m_text;
    std::u16string m_units;
    size_t m_caret = 0;
    size_t m_anchor = 0; // the selection's other end
};

} // namespace engine
