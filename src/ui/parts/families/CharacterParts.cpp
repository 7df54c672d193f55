/*
 * Fills texts, pictures, icons and colours from a character's record. Parts that need the
 * character's table row get it from ShownRow, directly or through ColumnOf, KeyOf and ShownMedal,
 * so an empty record turns into a null, a zero value or an empty key that clears what was shown
 * before. The overloads of Set that take a plain value do the work, and can be called without a
 * record. IconByCharacter and Rank also remember what they were given, to settle the state at
 * creation and to skip repeated work.
 */
#include "ui/parts/families/CharacterParts.h"

#include "engine/draw/assets/Sprite.h"
#include "tables/rows/DialogRows.h"
#include "tables/rows/SkillRows.h"

namespace game::Parts::Characters {

CLASS_TABLE(CharacterName, FIELD(m_UseCustomName))
CLASS_TABLE(CharacterPortrait, FIELD(portrait), FIELD(hologram))
CLASS_TABLE(CharacterBigPortrait)
CLASS_TABLE(BigPortraitPrefabParts)
CLASS_TABLE(BigTribe, FIELD(tribeObjects))
CLASS_TABLE(IconByCharacter, FIELD(m_Icon))
CLASS_TABLE_NAMED("Tribe.Data", Tribe::Data, FIELD(m_Tribe), FIELD(m_IconSprite))
CLASS_TABLE(Tribe, FIELD(m_Data), FIELD(m_Text))
CLASS_TABLE(TribeColor, FIELD(images), FIELD(colors))
CLASS_TABLE(TribeColorPrefabParts, FIELD(images))
CLASS_TABLE_NAMED("PositionIcon.Data", PositionIcon::Data, FIELD(m_PositionType), FIELD(m_IconSprite),
                  FIELD(m_StringKey), FIELD(m_TextColor))
CLASS_TABLE(PositionIcon, FIELD(m_Data))
CLASS_TABLE(Position, FIELD(m_Text))
CLASS_TABLE(LimitedType, FIELD(theme))
CLASS_TABLE(PrivateUse, FIELD(root), FIELD(characterPortrait))
CLASS_TABLE(CharacterPrivateUse, FIELD(privateUse))
CLASS_TABLE(CharacterQuantity, FIELD(m_Quantity))
CLASS_TABLE(Obtain, FIELD(text))
CLASS_TABLE(Story, FIELD(text))
CLASS_TABLE(Rank, FIELD(sprites), FIELD(colors), FIELD(background), FIELD(rankImage))
CLASS_TABLE(RankPrefabParts, FIELD(showBackground), FIELD(stretch))

namespace {

/// A column of the record's row; its zero value without one.
template <class Value>
Value ColumnOf(const std::shared_ptr<CharacterData>& data, Value THCharList::* column) {
    // Enum columns become 0 without a row, a value that the parts below treat as no match:
    // BigTribe, for one, then hides all its objects.
    const THCharList* row = ShownRow(data);
    return row ? row->*column : Value{};
}

/// The prefix with the character's id; empty without a character.
std::string KeyOf(const std::shared_ptr<CharacterData>& data, std::string_view prefix) {
    // For id 1001 and the prefix CHAR_DESC_ this gives CHAR_DESC_1001. The check on the row keeps
    // a record without one from producing a key.
    return ShownRow(data) ? std::string(prefix) + std::to_string(data->ItemID()) : std::string();
}

} // namespace

// A record that has a type but no table row gives null as well, so callers need a single check.
const THCharList* ShownRow(const std::shared_ptr<CharacterData>& data) {
    return data && data->ItemType() != TableEnum::ItemType::None ? data->CharListItem() : nullptr;
}

// The cast tells a medal from a record that just names a character. The result is a plain pointer
// without ownership, for use while the record is alive.
const QZMedalData* ShownMedal(const std::shared_ptr<CharacterData>& data) {
    const auto* medal = ShownRow(data) ? dynamic_cast<const MedalData*>(data.get()) : nullptr;
    return medal ? medal->Medal().get() : nullptr;
}

// Falls back to the table's name when the option is off, the record isn't a medal with values, or
// its custom name is empty.
void CharacterName::Set(RecordRef data) {
    const QZMedalData* medal = m_UseCustomName ? ShownMedal(data) : nullptr;
    if (!medal || medal->customizedName.empty()) return SetDefaultName(data);
    SetPlayersText(GetComponent<LocalizeText>(), medal->customizedName);
}

void CharacterName::SetDefaultName(RecordRef data) {
    SetByTableID(ColumnOf(data, &THCharList::name));
}

void CharacterPortrait::Set(RecordRef data) {
    if (const THCharList* row = ShownRow(data)) return SetPortrait(*row);
    // Clears both picture and hologram, as a part that is used again would otherwise keep those of
    // the earlier character.
    ResetPortrait();
    SetHologram(TableEnum::limitedType::None);
}

void CharacterPortrait::SetPortrait(const THCharList& row) {
    LoadAndSetPortrait(row.portraitName);
    SetHologram(row.limitedType);
}

bool CharacterPortrait::SetHologram(TableEnum::limitedType limitedType) {
    return Show(hologram, limitedType == TableEnum::limitedType::Theme);
}

void CharacterBigPortrait::Set(RecordRef data) {
    if (const THCharList* row = ShownRow(data)) return Set(*row);
    SetPortraitPath({});
}

// Takes the first skill of the group whose key also has a cut scene row. If the keys are 11, 12
// and 13 and the last two have rows, 12 wins. Without a match the path is empty.
void CharacterBigPortrait::Set(const THCharList& row) {
    const THCutSceneTable* cutScene = nullptr;
    for (const THCharSkill* skill : GTableMng::Instance().Value2Items<THCharSkill>("skillGroupID", row.skillGroupID))
        if (!cutScene) cutScene = RowOf<THCutSceneTable>(skill->key);
    SetPortraitPath(cutScene ? cutScene->portraitMaterial : std::string_view());
}

bool CharacterBigPortrait::SetPortraitPath(std::string_view path) {
    const auto portrait = GetComponent<BigPortrait>();
    return portrait && portrait->SetPortraitPath(path);
}

bool BigPortraitPrefabParts::SetPortraitPath(std::string_view materialPath) {
    return PartsComponent() && PartsComponent()->SetPortraitPath(materialPath);
}

void BigTribe::Set(RecordRef data) {
    Set(ColumnOf(data, &THCharList::tribe));
}

// Value n belongs to the object at index n - 1: tribe 2 shows tribeObjects[1] and hides the
// others, and 0 hides them all. The result tells whether there are objects, not whether one is
// shown.
bool BigTribe::Set(TableEnum::TRIBE tribe) {
    for (size_t index = 0; index < tribeObjects.size(); ++index)
        Show(tribeObjects[index], static_cast<size_t>(tribe) == index + 1);
    return !tribeObjects.empty();
}

// A record may come before the creation step; the flag keeps this from hiding an icon that is
// already set.
void IconByCharacter::OnCreate() {
    if (!m_isSet) Show(m_Icon, false);
}

void IconByCharacter::SetIcon(const SpriteRef& sprite) {
    m_isSet = true;
    // The result of SetSprite decides the visibility, so an empty sprite hides the icon.
    Show(m_Icon, SetSprite(m_Icon, sprite));
}

void Tribe::Set(RecordRef data) {
    Set(ColumnOf(data, &THCharList::tribe));
}

// A tribe without an entry gets an empty sprite and an empty key, so neither icon nor text of the
// previous one remains.
void Tribe::Set(TableEnum::TRIBE tribe) {
    const auto entry = std::ranges::find(m_Data, tribe, &Data::m_Tribe);
    const bool isListed = entry != m_Data.end();
    SetIcon(isListed ? entry->m_IconSprite : SpriteRef());
    SetTextKey(m_Text, isListed ? engine::EnumText(tribe) : "");
}

void TribeColor::Set(RecordRef data) {
    Set(ColumnOf(data, &THCharList::tribe));
}

bool TribeColor::Set(TableEnum::TRIBE tribe) {
    // Leaves early on an empty list of colours, so that Nearest has at least one to pick from. The
    // index is the tribe less one: tribe 3 asks for index 2.
    if (images.empty() || colors.empty()) return false;
    for (const ImageRef& image : images)
        if (image) image->SetColor(Nearest(colors, static_cast<std::int32_t>(tribe) - 1));
    return true;
}

bool TribeColorPrefabParts::OnCreateParts() {
    // Replaces the part's own list, even with an empty one, after which its Set returns false.
    PartsComponent()->images = images;
    return true;
}

void PositionIcon::Set(RecordRef data) {
    Set(ColumnOf(data, &THCharList::type));
}

// Finds the entry and leaves the display to the virtual ShowEntry, through which Position adds its
// text. The pointer leads into m_Data and is meant for the length of the call.
void PositionIcon::Set(TableEnum::PositionType type) {
    const auto entry = std::ranges::find(m_Data, type, &Data::m_PositionType);
    ShowEntry(entry == m_Data.end() ? nullptr : &*entry);
}

void PositionIcon::ShowEntry(const Data* entry) {
    SetIcon(entry ? entry->m_IconSprite : SpriteRef());
}

void Position::ShowEntry(const Data* entry) {
    Base::ShowEntry(entry);
    // The colour is set after the key was accepted and when there is an entry, because the
    // statement dereferences both the text and the entry.
    if (SetTextKey(m_Text, entry ? entry->m_StringKey : "") && entry) m_Text->SetColor(entry->m_TextColor);
}

void LimitedType::Set(RecordRef data) {
    Show(theme, ColumnOf(data, &THCharList::limitedType) == TableEnum::limitedType::Theme);
}

void PrivateUse::Set(std::int32_t itemId) {
    const THItemList* item = RowOf<THItemList>(itemId);
    const bool isPrivate = item && item->privateCharID != 0;
    if (isPrivate && characterPortrait) {
        // CharacterPortrait takes a record, so a temporary one is made that holds just the
        // character's id. The portrait is filled before the root is shown; for an item without
        // such a character it stays unchanged under the hidden root.
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(item->privateCharID);
        characterPortrait->Set(character);
    }
    SetActive(isPrivate);
}

// A quantity of 3 is written as 3, while 1, 0 or an empty record clears the text.
void CharacterQuantity::Set(RecordRef data) {
    const bool isSeveral = BaseItemData::Has(data) && data->Quantity() > 1;
    if (Own(this, m_Quantity)) m_Quantity->Set(isSeveral ? std::to_string(data->Quantity()) : "");
}

void Obtain::Set(RecordRef data) {
    SetTextKey(text, KeyOf(data, "CHAR_OBTAIN_DESC_"));
}

void Story::Set(RecordRef data) {
    SetTextKey(text, KeyOf(data, "CHAR_DESC_"));
}

// Without a row the object is hidden and neither branch runs, since ShownMedal needs the row too.
// A medal with ranks 4 now, 6 revised and 3 at the start gets the sprite for 6 and the colour for
// 3. With a present rank of 0 it falls back to the table's rank for both.
void Rank::Set(RecordRef data) {
    const THCharList* row = ShownRow(data);
    Show(this, row != nullptr);
    if (const QZMedalData* medal = ShownMedal(data); medal && medal->curRank > 0)
        SetRank(std::max(medal->curRank, medal->revisedRank), medal->baseRank);
    else if (row)
        SetRank(static_cast<std::int32_t>(row->rank), static_cast<std::int32_t>(row->rank));
}

bool Rank::SetRank(std::int32_t curRank, std::int32_t baseRank) {
    // The remembered ranks start at -1, so a first call with rank 0 still gets through. The image
    // is checked first, so that ranks aren't remembered when nothing could be drawn.
    if (!rankImage || (curRank == m_lastCurRank && baseRank == m_lastBaseRank)) return false;
    m_lastCurRank = curRank;
    m_lastBaseRank = baseRank;
    SetSprite(rankImage, Nearest(sprites, curRank));
    if (!colors.empty()) rankImage->SetColor(Nearest(colors, baseRank));
    return true;
}

// Accepts a revised rank above the base rank that isn't already on show. With base 3 and 4 shown,
// 5 is drawn, while 3 and 4 are refused.
bool Rank::SetRevisedRank(std::int32_t revisedRank, std::int32_t baseRank) {
    return baseRank < revisedRank && revisedRank != m_lastCurRank && SetRank(revisedRank, baseRank);
}

// Anchors at the parent's corners with no size difference make it as large as the parent. Passing
// false leaves the layout as it is and doesn't undo an earlier stretch.
void Rank::Stretch(bool stretches) {
    if (!stretches) return;
    engine::CanvasRect& rect = engine::CanvasRect::Of(Owner());
    rect.SetAnchors({0.0f, 0.0f}, {1.0f, 1.0f});
    rect.SetSizeDelta({});
}

bool RankPrefabParts::OnCreateParts() {
    PartsComponent()->ShowBackground(showBackground);
    PartsComponent()->Stretch(stretch);
    return true;
}

} // namespace game::Parts::Characters
