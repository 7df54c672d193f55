/*
 * Shows a live item of the player: price of enchanting, wearer, full stack and options. LiveItem
 * is the common entry; it turns an empty record into null, and each Set then falls back to a zero,
 * a hidden object or empty values. MyItemStats does the most: it writes the main option, lets each
 * line of basicOptions decide whether it applies, fills the random options and finally lays the
 * object out again.
 */
#include "ui/parts/families/MyItemParts.h"

#include "battle/flow/QZItemFormula.h"
#include "core/util/SafeGet.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/widgets/Button.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/parts/families/ItemParts.h"
#include "ui/parts/families/ItemRules.h"

namespace game::Parts::MyItems {

CLASS_TABLE(EquipmentEnchant, FIELD(button), FIELD(text))
CLASS_TABLE(MyItemEquip, FIELD(used), FIELD(myUsed))
CLASS_TABLE(MyItemEquipPortrait, FIELD(root), FIELD(characterPortrait))
CLASS_TABLE(MyItemMaxStack)
CLASS_TABLE(MyItemPrivateUse, FIELD(privateUse))
CLASS_TABLE_NAMED("MyItemStats.BasicOption", MyItemStats::BasicOption, FIELD(abilityValueType), FIELD(detailEquipValue))
CLASS_TABLE(MyItemStats, FIELD(hideDetailEquipValue), FIELD(basicOption), FIELD(basicOptions), FIELD(hp), FIELD(attack),
            FIELD(defense), FIELD(critical), FIELD(skillCoolTime), FIELD(criticalDamage),
            FIELD(isShowNextLevelBasicOption))

namespace {

/// Null for an empty record.
const QZItem* LiveItem(const std::shared_ptr<MyItemData>& data) {
    return BaseItemData::Has(data) ? data->QZItem().Get() : nullptr;
}

} // namespace

void EquipmentEnchant::Set(RecordRef data) {
    const QZItem* item = LiveItem(data);
    // The price is picked by the item's current grade; without a live item the text is 0.
    if (text) text->SetText(std::to_string(item ? SafeGet(item->upgradeMoney, item->grade()) : 0));
    if (!button) return;
    if (item) return button->SetInteractable(std::cmp_greater_equal(item->upgradeMoney.size(), item->grade()));
    // Reached only without a live item. The button is hidden if there is no row to show or its
    // upgradeType is below 1; otherwise it is left as it was.
    if (const THItemList* row = Items::ShownRow(data); !row || row->upgradeType < 1) Show(button, false);
}

void MyItemEquip::Set(RecordRef data) {
    const MyItemData::EquipState state = data->HasItem() ? data->Equip() : MyItemData::EquipState::None;
    Show(used, state == MyItemData::EquipState::Used);
    Show(myUsed, state == MyItemData::EquipState::My);
}

void MyItemEquipPortrait::Set(RecordRef data) {
    const QZItem* item = LiveItem(data);
    const bool canBeWorn = item && QZItem::IsEquipItemType(data->ItemType()) && InvenTF::Medals();
    // The medals must be there before the search, so canBeWorn tests them last and guards this
    // call. No wearer hides the root.
    const Ref<QZMedal> wearer = canBeWorn ? InvenTF::Medals()->Search(item->assignedMedalNo) : nullptr;
    SetActive(static_cast<bool>(wearer));
    if (!wearer || !characterPortrait) return;
    // The portrait takes a character record, so one is made that holds just the wearer's
    // character.
    const auto character = std::make_shared<CharacterData>();
    character->SetCharacterID(wearer->charListTableID());
    characterPortrait->Set(character);
}

void MyItemMaxStack::Set(RecordRef data) {
    const QZItem* item = LiveItem(data);
    // IsStackable also rules out a missing row, so it must come before stackQty is read. With a
    // stackQty of 99, a stack of 98 stays hidden and one of 99 shows the mark.
    Show(this, item && IsStackable(data->ItemListData()) && item->qty() == data->ItemListData()->stackQty);
}

void MyItemStats::Set(RecordRef data) {
    const QZItem* item = LiveItem(data);
    SetText(basicOption, item ? item->basicOptionString : "");
    for (const BasicOption& option : basicOptions)
        if (option.detailEquipValue) SetBasicOption(option, item);

    // Without an item the lines get the values of a default MBStateBase, not those of the item
    // before.
    const MBStateBase options = item ? item->optionStateBase : MBStateBase();
    const auto show = [&](const Ref<EquipValue>& line, float value, std::string_view key) {
        if (line) line->Set(value, key, hideDetailEquipValue);
    };
    show(attack, options.attack, "Attack_Up");
    show(hp, options.maxHp, "MaxHP_Up");
    show(defense, options.defence, "Armor_Up");
    show(critical, options.critical, "Critical_Up");
    show(skillCoolTime, options.skillCoolTime, "CurrentSkillCool");
    show(criticalDamage, options.criticalDamage, "Critical_Dam_Up");
    // Comes last, since the layout has to measure the texts and lines set above.
    if (engine::CanvasRect* rect = engine::CanvasRect::Find(Owner())) engine::Layout::Rebuild(*rect);
}

void MyItemStats::SetBasicOption(const BasicOption& option, const QZItem* item) const {
    EquipValue& line = *option.detailEquipValue;
    // At most the lines of the item's own option type stay; the others are hidden, also when there
    // is no item.
    if (!item || option.abilityValueType != item->basicOptionAbilityType) {
        line.Show(false);
        return;
    }
    const std::string& name = item->basicOptionNameString;
    const std::string& now = item->basicOptionPercentString;
    // For this purpose useValue is read as the id of the row of the next level. Without such a row
    // only the present value is shown.
    const THItemList* next = isShowNextLevelBasicOption ? RowOf<THItemList>(item->itemBase()->useValue) : nullptr;
    if (!next) return line.ShowAndSet(name, now);

    const std::string after = QZItemFormula::ItemStatePercentString(next->skillAbilityID1, {}, option.abilityValueType);
    // A line that can show a difference gets both values apart; a plain one gets them joined into
    // a single text.
    if (auto* difference = dynamic_cast<EquipValueWithStatDiff*>(&line))
        difference->ShowAndSetWithStatDiff(name, now, after);
    else
        line.ShowAndSet(name, StringMng::Instance().GetFormattedString("ITEM_STATUS_CHANGE", now, after));
}

} // namespace game::Parts::MyItems
