/// The close-up of a unit that uses a skill: it swings around the unit's front, then gives the camera back.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "camera/rig/GCamera.h"

namespace game {

class MBActionBase;
class QZActor;

class GUseSkillFrontAngleCamera : public GCameraBase {
    ENGINE_CLASS(GUseSkillFrontAngleCamera, GCameraBase)

public:
    /// Where the camera is, seen from the unit. Angles are degrees; at 0 it looks the unit in the face.
    struct Shot {
        float yaw;
        float pitch;
        float distance;
        float height;
    };

    /// The action player, if there is one, sets the pace. With a life time of 0 it lasts as long as the unit.
    void Initialize(const engine::Ref<QZActor>& attachActor, const engine::Ref<MBActionBase>& dependencyActionBase,
                    float lifeTime, const Shot& begin, const Shot& end);

    engine::Ref<QZActor> attachActor() const { return m_attachActor; }
    /// The kind that it gives the camera back to.
    engine::Ref<GCameraBase> prevCamera() const { return rootCamera ? rootCamera->ownCamera() : nullptr; }

protected:
    bool IsPassing() const override { return true; }
    void OnFrame() override;
    void OnLateFrame() override;
    void Place() override;

private:
    float Pace() const;
    void RestoreCamera();

    Held<QZActor> m_attachActor;
    engine::Ref<MBActionBase> m_dependencyActionBase;
    DeltaImp lifeDelta{0.0f, VariationType::Decrease, false};
    Shot m_begin{.yaw = -40.0f, .pitch = -20.0f, .distance = 5.0f, .height = 0.0f};
    Shot m_end{.yaw = 40.0f, .pitch = 40.0f, .distance = 10.0f, .height = 1.0f};
};

} // namespace game
