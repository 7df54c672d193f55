/// Shows a personal offer.
#pragma once

#include "engine/objects/Routine.h"
#include "records/server/ShopRecords.h"
#include "ui/framework/Action.h"

namespace game {

// TODO: the popup itself.
class ShopBannerPopup {
public:
    static engine::Routine Show(std::shared_ptr<ShopPopupInfo> offer, Action onClose) {
        onClose();
        co_return;
    }
};

} // namespace game
