/*
 * Builds a title from the string table and shows it on one of two text objects, the vertical or
 * the horizontal one. Initialize does the work, and the layout found for the current language
 * gives it direction, character replacements and spacing. The font is loaded on creation and
 * unloaded on destruction, so those two calls must stay paired.
 */
#include "effects/text/PellowRTTCreater.h"

#include "engine/base/Utf16.h"
#include "engine/canvas/TextHolder.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"

namespace game {

ENUM_TABLE(PellowRTTCreater::DrawDirection, MEMBER(Vertical), MEMBER(Horizontal))
CLASS_TABLE(PellowRTTCreater::SpaceByCharacter, FIELD(characterCount), FIELD(space))
CLASS_TABLE(PellowRTTCreater::ReplaceCharInfo, FIELD(origChar), FIELD(replaceChar))
CLASS_TABLE(PellowRTTCreater::SpaceBetweenLetter, FIELD(langauge), FIELD(drawDirection), FIELD(listInfo),
            FIELD(listReplaceChar))
CLASS_TABLE(PellowRTTCreater, NEEDED_FIELD(textBaseVertical), NEEDED_FIELD(textBaseHorizontal),
            NEEDED_FIELD(gradationMesh), FIELD(listSpaceBetweenLetter))

void PellowRTTCreater::OnCreate() {
    StringMng::Instance().LoadFontByLoadType(LoadType::Pellow, FontData::From::AssetBundles);
}

void PellowRTTCreater::OnFirstFrame() {
    Owner().SetPosition({0.0f, -10000.0f, 0.0f});
}

void PellowRTTCreater::OnDestroy() {
    StringMng::Instance().UnloadFontByLoadType(LoadType::Pellow);
    if (gradationMesh) gradationMesh->SetProperties({});
}

// Can be called again for another title: it sets text, direction, spacing and colours anew. A
// vertical title is an ordinary text with a line break between characters, so "ABC" becomes "A",
// "B" and "C" on three lines.
void PellowRTTCreater::Initialize(std::string_view stringTableID, const engine::Color& topColor,
                                  const engine::Color& bottomColor) {
    const bool isVertical = GetDrawDirection() == DrawDirection::Vertical;
    const std::string original = StringMng::Get(stringTableID);
    std::string title;
    size_t length = 0;
    // Goes by code point, not by byte, so that a character of several bytes is neither split by a
    // line break nor missed by the replacements.
    for (const char32_t codePoint : engine::CodePoints(original)) {
        std::string character;
        engine::AppendUtf8(character, codePoint);
        // The list is run through to its end, so a replaced character can be replaced again by a
        // later entry: with a to b and then b to c, an "a" ends as "c".
        for (const ReplaceCharInfo& replacement : GetReplaceCharList())
            if (character == replacement.origChar) character = replacement.replaceChar;
        if (isVertical && !title.empty()) title += '\n';
        title += character;
        // Counted after replacement and without the line breaks. A character outside the basic
        // plane counts as 2, which matters for the spacing lookup.
        length += engine::Utf16Length(character);
    }

    textBaseVertical->Owner().SetActive(isVertical);
    textBaseHorizontal->Owner().SetActive(!isVertical);
    LocalizeText& text = isVertical ? *textBaseVertical : *textBaseHorizontal;
    text.SetText(std::move(title));
    const auto space = static_cast<float>(GetSpaceBetweenLatter(static_cast<std::int32_t>(length)));
    // Stacked characters are lines of their own, so their gap is line spacing; the label's basic
    // line spacing is passed back unchanged.
    if (engine::TextHolder* label = text.label(); label && isVertical)
        label->SetLineSpacing(label->LineSpacing(), space);
    else if (label)
        label->SetCharacterSpacing(space);

    // Reading the properties first keeps the mesh's other values.
    engine::PropertyValues mpb = gradationMesh->Properties();
    mpb.SetColor("_EndColor", topColor);
    mpb.SetColor("_BeginColor", bottomColor);
    gradationMesh->SetProperties(std::move(mpb));
}

const PellowRTTCreater::SpaceBetweenLetter& PellowRTTCreater::CurrentLayout() const {
    // Static because a reference to it is returned. Its defaults mean vertical, no replacements
    // and a spacing of 0.
    static const SpaceBetweenLetter plain;
    const std::string& language = LocalizationManager::Instance().currentLocalizeInfo().key();
    const auto found = std::ranges::find(listSpaceBetweenLetter, language, &SpaceBetweenLetter::langauge);
    return found == listSpaceBetweenLetter.end() ? plain : *found;
}

PellowRTTCreater::DrawDirection PellowRTTCreater::GetDrawDirection() const {
    return CurrentLayout().drawDirection;
}

// The span points into the layout's own list and must not be kept beyond a change to it.
std::span<const PellowRTTCreater::ReplaceCharInfo> PellowRTTCreater::GetReplaceCharList() const {
    return CurrentLayout().listReplaceChar;
}

std::int32_t PellowRTTCreater::GetSpaceBetweenLatter(std::int32_t characterCount) const {
    const std::vector<SpaceByCharacter>& spaces = CurrentLayout().listInfo;
    // Only an exact count matches: an entry for 4 characters does nothing for a title of 5, which
    // gets 0.
    const auto found = std::ranges::find(spaces, characterCount, &SpaceByCharacter::characterCount);
    return found == spaces.end() ? 0 : found->space;
}

} // namespace game
