/// The commands that use, enchant and sell items. Items are named in pairs of their number and a count.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/server/StageRecords.h"
#include "records/server/WealthRecords.h"

namespace game {

// The constructor fills both members in one step. The list is taken by value and moved in, so a
// temporary costs no copy of the text; inside the initialiser std::move(items) means the
// parameter, not the member.
struct SellItemRequest : HttpRequestPacket {
    HTTP_REQUEST(SellItemRequest, "SellItem")
    SellItemRequest(TableEnum::Inven type, std::string items)
        : HttpRequestPacket(NAME), type(type), items(std::move(items)) {}

    TableEnum::Inven type{};
    std::string items;
};

// gold starts as Unchanged, the mark for a balance the reply did not set; test for it before
// taking the value over.
struct SellItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(SellItemResponse)
    std::int64_t gold = Unchanged;
    RecordList<SellItemInfo> sellItems;
};

// Unlike SellItemRequest, this sends no inventory type beside the list.
struct SellSoulRequest : HttpRequestPacket {
    HTTP_REQUEST(SellSoulRequest, "SellSoul")
    std::string soulItemIsn; ///< A list of numbers.
};

struct SellSoulResponse : HttpResponsePacket {
    HTTP_RESPONSE(SellSoulResponse)
    std::int64_t gold = Unchanged;
};

struct EnchantItemRequest : HttpRequestPacket {
    HTTP_REQUEST(EnchantItemRequest, "EnchantItem")
    std::int64_t targetItemIsn = 0;
    std::string items;
};

// A failed attempt also arrives as this reply, so look at enchantSuccess and do not take the
// arrival for a success.
struct EnchantItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(EnchantItemResponse)
    std::int32_t enchantSuccess = 0;
    std::int64_t gold = Unchanged;
    // Null until the reply fills it, as with the other shared_ptr fields of these packets.
    std::shared_ptr<ItemInfo> item;
    RecordList<ItemInfo> items;
    engine::NullableList<std::int64_t> delEquipItems;

    // Just 1 counts as success: the default 0 gives false, and so would 2 or -1.
    bool enchantSuccessAsBoolean() const { return enchantSuccess == 1; }
};

struct ChargeEnergyByItemRequest : HttpRequestPacket {
    HTTP_REQUEST(ChargeEnergyByItemRequest, "ChargeEnergyByItem")
    std::string items;
};

struct ChargeEnergyByItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChargeEnergyByItemResponse)
    RecordList<ItemInfo> items;
    // Energy comes as a record and not as a number with the Unchanged mark, so here a null pointer
    // says that nothing came.
    std::shared_ptr<EnergyInfo> eInfo;
};

struct AbilityActivateByItemRequest : HttpRequestPacket {
    HTTP_REQUEST(AbilityActivateByItemRequest, "AbilityActivateByItem")
    std::string item;
};

struct AbilityActivateByItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(AbilityActivateByItemResponse)
    std::shared_ptr<ItemInfo> item;
    RecordList<PeriodSkillInfo> userPeriodSkillList;
};

struct RandomPickByItemRequest : HttpRequestPacket {
    HTTP_REQUEST(RandomPickByItemRequest, "RandomPickByItem")
    std::string item;
};

// Has the same fields as ChoiceItemResponse, but neither derives from the other; a field that both
// need must be added twice.
struct RandomPickByItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(RandomPickByItemResponse)
    RecordList<MedalInfo> medals;
    std::shared_ptr<Quest> quest;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
};

struct ChoiceItemRequest : HttpRequestPacket {
    HTTP_REQUEST(ChoiceItemRequest, "ChoiceItem")
    std::string item;
    std::string selectedItem; ///< A triple: item type, id, quantity.
};

struct ChoiceItemResponse : HttpResponsePacket {
    HTTP_RESPONSE(ChoiceItemResponse)
    RecordList<MedalInfo> medals;
    std::shared_ptr<Quest> quest;
    RecordList<ItemInfo> items;
    RecordList<RewardInfo> rewards;
};

struct ExpandInventoryRequest : HttpRequestPacket {
    HTTP_REQUEST(ExpandInventoryRequest, "ExpandInventory")
    TableEnum::InvenType invenType{};
};

// Repeats invenType, so a handler can tell from the reply alone which inventory was meant. The two
// limits start at 0, not at Unchanged, so a limit that was not set reads as 0.
struct ExpandInventoryResponse : HttpResponsePacket {
    HTTP_RESPONSE(ExpandInventoryResponse)
    std::int64_t gold = Unchanged;
    std::shared_ptr<CashInfo> cInfo;
    std::int32_t maxMedalCnt = 0;
    std::int32_t maxInvenCnt = 0;
    TableEnum::InvenType invenType{};
};

} // namespace game
