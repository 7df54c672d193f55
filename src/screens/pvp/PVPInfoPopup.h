/// The ranking, the history and the rewards of PvP.
#pragma once

#include <cstdint>

namespace game {

// TODO: the popup itself.
class PVPInfoPopup {
public:
    static void Open(std::int32_t firstTabIndex) {}
};

} // namespace game
