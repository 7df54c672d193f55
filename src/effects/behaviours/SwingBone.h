/// Lets a chain of bones, such as hair or a tail, lag behind what it hangs on. Only its first bone needs the component.
///
/// It takes a turn to set a chain swinging: one at rest that is only shifted follows stiffly.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class SwingBone : public engine::Component {
    ENGINE_CLASS(SwingBone, engine::Component)

public:
    /// One step of this bone and of all below it.
    void UpdateBone();

    bool IsRoot = true;
    /// How fast it gives up the swing and its last rotation, per second. At the frame rate and above nothing swings.
    float drag = 50.0f;
    float angelDrag = 50.0f;
    /// Whether the bones below take these rates.
    bool affectChild = true;

protected:
    void OnCreate() override { Rest(); }
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    /// Forgets how this bone and those below it have moved, as in the last use of a pooled copy.
    void Rest();

    engine::Ref<engine::GameObject> baseTransform;
    engine::Vector3 m_LastPos;
    engine::Quaternion m_LastRot;
    std::vector<engine::Ref<SwingBone>> m_Bones;
    engine::Quaternion m_InitRot; // at rest, relative to the parent
    engine::Vector3 m_InitPos;
};

} // namespace game
