/// The rows of the popup that feeds a medal: one for each stack that gives experience, with how many are chosen.
#pragma once

#include "records/items/ItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/parts/families/ItemParts.h"

namespace game {

class InventoryAddExpPopup;
class MyItemSimplePrefabParts;

/// `InventoryAddExpItem::ViewData`
class InventoryAddExpItemData : public MyItemData {
public:
    std::string_view prefix() const override { return "InventoryAddExpItem.ViewData"; }
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<InventoryAddExpItemData>(*this); }

    std::int64_t GetExp() const { return std::int64_t{useQuantity} * expPerEach; }
    void SetEmpty() { useQuantity = 0; }

    engine::Ref<InventoryAddExpPopup> root;
    std::int32_t useQuantity = 0;
    std::int32_t expPerEach = 0;
};

class InventoryAddExpItem : public SetToAllComponentItemDataComponentsWithType<InventoryAddExpItemData> {
    ENGINE_CLASS(InventoryAddExpItem, SetToAllComponentItemDataComponentsWithType<InventoryAddExpItemData>)

public:
    using ViewData = InventoryAddExpItemData;

    void Set(const ComponentItemDataRef& data) override;
    void UpdateAmount();
    void SetExp(std::int32_t exp);
    void SetItemName(const std::shared_ptr<ViewData>& data) { detailitemName->Set(data); }
    void SetItemslot(const std::shared_ptr<ViewData>& data);

    void OnClickMinus();
    void OnClickAdd();
    /// Chooses as few items as reach the medal's maximum level, or all.
    void OnClickMaximum();

protected:
    using Base::Set;

private:
    bool IsPossibleAdd() const;
    /// Held to what the player has.
    void Choose(std::int64_t quantity);

    engine::Ref<MyItemSimplePrefabParts> itemParts;
    engine::Ref<Parts::Items::ItemName> detailitemName;
    engine::Ref<LocalizeText> curUseAmountText;
    engine::Ref<LocalizeText> expText;

    engine::Ref<InventoryAddExpPopup> m_root;
};

class InventoryAddExpItems : public GridList<InventoryAddExpItem::ViewData> {
    ENGINE_CLASS(InventoryAddExpItems, GridList<InventoryAddExpItem::ViewData>)

public:
    using Base::SetItems;
    /// The stacks that the popup's medal may use, with `count` of that one chosen.
    void SetItems(InventoryAddExpPopup& popup, const unique::id& item = {}, std::int32_t count = 0);
};

} // namespace game
