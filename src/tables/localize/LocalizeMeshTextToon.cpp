/*
 * Lays a text out for vertical writing when the language is Japanese and hands the result to the
 * base label; otherwise the text passes unchanged. SetVerticalIdeographic cuts the text into
 * columns of cells with TagAt and TakeCell, then writes them out row by row. FontName and
 * SetLabelText both ask IsVertical, so the vertical font goes with the grid.
 */
#include "tables/localize/LocalizeMeshTextToon.h"

#include "engine/base/Utf16.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

CLASS_TABLE(LocalizeMeshTextToon, FIELD(useVerticalLayout), FIELD(verticalLayoutFontName))

namespace {

constexpr std::string_view ColorEnd = "</color>";

/// The tag that starts at the place; empty for none.
std::string_view TagAt(std::string_view text, size_t place) {
    if (text[place] != '<') return {};
    // An opening bracket that isn't closed on its own line starts no tag and is taken as a letter.
    const size_t end = text.find_first_of(">\n", place);
    if (end == std::string_view::npos || text[end] == '\n') return {};
    return text.substr(place, end + 1 - place);
}

/// Takes what fills one cell: a letter, or two marks side by side. Narrow signs get a tab that makes up for their
/// width; it stands before those that belong to the right.
std::string TakeCell(std::string_view text, size_t& place) {
    for (const auto& [marks, cell] : {std::pair("!?", "!?"), std::pair("！！", "!!")}) {
        if (!text.substr(place).starts_with(marks)) continue;
        place += std::string_view(marks).size();
        return cell;
    }
    const char32_t letter = engine::ReadCodePoint(text, place);
    std::string cell;
    switch (letter) {
    case U'\r':
        return {};
    case U'⁉':
        return "!?";
    case U'ー':
        return "Ｉ"; // the long sound, upright
    case U'`':
    case U'｣':
        cell = "\t";
        engine::AppendUtf8(cell, letter);
        return cell;
    case U' ':
    case U'!':
    case U'.':
    case U'｢':
    case U'ｫ':
        engine::AppendUtf8(cell, letter);
        return cell + '\t';
    default:
        break;
    }
    // Capitals become full-width ones so that they fill a cell: C is 2 past A, so it becomes Ｃ, 2
    // past Ａ.
    const bool isCapital = letter >= U'A' && letter <= U'Z';
    engine::AppendUtf8(cell, isCapital ? letter - U'A' + U'Ａ' : letter);
    return cell;
}

} // namespace

std::string LocalizeMeshTextToon::SetVerticalIdeographic(std::string_view text) {
    // Starts with one column because max below needs at least one element; an empty text then
    // gives no rows and an empty grid.
    std::vector<std::vector<std::string>> columns(1);
    std::string_view color;
    for (size_t place = 0; place < text.size();) {
        if (const std::string_view tag = TagAt(text, place); !tag.empty()) {
            color = tag == ColorEnd ? std::string_view() : tag;
            place += tag.size();
        } else if (text[place] == '\n') {
            columns.emplace_back();
            ++place;
        } else {
            std::string cell = TakeCell(text, place);
            // The grid is read across the columns, so a tag left open would colour letters of
            // neighbouring columns.
            if (!color.empty()) cell = std::string(color).append(cell).append(ColorEnd);
            columns.back().push_back(std::move(cell));
        }
    }

    const size_t rowCount = std::ranges::max(columns, {}, &std::vector<std::string>::size).size();
    std::string grid;
    for (size_t row = 0; row < rowCount; ++row) {
        // The last column goes first. The lines AB and C give a first row of Ｃ and Ａ, then a row
        // of an empty cell and Ｂ. An empty cell is two tabs, as it has no letter to pass the first
        // stop.
        for (auto column = columns.rbegin(); column != columns.rend(); ++column)
            grid.append(row < column->size() ? (*column)[row] : "\t").append("\t");
        grid += '\n';
    }
    return grid;
}

bool LocalizeMeshTextToon::IsVertical() const {
    return useVerticalLayout && LocalizationManager::Instance().currentLanguage() == "Japanese";
}

const std::string& LocalizeMeshTextToon::FontName() const {
    return IsVertical() ? verticalLayoutFontName : LocalizeMeshText::FontName();
}

void LocalizeMeshTextToon::SetLabelText(std::string_view text) {
    if (IsVertical())
        LocalizeMeshText::SetLabelText(SetVerticalIdeographic(text));
    else
        LocalizeMeshText::SetLabelText(text);
}

} // namespace game
