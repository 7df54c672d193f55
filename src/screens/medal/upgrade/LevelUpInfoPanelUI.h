/// The panel on which a medal gains experience from other medals, and from items by way of their popup.
#pragma once

#include "screens/medal/upgrade/MaterialPanels.h"

namespace game {

class SetToAllMedalComponents;
struct ExpUpFennikByItemResponse;
struct FennikLevelUpResponse;

namespace Parts {
class LevelAndProgressUpdate;
} // namespace Parts

class LevelUpInfoPanelUI : public MainAndMultiSubMaterialsInfoPanel {
    ENGINE_CLASS(LevelUpInfoPanelUI, MainAndMultiSubMaterialsInfoPanel)

public:
    bool IsExist(const Material& material) const override;
    void ClearMaterials() override;
    void ClearSubMaterials();
    bool IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const override;
    bool IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& material, ShowAlert alert) const override;
    /// An experience item that may be used counts as chosen from then on.
    bool IsPossibleUseConsumable(const Material& material, ShowAlert alert);

    void OnScreenAppears(bool appears) override { MarkMaxLevelMedals(appears && !IsExistMainMaterial()); }
    void UpdateCurrentInfo() override;
    void ShowEmptyMainMaterial();
    void RefreshMainMedalInfo();
    /// Adds up what the materials give and cost, and has the gauge show it.
    void RefreshMaterialInfo();
    void RefreshExpItemButton();
    void OnUpdateConsumables();
    /// Clicks their tab.
    void ShowExpConsumables();

    // From the button to the request, with a question for each kind of precious material.

    void OnClickUpgradeButton() override;
    bool NeedRankWarning() const;
    void ConfirmThemeWarning();
    void ShowConfirmPopup(const std::string& message, Action onClickOK);
    void ShowBuyPopup();
    void RequestLevelUpPacket();

    engine::Routine PlayResultEffect(Response response) override;
    /// For the result's clip.
    void OnEventUpdateGauge();

protected:
    void PreAddMainMaterial(const Material& material) override;
    void PostAddMainMaterial(const Material& material) override;
    bool IsPossibleAddMaterial(const BaseItemData& material, ShowAlert alert) const override;
    bool IsPossibleAddSubMaterial(const BaseItemData& material, ShowAlert alert) const override;
    bool HasSpaceOfSubMaterial(const BaseItemData& material) const override;
    void ShowMaterials() override;

    void OnViewCreate() override;
    void OnViewDestroy() override;

private:
    /// Null without a main material.
    const QZMedalData* MainMedal() const { return MaterialChecks::MedalOf(mainMaterial().get()); }
    /// Whether the main medal would be at its maximum level with that much more.
    bool IsFullWith(std::int32_t gain) const;
    void InitializeGauge(const QZMedalData& medal, bool isShowLevelUp);
    void MarkMaxLevelMedals(bool marks);
    engine::Routine ShowGainedLevels();
    void ChooseAgain(const Material& main);

    void OnRecvRequestRankUp(const FennikLevelUpResponse& response);
    void OnRecvExpUpByItem(const ExpUpFennikByItemResponse& response);

    static inline engine::Ref<Self> s_marking; // a second such screen may lie over the first

    engine::Ref<SetToAllMedalComponents> medalComponents;
    engine::Ref<Parts::LevelAndProgressUpdate> gaugeUpdate;
    engine::Ref<InteractableOrNotButton> consumableExpItemButton;
    engine::Ref<engine::GameObject> medalLevelUpEffect; // only the clip moves it

    Material usingExpConsumable;
    std::int32_t addExp = 0;
    std::int32_t totalCost = 0;
    std::int32_t beforeLevel = 0;    // when the request was sent
    bool checkExpConsumables = true; // a new main material brings up the experience items
};

/// On the button of the experience items' tab, which opens only once a medal is chosen.
class ConsumableTabButtonCheck : public engine::Component {
    ENGINE_CLASS(ConsumableTabButtonCheck, engine::Component)

public:
    void OnClickButton();
    bool OnCheckCondition();

private:
    engine::BoundEvent<> OnSuccess;

    engine::Ref<UpgradeUI> upgradeBaseUI;
};

} // namespace game
