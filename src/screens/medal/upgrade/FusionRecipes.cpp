/*
 * Fills the list of fusions and draws its cells. SetData makes a view item for each row of the
 * fusion table and stores in it how much the player has of both materials, using the fusion
 * panel's own static checks for medals. A cell's Set reads these stored counts, builds records for
 * the two materials and the reward, and lets its button be pressed when both counts suffice. A
 * cell doesn't count by itself, so a change in the inventory reaches it through a new call of
 * SetData.
 */
#include "screens/medal/upgrade/FusionRecipes.h"

#include "engine/canvas/widgets/Button.h"
#include "screens/medal/upgrade/FusionInfoPanelUI.h"
#include "state/inventory/InvenTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/parts/families/ObtainInfoButton.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;
using TableEnum::ItemType;

CLASS_TABLE(FusionRecipeItems, LIST_EVENTS, METHOD(SetData))
CLASS_TABLE(FusionRecipeOwnCountText, NEEDED_FIELD(possibleText), NEEDED_FIELD(impossibleText),
            NEEDED_FIELD(needCountText))
CLASS_TABLE(FusionRecipeItem, NEEDED_FIELD(mainItem), NEEDED_FIELD(materialItem), NEEDED_FIELD(rewardItem),
            NEEDED_FIELD(mainItemCount), NEEDED_FIELD(materialitemCount), NEEDED_FIELD(mainItemObtainInfoButton),
            NEEDED_FIELD(subItemObtainInfoButton), NEEDED_FIELD(shadeUI), NEEDED_FIELD(button), FIELD(listItemView),
            READ_ONLY_PROPERTY(slotIndex), TRIGGER_ACCESS)
CLASS_TABLE(FusionRecipeUI, engine::detail::DescribeMethod<Self, &Self::ShowRecipes>("Show"),
            engine::detail::DescribeMethod<Self, &Self::HideRecipes>("Hide"))

namespace {

// Describes a medal by character and level, without an owned medal behind it. The two zeros stand
// where the level-up panel passes the maximum level and the current rank.
std::shared_ptr<BaseItemData> MedalOfRecipe(std::int32_t characterID, std::int32_t level) {
    const auto medal = std::make_shared<MedalData>();
    medal->Set(characterID, level, 0, 0);
    return medal;
}

// For equipment materialID names an item group, so a row with that itemGroup stands for the whole
// group; for other items it is looked up as the row's own key. Without a row the record comes back
// unset, but not null.
std::shared_ptr<BaseItemData> ItemOfRecipe(const THCharFusion& recipe) {
    const THItemList* row = QZItem::IsEquipItemType(static_cast<ItemType>(recipe.materialType))
                                ? GTableMng::Instance().Value2Item<THItemList>("itemGroup", recipe.materialID)
                                : Parts::RowOf<THItemList>(recipe.materialID);
    const auto item = std::make_shared<RewardItemData>();
    if (row) item->Set(row->key, 0, recipe.materialValue);
    return item;
}

} // namespace

// The list

void FusionRecipeItems::SetData() {
    ItemList items;
    // The filter accepts every row, so fusions that the player can't make yet are listed too;
    // their cells are shaded instead.
    for (const THCharFusion* recipe : GTableMng::Instance().FindItems<THCharFusion>([](const auto&) { return true; })) {
        const Item& item = items.emplace_back(std::make_shared<ViewItem>());
        item->key = recipe->key;
        item->fusion = recipe;
        item->validMainMaterialCount = GetAvailableCount(*recipe, FusionMaterialType::Main);
        item->validSubMaterialCount = GetAvailableCount(*recipe, FusionMaterialType::Sub);
    }
    SetItems(std::move(items), ShowItems::Now, Tween::Yes);
}

