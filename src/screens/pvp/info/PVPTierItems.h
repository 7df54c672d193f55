/// The table of tiers: what it takes to reach each, and what it gives.
#pragma once

#include "ui/components/lists/GridList.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/common/PVPUserTier.h"

namespace game {

struct PVPTierViewItem : ComponentItemData {
    std::string_view prefix() const override { return "PVPTierPopupItem"; }

    const THTier* tier = nullptr;
};

class PVPTierItem : public SetToAllComponentItemDataComponentsWithType<PVPTierViewItem> {
    ENGINE_CLASS(PVPTierItem, SetToAllComponentItemDataComponentsWithType<PVPTierViewItem>)

public:
    using ViewItem = PVPTierViewItem;

    /// Fills the tooltip, which its controller then opens.
    void OnPointerDown(engine::Ref<engine::CanvasRect> rect);

protected:
    bool Set() override;

private:
    bool SetTierUp(const THTier* tier);
    void SetReward(std::int32_t tierKey);

    engine::Ref<PVPUserTierIcon> tierIcon;
    engine::Ref<PVPUserTierName> tierName;
    engine::Ref<LocalizeText> tierUp;
    engine::Ref<LocalizeText> rankText;
    std::vector<engine::Ref<PrefabParts>> listRewards;
    engine::Ref<OpenToolTipController> toolTipController;
};

class PVPTierItems : public GridList<PVPTierItem::ViewItem> {
    ENGINE_CLASS(PVPTierItems, GridList<PVPTierItem::ViewItem>)

public:
    using GridList::SetItems;
    /// All tiers, in the table's order.
    void SetItems();
};

/// Shows the slot, and hands the reward to the cell in it.
void ShowRewardInSlot(engine::GameObject& slot, const ComponentItemDataRef& reward);

} // namespace game
