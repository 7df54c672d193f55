/// What a popup that asks before a purchase shows and does. Its texts are in the player's language already.
#pragma once

#include "records/server/EventRecords.h"
#include "records/server/ShopRecords.h"
#include "ui/framework/notices/MessageBox.h"

#include <functional>

namespace game {

struct BuyPopupData {
    using Callback = std::function<void()>;

    static std::shared_ptr<BuyPopupData> Create(const std::shared_ptr<ShopGoodsInfo>& goods, Callback confirmCallback,
                                                Callback cancelCallback);
    /// Like `Create`, with the texts for season points.
    static std::shared_ptr<BuyPopupData> SeasonPassPointUICreate(const std::shared_ptr<ShopGoodsInfo>& goods,
                                                                 Callback confirmCallback, Callback cancelCallback);

    std::string displayPrice() const;

    MessageBox::PopupType popupType = MessageBox::PopupType::Selection;
    WealthType priceType = WealthType::None;
    std::int64_t price = 0;
    std::string customDisplayPrice = {}; ///< Shown in place of the price, unless it is empty.
    std::string title = {};
    std::string message = {};
    TableEnum::ItemType rewardType = TableEnum::ItemType::None;
    std::int32_t rewardValue = 0;
    std::int32_t rewardQty = 0;
    std::string rewardIconPath = {};
    std::string confirmText = {};
    std::string cancelText = {};
    Callback confirmCallback = {};
    Callback cancelCallback = {};
    EventInfo::Type eventType = EventInfo::Type::None;
    bool buyButtonInteratable = true;
    bool isUnasked = false; ///< See `MessageBoxOptions`.
};

} // namespace game
