// The logs of the shop and of items.
#include "core/prefs/UserPlayerPrefs.h"
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/ItemPackets.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ShopPackets.h"
#include "net/packets/StagePackets.h"
#include "records/server/ListForms.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/WealthTF.h"

namespace game {

namespace {

// The key is stored on the player's device. Renaming it would make the log go out once more for
// players who have already sent it.
constexpr std::string_view ShopFirstOpenKey = "ZTLOG_ShopFirstOpen";
// A purchase counts as a draw of ten from 10 medals upwards: 9 give false, 10 and 12 give true.
constexpr std::size_t MedalsOfTenDraw = 10;

// Takes either of the two box replies, as both have items and medals. The one list of items feeds
// the used items as well as the gained equipment and consumables.
void AddOpenedBox(ZTLogBuilder& log, const auto& reply) {
    log.AddArrUseConsume(reply.items)
        .AddArrGetMedal(reply.medals)
        .AddArrGetEquip(reply.items)
        .AddArrGetConsume(reply.items);
}

// Finds the medal whose equipment number equals the item's. Answers null when the item isn't worn
// or no held medal matches, and the last match wins because the loop runs to the end.
engine::Ref<QZMedal> WearerOf(const ItemInfo& item) {
    engine::Ref<QZMedal> wearer;
    for (const engine::Ref<QZMedal>& medal : InvenTF::Medals()->listMedal())
        if (item.Equiped() && medal->equipIsn.osn == item.isn) wearer = medal;
    return wearer;
}

} // namespace

// The shop

void ZTLogManager::ShopFirstOpen() {
    // Only the existence of the key counts, not its value. It is stored before the log is sent, so
    // a later call stops here.
    if (UserPlayerPrefs::HasKey(ShopFirstOpenKey)) return;
    UserPlayerPrefs::SetString(ShopFirstOpenKey, "");
    Send(GameLogs::ShopFirstOpen);
}

void ZTLogManager::OnRecvBuyGoods(const BuyGoodsResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::ShopBuy, [&](ZTLogBuilder& log) {
        log.AddToMap("ItemId", reply.goodsId)
            .AddCategory(reply.goodsId)
            .AddGachaTenYN(reply.medals.size() >= MedalsOfTenDraw);
        log.AddGetEnergy(reply.eInfo).AddGetPVPEnergy(reply.pbInfo);
        // Gold, cash, friendship points and PVP coins each go to a used and a gained field with
        // the same value from the reply, since a purchase may take or give any of them.
        log.AddUseGold(reply.gold).AddGetGold(reply.gold);
        log.AddUseCash(reply.cInfo).AddGetCash(reply.cInfo).AddUseCashPay(reply.cInfo).AddGetCashPay(reply.cInfo);
        log.AddUseFriendshipPoint(reply.fsPnt).AddGetFriendshipPoint(reply.fsPnt);
        log.AddUsePVPCoin(reply.pvpCoin).AddGetPVPCoin(reply.pvpCoin);
        log.AddArrGetMedal(reply.medals)
            .AddArrGetEquip(reply.items)
            .AddArrGetConsume(reply.items)
            .AddArrUseConsume(reply.items);
        log.AddArrGetBuffList(reply.userPeriodSkillList).AddEventFirstBuy(reply.goodsId, reply.eventSt).AddPvpTier();
        log.AddSeasonPassInfo(reply.spInfo).AddBeforeSeasonRank().AddGetSeasonPoint(reply.spInfo);
        log.AddUseLuckyPoint(reply.spInfo).AddGetLuckyPoint(reply.spInfo);
        // This is set on the builder itself and not through AddToMap, so it has to happen in here,
        // where the builder is at hand.
        log.getUseDetailType = reply.goodsId;
    });
}

// Using items

void ZTLogManager::OnRecvChargeEnergyByItem(const ChargeEnergyByItemResponse& reply) {
    // The new energy is compared with what WealthTF still holds, so the log must come before the
    // reply is applied. With 30 held, a reply of 90 is logged and a reply of 30 is not.
    if (reply.IsFail() || !reply.eInfo || reply.eInfo->energy == Holder<WealthTF>().energy()) return;
    Send(GameLogs::EnergyChargeByItem, [&](ZTLogBuilder& log) {
        log.AddGetEnergy(reply.eInfo).AddMaxEnergy(reply.eInfo).AddArrUseConsume(reply.items);
    });
}

void ZTLogManager::OnRecvRandomPickByItem(const RandomPickByItemResponse& reply) {
    if (reply.IsSuccess()) Send(GameLogs::RandomPickByItem, [&](ZTLogBuilder& log) { AddOpenedBox(log, reply); });
}

void ZTLogManager::OnRecvChoiceItem(const ChoiceItemResponse& reply) {
    if (reply.IsSuccess()) Send(GameLogs::ChoiceItem, [&](ZTLogBuilder& log) { AddOpenedBox(log, reply); });
}

