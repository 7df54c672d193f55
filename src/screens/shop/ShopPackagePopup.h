/// Asks before the player pays for a package, and lists what it holds.
#pragma once

#include "records/items/ItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

class ShopPackageItems : public GridList<BaseItemData> {
    ENGINE_CLASS(ShopPackageItems, GridList<BaseItemData>)

public:
    using Base::SetItems;
    void SetItems(std::int32_t packageID);
};

class ShopPackagePopup : public BuyPopup {
    ENGINE_CLASS(ShopPackagePopup, BuyPopup)

public:
    /// The record's `rewardValue` is the package.
    static engine::Routine Create(std::shared_ptr<BuyPopupData> popupData);
    void SetListView(std::int32_t packageID);

private:
    engine::Ref<ShopPackageItems> listView;
};

} // namespace game
