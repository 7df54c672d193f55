/// A ribbon behind a moving object. It runs on real time, so it fades while the game stands still.
#pragma once

#include "engine/draw/assets/Material.h"
#include "engine/objects/GameObject.h"

namespace engine {
class Camera;
class Mesh;
} // namespace engine

namespace game {

class TimeBaseTrailRenderer : public engine::Component {
    ENGINE_CLASS(TimeBaseTrailRenderer, engine::Component)

public:
    bool emit = true;
    /// Seconds until it stops emitting; 0 for never.
    float emitTime = 0.0f;
    engine::AssetRef<engine::Material> material;
    float lifeTime = 1.0f;
    /// Spread evenly over the life of a point. Without colours it fades from white, without sizes it is 1 wide.
    std::vector<engine::Color> colors;
    std::vector<float> sizes;
    float uvLengthScale = 0.01f;
    /// Whether the texture runs by the lengths of the segments, or by their squares.
    bool higherQualityUVs = true;
    int movePixelsForRebuild = 6;
    float maxRebuildTime = 0.1f;
    /// A move adds a point from the first distance on if it bends by more than the angle, from the second on always.
    float minVertexDistance = 0.1f;
    float maxVertexDistance = 10.0f;
    float maxAngle = 3.0f;
    /// Destroys the object when it has stopped emitting and the last point has died.
    bool autoDestruct = false;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    struct Point {
        double timeCreated = 0.0;
        engine::Vector3 position;
        bool lineBreak = false; ///< No segment leads on from it.
    };

    /// What runs out while it emits.
    struct Emission {
        bool emit;
        float emitTime;
    };

    void CountEmitTime();
    void Sample();
    bool IsNewPointDue(float distance) const;
    bool IsRebuildDue(const engine::Camera& camera);
    void Rebuild(const engine::Vector3& cameraPosition);

    std::optional<Emission> m_ownEmission; // the template's
    std::vector<Point> points;             // the oldest first
    engine::Ref<engine::GameObject> o;     // the strip, at the origin of the world
    engine::Ref<engine::Mesh> m_mesh;
    engine::Vector3 lastPosition;
    engine::Vector3 lastCameraPosition1;
    engine::Vector3 lastCameraPosition2;
    double lastRebuildTime = 0.0;
    bool lastFrameEmit = true;
};

} // namespace game
