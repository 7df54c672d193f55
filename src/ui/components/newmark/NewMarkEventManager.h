/// Has the small badges for new things counted anew when an answer of the server may have changed them.
#pragma once

#include "core/Singleton.h"

namespace game {

// TODO: listen to the answers and events, and have the badges counted.
class NewMarkEventManager : public Singleton<NewMarkEventManager> {
    friend Singleton;
    NewMarkEventManager() = default;
};

} // namespace game
