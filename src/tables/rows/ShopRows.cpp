/*
 * Lists the columns of the tables for the shop's goods, bonuses, packages and random picks, in
 * step with the header's structs. A pick's results and the odds shown to players are separate
 * tables, each with its own pickID and prob, so a change to one doesn't carry over to the other.
 */
#include "tables/rows/ShopRows.h"

namespace game {

// Names are case-sensitive: this table has Icon with a capital, unlike its other columns.
// startTime and endTime are texts, while limitTime is a number, so they can't be compared without
// conversion.
CLASS_TABLE(THShop, FIELD(category), FIELD(Icon), FIELD(name), FIELD(desc), FIELD(goodsType), FIELD(goodsValue),
            FIELD(goodsQty), FIELD(priceType), FIELD(price), FIELD(priceSale), FIELD(coinItemID), FIELD(coinItemCount),
            FIELD(dailyBuyCount), FIELD(dailyCount), FIELD(appointPickID), FIELD(appointPickCount), FIELD(billingIOS),
            FIELD(billingAOS), FIELD(sellType), FIELD(sort), FIELD(startTime), FIELD(endTime), FIELD(actorID),
            FIELD(tagName), FIELD(tagBonus), FIELD(actionPrefab), FIELD(coupon), FIELD(bannerImg), FIELD(stepUpGroupID),
            FIELD(stepUp), FIELD(stepUpNextBuyGoodsID), FIELD(bannerName), FIELD(bannerDesc), FIELD(callType),
            FIELD(callValue), FIELD(callCount), FIELD(limitTime), FIELD(popupImg), FIELD(code))

CLASS_TABLE(THShopBonus, FIELD(itemType), FIELD(itemValue), FIELD(itemQty), FIELD(bonusType), FIELD(bonusValue),
            FIELD(bonusQty))

CLASS_TABLE(THPackage, FIELD(packID), FIELD(sort), FIELD(itemType), FIELD(itemValue), FIELD(itemQty))

CLASS_TABLE(THRandomPick, FIELD(pickID), FIELD(pickType), FIELD(resultType), FIELD(resultValue), FIELD(resultQty),
            FIELD(prob))

CLASS_TABLE(THRandomPickEffect, FIELD(group), FIELD(effect), FIELD(probE), FIELD(probD), FIELD(probC), FIELD(probB),
            FIELD(probA), FIELD(probS))

CLASS_TABLE(THRandomPickNotice, FIELD(pickID), FIELD(pickName), FIELD(resultType), FIELD(lableType), FIELD(grade),
            FIELD(value), FIELD(qty), FIELD(prob), FIELD(visible))

} // namespace game
