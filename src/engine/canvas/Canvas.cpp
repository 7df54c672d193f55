#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasDrawer.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/canvas/Layout.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Engine.h"

namespace engine {

CLASS_TABLE(Canvas, FIELD(m_mode), FIELD(m_camera), FIELD(m_planeDistance), FIELD(m_scaleFactor), FIELD(m_sortingOrder),
            FIELD(m_sorting))
ENUM_TABLE(CanvasMode, MEMBER(Overlay), MEMBER(Camera), MEMBER(World))
ENUM_TABLE(CanvasSorting, MEMBER(Inherited), MEMBER(Own))

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

void Canvas::Join(Engine& engine) {
    engine.Join(FramePoint::Layout, &Canvas::UpdateAll);
}

void Canvas::UpdateAll() {
    CanvasRect::TakeWrittenNumbers();
    CanvasDrawer::FitRoots();
    if (Layout::GetAutomatic() == Layout::Automatic::On) Layout::RebuildChanged();
    CanvasDrawer::Update();
}

Canvas* Canvas::Around(const GameObject& object) {
    return static_cast<Canvas*>(object.FindComponentInParents(Class(), Search::WithInactive));
}

Canvas& Canvas::Root() {
    Canvas* root = this;
    for (Ref<GameObject> object = Owner().Parent(); object; object = object->Parent())
        if (Component* found = object->FindComponent(Class())) root = static_cast<Canvas*>(found);
    return *root;
}

void Canvas::SetMode(CanvasMode mode) {
    Canvas& root = Root();
    root.m_mode = mode;
    root.Fit();
}

void Canvas::SetCamera(const Ref<Camera>& camera) {
    Canvas& root = Root();
    root.m_camera = camera;
    root.Fit();
}

void Canvas::SetSortingOrder(int order) {
    if (order == m_sortingOrder) return;
    m_sortingOrder = order;
    CanvasDrawer::MarkTreeChanged();
}

void Canvas::SetSorting(CanvasSorting sorting) {
    if (sorting == m_sorting) return;
    m_sorting = sorting;
    CanvasDrawer::MarkTreeChanged();
}

Rect Canvas::PixelRect() {
    const Canvas& root = Root();
    if (root.m_mode != CanvasMode::Overlay && root.m_camera) return root.m_camera->PixelRect();
    const Vector2 size = Screen::Size();
    return {0.0f, 0.0f, size.x, size.y};
}

void Canvas::Fit() {
    CanvasRect& rect = CanvasRect::Of(Owner());
    if (m_mode == CanvasMode::World) return;

    const Rect pixels = PixelRect();
    if (const Ref<CanvasScaler> scaler = GetComponent<CanvasScaler>(); scaler && scaler->IsEnabled())
        m_scaleFactor = scaler->ScaleFactorFor(pixels.Size());
    if (m_scaleFactor <= 0.0f || pixels.width <= 0.0f || pixels.height <= 0.0f) return;
    const Vector2 size = pixels.Size() / m_scaleFactor;
    const Vector2 pivot = Scale(rect.Pivot(), pixels.Size());
    if (m_mode == CanvasMode::Overlay || !m_camera) {
        Place(size, {pixels.x + pivot.x, pixels.y + pivot.y, 0.0f}, Quaternion(), m_scaleFactor);
        return;
    }
    const Camera& camera = *m_camera;
    const Vector3 lower = camera.ScreenToWorld({pixels.x, pixels.y, m_planeDistance});
    const Vector3 upper = camera.ScreenToWorld({pixels.x, pixels.y + pixels.height, m_planeDistance});
    const Vector3 position = camera.ScreenToWorld({pixels.x + pivot.x, pixels.y + pivot.y, m_planeDistance});
    Place(size, position, camera.Owner().Rotation(), Distance(lower, upper) / size.y);
}

void Canvas::Place(const Vector2& size, const Vector3& position, const Quaternion& rotation, float scale) {
    GameObject& object = Owner();
    // Writing the same place again would count as a move of everything on the canvas.
    if (object.Position() != position) object.SetPosition(position);
    if (object.Rotation() != rotation) object.SetRotation(rotation);
    const Ref<GameObject> parent = object.Parent();
    const Vector3 around = parent ? parent->WorldScale() : Vector3::One();
    const Vector3 own{around.x ? scale / around.x : scale, around.y ? scale / around.y : scale,
                      around.z ? scale / around.z : scale};
    if (object.LocalScale() != own) object.SetLocalScale(own);
    CanvasRect::Of(object).SetSize(size);
}

// Touches

std::vector<Ref<Graphic>> Canvas::GraphicsAt(const Vector2& screenPoint) {
    return CanvasDrawer::GraphicsAt(screenPoint);
}

std::vector<Canvas::Shown> Canvas::GraphicsIn(const Rect& part) {
    return CanvasDrawer::GraphicsIn(part);
}

Ref<Camera> Canvas::TouchCamera() {
    const Canvas& root = Root();
    if (root.m_mode == CanvasMode::Overlay) return nullptr;
    if (root.m_camera) return root.m_camera;
    return root.m_mode == CanvasMode::World ? Camera::Main() : nullptr;
}

std::optional<Vector2> Canvas::ScreenToLocal(const GameObject& object, const Vector2& screenPoint) {
    Canvas* canvas = Around(object);
    const Ref<Camera> camera = canvas ? canvas->TouchCamera() : Camera::Main();
    const bool isOverlay = !camera;
    const Ray ray = isOverlay ? Ray{{screenPoint.x, screenPoint.y, 0.0f}, Vector3::Forward()}
                              : camera->RayThroughScreen(screenPoint);
    const Matrix4 toLocal = Inverse(object.LocalToWorld());
    const Vector3 origin = toLocal.Point(ray.origin);
    const Vector3 direction = toLocal.Direction(ray.direction);
    if (direction.z == 0.0f) return std::nullopt;
    const float distance = -origin.z / direction.z;
    if (distance < 0.0f && !isOverlay) return std::nullopt;
    return Vector2{origin.x + direction.x * distance, origin.y + direction.y * distance};
}

Vector2 Canvas::WorldToScreen(const Vector3& point) {
    const Ref<Camera> camera = TouchCamera();
    const Vector3 pixel = camera ? camera->WorldToScreen(point) : point;
    return {pixel.x, pixel.y};
}

void Canvas::OnCreate() {
    // What is created below it reads sizes already.
    if (IsRoot()) Fit();
}

void Canvas::OnEnable() {
    CanvasDrawer::Add(*this);
}

void Canvas::OnDisable() {
    CanvasDrawer::Remove(*this);
}

void Canvas::OnParentChanged() {
    CanvasDrawer::MarkTreeChanged();
}

} // namespace engine
