/*
 * Fills the item cell, the count and the title of a popup about one owned item. ShowRecords hands
 * the records to the components that hold them, and OwnedQuantity reads the item back from there,
 * so ShowRecords has to run before ShowCount for the quantity to belong to the new item.
 */
#include "ui/parts/lists/OwnedItemPanel.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/TextHolder.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/parts/common/SmallParts.h"

namespace game {

std::string OwnedItemPanel::NameOf(const ItemRef& itemData) {
    return BaseItemData::Has(itemData) ? StringMng::Get(itemData->ItemListData()->name) : "";
}

void OwnedItemPanel::ShowRecords(const MedalRef& medalData, const ItemRef& itemData,
                                 const engine::Ref<LocalizeText>& title) {
    if (setToAllMyMedal) setToAllMyMedal->Set(medalData);
    setToAllMyItem->Set(itemData);
    const bool hasItem = BaseItemData::Has(itemData);
    SundriesFunc::SetActive(&item->Owner(), hasItem);
    if (hasItem) item->Set(itemData);
    using enum engine::HorizontalAlignment;
    // Without an item the cell is hidden and the title is centred in the free room; the label's
    // vertical alignment is passed back unchanged.
    if (engine::TextHolder* label = title ? title->label() : nullptr)
        label->SetAlignment(hasItem ? Left : Center, label->Vertical());
}

std::int32_t OwnedItemPanel::OwnedQuantity() const {
    const ItemRef itemData = myItemData();
    return BaseItemData::Has(itemData) ? itemData->Reward()->quantity : 0;
}

void OwnedItemPanel::ShowCount(std::string_view format, std::int32_t count) {
    if (const auto quantity = item->GetComponent<Parts::Quantity>())
        quantity->Set(engine::Format(format, count, OwnedQuantity()));
}

// An object listed in both groups ends up as the second call leaves it.
void OwnedItemPanel::ShowPossible(bool possible) {
    ShowAll(showWhenPossible, possible);
    ShowAll(showWhenImpossible, !possible);
}

void OwnedItemPanel::ShowAll(const Objects& objects, bool show) {
    for (const engine::Ref<engine::GameObject>& object : objects)
        SundriesFunc::SetActive(object, show);
}

} // namespace game
