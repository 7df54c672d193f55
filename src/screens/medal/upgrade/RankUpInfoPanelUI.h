/// The panel on which a medal at its maximum level reaches the next rank, for a number of medals or items of one rank.
#pragma once

#include "screens/medal/upgrade/MaterialPanels.h"

namespace game {

struct RankUpResponse;

class RankUpInfoPanelUI : public MainAndMultiSubMaterialsInfoPanel {
    ENGINE_CLASS(RankUpInfoPanelUI, MainAndMultiSubMaterialsInfoPanel)

public:
    /// Null for anything but a medal, and at its last rank.
    static const THRankUp* GetRankUpData(const BaseItemData* medal);
    static bool IsAvailableMainMaterialStatic(const BaseItemData& material, ShowAlert alert);
    /// Without the row it is looked up.
    static bool IsAvailableSubMaterialStatic(const BaseItemData* main, const BaseItemData& sub, ShowAlert alert,
                                             const THRankUp* rankUpData = nullptr);
    static std::int32_t MaxSkillLevel();
    static std::int32_t MaxSkillLevelPoint();

    bool IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const override {
        return IsAvailableMainMaterialStatic(material, alert);
    }
    bool IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& sub, ShowAlert alert) const override {
        return IsAvailableSubMaterialStatic(main, sub, alert);
    }
    bool CustomItemFilter(const BaseItemData& item) const override;
    void ClearMaterials() override;

    void UpdateCurrentInfo() override;
    void ShowAvailableEffects(bool show);

    void OnClickUpgradeButton() override;
    void ShowConfirmPopup(const std::string& message, Action onClickOK);
    void ShowBuyPopup();
    void RequestRankUp();

    engine::Routine PlayResultEffect(Response response) override;
    /// For the result's clip: only the medal stays in the slots.
    void OnEventRefreshMainMedal();

protected:
    /// A stack fills all free slots that it can, with one unit each.
    void AddOrSetMaterialToList(const Material& material) override;
    void PreAddMainMaterial(const Material& material) override;
    void PostAddMainMaterial(const Material& material) override {}
    /// For a stack, the place of its first unit.
    int GetIndexOfMaterial(const Material& material) const override;
    bool IsPossibleAddSubMaterial(const BaseItemData& material, ShowAlert alert) const override;
    bool HasSpaceOfSubMaterial(const BaseItemData& material) const override;

private:
    engine::Routine ShowNewRank();
    void OnRecvRequestRankUp(const RankUpResponse& response);

    std::vector<engine::Ref<engine::GameObject>> readyEffects;
    std::vector<engine::Ref<engine::GameObject>> resultEffects; // one for each slot but the first

    const THRankUp* targetRankUpData = nullptr;
};

/// Opens the rank-up panel with a medal and an item chosen, or says why they don't fit.
class OpenRankUp : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpenRankUp, BindFiendsByViewTableEditor)

public:
    void Do(std::shared_ptr<MyMedalData> myMedalData, std::shared_ptr<MyItemData> myItemData);

private:
    engine::BoundEvent<> onDone;
};

} // namespace game
