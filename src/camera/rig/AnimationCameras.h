/// Camera moves that were made as clips: a rig plays one, and the camera follows the rig's node.
#pragma once

#include "camera/rig/GCamera.h"

namespace game {

class MBAniBase;

/// The kind of camera that rides on a rig.
class GAniCamera : public GCameraBase {
    ENGINE_CLASS(GAniCamera, GCameraBase)

public:
    enum class Pace { GameTime, RealTime };

    /// Of several nodes the camera's is the first with "camera" and no "." in its name; it looks at the last with
    /// ".target".
    void Initialize(const engine::Ref<engine::GameObject>& objLoaded, const engine::Vector3& pivotOffset,
                    const engine::Quaternion& pivotRotation);
    /// Plays from the next late step on.
    void PlayCamera(std::string aniName, float framesPerSecond, Pace pace);

protected:
    void OnActive(const engine::Ref<GCameraBase>& camDeactive) override;
    void OnDeactived() override;
    void Place() override;

private:
    void FindNodes(const engine::GameObject& rig);
    void StartQueuedClip();

    engine::Ref<engine::GameObject> objInst;
    engine::Ref<MBAniBase> aniBase;
    std::string animationName;
    std::string queueAnimationName;
    float fps = 30.0f;
    bool ignoreFps = false;
    engine::Ref<engine::GameObject> pivotChildObject;
    engine::Ref<engine::GameObject> pivotTargetObject;
    engine::Quaternion correctionAxis; // a node without a target looks along its own -x
};

/// Beside the main camera: adds a rig's motion to that of the active kind, or takes the place of the empty kind's.
class MixAniToCamera : public ComponentEx {
    ENGINE_CLASS(MixAniToCamera, ComponentEx)

public:
    /// The rig's first child is its node.
    void Initialize(const engine::Ref<engine::GameObject>& objLoaded);
    void Play(std::string aniName, bool loops);
    void Stop();

protected:
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void OnChangeCamera(const engine::ClassTable* type);

    engine::Ref<engine::GameObject> objInst;
    engine::Ref<MBAniBase> aniBase;
    std::string queueAnimationName;
    bool loop = false;
    bool isMix = true;
    engine::Ref<engine::GameObject> pivotChildObject;
};

} // namespace game
