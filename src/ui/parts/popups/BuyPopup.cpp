#include "ui/parts/popups/BuyPopup.h"

#include "state/TFMng.h"
#include "state/shop/ShopTF.h"

namespace game {

engine::Routine BuyPopup::Create(std::shared_ptr<BuyPopupData> data) {
    const auto buy = [data] {
        const bool goesOn = TFMng::Instance().GetTF<ShopTF>()->EnableBuy(*data, true, data->confirmCallback);
        if (goesOn && data->confirmCallback) data->confirmCallback();
    };
    co_await MessageBox::ShowSelection(data->title, data->message, data->confirmText, buy, data->cancelText,
                                       data->cancelCallback);
}

} // namespace game
