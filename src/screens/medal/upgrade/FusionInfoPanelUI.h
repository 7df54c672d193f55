/// The panel on which a medal and one material become a new medal, by a recipe that the player chooses first.
#pragma once

#include "screens/medal/upgrade/FusionRecipes.h"
#include "screens/medal/upgrade/MaterialPanels.h"

namespace game {

struct FusionResponse;

class FusionInfoPanelUI : public MainAndSubMaterialInfoPanel {
    ENGINE_CLASS(FusionInfoPanelUI, MainAndSubMaterialInfoPanel)

public:
    /// Whether medals that are locked or in use pass a check.
    enum class LockedMedals { Refused, Included };

    /// The level that a base medal of the rank needs, unless it was ranked up. Without the setting none reaches it.
    static std::int32_t RequireMedalLevel(TableEnum::RANK rank);
    static std::int32_t RequirePlayerLevel();
    static bool IsAvailableMainMaterialStatic(const THCharFusion* recipe, const engine::Ref<QZMedal>& medal,
                                              ShowAlert alert, LockedMedals lockedMedals);
    static bool IsAvailableSubMaterialStatic(const THCharFusion* recipe, const unique::id& id, ShowAlert alert,
                                             LockedMedals lockedMedals);

    Material subMaterial() const override { return m_subMaterial; }
    void AssignSubMaterial(Material material) override { m_subMaterial = std::move(material); }
    bool IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const override;
    bool IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& material, ShowAlert alert) const override;
    bool CustomItemFilter(const BaseItemData& item) const override;
    void UpdateCurrentInfo() override;

    void OnClickFusionRecipe() { recipeUI->Show(); }
    /// Null takes the recipe away.
    void OnClickRecipeItem(int index, std::shared_ptr<FusionRecipeItems::ViewItem> viewData);

    void OnClickUpgradeButton() override;
    void OnClickInvalidUpgrade();
    void RequestFusion();
    /// Ends when the player has closed the new medal's popup.
    engine::Routine PlayResultEffect(Response response) override;

protected:
    bool removeSubMaterialWhenRemoveMain() const override { return false; }
    void SetSubMaterial(const Material& material) override;
    void ShowMaterials() override;
    bool WillBeMainMaterial(const BaseItemData& material) const override;
    bool IsPossibleToAddMaterial(const BaseItemData& material) const override;
    /// In either place of the recipe. A locked medal is, so that a touch can tell of its lock.
    bool IsUsable(const BaseItemData& record) const override;

private:
    void OnRecvRequestFusion(const FusionResponse& response);

    engine::AssetRef<engine::AnimationClip> resultClip;
    engine::Ref<AbstractTweenPlayer> selectRecipeEffect; // for the template's events
    engine::Ref<FusionRecipeUI> recipeUI;
    UpgradeReadyEvent onMainMaterialReady;
    UpgradeReadyEvent onSubMaterialReady;
    UpgradeReadyEvent onUpgradeReady;
    UpgradeReadyEvent onSetRecipeAndEmpty;

    Material m_subMaterial;
    // What the slots show while they are empty.
    Material previewMainMaterial;
    Material previewSubMaterial;
    Material previewRewardMaterial;
    const THCharFusion* currentRecipe = nullptr;
};

} // namespace game
