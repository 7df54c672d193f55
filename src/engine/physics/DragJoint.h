/// Pulls its object after another one on a damped spring, turned as that one is, and tilts it so that what hangs below
/// swings behind. It stands still with the game's time.
#pragma once

#include "engine/objects/GameObject.h"

namespace engine {

class DragJoint : public Component {
    ENGINE_CLASS(DragJoint, Component)

public:
    /// What it is pulled to; without one it rests.
    Ref<GameObject> Anchor() const { return m_anchor; }
    void SetAnchor(const Ref<GameObject>& anchor) { m_anchor = anchor; }

protected:
    void OnEnable() override { m_velocity = {}; }
    void OnLateFrame() override;

private:
    Ref<GameObject> m_anchor;
    float m_spring = 200.0f; // acceleration for each unit of distance
    float m_damping = 14.0f; // slowing for each unit of speed
    float m_reach = 1.0f;    // it never lags farther behind
    float m_swing = 30.0f;   // degrees of tilt at that distance

    Vector3 m_velocity;
};

} // namespace engine
