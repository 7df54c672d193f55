#include "screens/medal/upgrade/UpgradeUI.h"

#include "screens/medal/upgrade/UpgradeInfoPanel.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/lists/MyMedalItems.h"
#include "ui/parts/lists/MyQZItems.h"

namespace game {

using engine::Ref;

// clang-format off
CLASS_TABLE(UpgradeUI,
    NEEDED_FIELD(panels), NEEDED_FIELD(tabView),
    NEEDED_FIELD(myMedalItemsPrefabParts), NEEDED_FIELD(sortMedal),
    NEEDED_FIELD(myEquipItemsPrefabParts), NEEDED_FIELD(sortEquip),
    NEEDED_FIELD(myConsumeItemsPrefabParts), NEEDED_FIELD(sortItem),
    NEEDED_FIELD(myExpConsumeItemsPrefabParts), NEEDED_FIELD(sortExpItem),
    READ_ONLY_PROPERTY(IsRankUp), TRIGGER_ACCESS,
    READ_ONLY_PROPERTY(IsFusion), TRIGGER_ACCESS,
    READ_ONLY_PROPERTY(IsSoul), TRIGGER_ACCESS,
    READ_ONLY_PROPERTY(IsLevelUp), TRIGGER_ACCESS,
    READ_ONLY_PROPERTY(IsSkillLevelUp), TRIGGER_ACCESS,
    WRITE_ONLY_PROPERTY(tabType, SetTabType), TRIGGER_ACCESS,
    WRITE_ONLY_PROPERTY(sortType, SetSortType), TRIGGER_ACCESS,
    WRITE_ONLY_PROPERTY(refreshInventory, RefreshInventory), TRIGGER_ACCESS,
    METHOD(InitCustomSortDelegate), METHOD(BlockBackpressed), METHOD(RefreshInventory), METHOD(UpdateSortType))
// clang-format on
CLASS_TABLE(UpgradeSelectUIPopup, METHOD(OpenRankupInfoPanel), METHOD(OpenFusionInfoPanel), METHOD(OpenSoulInfoPanel),
            METHOD(OpenLevelUpInfoPanel), METHOD(OpenSkillLevelUpInfoPanel))

// Opening and closing

void UpgradeUI::OpenMine(UpgradeType type, const unique::id& selectMedal, const unique::id& selectEquip,
                         const unique::id& selectConsume) {
    engine::AsyncStepExecutor::Start(Open(type, selectMedal, selectEquip, selectConsume));
}

engine::Routine UpgradeUI::Open(UpgradeType type, unique::id selectMedal, unique::id selectEquip,
                                unique::id selectConsume) {
    const Ref<UpgradeUI> screen = co_await CreateUIViewAsyncOperation<UpgradeUI>::Start();
    if (!screen) co_return;
    screen->SetViewData(type, selectMedal, selectEquip, selectConsume);
    screen->Open();
}

void UpgradeUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    const auto type = static_cast<UpgradeType>(GetIntParameter(parameters, "type").value_or(-1));
    if (type >= UpgradeType::RankUp && type <= UpgradeType::SkillLevelUp) SetViewData(type);
}

void UpgradeUI::SetViewData(UpgradeType type, const unique::id& selectMedal, const unique::id& selectEquip,
                            const unique::id& selectConsume) {
    const auto viewData = std::make_shared<ViewData>();
    viewData->upgradeType = type;
    viewData->selectMedal = selectMedal;
    viewData->selectEquip = selectEquip;
    viewData->selectConsume = selectConsume;
    viewData->isSet = true;
    SetData(viewData);
}

void UpgradeUI::OnViewWillAppear(bool first) {
    if (first)
        StartRoutine(InitializeView());
    else
        upgradeType = m_ownType; // a second upgrade screen may have covered this one
    if (const Ref<UpgradeInfoPanel> panel = GetCurrentOpenPanel()) panel->OnScreenAppears(true);
    Base::OnViewWillAppear(first);
}

void UpgradeUI::OnViewWillDisappear(bool last) {
    if (const Ref<UpgradeInfoPanel> panel = GetCurrentOpenPanel()) panel->OnScreenAppears(false);
    Base::OnViewWillDisappear(last);
}

engine::Routine UpgradeUI::InitializeView() {
    const ViewData viewData = GetDefinedData();
    InitUpgradePanel(viewData.upgradeType);
    const Ref<UpgradeInfoPanel> panel = GetCurrentOpenPanel();
    if (!panel) co_return;
    panel->Show(Tween::Yes);
    while (panel->IsShowing())
        co_await engine::NextFrame();
    PreSelectMedal(viewData.selectMedal);
    PreSelectEquip(viewData.selectEquip);
    PreSelectConsume(viewData.selectConsume);
}

void UpgradeUI::OnBackPressed(bool pressed) {
    if (blockBackPressed()) return;
    ClearOpenPanel();
    Base::OnBackPressed(pressed);
}

