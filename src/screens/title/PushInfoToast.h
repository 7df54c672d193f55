/// Shows the player which push messages have just been allowed or refused, with the date.
#pragma once

#include "engine/base/Log.h"

namespace game {

class PushInfoToast {
public:
    enum class PrefabType { Build = 0, Bundle = 1 };

    static void Show(bool allow, PrefabType kind) {
        // TODO: show the toast in place of this line in the log.
        engine::Log::Info(allow ? "Push messages are allowed." : "Push messages are refused.");
    }
};

} // namespace game
