#include "sample/servers/game/rules/DoubledPurchase.h"

#include "engine/content/json/RecordJson.h"
#include "sample/servers/game/Calendar.h"

namespace standin {

using namespace game;

namespace {

constexpr std::int32_t CrystalHeap = 102; // of THShop, as the next
constexpr std::int32_t CrystalChest = 103;

/// The last one of a player.
struct DoubledPurchase {
    ENGINE_RECORD(DoubledPurchase)
    std::int64_t eventNo = 0;
    std::int32_t goodsID = 0;
};
CLASS_TABLE(DoubledPurchase, FIELD(eventNo), FIELD(goodsID))

} // namespace

std::int64_t NumberOfEvent(const Call& call, EventInfo::Type type) {
    return Calendar::At(call.now).weekStart + static_cast<std::int64_t>(type);
}

std::string GoodsOfDoubling() {
    using Goods = EventExtraValueObject::TargetGoodsID;
    return engine::ToJsonText(std::vector{Goods{CrystalHeap}, Goods{CrystalChest}});
}

std::vector<std::int32_t> DoubledGoods(Call& call) {
    const bool isUsed = call.Own<DoubledPurchase>().eventNo == NumberOfEvent(call, EventInfo::Type::ShopFirstRewardX2);
    return isUsed ? std::vector<std::int32_t>() : std::vector{CrystalHeap, CrystalChest};
}

bool UseDoubling(Call& call, std::int32_t goodsID) {
    const std::vector<std::int32_t> doubled = DoubledGoods(call);
    if (std::ranges::count(doubled, goodsID) == 0) return false;
    call.Own<DoubledPurchase>() = {NumberOfEvent(call, EventInfo::Type::ShopFirstRewardX2), goodsID};
    return true;
}

RecordList<UserEventState> StatesOfDoubling(Call& call) {
    const DoubledPurchase& last = call.Own<DoubledPurchase>();
    if (last.eventNo == 0) return {};
    using Purchase = EventExtraValueObject::ShopEventState;
    return Shared(
        std::vector{UserEventState{last.eventNo, engine::ToJsonText(std::vector{Purchase{last.goodsID, 1}})}});
}

} // namespace standin
