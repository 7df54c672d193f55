/// The shop's grid, and the cell of one of its goods.
#pragma once

#include "records/server/ShopRecords.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/misc/ObjectSelectors.h"

namespace game {

class IconAndPrice;
class InteractableOrNotButton;
class LoadSpriteInSpriteAtlasImage;
class RemainingTimeText;

/// A cell whose look can change with time looks at its goods again every second.
class ShopItem : public SetToAllComponentItemDataComponentsWithType<ShopGoodsInfo> {
    ENGINE_CLASS(ShopItem, SetToAllComponentItemDataComponentsWithType<ShopGoodsInfo>)

public:
    /// Shows what a package holds, or the story of a medal.
    void OnClickDetail();
    /// For goods that can't be bought: says why, where the cell doesn't.
    void OnNotClick();

protected:
    bool Set() override;
    void OnDisable() override { StopUpdate(); }

private:
    using GoodsRef = std::shared_ptr<ShopGoodsInfo>;

    static bool IsEnableItem(const GoodsRef& goods) { return GetDisableLineDesc(goods).empty(); }
    /// Sets `alarmText` too.
    std::string_view GetDisableDesc(const GoodsRef& goods);
    /// Empty for goods that can be bought.
    static std::string_view GetDisableLineDesc(const GoodsRef& goods);
    static std::string GetResetRemainTimeText(const GoodsRef& goods);

    void SetEnabledLook(const GoodsRef& goods);
    void SetNames(const ShopGoodsInfo& goods);
    void SetPrice(const ShopGoodsInfo& goods);
    void SetRemainTime(const ShopGoodsInfo& goods);
    void SetBuyLimit(const GoodsRef& goods);
    void SetRewardX2Mark(const ShopGoodsInfo& goods);

    void StartUpdate();
    void StopUpdate() { m_updating.Stop(); }
    engine::Routine UpdateTimeText();

    engine::Ref<LoadSpriteInSpriteAtlasImage> icon;
    engine::Ref<LocalizeText> nameText;
    engine::Ref<LocalizeText> subNameText;
    engine::Ref<engine::GameObject> bonusRoot;
    engine::Ref<LocalizeText> bonusText;
    engine::Ref<engine::GameObject> remainTimeRoot;
    engine::Ref<LocalizeText> remainTimeDescText;
    engine::Ref<RemainingTimeText> remainingTimeText;
    engine::Ref<engine::GameObject> buyLimitRoot;
    engine::Ref<LocalizeText> buyLimitText;
    engine::Ref<IconAndPrice> price;
    engine::Ref<engine::GameObject> priceEventRoot;
    engine::Ref<LocalizeText> originalPriceText;
    engine::Ref<InteractableOrNotButton> button;
    engine::Ref<engine::GameObject> enableRoot;
    engine::Ref<engine::GameObject> disableRoot;
    engine::Ref<LocalizeText> disableLineText;
    engine::Ref<LocalizeText> disableText;
    engine::Ref<engine::GameObject> rewardX2Mark;
    SellTypeSelector sellTypeSelector;
    GoodsCategorySelector goodsCategorySelector;

    bool needBuyCountTextUpdate = false;
    bool needActiveCheck = false;
    bool needEventCheck = false;
    bool savedActive = false;
    std::string_view alarmText; // a text's key
    engine::RoutineHandle m_updating;
};

class ShopItems : public GridList<ShopGoodsInfo> {
    ENGINE_CLASS(ShopItems, GridList<ShopGoodsInfo>)

public:
    using Base::SetItems;
    /// Another category than the last is shown from its beginning.
    void SetItems(TableEnum::GoodsCategory category);
    /// Sorts the shown goods by the chosen order.
    void OnSelectSort();

private:
    engine::BoundEvent<ItemList&> onAskSortList; // its listeners sort in place

    TableEnum::GoodsCategory lastUpdateCategory = TableEnum::GoodsCategory::None;
};

} // namespace game
