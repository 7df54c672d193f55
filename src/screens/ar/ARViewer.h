/// Shows medals in the camera's picture.
#pragma once

namespace game {

class ARViewer {
public:
    static bool IsPlaying() { return false; }
};

} // namespace game
