/// Shows medals in the camera's picture.
#pragma once

namespace game {

class ARViewer {
public:
    // TODO: answer by the open viewer.
    static bool IsPlaying() { return false; }
};

} // namespace game
