/// Asks with which of the player's coins to draw.
#pragma once

#include "records/items/ItemData.h"
#include "records/server/ShopRecords.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasRect;
} // namespace engine

namespace game {

class InteractableOrNotButton;
class ListItemView;
class MyQZItems;

class GachaCoinPickPopup : public ViewControllerInModal {
    ENGINE_CLASS(GachaCoinPickPopup, ViewControllerInModal)

public:
    /// Gets the goods that the coin pays for; null when none is on sale.
    using Request = ActionWith<const std::shared_ptr<ShopGoodsInfo>&>;

    /// `osn` is the coin that is chosen at first; 0 for the first in the list.
    static engine::Routine OpenView(std::int64_t osn, Request call);
    /// The player's coins, in the order of their item ids.
    static ItemListOf<MyItemData> OwnedCoins();

    // For the template.

    void OnClickView(int index, std::shared_ptr<MyItemData> data) { selectData = std::move(data); }
    void OnSetView(engine::Ref<ListItemView> view, std::shared_ptr<MyItemData> data);
    void OnRefreshed();
    void OnClickUseCoin();

protected:
    void OnViewCreate() override;
    void OnViewDidAppear(bool first) override;

private:
    engine::Ref<engine::CanvasRect> root;
    engine::Ref<engine::CanvasRect> rootOfItems;
    engine::Ref<MyQZItems> items;
    engine::Ref<engine::GameObject> blocker; // shown while the list has room to spare
    engine::Ref<InteractableOrNotButton> useButton;
    engine::Ref<engine::GameObject> emptyObject;

    Request callback;
    std::int64_t osn = 0;
    std::shared_ptr<MyItemData> selectData;
    std::shared_ptr<ShopGoodsInfo> goodsInfo;
    float maxHeightOfItems = 0.0f;
    float firstHeightOfRoot = 0.0f; // without the list
};

} // namespace game
