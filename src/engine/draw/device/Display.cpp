#include "engine/draw/device/Display.h"
#include "engine/base/Error.h"
#include "engine/base/Saturate.h"
#include "engine/draw/device/BatchDrawer.h"
#include "engine/draw/device/DeviceObject.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/device/ScreenState.h"
#include "engine/draw/scene/DrawList.h"
#include "engine/objects/Engine.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <chrono>
#include <thread>

namespace engine {

using SteadyClock = std::chrono::steady_clock;

struct Display::Window {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    DeviceObject screenFrame; // to read the screen's texture by
    bool isSeen = false;      // not so with the offscreen driver
    float fittedShape = 0.0f; // the screen's width by its height, when one last took the other's
    Vector2 size;             // when the screen last looked
    Vector2 first;            // the screen's size at the start, upright
    float middle = 0.5f;      // as in the options
    SteadyClock::time_point lastUnseen;

    ~Window();
    void Open(const DisplayOptions& options);
    void AskMonitor();
    /// Takes over size, mode and sleep from the screen's state.
    void Follow();
    void Place(const Vector2& size) const;
    /// A window that the player has resized gives the screen its shape.
    void Lead();
    void Present();
    /// Showing a frame waits for the monitor. So does this, for one that nobody sees.
    void AwaitMonitor();
};

namespace {

SDL_Window* g_window = nullptr;
DrawCounts g_lastCounts;

[[noreturn]] void Fail(const char* what) {
    throw Error(std::string(what) + ": " + SDL_GetError());
}

/// The game goes on behind a minimised window, but nobody sees its pictures.
bool IsMinimised(SDL_Window* window) {
    return (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0;
}

/// The largest part of a window that has the screen's shape, in the middle; the rest stays black.
Rect PictureInWindow(const Vector2& window) {
    const Vector2 screen = Screen::Size();
    const float scale = std::min(window.x / screen.x, window.y / screen.y);
    const Vector2 size = screen * scale;
    return {(window.x - size.x) / 2.0f, (window.y - size.y) / 2.0f, size.x, size.y};
}

/// As large as the screen, or as much smaller as the monitor asks for.
Vector2 FittingSize(SDL_Window* window) {
    const Vector2 screen = Screen::Size();
    SDL_Rect usable{};
    const int monitor = std::max(SDL_GetWindowDisplayIndex(window), 0);
    if (SDL_GetDisplayUsableBounds(monitor, &usable) != 0 || usable.w <= 0 || usable.h <= 0) return screen;
    constexpr float RoomForTitle = 0.95f;
    const float scale = std::min({1.0f, static_cast<float>(usable.w) * RoomForTitle / screen.x,
                                  static_cast<float>(usable.h) * RoomForTitle / screen.y});
    return screen * scale;
}

/// The screen's shorter side by its longer one, as close to the window's as phones and tablets come.
float ShapeFor(const Vector2& window) {
    const bool isUpright = Screen::Height() >= Screen::Width();
    return Clamp(isUpright ? window.x / window.y : window.y / window.x, 9.0f / 21.0f, 3.0f / 4.0f);
}

/// What the device refuses is a fault of this folder, and costs time to ask for.
void CheckForErrors() {
#ifndef NDEBUG
    if (const GLenum error = glGetError()) throw Error("the graphics device refused a call: " + std::to_string(error));
#endif
}

bool IsAnythingToDraw() {
    return !DrawList::Cameras().empty() || std::ranges::any_of(BatchDrawer::Shown(), [](const DrawBatch* batch) {
        return BatchDrawer::PlaceOf(*batch).kind == BatchPlace::Kind::Screen;
    });
}

void DrawScreen() {
    GraphicsDevice::Counts() = {};
    DrawList::DrawFrame(*ScreenState::Get().Texture());
    DrawList::UpdateVisibility();
    CheckForErrors();
    g_lastCounts = GraphicsDevice::Counts();
}

} // namespace

Display::Display(Engine& engine, const DisplayOptions& options) : m_window(std::make_unique<Window>()) {
    if (g_window) throw Error("there is a display already");
    ScreenState& state = ScreenState::Get();
    state = {};
    state.width = state.nativeWidth = std::max(options.width, 1);
    state.height = state.nativeHeight = std::max(options.height, 1);
    state.samples = options.samples;
    if (state.width > state.height) state.orientation = ScreenOrientation::LandscapeLeft;

    if (options.drawing != Drawing::Nothing) m_window->Open(options);
    if (options.drawing != Drawing::EveryFrame) {
        state.drawNow = [this, options] {
            if (!m_window->context) m_window->Open(options);
            DrawScreen();
        };
        return;
    }
    state.onChange = [window = m_window.get()] { window->Follow(); };
    state.drawNow = [window = m_window->window] {
        if (IsMinimised(window)) DrawScreen();
    };
    engine.Join(FramePoint::Drawing, [window = m_window->window] {
        // Without its display the engine runs on.
        if (g_window != window || IsMinimised(window)) return;
        // Without a camera, as between two scenes, the last picture stays.
        if (IsAnythingToDraw() || !ScreenState::Get().texture) DrawScreen();
    });
    engine.Join(FramePoint::FrameEnd, [this, window = m_window->window] {
        if (g_window != window) return;
        if (IsMinimised(window)) return m_window->AwaitMonitor();
        m_window->Present();
        m_window->Lead();
    });
}

Display::~Display() {
    DestroyNow(ScreenState::Get().texture);
    ScreenState::Get() = {};
}

void Display::Window::Open(const DisplayOptions& options) {
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    if (options.drawing != Drawing::EveryFrame)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("there is no display to draw on");
    const char* driver = SDL_GetCurrentVideoDriver();
    isSeen = driver && std::string_view(driver) != "offscreen";
    // Where no display answers, the library falls back on a driver that shows nothing.
    if (!isSeen && !SDL_GetHint(SDL_HINT_VIDEODRIVER))
        throw Error("There is no display to open a window on, or it doesn't answer; see --help for runs without one");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // frames are drawn into a texture with a depth of its own
    // Held until the program ends, by a count of its own: graphics drivers don't bear being unloaded well.
    static const bool isDriverLoaded = SDL_GL_LoadLibrary(nullptr) == 0;
    if (!isDriverLoaded) Fail("there is no OpenGL ES to draw with");
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                              options.height, SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE);
    if (!window) Fail("the window can't be opened");
    context = SDL_GL_CreateContext(window);
    if (!context) Fail("there is no OpenGL ES 3 to draw with");
    SDL_GL_MakeCurrent(window, context);
    GraphicsDevice::Start();
    screenFrame = DeviceObject(DeviceObjectKind::Framebuffer);
    g_window = window;
    middle = options.middle;
    AskMonitor();
    Follow();
    size = WindowSize();
    const auto [shorter, longer] = std::minmax({options.width, options.height});
    first = {static_cast<float>(shorter), static_cast<float>(longer)};
}

Display::Window::~Window() {
    if (context) {
        GraphicsDevice::End();
        SDL_GL_DeleteContext(context);
    }
    if (window) SDL_DestroyWindow(window);
    if (g_window == window) g_window = nullptr; // a second display that was refused leaves the first one's alone
}

void Display::Window::AskMonitor() {
    ScreenState& state = ScreenState::Get();
    const int monitor = std::max(SDL_GetWindowDisplayIndex(window), 0);
    float density = 0.0f;
    if (isSeen && SDL_GetDisplayDPI(monitor, &density, nullptr, nullptr) == 0 && density > 0.0f)
        state.density = density;
    SDL_DisplayMode mode{};
    if (SDL_GetCurrentDisplayMode(monitor, &mode) == 0 && mode.refresh_rate > 0) state.refreshRate = mode.refresh_rate;
}

void Display::Window::Follow() {
    const ScreenState& state = ScreenState::Get();
    if (state.sleep == ScreenSleep::Never)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
    if (!isSeen) return;
    SDL_SetWindowFullscreen(window, state.mode == ScreenMode::FullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (state.mode == ScreenMode::FullScreen) return;
    // The size that the player gave the window stays until the screen is turned.
    const float shape = Screen::Size().x / Screen::Size().y;
    if (std::abs(std::exchange(fittedShape, shape) - shape) < 0.01f) return;
    const Vector2 size = FittingSize(window);
    SDL_SetWindowSize(window, static_cast<int>(size.x), static_cast<int>(size.y));
    Place(size);
}

void Display::Window::Place(const Vector2& size) const {
    SDL_Rect monitor{};
    if (SDL_GetDisplayBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &monitor) != 0) return;
    const Vector2 room = Vector2{static_cast<float>(monitor.w), static_cast<float>(monitor.h)} - size;
    const float left = Clamp(static_cast<float>(monitor.w) * middle - size.x / 2.0f, 0.0f, std::max(room.x, 0.0f));
    SDL_SetWindowPosition(window, monitor.x + static_cast<int>(left), monitor.y + static_cast<int>(room.y / 2.0f));
}

void Display::Window::Lead() {
    ScreenState& state = ScreenState::Get();
    const Vector2 now = WindowSize();
    if (std::exchange(size, now) == now || state.mode == ScreenMode::FullScreen) return;
    const float shape = ShapeFor(now);
    const Vector2 screen = Screen::Size();
    const bool isUpright = screen.y >= screen.x;
    const float newShape = isUpright ? shape : 1.0f / shape;
    if (std::abs(newShape - screen.x / screen.y) < 0.01f) return;

    // One side stays as it was at the start, and the other only grows. A player's choice of a coarser picture holds.
    const float detail = screen.x / static_cast<float>(Screen::NativeWidth());
    const Vector2 upright{std::max(first.x, first.y * shape), std::max(first.y, first.x / shape)};
    const auto pixels = [](float length) { return ToInt32(std::round(length)); };
    state.nativeWidth = pixels(upright.x);
    state.nativeHeight = pixels(upright.y);
    fittedShape = newShape;
    const Vector2 turned = isUpright ? upright : Vector2{upright.y, upright.x};
    Screen::SetSize(pixels(turned.x * detail), pixels(turned.y * detail));
}

void Display::Window::Present() {
    // Without a swap nothing makes the device finish a frame, and it would pile them up.
    if (!isSeen) return glFinish();
    // As it was drawn, though size or quality have changed since, as after a picture for the gallery.
    const AssetRef<RenderTexture>& screen = ScreenState::Get().texture;
    if (!screen) return;
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    const Rect place = PictureInWindow({static_cast<float>(width), static_cast<float>(height)});
    GraphicsDevice::SetTarget({0, 0, 0, width, height});
    const Color black = Color::Black();
    GraphicsDevice::Clear(&black, GraphicsDevice::ClearDepth::No);
    // Not by the frame that was drawn to: one with several samples can't be stretched.
    const uint32_t texture = screen->OnDevice();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, screenFrame.Name());
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glBlitFramebuffer(0, 0, screen->Width(), screen->Height(), static_cast<int>(place.Left()),
                      static_cast<int>(place.Bottom()), static_cast<int>(place.Right()), static_cast<int>(place.Top()),
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
    SDL_GL_SwapWindow(window);
}

void Display::Window::AwaitMonitor() {
    const std::chrono::duration<double> frame(1.0 / std::max(ScreenState::Get().refreshRate, 1));
    std::this_thread::sleep_until(lastUnseen + std::chrono::duration_cast<SteadyClock::duration>(frame));
    lastUnseen = SteadyClock::now();
}

Vector2 Display::WindowSize() {
    int width = 0;
    int height = 0;
    if (g_window) SDL_GetWindowSize(g_window, &width, &height);
    return width > 0 && height > 0 ? Vector2{static_cast<float>(width), static_cast<float>(height)} : Screen::Size();
}

Vector2 Display::WindowToScreen(const Vector2& point) {
    const Vector2 window = WindowSize();
    const Rect place = PictureInWindow(window);
    const Vector2 screen = Screen::Size();
    return {(point.x - place.x) / place.width * screen.x, (window.y - point.y - place.y) / place.height * screen.y};
}

Vector2 Display::ScreenToWindow(const Vector2& point) {
    const Vector2 window = WindowSize();
    const Rect place = PictureInWindow(window);
    const Vector2 screen = Screen::Size();
    return {place.x + point.x / screen.x * place.width, window.y - place.y - point.y / screen.y * place.height};
}

DrawCounts LastDrawCounts() {
    return g_lastCounts;
}

} // namespace engine
