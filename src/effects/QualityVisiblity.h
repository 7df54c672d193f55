/// Hides parts of an object while the player wants low quality.
#pragma once

namespace game {

class QualityVisiblity {
public:
    static void RefreshAll(bool hideLowQuality) {}
};

} // namespace game
