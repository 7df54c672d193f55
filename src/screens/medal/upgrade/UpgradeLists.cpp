#include "screens/medal/upgrade/UpgradeLists.h"

#include "core/scene/SceneObjects.h"
#include "screens/medal/upgrade/LevelUpInfoPanelUI.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"

namespace game {

using engine::Ref;

CLASS_TABLE(UpgradeItemListSelect, LIST_SELECT_MEMBERS, SELECTS_FROM(MyMedalData), SELECTS_FROM(MyItemData),
            METHOD(CheckAndRefreshSelected))
CLASS_TABLE(UpgradeConsumableListSelect, LIST_SELECT_MEMBERS, SELECTS_FROM(MyItemData))
CLASS_TABLE(UpgradeItemFilter)

namespace {

/// Finds the screen around the part at the first call.
Ref<UpgradeInfoPanel> OpenPanelAround(const engine::Component& part, Ref<UpgradeUI>& screen) {
    if (!screen) screen = SundriesFunc::FindInParents<UpgradeUI>(&part.Owner());
    return screen ? screen->GetCurrentOpenPanel() : nullptr;
}

} // namespace

// Materials

void UpgradeItemListSelect::OnClickView(int index, const Item& data) {
    const Ref<UpgradeInfoPanel> panel = OpenPanelAround(*this, _upgradeBaseUI);
    if (!panel) return;
    const TouchBlock touchBlock;
    const Item touched = data; // the panel has the list filled anew
    if (panel->IsExist(touched))
        panel->RemoveMaterial(touched);
    else if (panel->AddMaterial(touched))
        Base::OnClickView(index, touched);
}

bool UpgradeItemListSelect::SetSelected(const Marker& marker, const Item& data) {
    const Ref<UpgradeInfoPanel> panel = OpenPanelAround(*this, _upgradeBaseUI);
    if (!marker || !panel) return false;
    const bool isChosen = panel->IsExist(data);
    marker->SetSelected(isChosen);
    if (const Item main = panel->mainMaterial(); isChosen && main) {
        using enum ListItemToggle::CheckIconType;
        marker->SetMultiSelected(true);
        marker->SetToggleIconType(main == data ? Main : Default);
    }
    return true;
}

void UpgradeItemListSelect::CheckAndRefreshSelected() {
    const Ref<UpgradeInfoPanel> panel = OpenPanelAround(*this, _upgradeBaseUI);
    if (!panel || !panel->CheckAndRefreshMaterials() || !IsActiveAndEnabled()) return;
    m_notice.Stop();
    m_notice = StartRoutine(ShowNotice());
}

engine::Routine UpgradeItemListSelect::ShowNotice() {
    co_await engine::EndOfFrame();
    MessageAlarmUI::ShowAlarm("INVEN_MSG_CHAR_EXCEPT", {.useContinue = true});
}

// Experience items

void UpgradeConsumableListSelect::OnClickView(int index, const Item& data) {
    auto* const panel = dynamic_cast<LevelUpInfoPanelUI*>(OpenPanelAround(*this, upgradeBaseUI).Get());
    if (!panel || !panel->IsPossibleUseConsumable(data, ShowAlert::Yes)) return;
    engine::AsyncStepExecutor::Start(OpenPopup(std::dynamic_pointer_cast<MyMedalData>(panel->mainMaterial()),
                                               std::dynamic_pointer_cast<MyItemData>(data), false));
}

bool UpgradeConsumableListSelect::SetSelected(const Marker& marker, const Item& data) {
    if (marker) marker->SetSelected(false);
    return static_cast<bool>(marker);
}

engine::Routine UpgradeConsumableListSelect::OpenPopup(std::shared_ptr<MyMedalData> medalData,
                                                       std::shared_ptr<MyItemData> itemData, bool showClosePopupOnly) {
    co_await InventoryDetailConsumable::OpenAndWaitAsyncOperation::Start(medalData, itemData, showClosePopupOnly);
}

// The filter

bool UpgradeItemFilter::CheckItemIsValid(const BaseItemData& item) {
    const Ref<UpgradeInfoPanel> panel = OpenPanelAround(*this, _upgradeBaseUI);
    return !panel || panel->CustomItemFilter(item);
}

bool UpgradeItemFilter::IsModified() {
    const Ref<UpgradeInfoPanel> panel = OpenPanelAround(*this, _upgradeBaseUI);
    return panel && std::exchange(m_seenUpdateCount, panel->updateCount()) != panel->updateCount();
}

} // namespace game
