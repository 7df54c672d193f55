/// An eye in the world: draws what it sees to the screen or into a texture.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Texture.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Ray.h"
#include "engine/math/Rect.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

#include <optional>

namespace engine {

/// What happens to the picture before the camera draws.
enum class ClearMode { Color, Depth, Nothing };
ENGINE_ENUM(ClearMode)

enum class Projection { Perspective, Orthographic };
ENGINE_ENUM(Projection)

/// Whether a camera is the one that `Camera::Main` gives.
enum class CameraRole { Other, Main };
ENGINE_ENUM(CameraRole)

class Camera : public Component {
    ENGINE_CLASS(Camera, Component)

public:
    /// The first switched-on camera with the main role; none if there is none.
    static Ref<Camera> Main();
    /// All that are switched on, in the order in which they draw.
    static std::vector<Ref<Camera>> All();

    /// Lower ones draw first; equal ones in the order in which they were switched on.
    float Depth() const { return m_depth; }
    void SetDepth(float depth) { m_depth = depth; }
    /// One bit for each layer that it sees.
    uint32_t LayerMask() const { return m_layerMask; }
    void SetLayerMask(uint32_t mask) { m_layerMask = mask; }
    ClearMode Clear() const { return m_clear; }
    void SetClear(ClearMode mode) { m_clear = mode; }
    const Color& ClearColor() const { return m_clearColor; }
    void SetClearColor(const Color& color) { m_clearColor = color; }
    CameraRole Role() const { return m_role; }
    void SetRole(CameraRole role) { m_role = role; }

    /// The part of the target that it draws to, 0 to 1 from the lower left.
    const Rect& Viewport() const { return m_viewport; }
    void SetViewport(const Rect& viewport) { m_viewport = viewport; }
    /// The viewport in pixels of the target.
    Rect PixelRect() const;

    void SetProjection(Projection projection) { m_projection = projection; }
    /// Vertical, in degrees.
    float FieldOfView() const { return m_fieldOfView; }
    void SetFieldOfView(float degrees) { m_fieldOfView = degrees; }
    /// Half the height that an orthographic camera sees.
    float OrthographicSize() const { return m_orthographicSize; }
    void SetOrthographicSize(float size) { m_orthographicSize = size; }
    float NearPlane() const { return m_nearPlane; }
    void SetNearPlane(float distance) { m_nearPlane = distance; }
    float FarPlane() const { return m_farPlane; }
    void SetFarPlane(float distance) { m_farPlane = distance; }
    /// Width by height: the pixel rectangle's own unless set.
    float Aspect() const;
    void SetAspect(std::optional<float> aspect) { m_aspect = aspect; }

    /// None draws to the screen.
    Ref<RenderTexture> Target() const { return m_target; }
    void SetTarget(const Ref<RenderTexture>& target) { m_target = target; }

    // Matrices follow from the values above and the object's place, unless set. View space has z forward.

    Matrix4 WorldToView() const;
    void SetWorldToView(const std::optional<Matrix4>& matrix) { m_worldToView = matrix; }
    Matrix4 ViewToClip() const;
    void SetViewToClip(const std::optional<Matrix4>& matrix) { m_viewToClip = matrix; }
    /// Its projection with the near plane replaced: what lies on the plane's negative side isn't drawn. The plane is in
    /// view space, as (normal, distance).
    Matrix4 ObliqueViewToClip(const Vector4& plane) const;

    // Screen points are pixels of the target from the lower left, viewport points 0 to 1 of the camera's own part.
    // Their z is the distance in front of the camera.

    Vector3 WorldToViewport(const Vector3& point) const;
    Vector3 ViewportToWorld(const Vector3& point) const;
    Vector3 WorldToScreen(const Vector3& point) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    Vector3 ScreenToViewport(const Vector3& point) const;
    Vector3 ViewportToScreen(const Vector3& point) const;
    /// From the near plane on, with a direction of length 1.
    Ray RayThroughScreen(const Vector2& point) const;
    Ray RayThroughViewport(const Vector2& point) const;

    /// Draws now, also while switched off.
    void Draw();
    /// What it sees in a picture of that size, whatever its target. Empty without a graphics device.
    Picture TakePicture(int width, int height);

    /// Called by this camera around its drawing. A component of its object adds itself in its creation step.
    BoundEvent<Ref<Camera>>& BeforeDrawing() { return m_beforeDrawing; }
    BoundEvent<Ref<Camera>>& AfterDrawing() { return m_afterDrawing; }
    /// These two are raised for every camera.
    static BoundEvent<Ref<Camera>>& BeforeDrawingAny();
    static BoundEvent<Ref<Camera>>& AfterDrawingAny();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Vector2 TargetSize() const;

    float m_depth = 0.0f;
    uint32_t m_layerMask = 0xFFFFFFFF;
    ClearMode m_clear = ClearMode::Color;
    Color m_clearColor{0.0f, 0.0f, 0.0f, 1.0f};
    CameraRole m_role = CameraRole::Other;
    Rect m_viewport{0.0f, 0.0f, 1.0f, 1.0f};
    Projection m_projection = Projection::Perspective;
    float m_fieldOfView = 60.0f;
    float m_orthographicSize = 5.0f;
    float m_nearPlane = 0.3f;
    float m_farPlane = 1000.0f;
    AssetRef<RenderTexture> m_target;
    std::optional<float> m_aspect;
    std::optional<Matrix4> m_worldToView;
    std::optional<Matrix4> m_viewToClip;
    BoundEvent<Ref<Camera>> m_beforeDrawing;
    BoundEvent<Ref<Camera>> m_afterDrawing;
};

} // namespace engine
