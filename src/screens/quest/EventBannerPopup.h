/// The popup with the banners of running events.
#pragma once

#include "engine/objects/Routine.h"

#include <functional>

namespace game {

class EventBannerPopup {
public:
    // TODO: open the popup, which calls `onClose` when it closes.
    static engine::Routine OpenView(std::function<void(bool)> onClose) {
        if (onClose) onClose(false);
        co_return;
    }
};

} // namespace game
