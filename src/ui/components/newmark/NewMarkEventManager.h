/// Has the small badges for new things counted anew when an answer of the server may have changed them.
#pragma once

#include "core/Singleton.h"

namespace game {

class NewMarkEventManager : public Singleton<NewMarkEventManager> {
    friend Singleton;
    NewMarkEventManager() = default;
};

} // namespace game
