#include "ui/parts/popups/BuyPopupData.h"

#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/shop/ShopTF.h"
#include "tables/localize/StringMng.h"

namespace game {

std::shared_ptr<BuyPopupData> BuyPopupData::Create(const std::shared_ptr<ShopGoodsInfo>& goods,
                                                   Callback confirmCallback, Callback cancelCallback) {
    const auto data = std::make_shared<BuyPopupData>();
    data->priceType = goods->priceTypeAsEnum();
    data->price = goods->GetPrice();
    data->customDisplayPrice = goods->GetPriceString();
    data->title = StringMng::Get(goods->name);
    data->message = StringMng::Get(goods->desc);
    data->rewardType = goods->goodsTypeAsEnum();
    data->rewardValue = goods->goodsValue;
    data->rewardQty = goods->goodsQty;
    data->rewardIconPath = goods->icon;
    data->confirmText = StringMng::Get("BTN_BUY");
    data->cancelText = StringMng::Get("BTN_CLOSE");
    data->confirmCallback = std::move(confirmCallback);
    data->cancelCallback = std::move(cancelCallback);
    data->buyButtonInteratable = Holder<ShopTF>().CheckBuyCount(goods);
    const engine::Ref<EventTF> events = FindHolder<EventTF>();
    if (events && events->HasDoingShopEvent(EventInfo::Type::ShopFirstRewardX2, goods->goodsId))
        data->eventType = EventInfo::Type::ShopFirstRewardX2;
    return data;
}

std::shared_ptr<BuyPopupData> BuyPopupData::SeasonPassPointUICreate(const std::shared_ptr<ShopGoodsInfo>& goods,
                                                                    Callback confirmCallback, Callback cancelCallback) {
    const auto data = Create(goods, std::move(confirmCallback), std::move(cancelCallback));
    data->message = StringMng::Get("POINT_BOOST_ALT_MSG");
    data->confirmText = StringMng::Get("POINT_BOOST_BUY");
    data->cancelText = StringMng::Get("POINT_BOOST_CANCEL");
    return data;
}

std::string BuyPopupData::displayPrice() const {
    return customDisplayPrice.empty() ? engine::Format("{0:#,0}", price) : customDisplayPrice;
}

} // namespace game
