#include "screens/pvp/info/PVPTierItems.h"

#include "core/util/MathEx.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/PvpRows.h"
#include "ui/framework/making/OpenToolTipController.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

CLASS_TABLE(PVPTierItem, FIELD(tierIcon), FIELD(tierName), FIELD(tierUp), FIELD(rankText), FIELD(listRewards),
            FIELD(toolTipController), METHOD(OnPointerDown))
CLASS_TABLE(PVPTierItems, OVERLOAD(SetItems, void))

namespace {

std::vector<std::string> ConditionsOf(const THTier& tier) {
    const std::int32_t percent = MathEx::RoundToInt(static_cast<float>(tier.tierUpRate) * 0.0001f * 100.0f);
    const std::pair<const char*, std::int32_t> conditions[] = {
        {"PVP_TIER_UP", tier.tierUp}, {"PVP_TIER_UP_RATE", percent}, {"PVP_TIER_UP_POINT", tier.tierUpPoint}};
    std::vector<std::string> lines;
    for (const auto& [key, value] : conditions)
        if (value != 0 && StringMng::Has(key)) lines.push_back(StringMng::Instance().GetFormattedString(key, value));
    return lines;
}

} // namespace

void ShowRewardInSlot(engine::GameObject& slot, const ComponentItemDataRef& reward) {
    slot.SetActive(true);
    if (const auto cell = slot.GetComponentInChildren<SetToAllRewardItemComponents>(engine::Search::WithInactive))
        cell->Set(reward);
}

bool PVPTierItem::Set() {
    if (!Base::Set()) return false;
    const THTier* tier = Data()->tier;
    if (tierIcon) tierIcon->Set(tier);
    if (tierName) tierName->Set(tier);
    SetTierUp(tier);
    SetReward(Data()->key);
    Parts::Show(toolTipController, tier && !tier->skillAbilityDesc.empty());
    return true;
}

bool PVPTierItem::SetTierUp(const THTier* tier) {
    if (!tierUp || !tier) return false;
    std::vector<std::string> lines = ConditionsOf(*tier);
    if (lines.size() > 2) lines.clear(); // the cell has no room for all three
    Parts::Show(rankText, lines.size() == 2);
    Parts::SetText(rankText, lines.size() == 2 ? lines.front() : "");
    Parts::Show(tierUp, !lines.empty());
    return Parts::SetText(tierUp, lines.empty() ? "" : lines.back());
}

void PVPTierItem::SetReward(std::int32_t tierKey) {
    constexpr auto Kind = TableEnum::rewardType::REWARD_PVPRANKING;
    const std::int32_t count = RewardItemData::GetRewardCount(Kind, tierKey);
    for (std::int32_t index = 0; index < std::ssize(listRewards); ++index) {
        if (!Parts::Show(listRewards[index], false) || index >= count) continue;
        const auto reward = std::make_shared<RewardItemData>();
        if (!reward->Set(Kind, tierKey, index)) continue;
        listRewards[index]->GenerateParts(); // a cell may be filled before it is first active
        ShowRewardInSlot(listRewards[index]->Owner(), reward);
    }
}

void PVPTierItem::OnPointerDown(engine::Ref<engine::CanvasRect> rect) {
    if (Data() && Data()->tier && toolTipController) DescribeTierAbilities(*Data()->tier, *toolTipController);
}

void PVPTierItems::SetItems() {
    ItemList items;
    for (const THTier* tier : GTableMng::Instance().FindItems<THTier>([](const THTier&) { return true; })) {
        const Item& item = items.emplace_back(std::make_shared<PVPTierItem::ViewItem>());
        item->tier = tier;
        item->key = tier->key;
    }
    SetItems(std::move(items), ShowItems::Now, Tween::Yes);
}

} // namespace game
