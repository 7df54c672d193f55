// What the player does with medals and items apart from raising them: locking, naming, selling, using, buying room.

#include "net/packets/AccountPackets.h"
#include "net/packets/ItemPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ProfilePackets.h"
#include "records/server/ListForms.h"
#include "records/server/PacketUtility.h"
#include "sample/servers/game/Draws.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Medals.h"
#include "sample/servers/game/rules/Names.h"
#include "sample/servers/game/rules/RunningEffects.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"

namespace standin {

namespace {

struct UsedItems {
    const game::THItemList& kind;
    std::int32_t count;
};

/// Spends what a request names as "serial-count", which must be of that type.
UsedItems UseItems(Call& call, std::string_view pair, Call::ItemType type) {
    const std::vector<game::ListForms::NumberPair> named = game::ListForms::ReadPairList(pair);
    Require(named.size() == 1);
    const auto [isn, count] = named.front();
    const auto& kind = call.RowOf<game::THItemList>(call.Item(isn).itemID);
    Require(kind.itemType == type);
    SpendItem(call, isn, count);
    return {kind, static_cast<std::int32_t>(count)};
}

const game::THItemList& UseOneItem(Call& call, std::string_view pair, Call::ItemType type) {
    const UsedItems used = UseItems(call, pair, type);
    Require(used.count == 1);
    return used.kind;
}

// Medals

void LockFennik(Call& call, const game::LockFennikRequest& request, game::LockFennikResponse& reply) {
    game::MedalInfo& medal = call.Medal(request.medalNo);
    medal.lockYN = medal.locked() ? 0 : 1;
    reply.medal = std::make_shared<game::MedalInfo>(medal);
}

void ChangeUserRepresentativeMedal(Call& call, const game::ChangeUserRepresentativeMedalRequest& request,
                                   game::ChangeUserRepresentativeMedalResponse& reply) {
    reply.medalNo = call.account().info.titleMedalNo = call.Medal(request.medalNo).medalNo;
}

void ChangeMedalName(Call& call, const game::ChangeMedalNameRequest& request, game::ChangeMedalNameResponse& reply) {
    game::MedalInfo& medal = call.Medal(request.medalNo);
    medal.fennikNick.Set(request.name);
    RequireName(call, medal.fennikNick.Get(), "MEDAL_NAME");
    call.Pay(game::WealthType(call.tables.Setting("MEDAL_NAME_CHANGE_ITEM_ID")),
             call.tables.Setting("MEDAL_NAME_CHANGE_ITEM_QTY"));
    reply.medal = std::make_shared<game::MedalInfo>(medal);
}

// Selling, and buying room

void SellMedal(Call& call, const game::SellMedalRequest& request, game::SellMedalResponse&) {
    const std::vector<std::int64_t> medals = game::ListForms::ReadIdList(request.medalNo);
    Require(!medals.empty());
    for (const std::int64_t medalNo : medals) {
        SpendMedal(call, medalNo);
        call.account().info.gold += call.tables.Setting("MEDAL_SELL_PRICE");
    }
}

void SellItem(Call& call, const game::SellItemRequest& request, game::SellItemResponse& reply) {
    const std::vector<game::ListForms::NumberPair> items = game::ListForms::ReadPairList(request.items);
    Require(!items.empty());
    std::vector<game::SellItemInfo> left;
    for (const auto& [isn, count] : items) {
        game::ItemInfo& item = call.Item(isn);
        const auto& kind = call.RowOf<game::THItemList>(item.itemID);
        Require(kind.inven == request.type && kind.sellPrice > 0);
        left.push_back({isn, SpendItem(call, isn, count)});
        call.account().info.gold += kind.sellPrice * count;
    }
    reply.sellItems = Shared(left);
}

void ExpandInventory(Call& call, const game::ExpandInventoryRequest& request, game::ExpandInventoryResponse& reply) {
    game::LoginAccountInfo& info = call.account().info;
    std::int32_t& capacity =
        request.invenType == game::TableEnum::InvenType::MEDAL ? info.maxMedalCnt : info.maxInvenCnt;
    const auto steps = call.tables.Where<game::THInvenExtend>([&](const game::THInvenExtend& step) {
        return step.invenType == request.invenType && step.invenSlot == capacity && step.itemValue != 0;
    });
    Require(!steps.empty());
    call.Pay(steps.front()->itemType, steps.front()->itemValue, steps.front()->itemQty);
    capacity += steps.front()->plusSlot;
    reply.maxMedalCnt = info.maxMedalCnt;
    reply.maxInvenCnt = info.maxInvenCnt;
    reply.invenType = request.invenType;
}

// Items that work at once

void ChargeEnergyByItem(Call& call, const game::ChargeEnergyByItemRequest& request, game::ChargeEnergyByItemResponse&) {
    const UsedItems batteries = UseItems(call, request.items, Call::ItemType::Battery_Item);
    call.account().info.energy += batteries.kind.useValue * batteries.count;
}

void AbilityActivateByItem(Call& call, const game::AbilityActivateByItemRequest& request,
                           game::AbilityActivateByItemResponse& reply) {
    StartEffect(call, UseOneItem(call, request.item, Call::ItemType::Ability_Item).skillAbilityID1);
    reply.userPeriodSkillList = Shared(EffectsRunningNow(call));
}

// Boxes

std::vector<const game::THRandomPick*> ContentsOf(const Call& call, const game::THItemList& box) {
    return call.tables.Where<game::THRandomPick>([&](const game::THRandomPick& row) { return row.pickID == box.key; });
}

void GrantPick(Call& call, const game::THRandomPick& row) {
    call.Grant(static_cast<Call::ItemType>(row.resultType), row.resultValue, row.resultQty);
}

void ChoiceItem(Call& call, const game::ChoiceItemRequest& request, game::ChoiceItemResponse&) {
    for (const game::THRandomPick* row : ContentsOf(call, UseOneItem(call, request.item, Call::ItemType::Choice_Item)))
        if (request.selectedItem ==
            game::PacketUtility::TripleToStringWithToken(row->resultType, row->resultValue, row->resultQty, '-'))
            return GrantPick(call, *row);
    throw Refusal{Code::BadRequest};
}

void RandomPickByItem(Call& call, const game::RandomPickByItemRequest& request, game::RandomPickByItemResponse&) {
    const game::THItemList& box = UseOneItem(call, request.item, Call::ItemType::RandomPick_Item);
    GrantPick(call, DrawRow(call, ContentsOf(call, box)));
}

} // namespace

void AddInventoryHandlers(Handlers& handlers) {
    handlers.Add(LockFennik);
    handlers.Add(ChangeUserRepresentativeMedal);
    handlers.Add(ChangeMedalName);
    handlers.Add(SellMedal);
    handlers.Add(SellItem);
    handlers.Add(ExpandInventory);
    handlers.Add(ChargeEnergyByItem);
    handlers.Add(AbilityActivateByItem);
    handlers.Add(ChoiceItem);
    handlers.Add(RandomPickByItem);
}

} // namespace standin
