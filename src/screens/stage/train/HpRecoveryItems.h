/// The items that heal or revive a medal which the train has worn out: all kinds that there are, owned or not.
#pragma once

#include "records/medals/MedalData.h"
#include "ui/components/lists/GridList.h"
#include "ui/parts/lists/OwnedSelections.h"

namespace game {

/// Refuses a dimmed item, and tells the player why.
class HpRecoveryItemsSelect : public MyItemsSingleSelect {
    ENGINE_CLASS(HpRecoveryItemsSelect, MyItemsSingleSelect)

public:
    void SetTargetMedal(std::shared_ptr<MyMedalData> medal) { targetMedal = std::move(medal); }
    void OnClickView(int index, const Item& data) override;

private:
    std::shared_ptr<MyMedalData> targetMedal;
};

class HpRecoveryItems : public GridList<MyItemData> {
    ENGINE_CLASS(HpRecoveryItems, GridList<MyItemData>)

public:
    /// Lists the items, and clicks the first that the medal can use.
    void SetDataAndSelect(const std::shared_ptr<MyMedalData>& medal);
    /// Clicks the first owned item that heals. False without one.
    bool SelectHealItem() { return SelectFirstOwned(TableEnum::ItemType::Train_Heal); }

    /// Reads the amounts again, and redraws.
    void RefreshItemsQty();
    /// Dims what isn't owned, or doesn't fit a medal with that percentage.
    void RefreshItemsDim(std::int32_t hp);
    void DisableAllItems();

private:
    bool SelectFirstOwned(TableEnum::ItemType type);

    engine::Ref<HpRecoveryItemsSelect> itemsSelect;
    std::vector<TableEnum::ItemType> targetTypes;
};

/// The same items as `HpRecoveryItems` in a fixed row, only to be looked at.
class HpRecoveryItemsByStage : public FreeListWithType<MyItemData> {
    ENGINE_CLASS(HpRecoveryItemsByStage, FreeListWithType<MyItemData>)

public:
    void SetData();
    using Base::RefreshAllViews;
    void RefreshAllViews() override { SetData(); }

private:
    std::vector<TableEnum::ItemType> targetTypes;
    engine::Ref<engine::GameObject> positions; // it lists no more items than this has children
};

} // namespace game
