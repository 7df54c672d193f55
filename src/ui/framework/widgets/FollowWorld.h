/// Interface elements that belong to things in the 3D world: gauges over actors, balloons over the lobby's objects.
#pragma once

#include "core/ComponentEx.h"
#include "engine/draw/scene/Camera.h"
#include "engine/math/Vector2.h"

namespace game {

/// Keeps its object over a thing in the world.
class MUFollowWorldTransform : public ComponentEx {
    ENGINE_CLASS(MUFollowWorldTransform, ComponentEx)

public:
    /// Call `UpdatePosition` to have it there in this frame already.
    void SetAttachTransform(const engine::Ref<engine::GameObject>& attach) { attachTransform = attach; }
    const engine::Ref<engine::GameObject>& AttachTransform() const { return attachTransform; }
    const engine::Vector3& PivotOffset() const { return pivotOffset; }
    void SetPivotOffset(const engine::Vector3& offset) { pivotOffset = offset; }
    void UpdatePosition();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    engine::Ref<engine::GameObject> attachTransform;
    engine::Vector3 pivotOffset;
    bool isSetWorldSpace = true;         // whether the offset is in the world, or on the screen
    engine::Vector2 referenceResolution; // the screen size that offsets on the screen are made for

    engine::Ref<engine::Camera> m_mainCamera;
};

/// Hides its canvas group while the game's camera does certain things.
class MUHideByCameraType : public ComponentEx {
    ENGINE_CLASS(MUHideByCameraType, ComponentEx)

public:
    bool visible() const { return m_visible; }
    void UpdateVisible();

protected:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    void OnChangeCamera(const engine::ClassTable* cameraClass) { UpdateVisible(); }

    std::vector<std::string> listHideCameraType; // classes of camera behaviours

    bool m_visible = true;
};

} // namespace game
