/*
 * Fills the parts of an item's cell from its record: picture, name, descriptions, stars, tags and
 * unlock icons. Parts read the item's table row in one of two ways: HeldRow gives it only if the
 * record holds the item, while ShownRow asks just for an item type, so name, picture and stars
 * also appear for items not held. A missing row is an ordinary case, answered with empty text or a
 * hidden object. Two parts work in two steps: the special skill's tooltip keeps its texts until
 * its button is selected, and ItemExclusively keeps a character that `set` then shows.
 */
#include "ui/parts/families/ItemParts.h"

#include "battle/skills/MASkillBase.h"
#include "core/CommonConst.h"
#include "engine/canvas/LayoutGroup.h"
#include "state/inventory/QZItem.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/QuestRows.h"
#include "ui/parts/common/SkillIcons.h"
#include "ui/parts/families/ItemRules.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game::Parts::Items {

ENUM_TABLE(ItemUniqueShowOrHide::ShowHide, MEMBER(Show), MEMBER(Hide))

CLASS_TABLE(ItemPortrait, FIELD(portrait))
CLASS_TABLE(ItemName)
CLASS_TABLE(ItemDescription)
CLASS_TABLE(ItemAbilityDescription)
CLASS_TABLE(ItemUniqueDescription)
CLASS_TABLE(ItemUniqueShowOrHide, FIELD(state))
CLASS_TABLE(ItemUniqueDescriptionOpenTooltip, FIELD(pivot), METHOD(OnSelected), METHOD(OnDeselected),
            METHOD(CloseToolTip))
CLASS_TABLE(ItemStarGrade, FIELD(gradeIcon), FIELD(layoutGroup), FIELD(spacingOffset))
CLASS_TABLE_NAMED("ItemTag.GradeTagInfo", ItemTag::GradeTagInfo, FIELD(grade), FIELD(tagObject))
CLASS_TABLE(ItemTag, FIELD(gradeTags), FIELD(uniqueEquipTag), FIELD(fusionMaterialTag))
CLASS_TABLE(ItemExclusively, FIELD(text), FIELD(target), METHOD(set))
CLASS_TABLE(AvatarThumbnailBackPanel, FIELD(portrait))
CLASS_TABLE(BlockItem, FIELD(background))
CLASS_TABLE(ItemUnlockActive)
CLASS_TABLE(ItemUnlockState, FIELD(iconGoods), FIELD(iconQuest), FIELD(iconAchievement), FIELD(iconSpecial))

namespace {

/// Null unless the record holds its item.
const THItemList* HeldRow(const std::shared_ptr<ItemData>& data) {
    return BaseItemData::Has(data) ? data->ItemListData() : nullptr;
}

} // namespace

const THItemList* ShownRow(const std::shared_ptr<ItemData>& data) {
    return data && data->ItemType() != TableEnum::ItemType::None ? data->ItemListData() : nullptr;
}

void ItemPortrait::Set(RecordRef data) {
    // The order decides: a record with both a fixed icon and a row shows the fixed icon, and
    // experience comes before either. If none applies, an empty path is loaded.
    if (data->isExp())
        SetEXPPortrait();
    else if (!data->fixedIcon().empty())
        SetFixedIconPortrait(data->fixedIcon());
    else if (const THItemList* row = ShownRow(data))
        SetPortrait(*row);
    else
        LoadAndSetPortrait({});
}

bool ItemPortrait::SetEXPPortrait() {
    return LoadAndSetPortrait(CommonConst::PATH_OF_EXP_SPRITE);
}

void ItemName::Set(RecordRef data) {
    const THItemList* row = ShownRow(data);
    Set(row ? row->name : std::string_view());
}

