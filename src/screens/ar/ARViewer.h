/// Shows medals in the camera's picture.
#pragma once

namespace game {

class ARViewer {
public:
    // TODO: answer by the open viewer.
    static bool IsPlaying() { return false; }
    static bool Exists() { return false; }
    /// It has found the ground to stand a battle on.
    static bool IsReady() { return false; }
    /// Whether it has lost its picture in the middle of a battle, and the stage's time scale from before that.
    // TODO: answer by the open viewer.
    static bool IsInterrupted() { return false; }
    static float ReserveRootTimescale() { return 1.0f; }
    // TODO: stop tracking, and give the stage its camera back.
    static void Pause() {}
    // TODO: track anew after an interruption.
    static void ProcessingInterrupt() {}
};

} // namespace game
