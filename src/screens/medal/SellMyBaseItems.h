/// The mode of an inventory's tab in which the player picks what to sell.
#pragma once

#include "core/util/GameConfig.h"
#include "records/MedalData.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

// TODO: derive from AbstractOnBackPressed; entering and leaving the mode, its bars, the price and the sale itself.
template <class T>
class SellMyBaseItems : public BindFiendsByViewTableEditor {
public:
    /// For the selection's event.
    void OnSelectedMultiData(std::shared_ptr<T> selected, const ItemListOf<T>& list) { selectedList = list; }
    std::int32_t maxCount() const { return SundriesFunc::GetGameConfigInt(maxCountKey); }
    virtual std::int32_t GetSelectedCount() const { return static_cast<std::int32_t>(selectedList.size()); }
    std::int32_t GetRemainingSellCount() const { return maxCount() - GetSelectedCount(); }

protected:
    std::string maxCountKey; // of the game's configuration
    ItemListOf<T> selectedList;
};

class SellMyMedals : public SellMyBaseItems<MedalData> {
    ENGINE_CLASS(SellMyMedals, SellMyBaseItems<MedalData>)
};

class SellMyItems : public SellMyBaseItems<MyItemData> {
    ENGINE_CLASS(SellMyItems, SellMyBaseItems<MyItemData>)
};

/// Counts units, not stacks.
class SellMyItems_Consumable : public SellMyItems {
    ENGINE_CLASS(SellMyItems_Consumable, SellMyItems)

public:
    std::int32_t GetSelectedCount() const override;
};

} // namespace game
