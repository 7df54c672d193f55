/// The shop's screen: the goods of one category, under a row of tabs. Its type says which tabs and currencies it has.
#pragma once

#include "core/CustomEventManager.h"
#include "net/http/Listening.h"
#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/making/ViewControllerWithData.h"

namespace game {

class PairTransformIcon;
class ShopItems;
class WealthGroupPrefabParts;
struct BuyGoodsResponse;
struct ShopGoodsInfo;

class ShopTab : public ComponentEx {
    ENGINE_CLASS(ShopTab, ComponentEx)

public:
    void OnClick() { onClick.Call(category); }
    void SetToggle(TableEnum::GoodsCategory current);

private:
    TableEnum::GoodsCategory category{};
    engine::Ref<PairTransformIcon> toggle;
    engine::BoundEvent<TableEnum::GoodsCategory> onClick;
};

struct ShopUIData : IViewControllerData {
    ShopUIData() = default;
    ShopUIData(ShopType shopType, TableEnum::GoodsCategory category)
        : curShopType(shopType), curCategory(category), m_has(true) {}

    std::string viewName() const override { return "ShopUI"; }
    bool has() const override { return m_has; }

    ShopType curShopType = ShopType::Lobby;
    TableEnum::GoodsCategory curCategory = TableEnum::GoodsCategory::None; ///< None for the type's own first.

private:
    bool m_has = false;
};

class ShopUI : public Listening<ViewControllerWithData<ShopUIData>>, public IEventListener {
    ENGINE_CLASS(ShopUI, Listening<ViewControllerWithData<ShopUIData>>)

public:
    using ShopType = game::ShopType;

    using Base::Open;
    static engine::Routine Open(ShopType shopType, TableEnum::GoodsCategory category);
    /// "shopType", and "category" or the "itemType" that is looked for; each as a number or by name.
    void SetParameters(const ViewParameters& parameters) override;
    /// The next `SetView` shows it.
    void Set(ShopType shopType, TableEnum::GoodsCategory category);
    void SetView();
    void RefreshGridView();

    /// In a battle the shop lies over it, and the battle goes on.
    engine::Ref<ViewControllerStack> ViewStack() const override;

    // For the template.

    void OnClickSwitchTab(TableEnum::GoodsCategory category);
    void OnClickItem(int index, std::shared_ptr<ShopGoodsInfo> data);

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnDestroy() override;

private:
    void SetShopType(ShopType shopType);
    void SetCategory(TableEnum::GoodsCategory category);

    void OnDayChanged() { RefreshGridView(); }
    void OnRefreshShop() { SetView(); }
    void OnRecvBuyGoods(const BuyGoodsResponse& response);

    engine::Ref<engine::GameObject> root; // hidden until the goods are known
    engine::Ref<LocalizeText> titleText;
    engine::Ref<ShopItems> gridView;
    engine::Ref<WealthGroupPrefabParts> wealthGroup;
    std::vector<engine::Ref<ShopTab>> shopTabs;
    ShopTypeSelector shopTypeSelector;
    GoodsCategorySelector goodsCategorySelector;
};

} // namespace game
