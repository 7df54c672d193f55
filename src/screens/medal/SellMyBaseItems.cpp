#include "screens/medal/SellMyBaseItems.h"

namespace game {

CLASS_TABLE(SellMyMedals, FIELD(maxCountKey), METHOD(OnSelectedMultiData))
CLASS_TABLE(SellMyItems, FIELD(maxCountKey), METHOD(OnSelectedMultiData))
CLASS_TABLE(SellMyItems_Consumable)

std::int32_t SellMyItems_Consumable::GetSelectedCount() const {
    std::int32_t units = 0;
    for (const auto& item : selectedList)
        if (BaseItemData::Has(item)) units += item->Reward()->selectCount;
    return units;
}

} // namespace game