// The unit depends on the material: medals and pieces of equipment count one each, while other
// items add up the quantities of their stacks. A type that is none of these gives 0, which keeps
// the recipe's button off.
std::int32_t FusionRecipeItems::GetAvailableCount(const THCharFusion& recipe, FusionMaterialType materialType) {
    using Panel = FusionInfoPanelUI;
    const auto countMedals = [](std::int32_t characterID, const auto& passes) {
        return static_cast<std::int32_t>(std::ranges::count_if(InvenTF::Medals()->SearchAll(characterID), passes));
    };
    if (materialType == FusionMaterialType::Main)
        return countMedals(recipe.baseCharID, [&](const Ref<QZMedal>& medal) {
            // Locked medals are let through, so a recipe stays open to choice even if the one
            // medal that fits it is locked.
            return Panel::IsAvailableMainMaterialStatic(&recipe, medal, ShowAlert::No, Panel::LockedMedals::Included);
        });
    if (materialType != FusionMaterialType::Sub) return 0;

    const auto type = static_cast<ItemType>(recipe.materialType);
    if (QZMedal::IsQZMedalType(type))
        return countMedals(recipe.materialID, [&](const Ref<QZMedal>& medal) {
            return Panel::IsAvailableSubMaterialStatic(&recipe, medal->uniqueID(), ShowAlert::No,
                                                       Panel::LockedMedals::Included);
        });
    // Searches by group, to match the way ItemOfRecipe reads the same field. The check for sub
    // materials isn't applied here.
    if (QZItem::IsEquipItemType(type))
        return static_cast<std::int32_t>(InvenTF::Items()->SearchByItemGroupID(recipe.materialID).size());
    if (!QZItem::IsQZItemType(type)) return 0;
    std::int32_t sum = 0;
    // Stacks of 30 and 25 make 55, not 2.
    for (const Ref<QZItem>& stack : InvenTF::Items()->SearchAllByItemID(recipe.materialID))
        sum += stack->qty();
    return sum;
}

// Its cells

void FusionRecipeOwnCountText::Set(std::int32_t curCount, std::int32_t needCount) {
    // With 2 owned and 1 needed, possibleText shows "2" before "/1"; with 0 owned, impossibleText
    // shows "0". The hidden one of the two keeps its old text.
    const bool suffices = curCount >= needCount;
    Parts::Show(possibleText, suffices);
    Parts::Show(impossibleText, !suffices);
    (suffices ? possibleText : impossibleText)->SetText(std::to_string(curCount));
    needCountText->SetText(engine::Format("/{0}", needCount));
}

// materialValue is an amount for Char_Exp alone. For a medal GetData reads the same field as a
// level, so a value of 20 means 20 experience items, but one medal shown at level 20.
std::int32_t FusionRecipeItem::GetRequireMaterialCount(const THCharFusion& recipe) {
    return static_cast<ItemType>(recipe.materialType) == ItemType::Char_Exp ? recipe.materialValue : 1;
}

std::shared_ptr<BaseItemData> FusionRecipeItem::GetData(const THCharFusion* fusionData,
                                                        FusionMaterialType materialType) {
    // A null recipe is turned into None and ends in the default case, so the other cases may use
    // fusionData without a check.
    switch (fusionData ? materialType : FusionMaterialType::None) {
    case FusionMaterialType::Main: {
        const THCharList* character = Parts::RowOf<THCharList>(fusionData->baseCharID);
        // Shows the base medal at the level that its rank requires, or at level 1 if the character
        // has no row.
        return MedalOfRecipe(fusionData->baseCharID,
                             character ? FusionInfoPanelUI::RequireMedalLevel(character->rank) : 1);
    }
    case FusionMaterialType::Sub:
        return QZMedal::IsQZMedalType(static_cast<ItemType>(fusionData->materialType))
                   ? MedalOfRecipe(fusionData->materialID, fusionData->materialValue)
                   : ItemOfRecipe(*fusionData);
    case FusionMaterialType::Reward:
        return MedalOfRecipe(fusionData->fusionCharID, 1);
    default:
        return nullptr;
    }
}

bool FusionRecipeItem::Set() {
    const auto item = std::dynamic_pointer_cast<FusionRecipeItems::ViewItem>(Data());
    // Returns before a part of the cell is touched, so nothing is drawn without a recipe.
    if (!item || !item->fusion) return false;
    const std::shared_ptr<BaseItemData> base = GetData(item->fusion, FusionMaterialType::Main);
    mainItem->Set(base);
    mainItemCount->Set(item->validMainMaterialCount, 1);
    mainItemObtainInfoButton->Set(base);

    const std::shared_ptr<BaseItemData> material = GetData(item->fusion, FusionMaterialType::Sub);
    const std::int32_t needed = GetRequireMaterialCount(*item->fusion);
    materialItem->Set(material);
    materialitemCount->Set(item->validSubMaterialCount, needed);
    subItemObtainInfoButton->Set(material);

    rewardItem->Set(GetData(item->fusion, FusionMaterialType::Reward));
    // The same needed amount feeds the text above and this test, so both agree: with 1 base medal
    // and 15 of 20 items the cell is shaded.
    const bool isUsable = item->validMainMaterialCount >= 1 && item->validSubMaterialCount >= needed;
    shadeUI->SetActive(!isUsable);
    button->SetInteractable(isUsable);
    return true;
}

} // namespace game
