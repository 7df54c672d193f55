// Wearing equipment, and enchanting it.

#include "net/packets/ItemPackets.h"
#include "net/packets/MedalPackets.h"
#include "records/server/ListForms.h"
#include "sample/servers/game/Draws.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Medals.h"
#include "state/inventory/QZItem.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace standin {

namespace {

/// With so many points success is certain.
constexpr std::int32_t CertainEnchanting = 10'000;

const game::THItemList& KindOfEquipment(const Call& call, const game::ItemInfo& item) {
    const auto& kind = call.RowOf<game::THItemList>(item.itemID);
    Require(game::QZItem::IsEquipItemType(kind.itemType));
    return kind;
}

/// A unique item costs gold to take off.
void TakeEquipmentOff(Call& call, game::MedalInfo& medal) {
    if (medal.eSlot == 0) return;
    game::ItemInfo& item = call.Item(std::exchange(medal.eSlot, 0));
    item.equipYN = 0;
    const game::THItemList& kind = KindOfEquipment(call, item);
    if (kind.itemType != Call::ItemType::Equip_Unique) return;
    call.Pay(game::WealthType::Gold,
             call.tables.Setting("EQUIP_UNIQUE_PRICE_" + std::to_string(std::max(1, kind.grade))));
}

void EquipItem(Call& call, const game::EquipItemRequest& request, game::EquipItemResponse& reply) {
    game::MedalInfo& medal = call.Medal(request.tMedalNo);
    const std::int64_t before = medal.eSlot;
    game::ItemInfo& item = call.Item(request.itemNo);
    const game::THItemList& kind = KindOfEquipment(call, item);
    const bool putsOn = request.equipYn != 0;
    Require(putsOn != (medal.eSlot == item.isn));
    TakeEquipmentOff(call, medal);
    if (!putsOn) return;

    for (game::MedalInfo& wearer : call.account().medals)
        if (wearer.eSlot == item.isn) TakeEquipmentOff(call, wearer);
    medal.eSlot = item.isn;
    item.equipYN = 1;
    std::vector<game::ItemInfo> told{item};
    if (before != 0) told.push_back(call.Item(before));
    reply.items = Shared(told);
    call.Count(Call::Goal::COUNT_ITEM_FIT, 1, {{game::TableEnum::goalValueType::ItemID, kind.key}});
}

const game::THCharEquip& EnchantingStepOf(const Call& call, const game::ItemInfo& item) {
    const game::THItemList& kind = KindOfEquipment(call, item);
    const auto steps = call.tables.Where<game::THCharEquip>([&](const game::THCharEquip& step) {
        return step.upgradeType == kind.upgradeType && step.equipLevel == item.encLv;
    });
    Require(!steps.empty());
    return *steps.front();
}

/// Spends them, and gives their points of success.
std::int64_t SpendEnchantingMaterials(Call& call, const game::EnchantItemRequest& request) {
    std::int64_t points = 0;
    for (const auto& [isn, count] : game::ListForms::ReadPairList(request.items)) {
        Require(isn != request.targetItemIsn);
        const game::ItemInfo& material = call.Item(isn);
        const auto& kind = call.RowOf<game::THItemList>(material.itemID);
        const std::int32_t each =
            kind.itemType == Call::ItemType::Upgrade_Item ? kind.useValue : EnchantingStepOf(call, material).addProb;
        SpendItem(call, isn, count);
        points += each * count;
    }
    return points;
}

/// The item becomes the one that its use value names, and gains an option of that one's first group.
void RaiseEquipment(Call& call, game::ItemInfo& item) {
    ++item.encLv;
    const auto* next = call.tables.Find<game::THItemList>(KindOfEquipment(call, item).useValue);
    if (!next) return;
    item.itemID = next->key;
    item.grade = next->grade;
    if (next->optionGroup1 < 1) return;

    const auto group = call.tables.Where<game::THRandomOption>(
        [&](const game::THRandomOption& option) { return option.optionGroup == next->optionGroup1; });
    std::vector<std::int32_t> options = game::ListForms::ReadDottedNumbers(item.opt);
    options.push_back(DrawRow(call, group).skillAbilityID);
    item.opt = game::ListForms::DottedNumbers(options);
}

void EnchantItem(Call& call, const game::EnchantItemRequest& request, game::EnchantItemResponse& reply) {
    const game::THCharEquip& step = EnchantingStepOf(call, call.Item(request.targetItemIsn));
    Require(step.prob > 0);
    call.Pay(game::WealthType::Gold, step.upgradeGold);
    const std::int64_t points = step.prob + SpendEnchantingMaterials(call, request);

    game::ItemInfo& target = call.Item(request.targetItemIsn);
    if (call.world.random.Range(0, CertainEnchanting) < points) {
        RaiseEquipment(call, target);
        reply.enchantSuccess = 1;
    }
    call.Count(Call::Goal::COUNT_GRADE_UP);
    reply.item = std::make_shared<game::ItemInfo>(target);
}

} // namespace

void AddEquipmentHandlers(Handlers& handlers) {
    handlers.Add(EquipItem);
    handlers.Add(EnchantItem);
}

} // namespace standin
