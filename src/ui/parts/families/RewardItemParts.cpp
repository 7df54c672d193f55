/*
 * Fills the new mark, the grade and the quantity on a part's own object from one reward record.
 * The quantity's text comes from a chain of rules in which the first that fits wins, from a custom
 * amount down to an empty text.
 */
#include "ui/parts/families/RewardItemParts.h"

#include "core/util/GameConfig.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/parts/families/ItemParts.h"
#include "ui/parts/families/ItemRules.h"

namespace game::Parts::RewardItems {

CLASS_TABLE(IsNewRewardItem)
CLASS_TABLE(RewardItemGrade)
CLASS_TABLE(RewardItemQuantity)
CLASS_TABLE(RewardItemPrivateUse, FIELD(privateUse))
CLASS_TABLE(GoodsQuantity)
CLASS_TABLE(GoodsQuantityPrefabParts)

namespace {

std::string QuantityText(const std::shared_ptr<RewardItemData>& data) {
    if (!data) return {};
    if (data->useCustomQty) return SundriesFunc::GetDisplayNumberText(data->Quantity());
    const QZItemData* reward = data->Reward().get();
    if (!reward || data->ItemType() == TableEnum::ItemType::None) return {};
    if (!reward->quantityString.empty()) return reward->quantityString;

    const bool stacks = IsStackable(Items::ShownRow(data));
    // The row's own choice goes before the record's. Choosing 3 from a stack of 10 shows 3/10,
    // with the 3 in colour.
    const std::int32_t chosen = reward->selectCount != 0 ? reward->selectCount : data->selectCount;
    if (stacks && chosen != 0) return engine::Format("<color=#ff9412>{0}</color>/{1}", chosen, reward->quantity);
    // Goods always show their amount, other stackable items from 1 up and the rest from 2 up, so a
    // single piece gets no number.
    const bool isCounted = data->ItemType() == TableEnum::ItemType::Goods || data->Quantity() > (stacks ? 0 : 1);
    return isCounted ? SundriesFunc::GetDisplayNumberText(reward->quantity) : "";
}

} // namespace

void IsNewRewardItem::Set(RecordRef data) {
    const auto mark = GetComponent<NewMarkPrefabParts>();
    Show(this, static_cast<bool>(mark));
    if (mark) mark->SetNew(data->HasItem() && data->newState() != NewState::Old);
}

void RewardItemGrade::Set(RecordRef data) {
    if (const auto grade = GetComponent<Grade>()) grade->Set(data->HasItem() ? data->Reward()->grade : 0);
}

void RewardItemQuantity::Set(RecordRef data) {
    if (const auto quantity = GetComponent<Quantity>()) quantity->Set(QuantityText(data));
}

} // namespace game::Parts::RewardItems
