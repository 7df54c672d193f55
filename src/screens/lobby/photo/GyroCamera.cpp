#include "screens/lobby/photo/GyroCamera.h"

#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/input/CameraFeed.h"
#include "engine/input/Gyroscope.h"
#include "engine/objects/Layers.h"

namespace game {

CLASS_TABLE(GyroCamera, NEEDED_FIELD(baseCamera), NEEDED_FIELD(worldRoot), METHOD(ResetGyro))

namespace {

/// Half a turn about z. With the root's own turn it brings the sensor's axes into the scene's.
constexpr engine::Quaternion FixAxis = {0.0f, 0.0f, 1.0f, 0.0f};
constexpr float MostDegreesInFrame = 15.0f;

} // namespace

bool GyroCamera::Init(float fov, const engine::CameraFeed* renderTexture) {
    if (!engine::Gyroscope::IsSupported()) return false;
    if (!gyroRoot) {
        gyroRoot = engine::GameObject::Make("GyroRoot", Owner().Parent());
        gyroRoot->SetPosition(Owner().Position());
        Owner().SetParent(gyroRoot);
    }
    baseCamera->SetEnabled(true);
    baseCamera->SetFieldOfView(fov);
    engine::Gyroscope::SetEnabled(true);
    gyroRoot->SetRotation(engine::Quaternion::Euler(90.0f, 180.0f, 0.0f));
    gyroReady = true;
    if (renderTexture && !targetPlane) MakeBGQuad(*renderTexture);
    return gyroReady;
}

void GyroCamera::Release() {
    if (gyroRoot) engine::Gyroscope::SetEnabled(false);
    startY = 0.0f;
    baseCamera->SetEnabled(false);
    gyroReady = false;
    DestroyQuad();
}

void GyroCamera::ResetGyro() {
    startY = Owner().Rotation().EulerAngles().y;
    worldRoot->SetRotation(engine::Quaternion::Euler(0.0f, startY, 0.0f));
}

void GyroCamera::OnFrame() {
    if (!gyroReady) return;
    if (startY == 0.0f) ResetGyro();
    const auto reading = engine::Gyroscope::Read();
    if (!reading) return;
    const engine::Quaternion held = reading->attitude * FixAxis;
    const float angle = Angle(Owner().LocalRotation(), held);
    Owner().SetLocalRotation(
        angle <= MostDegreesInFrame ? held : Slerp(Owner().LocalRotation(), held, MostDegreesInFrame / angle));
}

// The background

void GyroCamera::MakeBGQuad(const engine::CameraFeed& feed) {
    const engine::Ref<engine::Texture> texture = feed.GetTexture();
    m_quadMesh = CreateQuad(static_cast<float>(texture->Width()) / static_cast<float>(texture->Height()));
    m_quadMaterial = engine::Material::Make("Canvas/Image");
    m_quadMaterial->SetMainTexture(texture);

    targetPlane = engine::GameObject::Make("TargetQuad");
    const auto renderer = targetPlane->AddComponent<engine::MeshRenderer>();
    renderer->SetMesh(m_quadMesh);
    renderer->SetSharedMaterial(m_quadMaterial);
    targetPlane->SetLayer(engine::Layers::Find("Actor"));
    targetPlane->SetPosition(Owner().Position() + Owner().Forward() * (baseCamera->FarPlane() - 0.5f));
    targetPlane->SetParent(&Owner());
    targetPlane->SetLocalEulerAngles({0.0f, 0.0f, -feed.Device().rotationAngle});
    const engine::Vector3 scale = targetPlane->LocalScale();
    targetPlane->SetLocalScale({scale.x, feed.Device().isVerticallyMirrored ? -scale.y : scale.y, scale.y});
}

engine::Ref<engine::Mesh> GyroCamera::CreateQuad(float aspect) const {
    constexpr float Depth = 0.1f;
    const float up = baseCamera->FarPlane() * std::tan(engine::Radians(baseCamera->FieldOfView() / 2.0f));
    const float right = up * aspect;
    const engine::Ref<engine::Mesh> quad = engine::Mesh::Make("TargetQuad");
    quad->SetVertices({{-right, -up, Depth}, {right, -up, Depth}, {-right, up, Depth}, {right, up, Depth}});
    quad->SetIndices({0, 2, 1, 2, 3, 1});
    quad->SetNormals(std::vector(4, -engine::Vector3::Forward()));
    quad->SetUv({{0.0f, 0.0f}, {1.0f, 0.0f}, {0.0f, 1.0f}, {1.0f, 1.0f}});
    return quad;
}

void GyroCamera::DestroyQuad() {
    engine::Destroy(std::exchange(targetPlane, nullptr));
    engine::Destroy(std::exchange(m_quadMesh, nullptr));
    engine::Destroy(std::exchange(m_quadMaterial, nullptr));
}

} // namespace game
