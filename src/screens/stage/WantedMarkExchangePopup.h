/// Where the player trades the marks of a wanted creature for its medal.
#pragma once

#include "engine/objects/Routine.h"
#include "ui/framework/Action.h"

namespace game {

class MyItemData;

class WantedMarkExchangePopup {
public:
    // TODO: open the popup.
    static engine::Routine Open(std::shared_ptr<MyItemData> originalMyItem, std::int32_t count, Action onRefresh) {
        co_return;
    }
};

} // namespace game
