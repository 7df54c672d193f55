/*
 * Turns a camera's settings and its object's place into matrices, and carries points between
 * world, viewport and screen. WorldToView and ViewToClip are the base: each gives its override if
 * one is set, and the point conversions and rays build on them. PixelRect serves the pixel
 * conversions and, through Aspect, the projection, so another target or viewport also changes what
 * is seen. Listing and drawing are DrawList's work, which a camera joins in OnEnable and leaves in
 * OnDisable.
 */
#include "engine/draw/scene/Camera.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/DrawList.h"

namespace engine {

CLASS_TABLE(Camera, FIELD(m_depth), FIELD(m_layerMask), FIELD(m_clear), FIELD(m_clearColor), FIELD(m_role),
            FIELD(m_viewport), FIELD(m_projection), FIELD(m_fieldOfView), FIELD(m_orthographicSize), FIELD(m_nearPlane),
            FIELD(m_farPlane), FIELD(m_target))
ENUM_TABLE(ClearMode, MEMBER(Color), MEMBER(Depth), MEMBER(Nothing))
ENUM_TABLE(Projection, MEMBER(Perspective), MEMBER(Orthographic))
ENUM_TABLE(CameraRole, MEMBER(Other), MEMBER(Main))

Ref<Camera> Camera::Main() {
    // All() is sorted by depth, so among several cameras with the main role the one with the
    // lowest depth wins.
    for (const Ref<Camera>& camera : All())
        if (camera->m_role == CameraRole::Main) return camera;
    return nullptr;
}

std::vector<Ref<Camera>> Camera::All() {
    return DrawList::Cameras();
}

void Camera::OnEnable() {
    DrawList::Add(*this);
}

void Camera::OnDisable() {
    DrawList::Remove(*this);
}

BoundEvent<Ref<Camera>>& Camera::BeforeDrawingAny() {
    static BoundEvent<Ref<Camera>> event;
    return event;
}

BoundEvent<Ref<Camera>>& Camera::AfterDrawingAny() {
    static BoundEvent<Ref<Camera>> event;
    return event;
}

Vector2 Camera::TargetSize() const {
    if (!m_target) return Screen::Size();
    return {static_cast<float>(m_target->Width()), static_cast<float>(m_target->Height())};
}

// Each edge is clamped by itself, so a viewport that hangs over the target is cut off, not moved:
// from 0.5 to 1.2 on a target 800 wide gives 400 to 800.
Rect Camera::PixelRect() const {
    const Vector2 size = TargetSize();
    const float left = Clamp01(m_viewport.Left());
    const float bottom = Clamp01(m_viewport.Bottom());
    return Rect::FromEdges(left * size.x, bottom * size.y, Clamp01(m_viewport.Right()) * size.x,
                           Clamp01(m_viewport.Top()) * size.y);
}

float Camera::Aspect() const {
    if (m_aspect) return *m_aspect;
    const Rect pixels = PixelRect();
    // An empty rectangle counts as square, which keeps a division by zero out of the projection.
    return pixels.height > 0.0f ? pixels.width / pixels.height : 1.0f;
}

Matrix4 Camera::WorldToView() const {
    if (m_worldToView) return *m_worldToView;
    // The object's scale has no say in what a camera sees.
    return Inverse(Matrix4::Transform(Owner().Position(), Owner().Rotation(), Vector3::One()));
}

Matrix4 Camera::ViewToClip() const {
    if (m_viewToClip) return *m_viewToClip;
    if (m_projection == Projection::Perspective)
        return Matrix4::Perspective(m_fieldOfView, Aspect(), m_nearPlane, m_farPlane);
    const float halfWidth = m_orthographicSize * Aspect();
    return Matrix4::Orthographic(-halfWidth, halfWidth, -m_orthographicSize, m_orthographicSize, m_nearPlane,
                                 m_farPlane);
}

Matrix4 Camera::ObliqueViewToClip(const Vector4& plane) const {
    // The third row is replaced so that the plane becomes the near plane; the far plane tilts with it and is moved to
    // touch the view's farthest corner.
    Matrix4 matrix = ViewToClip();
    const Vector4 row = matrix.Row(3);
    const auto sign = [](float value) { return value > 0.0f ? 1.0f : value < 0.0f ? -1.0f : 0.0f; };
    // The far corner of the view that lies farthest along the plane's normal, carried back from
    // clip to view space.
    const Vector4 corner = Inverse(matrix) * Vector4{sign(plane.x), sign(plane.y), 1.0f, 1.0f};
    const float reach = Dot(plane, corner);
    // The plane passes through that corner, so no scale could put the far plane there; the usual
    // projection is kept.
    if (reach == 0.0f) return matrix;
    // With this scale the new row gives z = -w on the plane, which is the near limit, and z = w at
    // the corner, which is the far one. The plane's length cancels out.
    const Vector4 scaled = plane * (2.0f * Dot(row, corner) / reach);
    for (int column = 0; column < 4; ++column)
        matrix.At(2, column) = (&scaled.x)[column] - (&row.x)[column];
    return matrix;
}

Vector3 Camera::WorldToViewport(const Vector3& point) const {
    const Vector3 view = WorldToView().Point(point);
    const Vector4 clip = ViewToClip() * Vector4{view.x, view.y, view.z, 1.0f};
    // A point with w of 0 has no place in the picture; the middle stands in for it.
    if (clip.w == 0.0f) return {0.5f, 0.5f, view.z};
    return {clip.x / clip.w * 0.5f + 0.5f, clip.y / clip.w * 0.5f + 0.5f, view.z};
}

Vector3 Camera::ViewportToWorld(const Vector3& point) const {
    // Two points on the line of sight, in view space, tell where it has the asked distance.
    const Matrix4 clipToView = Inverse(ViewToClip());
    const float x = point.x * 2.0f - 1.0f;
    const float y = point.y * 2.0f - 1.0f;
    const Vector3 nearPoint = clipToView.Project({x, y, -1.0f});
    const Vector3 farPoint = clipToView.Project({x, y, 1.0f});
    const float depth = farPoint.z - nearPoint.z;
    if (depth == 0.0f) return Owner().Position();
    // Depth runs evenly along the line in view space. With the near point at z 1 and the far one
    // at 101, an asked z of 26 lies (26 - 1) / 100 = 0.25 of the way; values outside the planes
    // extend the line.
    const Vector3 view = nearPoint + (farPoint - nearPoint) * ((point.z - nearPoint.z) / depth);
    return Inverse(WorldToView()).Point(view);
}

Vector3 Camera::ScreenToViewport(const Vector3& point) const {
    const Rect pixels = PixelRect();
    if (pixels.width <= 0.0f || pixels.height <= 0.0f) return {0.0f, 0.0f, point.z};
    return {(point.x - pixels.x) / pixels.width, (point.y - pixels.y) / pixels.height, point.z};
}

Vector3 Camera::ViewportToScreen(const Vector3& point) const {
    const Rect pixels = PixelRect();
    return {pixels.x + point.x * pixels.width, pixels.y + point.y * pixels.height, point.z};
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    return ViewportToScreen(WorldToViewport(point));
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    return ViewportToWorld(ScreenToViewport(point));
}

Ray Camera::RayThroughViewport(const Vector2& point) const {
    const Vector3 nearPoint = ViewportToWorld({point.x, point.y, m_nearPlane});
    const Vector3 farPoint = ViewportToWorld({point.x, point.y, m_farPlane});
    return {nearPoint, Normalize(farPoint - nearPoint)};
}

Ray Camera::RayThroughScreen(const Vector2& point) const {
    return RayThroughViewport(ScreenToViewport({point.x, point.y, 0.0f}).XY());
}

void Camera::Draw() {
    DrawList::DrawCamera(this);
}

Picture Camera::TakePicture(int width, int height) {
    if (!GraphicsDevice::Exists()) return {};
    const Ref<RenderTexture> texture = RenderTexture::Make(width, height);
    // Made before the target is changed, so it holds the old one. Listeners run during Draw and
    // may destroy the camera, hence the check in the destructor.
    struct GiveBack { // also when the drawing fails
        Ref<Camera> camera;
        AssetRef<RenderTexture> target;
        Ref<RenderTexture> texture;
        ~GiveBack() {
            if (camera) camera->m_target = target;
            DestroyNow(texture);
        }
    } const giveBack{this, m_target, texture};
    m_target = texture;
    Draw();
    // The pixels are read into the result before giveBack's destructor destroys the texture.
    return texture->ReadPixels();
}

} // namespace engine