void ZTLogManager::OnRecvAbilityActivateByItem(const AbilityActivateByItemResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::AbilityActivateByItem,
         [&](ZTLogBuilder& log) { log.AddArrUseConsume(reply.item).AddArrGetBuffList(reply.userPeriodSkillList); });
}

void ZTLogManager::OnRecvReviveAndHealByItem(const ReviveAndHealByItemResponse& reply) {
    if (reply.IsFail() || reply.resultHp.empty()) return;
    const std::vector<ListForms::NumberPair> healed = ListForms::ReadPairList(reply.resultHp);
    const auto medalOf = [](const ListForms::NumberPair& pair) {
        return InvenTF::Medals()->Search(unique::id::Create(pair.first));
    };
    // One medal that isn't in the inventory drops the whole log. This also ensures that the lookup
    // of the last medal below finds something before its HP is read.
    if (std::ranges::any_of(healed, [&](const auto& pair) { return !medalOf(pair); })) return;
    Send(GameLogs::UseReviveAndHealItem, [&](ZTLogBuilder& log) {
        // The log has keys for one medal, and they tell of the last.
        if (!healed.empty()) {
            // From the pairs (11, 40) and (12, 75) the log tells of medal 12 with an HP of 75. The
            // HP before comes from the held medal, so the healing must not have been applied to it
            // yet.
            const engine::Ref<QZMedal> medal = medalOf(healed.back());
            log.AddMedal("Heal_Medal", medal)
                .AddToMap("Heal_Medal_HP", static_cast<std::int32_t>(healed.back().second))
                .AddToMap("Heal_Medal_BeforeHP", medal->remainHpRatio);
        }
        // The used item is logged even when the text held no pairs.
        log.AddArrUseConsume(reply.item);
    });
}

// The inventory

void ZTLogManager::OnRecvExpandInventory(const ExpandInventoryResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::InvenUpgrade, [&](ZTLogBuilder& log) {
        log.AddInvenUpgradeInfo(reply.invenType, reply.maxMedalCnt, reply.maxInvenCnt);
        log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo);
    });
}

void ZTLogManager::OnRecvSellItem(const SellItemResponse& reply) {
    if (reply.IsFail() || !reply.sellItems.IsPresent()) return;
    Send(GameLogs::ItemSell, [&](ZTLogBuilder& log) {
        log.AddGetGold(reply.gold).AddArrUseEquip(reply.sellItems).AddArrUseConsume(reply.sellItems);
    });
}

// Equipment

void ZTLogManager::OnRecvEnchantItem(const EnchantItemResponse& reply) {
    if (reply.IsFail() || !reply.item) return;
    Send(GameLogs::EnchantEquipItem, [&](ZTLogBuilder& log) {
        log.AddToMap("EnchantResult", reply.enchantSuccess);
        // The state before is looked up by the item's number and the state after comes from the
        // reply, so the inventory must still have the item as it was.
        log.AddBeforeEquip(unique::id::Create(reply.item->isn)).AddAfterEquip(reply.item);
        log.AddArrUseEquip(unique::id::Create(reply.delEquipItems)).AddArrUseConsume(reply.items);
        // An item that nobody wears gives a null medal here, and the log is sent all the same.
        log.AddMedal("Medal", WearerOf(*reply.item)).AddUseGold(reply.gold);
    });
}

void ZTLogManager::OnRecvEquipItem(const EquipItemResponse& reply) {
    if (reply.IsFail()) return;
    // A reply can bring a single medal, a list or both. Each medal gets its own log, and each of
    // those repeats the same gold.
    if (reply.medal) EquipOrUnequipItem(reply.medal, reply.gold);
    for (const auto& medal : reply.medals)
        EquipOrUnequipItem(medal, reply.gold);
}

// The record is read without a check, so callers must not pass null.
void ZTLogManager::EquipOrUnequipItem(Record<MedalInfo> medalInfo, std::int64_t gold) {
    // eSlot holds the number of the item now worn, and 0 means that the medal wears none.
    const bool isEquipping = medalInfo->eSlot != 0;
    Send(isEquipping ? GameLogs::EquipItem : GameLogs::UnequipItem, [&](ZTLogBuilder& log) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(unique::id::Create(medalInfo->medalNo));
        // The held medal still wears the earlier item as long as the reply hasn't been applied. It
        // is null if the medal isn't held.
        const engine::Ref<QZItem> before = medal ? InvenTF::Items()->Search(medal->equipIsn) : nullptr;
        // If the held medal wears item 300 and eSlot is 501, EquipItem is sent with Equip 501 and
        // BeforeEquip 300. If eSlot is 0, UnequipItem is sent with Equip 300 and no BeforeEquip.
        log.AddEquip("Equip", isEquipping ? InvenTF::Items()->Search(unique::id::Create(medalInfo->eSlot)) : before);
        log.AddMedal("Medal", medalInfo).AddUseGold(gold);
        if (isEquipping) log.AddEquip("BeforeEquip", before);
    });
}

} // namespace game