void ItemDescription::Set(RecordRef data) {
    const THItemList* row = HeldRow(data);
    std::string text = row ? MASkillBase::SkillInfo::GetSkillDescription(row->desc, {row->skillAbilityID1}) : "";
    // IsStackable is asked even when the row is null and has to say no then, since the limit's
    // text dereferences the row.
    if (IsStackable(row)) text += "\n\n" + StackLimitText(*row);
    SetTextKey(GetComponent<LocalizeText>(), text);
}

void ItemAbilityDescription::Set(RecordRef data) {
    const THItemList* row = HeldRow(data);
    // A missing row and a missing ability both end in an empty text. Otherwise the name of the
    // enum value serves as the text key of the ability.
    if (const THSkillAbility* ability = row ? RowOf<THSkillAbility>(row->skillAbilityID1) : nullptr)
        SetTextKey(GetComponent<LocalizeText>(), "ITEM_MAIN_OPTION",
                   {StringMng::Get(engine::EnumText(ability->abilityID))});
    else
        SetText(GetComponent<LocalizeText>(), {});
}

void ItemUniqueDescription::Set(RecordRef data) {
    const THItemList* row = HeldRow(data);
    SetText(GetComponent<LocalizeText>(), row ? SpecialSkillText(*row) : "");
}

void ItemUniqueShowOrHide::Set(RecordRef data) {
    const THItemList* row = HeldRow(data);
    // With Show the object is visible if the item has a special skill, with Hide if it has none.
    // Without a row it is hidden either way, so the two settings aren't strict opposites.
    Show(this, row && (SpecialSkillOf(*row) != nullptr) == (state == ShowHide::Show));
}

void ItemUniqueDescriptionOpenTooltip::Set(RecordRef data) {
    const THItemList* row = HeldRow(data);
    // The two are kept in different forms: the name is a key that OnSelected looks up, the
    // description is finished text that it passes on as it is.
    m_nameKey = row ? row->name : "";
    m_descKey = row ? SpecialSkillText(*row) : "";
}

void ItemUniqueDescriptionOpenTooltip::OnSelected(ObjectRef button) {
    if (m_descKey.empty()) return;
    // The open tooltip closes before the target is sought, so it goes away even if the button has
    // none.
    CloseToolTip();
    if (const auto target = TooltipTarget(button)) ToolTip::Show(target, StringMng::Get(m_nameKey), m_descKey, pivot);
}

void ItemUniqueDescriptionOpenTooltip::CloseToolTip() {
    ToolTip::CloseToolTip();
}

void ItemStarGrade::Set(RecordRef data) {
    const THItemList* row = ShownRow(data);
    // Only equipment has stars; anything else counts as grade 0, which hides the part.
    SetGrade(row && row->inven == TableEnum::Inven::Equip ? row->grade : 0);
}

void ItemStarGrade::SetGrade(std::int32_t grade) {
    if (grade == 0) return Show(this, false);
    // Grade 3 with five icons shows 0, 1 and 2 and hides 3 and 4. The index is unsigned and the
    // grade signed, so cmp_less keeps a negative grade from turning into a huge one that would
    // show them all.
    for (size_t index = 0; index < gradeIcon.size(); ++index)
        Show(gradeIcon[index], std::cmp_less(index, grade));
    if (layoutGroup) {
        const float width = engine::CanvasRect::Of(layoutGroup->Owner()).Width();
        // The spacing is negative while the icons have to overlap, and grows with the grade: at a
        // width of 100 and an offset of 1, grade 3 gives 1 * 3 * 10 - 100 = -70 and grade 5 gives
        // -50.
        layoutGroup->SetSpacing(spacingOffset * static_cast<float>(grade) * (width * 0.1f) - width);
    }
    Show(this, true);
}

void ItemTag::Set(RecordRef data) {
    const THItemList* row = HeldRow(data);
    for (const GradeTagInfo& tag : gradeTags)
        Show(tag.tagObject, row && tag.grade == row->grade);
    Show(uniqueEquipTag, row && row->itemType == TableEnum::ItemType::Equip_Unique);
    if (!fusionMaterialTag) return;
    // This dereferences the row, so it may only be called behind the row test below. A recipe
    // names its material by item group, not by the item's own key.
    const auto takesIt = [&](const THCharFusion& recipe) { return recipe.materialID == row->itemGroup; };
    Show(fusionMaterialTag, row && GTableMng::Instance().ExistsItem<THCharFusion>(takesIt));
}

