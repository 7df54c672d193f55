/// Hides parts of an object while the player wants low quality.
#pragma once

namespace game {

class QualityVisiblity {
public:
    // TODO: show or hide the parts of every such component.
    static void RefreshAll(bool hideLowQuality) {}
};

} // namespace game
