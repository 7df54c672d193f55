/// The list of all fusions, with what the player has of the two things that each needs.
#pragma once

#include "screens/medal/upgrade/UpgradeMaterialSlots.h"
#include "tables/rows/CharacterRows.h"
#include "ui/components/lists/GridList.h"

namespace engine {
class Button;
} // namespace engine

namespace game {

class MyItemSimplePrefabParts;

namespace Parts::BaseItems {
class ObtainInfoButton;
} // namespace Parts::BaseItems

/// `FusionRecipeItems::ViewItem`
struct FusionRecipeViewItem : ComponentItemData {
    std::string_view prefix() const override { return "FusionRecipeItem"; }

    const THCharFusion* fusion = nullptr;
    std::int32_t validMainMaterialCount = 0;
    std::int32_t validSubMaterialCount = 0;
};

class FusionRecipeItems : public GridList<FusionRecipeViewItem> {
    ENGINE_CLASS(FusionRecipeItems, GridList<FusionRecipeViewItem>)

public:
    using ViewItem = FusionRecipeViewItem;

    void SetData();
    /// What is locked or worn counts too.
    static std::int32_t GetAvailableCount(const THCharFusion& recipe, FusionMaterialType materialType);
};

/// "2/1": what the player has, in one of two looks, and what is needed.
class FusionRecipeOwnCountText : public engine::Component {
    ENGINE_CLASS(FusionRecipeOwnCountText, engine::Component)

public:
    void Set(std::int32_t curCount, std::int32_t needCount);

private:
    Parts::TextRef possibleText;
    Parts::TextRef impossibleText;
    Parts::TextRef needCountText;
};

/// The cell of a recipe. One that the player can't use is shaded, and can't be chosen.
class FusionRecipeItem : public SetToAllComponentItemDataComponents {
    ENGINE_CLASS(FusionRecipeItem, SetToAllComponentItemDataComponents)

public:
    /// A record of what the recipe needs or makes; null without a recipe.
    static std::shared_ptr<BaseItemData> GetData(const THCharFusion* fusionData, FusionMaterialType materialType);
    static std::int32_t GetRequireMaterialCount(const THCharFusion& recipe);

    std::int32_t slotIndex() const { return listItemView ? listItemView->Index() : 0; }

protected:
    using SetToAllComponentItemDataComponents::Set;
    bool Set() override;

private:
    engine::Ref<MyItemSimplePrefabParts> mainItem;
    engine::Ref<MyItemSimplePrefabParts> materialItem;
    engine::Ref<MyItemSimplePrefabParts> rewardItem;
    engine::Ref<FusionRecipeOwnCountText> mainItemCount;
    engine::Ref<FusionRecipeOwnCountText> materialitemCount;
    engine::Ref<Parts::BaseItems::ObtainInfoButton> mainItemObtainInfoButton;
    engine::Ref<Parts::BaseItems::ObtainInfoButton> subItemObtainInfoButton;
    engine::Ref<engine::GameObject> shadeUI;
    engine::Ref<engine::Button> button;
    engine::Ref<ListItemView> listItemView;
};

/// The view around the list.
class FusionRecipeUI : public View {
    ENGINE_CLASS(FusionRecipeUI, View)

public:
    // For the template's events.

    void ShowRecipes() { Show(); }
    void HideRecipes() { Hide(); }
};

} // namespace game
