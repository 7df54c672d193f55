/*
 * Names the fields of the shop, purchase and pick notice packets, one table for each struct of the
 * header. A member added there needs its FIELD here as well.
 */
#include "net/packets/ShopPackets.h"

namespace game {

// Both versions stand in the request and in the reply, while CheckRMReward has a table without
// fields on either side.
CLASS_TABLE(GetGoodsListRequest, FIELD(shopVersion), FIELD(coinVersion))
CLASS_TABLE(GetGoodsListResponse, FIELD(shopGoods), FIELD(packItemList), FIELD(shopVersion), FIELD(coinVersion),
            FIELD(coinList), FIELD(popupGoods), FIELD(bonusList))
CLASS_TABLE(CheckRMRewardRequest)
CLASS_TABLE(CheckRMRewardResponse)
CLASS_TABLE(BuyGoodsRequest, FIELD(goodsId), FIELD(shopVersion))
CLASS_TABLE(BuyGoodsResponse, FIELD(goodsId), FIELD(purHisInfo), FIELD(eventSt), FIELD(gold), FIELD(fsPnt),
            FIELD(pvpCoin), FIELD(lvInfo), FIELD(cInfo), FIELD(eInfo), FIELD(pbInfo), FIELD(userPeriodSkillList),
            FIELD(medals), FIELD(items), FIELD(rewards), FIELD(spInfo), FIELD(popupGoods))
CLASS_TABLE(GetPickNoticeListRequest, FIELD(shopVersion), FIELD(pNoticeVer), FIELD(coinVersion), FIELD(pickID))
CLASS_TABLE(GetPickNoticeListResponse, FIELD(pNoticeVer), FIELD(pickID), FIELD(pNotices))

} // namespace game
