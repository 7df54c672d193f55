/// Makes the camera on its object a window that the player holds: it turns with the phone, and has the phone's own
/// picture at the far end of its view.
#pragma once

#include "engine/objects/Asset.h"
#include "engine/objects/GameObject.h"

namespace engine {
class Camera;
class CameraFeed;
class Material;
class Mesh;
} // namespace engine

namespace game {

class GyroCamera : public engine::Component {
    ENGINE_CLASS(GyroCamera, engine::Component)

public:
    /// False without a gyroscope. Without a feed there is no background.
    bool Init(float fov, const engine::CameraFeed* renderTexture);
    void Release();
    /// Turns the world's root to where the camera looks now.
    void ResetGyro();

protected:
    void OnFrame() override;
    void OnDestroy() override { DestroyQuad(); }

private:
    void MakeBGQuad(const engine::CameraFeed& feed);
    engine::Ref<engine::Mesh> CreateQuad(float aspect) const;
    void DestroyQuad();

    engine::Ref<engine::Camera> baseCamera;
    engine::Ref<engine::GameObject> worldRoot;

    engine::Ref<engine::GameObject> targetPlane;
    engine::Ref<engine::Mesh> m_quadMesh;
    engine::Ref<engine::Material> m_quadMaterial;
    engine::Ref<engine::GameObject> gyroRoot;
    float startY = 0.0f; // 0 until the heading is taken
    bool gyroReady = false;
};

} // namespace game