void UpgradeUI::OnViewDestroy() {
    ClearOpenPanel();
    Base::OnViewDestroy();
}

// The panel

Ref<engine::GameObject> UpgradeUI::PanelHolder() const {
    const auto index = static_cast<std::size_t>(m_ownType);
    return panels && index < panels->ChildCount() ? panels->Child(index) : nullptr;
}

void UpgradeUI::InitUpgradePanel(UpgradeType type) {
    upgradeType = m_ownType = type;
    const Ref<engine::GameObject> holder = PanelHolder();
    if (!holder) return;
    holder->SetActive(true);
    holder->GetComponent<PrefabParts>()->GenerateParts();
}

Ref<UpgradeInfoPanel> UpgradeUI::GetCurrentOpenPanel() const {
    const Ref<engine::GameObject> holder = PanelHolder();
    return holder && holder->ChildCount() > 0 ? holder->Child(0)->GetComponent<UpgradeInfoPanel>() : nullptr;
}

void UpgradeUI::ClearOpenPanel() {
    if (const Ref<UpgradeInfoPanel> panel = GetCurrentOpenPanel()) panel->ClearMaterials();
}

// The owned lists

void UpgradeUI::PreSelectMedal(const unique::id& uniqueID) {
    if (uniqueID == unique::id::zero) return;
    SetTabType(MedalTab);
    myMedalItemsPrefabParts->Select(uniqueID);
}

void UpgradeUI::PreSelectEquip(const unique::id& uniqueID) {
    if (uniqueID == unique::id::zero) return;
    SetTabType(EquipmentTab);
    myEquipItemsPrefabParts->SortAndSetEquip();
    myEquipItemsPrefabParts->Select(uniqueID);
}

void UpgradeUI::PreSelectConsume(const unique::id& uniqueID) {
    if (uniqueID == unique::id::zero) return;
    SetTabType(ConsumableTab);
    myConsumeItemsPrefabParts->SortAndSetConsumable();
    myConsumeItemsPrefabParts->Select(uniqueID);
}

void UpgradeUI::RefreshInventory(bool moveToFirstPosition) {
    const Ref<UpgradeInfoPanel> panel = GetCurrentOpenPanel();
    if (!panel) return;
    const bool sortsAgain = std::ranges::count_if(panel->GetMaterials(), [](const auto& entry) { return !!entry; }) < 2;
    const auto refresh = [sortsAgain](const auto& list) {
        if (list->IsActiveAndEnabled()) sortsAgain ? list->SortAndSet() : list->RefreshActiveViews();
    };
    refresh(myMedalItemsPrefabParts);
    refresh(myEquipItemsPrefabParts);
    refresh(myConsumeItemsPrefabParts);
    refresh(myExpConsumeItemsPrefabParts);
    if (!moveToFirstPosition) return;
    myMedalItemsPrefabParts->MoveToFirstPosition();
    myEquipItemsPrefabParts->MoveToFirstPosition();
    myConsumeItemsPrefabParts->MoveToFirstPosition();
}

void UpgradeUI::InitCustomSortDelegate() {
    const Ref<UpgradeInfoPanel> panel = GetCurrentOpenPanel();
    if (!panel) return;
    sortMedal->SetCustomSort([panel](const MedalData& first, const MedalData& second) {
        return panel->CustomMedalSortDelegate(first, second);
    });
    sortMedal->SetBeforeSetting([panel](MedalData& medal) { panel->SetMedalsDim(medal); });
    for (const Ref<SortItemsPrefabParts>& group : {sortEquip, sortItem, sortExpItem}) {
        group->SetCustomSort([panel](const RewardItemData& first, const RewardItemData& second) {
            return panel->CustomItemSortDelegate(first, second);
        });
        group->SetBeforeSetting([panel](RewardItemData& item) { panel->SetItemsDim(item); });
    }
}

void UpgradeUI::SetTabType(std::int32_t index) {
    if (tabView->isExists(index)) tabView->OnClickTabByIndex(index);
}

void UpgradeUI::SetSortType(std::int32_t index) {
    itemSortType = index;
    changedSortType = false;
    UpdateSortType();
}

void UpgradeUI::UpdateSortType() {
    if (!QZQuestTriggerManager::Instance().ExistQuestTrigger() || itemSortType < 0 || changedSortType) return;
    const Ref<Sort> group = GetSortComponent();
    if (!group) return;
    changedSortType = true;
    group->SelectSortSubButton(group->GetSortOptionByIndex(itemSortType));
}

Ref<Sort> UpgradeUI::GetSortComponent() const {
    switch (tabView->selectedIndex) {
    case MedalTab:
        return sortMedal->PartsComponent();
    case EquipmentTab:
        return sortEquip->PartsComponent();
    case ConsumableTab:
    case ExpConsumableTab:
        return sortItem->PartsComponent();
    default:
        return nullptr;
    }
}

} // namespace game
