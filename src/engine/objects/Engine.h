/// Runs the frames. One engine exists at a time; tests make one each and own its clock.
///
/// Each frame, in this order: input and messages; fixed steps; first-frame steps; per-frame steps; routines, and the
/// first-frame steps of what was made meanwhile; animation; late steps; put-off destruction; layout; drawing; routines
/// that wait for the frame's end; destruction again; a scene change.
#pragma once

#include <functional>

namespace engine {

/// Where other parts of the engine join the frame, each in the order in which it joined.
enum class FramePoint { Input, Animation, Layout, Drawing, FrameEnd };

class Engine {
public:
    Engine();
    /// Runs the quit steps, stops every routine, destroys every object and flushes the settings.
    ~Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    /// One frame that took that many seconds of real time.
    void RunFrame(double seconds = 1.0 / 60.0);
    void RunFrames(int count, double seconds = 1.0 / 60.0);
    /// Frames by the real clock, at the target rate, until somebody quits.
    void Run();

    /// Calls it in every frame of this engine.
    void Join(FramePoint point, std::function<void()> call);

    /// Ends the loop after this frame, unless the quit request handler refuses.
    static void Quit();
    static bool IsQuitting();
    /// Whether there is an engine that isn't ending: new objects may be made.
    static bool IsRunning();
    /// Asked before quitting; false refuses.
    static void SetQuitRequestHandler(std::function<bool()> handler);

    /// Frames a second that `Run` aims at; 0 leaves it to the display.
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);

    // Tell every component that the player left the client or came back. A pause also writes the settings.

    static void SetFocus(bool gained);
    static void SetPaused(bool paused);

    static bool HasFocus();
};

} // namespace engine