void ItemExclusively::Set(RecordRef data) {
    // The character is read from the live item, so a record whose id has no live item shows none.
    const Ref<QZItem> item = data ? QZItem::Search(data->UniqueID()) : nullptr;
    const THCharList* character = item ? RowOf<THCharList>(item->itemBase()->privateCharID) : nullptr;
    // Dropped before the lookup's result is used, so that a cell given another record doesn't keep
    // the previous character.
    m_character.reset();
    if (character) {
        m_character = std::make_shared<MyMedalData>();
        m_character->SetCharacterID(character->key);
        m_description =
            StringMng::Instance().GetFormattedString("TOOLTIP_ITEM_PRIVATECHAR", StringMng::Get(character->name));
    }
    set();
}

void ItemExclusively::set() {
    Show(this, m_character != nullptr);
    if (!m_character) return;
    if (target) target->Set(m_character);
    SetText(text, m_description);
}

void AvatarThumbnailBackPanel::Set(RecordRef data) {
    if (!Own(this, portrait)) return;
    const bool isFrame = data->ItemType() == TableEnum::ItemType::User_Frame;
    // For anything but a frame the image is switched off and its picture left as it was.
    Enable(portrait->portrait(), isFrame);
    if (isFrame) SetBackPanel(data->ItemID());
}

void AvatarThumbnailBackPanel::SetBackPanel(std::int32_t frameID) {
    // A frame ID without a row clears the picture, so no earlier frame's panel stays behind.
    if (const THUserFrame* row = RowOf<THUserFrame>(frameID)) return SetBackPanel(*row);
    SetPicture(Own(this, portrait), {});
}

void AvatarThumbnailBackPanel::SetBackPanel(const THUserFrame& row) {
    SetPicture(Own(this, portrait), row.bgResources);
}

void BlockItem::Set(RecordRef data) {
    Show(background, data->showDim);
}

void ItemUnlockActive::Set(RecordRef data) {
    Show(this, !BaseItemData::Has(data));
}

void ItemUnlockState::Set(RecordRef data) {
    Base::Set(data);
    // Without a rule a default one is still passed on, so the icons are set anew for this record
    // too.
    const auto unlock = UnlockRuleOf(*data).value_or(ToolTipWithUnlock::Unlock{});
    SetLockIcon(unlock.unlockType, unlock.value1);
}

void ItemUnlockState::SetLockIcon(TableEnum::unlockType type, std::int32_t value) {
    // The meaning of the value depends on the type: a quest's key for QUEST, an item's for GOODS.
    // Looking it up as a quest for another type could hit an unrelated row.
    const THQuestList* quest = type == TableEnum::unlockType::QUEST ? RowOf<THQuestList>(value) : nullptr;
    // The quest and achievement icons exclude each other, and a quest that isn't found shows
    // neither.
    const bool isAchievement = quest && (quest->questType == TableEnum::QuestType::Achievement ||
                                         quest->questType == TableEnum::QuestType::HiddenAchievement);
    Show(iconQuest, quest && !isAchievement);
    Show(iconAchievement, isAchievement);
    Show(iconSpecial, type == TableEnum::unlockType::SPECIAL);
    // Past this line the icon is there and the value is an item's key. The price is shown through
    // a record made just for it.
    if (!Show(iconGoods, type == TableEnum::unlockType::GOODS) || type != TableEnum::unlockType::GOODS) return;
    const auto price = std::make_shared<ItemData>();
    price->Set(RowOf<THItemList>(value));
    iconGoods->Set(price);
}

} // namespace game::Parts::Items
