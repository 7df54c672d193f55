/// The window and the graphics device behind it. One exists at a time, made after the engine and gone before it.
///
/// With SDL_VIDEODRIVER=offscreen it draws the same pictures without a window.
#pragma once

#include "engine/math/Vector2.h"

#include <memory>
#include <string>

namespace engine {

class Engine;

enum class Drawing {
    EveryFrame,
    Pictures, ///< No window, and only the frames of which a picture is taken.
    Nothing,  ///< Like `Pictures`, and no graphics device before the first picture.
};

struct DisplayOptions {
    std::string title = "Client";
    int width = 720;
    int height = 1280;
    int samples = 1; ///< How many samples a pixel has, for smooth edges; the device's own limit holds.
    Drawing drawing = Drawing::EveryFrame;
    float middle = 0.5f; ///< The window's, from the left edge of the monitor (0) to the right one (1).
};

class Display {
public:
    /// Joins the engine's frames: drawing happens by itself from now on. Raises an Error without a graphics device.
    explicit Display(Engine& engine, const DisplayOptions& options = {});
    ~Display();
    Display(const Display&) = delete;
    Display& operator=(const Display&) = delete;

    /// In the system's units; as large as the screen without a window.
    static Vector2 WindowSize();
    /// From a point of the window (y down, as the system gives it) to the screen's pixels.
    static Vector2 WindowToScreen(const Vector2& point);
    static Vector2 ScreenToWindow(const Vector2& point);

private:
    struct Window;
    std::unique_ptr<Window> m_window;
};

/// What the last frame cost; for benchmarks and the developer's overlay.
struct DrawCounts {
    int drawCalls = 0;
    int triangles = 0;
    int uploadedBytes = 0; ///< Geometry that was new or had changed.
};
DrawCounts LastDrawCounts();
void RegisterDrawAssets();

} // namespace engine
