/// Asks before the player pays for something.
#pragma once

#include "ui/parts/popups/BuyPopupData.h"

namespace game {

// TODO: the popup itself, with the price, the player's wealth and the icon. Until then a plain box asks.
class BuyPopup {
public:
    static engine::Routine Create(std::shared_ptr<BuyPopupData> data);
    static void Show(BuyPopupData data) {
        engine::AsyncStepExecutor::Start(Create(std::make_shared<BuyPopupData>(std::move(data))));
    }
};

} // namespace game
