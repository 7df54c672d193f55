#include "screens/medal/upgrade/UpgradeInfoPanel.h"

#include "core/scene/SceneObjects.h"
#include "engine/objects/Clock.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "state/inventory/InvenTF.h"

namespace game {

CLASS_TABLE(UpgradeInfoPanel, FIELD(onPreShowResult), FIELD(onPostShowResult), METHOD(OnClickUpgradeButton),
            METHOD(UpdateCurrentInfo))
CLASS_TABLE(UpgradeInfoPanelPrefabParts, FIELD(m_OnPreShowResult), FIELD(m_OnPostShowResult))

engine::Ref<UpgradeUI> UpgradeInfoPanel::upgradeBaseUI() {
    if (!m_UpgradeBaseUI) m_UpgradeBaseUI = SundriesFunc::FindInParents<UpgradeUI>(&Owner());
    return m_UpgradeBaseUI;
}

bool UpgradeInfoPanel::IsInFront() {
    const engine::Ref<UpgradeUI> screen = upgradeBaseUI();
    return screen && screen->IsShowingOrShown();
}

void UpgradeInfoPanel::UpdateCurrentInfo() {
    m_lastUpdateTime = static_cast<float>(engine::Clock::Now());
    ++m_updateCount;
}

QZItem::StackItemType UpgradeInfoPanel::GetStackType(const Material& material) {
    return material ? QZItem::GetStackType(material->ItemType(), material->ItemID()) : QZItem::StackItemType::None;
}

void UpgradeInfoPanel::SetSelectedQZItemCount(const Material& material, std::int32_t selectQty) {
    if (!IsStack(material)) return;
    // The player may have two stacks of one item.
    engine::Ref<QZItem> stack = InvenTF::Items()->Search(material->UniqueID());
    if (!stack) stack = InvenTF::Items()->SearchByItemID(material->ItemID());
    stack->data()->selectCount = std::max(selectQty, 0);
}

UpgradeInfoPanel::Material UpgradeInfoPanel::UnitsOf(const BaseItemData& stack, std::int32_t quantity) {
    const auto units = std::make_shared<RewardItemData>();
    units->Set(stack.ItemID(), 0, quantity, {}, stack.UniqueID());
    return units;
}

engine::Routine UpgradeInfoPanel::PlayEventAndResultEffect(Response response) {
    onPreShowResult.Call();
    const AtRoutineEnd ending{{this, [this] { onPostShowResult.Call(); }}};
    co_await PlayResultEffect(response);
}

// The panel's holder

bool UpgradeInfoPanelPrefabParts::OnCreateParts() {
    using Listener = engine::Callback<>;
    PartsComponent()->onPreShowResult.Add(Listener::To<&UpgradeInfoPanelPrefabParts::OnPreShowResult>(this));
    PartsComponent()->onPostShowResult.Add(Listener::To<&UpgradeInfoPanelPrefabParts::OnPostShowResult>(this));
    return true;
}

bool UpgradeInfoPanelPrefabParts::OnDestroyParts() {
    using Listener = engine::Callback<>;
    PartsComponent()->onPreShowResult.Remove(Listener::To<&UpgradeInfoPanelPrefabParts::OnPreShowResult>(this));
    PartsComponent()->onPostShowResult.Remove(Listener::To<&UpgradeInfoPanelPrefabParts::OnPostShowResult>(this));
    return true;
}

} // namespace game
