/// The ground that graphics are drawn on: over the screen, in front of a camera, or in the world.
///
/// A canvas below another one is part of it and can be switched off by itself: nothing of it is drawn or touched then,
/// while its objects keep their frame steps. With an order of its own it is drawn apart from its surroundings.
///
/// Drawing and touches go by one order: canvases by what shows them, then by sorting order; on one canvas an object's
/// graphics, then its children from first to last. What comes later lies in front.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/scene/Camera.h"

#include <vector>

namespace engine {

class Engine;
class Graphic;
struct CanvasSheet;

enum class CanvasMode {
    Overlay, ///< Over everything that cameras draw: a position in the world is a pixel of the screen.
    Camera,  ///< Fills the view of its camera at the plane distance. An overlay as long as it has no camera.
    World,   ///< Stands in the world where its object is. Touches go through its camera, or else the main one.
};
ENGINE_ENUM(CanvasMode)

/// Whether a canvas below another is drawn in its place in the tree or by an order of its own.
enum class CanvasSorting { Inherited, Own };
ENGINE_ENUM(CanvasSorting)

class Canvas : public Component {
    ENGINE_CLASS(Canvas, Component)

public:
    Canvas();

    /// Lays out and draws the engine's canvases in every frame from now on.
    static void Join(Engine& engine);

    /// Brings sizes, layouts and everything to be drawn up to date now, instead of later in the frame.
    static void UpdateAll();

    /// The canvas that an object's graphics are on; null for none.
    static Canvas* Around(const GameObject& object);
    /// The outermost canvas above, itself for a root.
    Canvas& Root();
    bool IsRoot() { return &Root() == this; }

    // The root's own: a canvas below gives and sets those of its root.

    CanvasMode Mode() { return Root().m_mode; }
    void SetMode(CanvasMode mode);
    void SetCamera(const Ref<Camera>& camera);
    float PlaneDistance() { return Root().m_planeDistance; }
    /// Pixels for one unit of the canvas. The scaler of the canvas sets it, if there is one.
    float ScaleFactor() { return Root().m_scaleFactor; }
    /// What it covers of the screen or of its camera's target, in pixels.
    Rect PixelRect();

    /// Higher ones lie in front. Below another canvas it counts only with a sorting of its own.
    int SortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order);
    CanvasSorting Sorting() const { return m_sorting; }
    void SetSorting(CanvasSorting sorting);

    // Touches

    /// Everything on switched-on canvases that takes touches and lies under the point of the screen, the frontmost
    /// first.
    static std::vector<Ref<Graphic>> GraphicsAt(const Vector2& screenPoint);

    struct Shown {
        Ref<Graphic> graphic;
        Rect place;    ///< The pixels of the screen that it takes up.
        bool isClosed; ///< Its group is closed to touches: it is seen, but a finger meets what lies behind it.
        bool isClear;  ///< It takes touches, but shows nothing itself.
    };
    /// The same for a part of the screen, with what is closed. What another one hides there is left out.
    static std::vector<Shown> GraphicsIn(const Rect& part);

    /// What touches of this canvas are seen through; none for an overlay, whose points in the world are pixels.
    Ref<Camera> TouchCamera();
    /// The point of the object's own plane that shows at a point of the screen. None when it can't be seen there.
    static std::optional<Vector2> ScreenToLocal(const GameObject& object, const Vector2& screenPoint);
    /// The pixel at which a point in the world shows, for things on this canvas.
    Vector2 WorldToScreen(const Vector3& point);

protected:
    ~Canvas() override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;

private:
    friend class CanvasDrawer;
    friend class CanvasScaler;

    /// Places a root canvas by its mode and its scaler.
    void Fit();
    void Place(const Vector2& size, const Vector3& position, const Quaternion& rotation, float scale);

    CanvasMode m_mode = CanvasMode::Overlay;
    Ref<Camera> m_camera;
    float m_planeDistance = 100.0f;
    float m_scaleFactor = 1.0f;
    int m_sortingOrder = 0;
    CanvasSorting m_sorting = CanvasSorting::Inherited;

    std::unique_ptr<CanvasSheet> m_sheet; // what it draws, if it is drawn apart
};
void RegisterCanvasAssets();

} // namespace engine
