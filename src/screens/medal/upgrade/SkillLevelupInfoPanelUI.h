/// The panel on which one of a medal's skills gains a level, for a second medal of its character or a skill book. The
/// server chooses the skill.
#pragma once

#include "net/http/ListeningComponent.h"
#include "screens/medal/upgrade/MaterialPanels.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

struct SkillUpFennikByItemResponse;
struct SkillUpFennikResponse;

class SkillLevelupInfoPanelUI : public MainAndSubMaterialInfoPanel {
    ENGINE_CLASS(SkillLevelupInfoPanelUI, MainAndSubMaterialInfoPanel)

public:
    static bool IsAvailableMainMaterialStatic(const BaseItemData& itemData, ShowAlert alert);
    static bool IsAvailableSubMaterialStatic(const BaseItemData* mainMaterial, const BaseItemData& subMaterial,
                                             ShowAlert alert);

    Material mainMaterial() const override { return itemDataList[0]; }
    void AssignMainMaterial(Material material) override { itemDataList[0] = std::move(material); }
    Material subMaterial() const override { return itemDataList[1]; }
    void AssignSubMaterial(Material material) override { itemDataList[1] = std::move(material); }
    bool IsAvailableMainMaterial(const BaseItemData& material, ShowAlert alert) const override {
        return IsAvailableMainMaterialStatic(material, alert);
    }
    bool IsAvailableSubMaterial(const BaseItemData* main, const BaseItemData& sub, ShowAlert alert) const override {
        return IsAvailableSubMaterialStatic(main, sub, alert);
    }
    bool CustomItemFilter(const BaseItemData& item) const override;
    void UpdateCurrentInfo() override;

    void OnClickSkillTree();
    void OnClickUpgradeButton() override;
    void OnClickUpgradeButtonNotAvailable();
    void ShowBuyPopup();
    /// The medal stays chosen.
    engine::Routine PlayResultEffect(Response response) override;

protected:
    bool removeSubMaterialWhenRemoveMain() const override { return true; }
    void SetSubMaterial(const Material& material) override { SetUnitsAsSubMaterial(material, 1); }
    void RemoveMainMaterial() override;
    void ShowMaterials() override;
    bool IsPossibleToAddMaterial(const BaseItemData& material) const override;

    void OnViewCreate() override;

private:
    /// The key of what the player should know of the material; null for nothing.
    const char* Warning() const;
    void AskToPay(std::int32_t price, std::shared_ptr<const HttpRequestPacket> request);
    /// It hears the reply before the inventory has the medal's new levels.
    void OnRecvSkillLevelUp(const HttpResponsePacket& response);

    engine::Ref<InteractableOrNotButton> skilltreeButton;
    engine::Ref<ToggleSwitch> toggleSwitch; // a look for each number of materials
    UpgradeReadyEvent onUpdateInfo;

    Materials itemDataList = Materials(2);
    std::shared_ptr<MedalData> backupMedalData; // as it was when the request was sent
};

/// Tells its template when a skill has gained a level.
class OnSkillLevelUp : public ListeningComponent {
    ENGINE_CLASS(OnSkillLevelUp, ListeningComponent)

private:
    void OnRecvRequestLevelUp(const SkillUpFennikResponse& response);
    void OnRecvSkillUpFennik(const SkillUpFennikByItemResponse& response);

    engine::BoundEvent<> onRefresh;
    engine::BoundEvent<> onRefreshByItem;
};

/// Opens the panel with the medal that its object shows, and with the item if that shows one too.
class OpenSkillLevelUp : public DoSomethingByMyMedal {
    ENGINE_CLASS(OpenSkillLevelUp, DoSomethingByMyMedal)

public:
    using DoSomethingByMyMedal::Do;
    void Do(RecordRef medal) override;
};

} // namespace game
