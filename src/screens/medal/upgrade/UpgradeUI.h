/// The screen on which medals grow: the panel of one kind of upgrade, and beside it what the player owns.
///
///     UpgradeUI::OpenMine(UpgradeUI::UpgradeType::LevelUp, medal->uniqueID());      // or "UpgradeUI?type=3"
#pragma once

#include "records/UniqueId.h"
#include "ui/framework/making/ViewControllerWithData.h"

namespace game {

class MyMedalItemsPrefabParts;
class MyQZItemsPrefabParts;
class Sort;
class SortItemsPrefabParts;
class SortMedalsPrefabParts;
class TabViewByContents;
class UpgradeInfoPanel;

/// The kinds of upgrade. The numbers are the places of their panels on the screen.
enum class UpgradeType : std::int32_t { RankUp = 0, Fusion = 1, Soul = 2, LevelUp = 3, SkillLevelUp = 4 };

/// `UpgradeUI::ViewData`. What is chosen at first is zero for nothing.
struct UpgradeViewData : IViewControllerData {
    std::string viewName() const override { return "UpgradeUI"; }
    bool has() const override { return isSet; }

    UpgradeType upgradeType = UpgradeType::RankUp;
    unique::id selectMedal;
    unique::id selectEquip;
    unique::id selectConsume;
    bool isSet = false;
};

class UpgradeUI : public ViewControllerInWithData<UpgradeViewData> {
    ENGINE_CLASS(UpgradeUI, ViewControllerInWithData<UpgradeViewData>)

public:
    using UpgradeType = game::UpgradeType;
    using ViewData = UpgradeViewData;
    enum Tab : std::int32_t { MedalTab = 0, EquipmentTab = 1, ConsumableTab = 2, ExpConsumableTab = 3 };

    static void OpenMine(UpgradeType type, const unique::id& selectMedal = {}, const unique::id& selectEquip = {},
                         const unique::id& selectConsume = {});
    using ViewController::Open;
    static engine::Routine Open(UpgradeType type, unique::id selectMedal, unique::id selectEquip,
                                unique::id selectConsume);
    void SetParameters(const ViewParameters& parameters) override;
    void OnBackPressed(bool pressed) override;
    void BlockBackpressed(bool setLocked) { SetBlockBackPressed(setLocked); }

    void InitUpgradePanel(UpgradeType type);
    /// This screen's panel, also while another upgrade screen covers it. Absent for a kind without a panel.
    engine::Ref<UpgradeInfoPanel> GetCurrentOpenPanel() const;

    // The owned lists.

    /// From the second material on they keep their order, so that they don't jump under the player's finger.
    void RefreshInventory(bool moveToFirstPosition);
    /// Lets the open panel dim and order them.
    void InitCustomSortDelegate();
    const engine::Ref<TabViewByContents>& TabView() const { return tabView; }
    /// The sorting of the selected tab.
    engine::Ref<Sort> GetSortComponent() const;
    void UpdateSortType();

    // As if the player had touched it in its list. Nothing for the zero id.

    void PreSelectMedal(const unique::id& uniqueID);
    void PreSelectEquip(const unique::id& uniqueID);
    void PreSelectConsume(const unique::id& uniqueID);

    // For triggers.

    static bool IsRankUp() { return upgradeType == UpgradeType::RankUp; }
    static bool IsFusion() { return upgradeType == UpgradeType::Fusion; }
    static bool IsSoul() { return upgradeType == UpgradeType::Soul; }
    static bool IsLevelUp() { return upgradeType == UpgradeType::LevelUp; }
    static bool IsSkillLevelUp() { return upgradeType == UpgradeType::SkillLevelUp; }
    void SetTabType(std::int32_t index);
    /// By its place in the sort group. It is applied only while a quest's script is loaded.
    void SetSortType(std::int32_t index);

    /// The kind of the upgrade screen that appeared last.
    static inline UpgradeType upgradeType = UpgradeType::RankUp;

    // The screen only keeps these ids for whoever sets them.
    unique::id selectedMedal;
    unique::id selectedEquipment;
    unique::id selectedConsumable;

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    void SetViewData(UpgradeType type, const unique::id& selectMedal = {}, const unique::id& selectEquip = {},
                     const unique::id& selectConsume = {});
    engine::Routine InitializeView();
    engine::Ref<engine::GameObject> PanelHolder() const;
    void ClearOpenPanel();

    engine::Ref<engine::GameObject> panels; // a holder for each kind
    engine::Ref<TabViewByContents> tabView;
    engine::Ref<MyMedalItemsPrefabParts> myMedalItemsPrefabParts;
    engine::Ref<SortMedalsPrefabParts> sortMedal;
    engine::Ref<MyQZItemsPrefabParts> myEquipItemsPrefabParts;
    engine::Ref<SortItemsPrefabParts> sortEquip;
    engine::Ref<MyQZItemsPrefabParts> myConsumeItemsPrefabParts;
    engine::Ref<SortItemsPrefabParts> sortItem;
    engine::Ref<MyQZItemsPrefabParts> myExpConsumeItemsPrefabParts;
    engine::Ref<SortItemsPrefabParts> sortExpItem;

    UpgradeType m_ownType = UpgradeType::RankUp;
    std::int32_t itemSortType = -1;
    bool changedSortType = true;
};

/// Asks which kind of upgrade the player has come for.
class UpgradeSelectUIPopup : public ViewControllerInMain {
    ENGINE_CLASS(UpgradeSelectUIPopup, ViewControllerInMain)

public:
    void OpenRankupInfoPanel() { UpgradeUI::OpenMine(UpgradeType::RankUp); }
    void OpenFusionInfoPanel() { UpgradeUI::OpenMine(UpgradeType::Fusion); }
    void OpenSoulInfoPanel() { UpgradeUI::OpenMine(UpgradeType::Soul); }
    void OpenLevelUpInfoPanel() { UpgradeUI::OpenMine(UpgradeType::LevelUp); }
    void OpenSkillLevelUpInfoPanel() { UpgradeUI::OpenMine(UpgradeType::SkillLevelUp); }
};

} // namespace game
