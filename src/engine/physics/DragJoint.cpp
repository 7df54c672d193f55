#include "engine/physics/DragJoint.h"
#include "engine/objects/Clock.h"

namespace engine {

CLASS_TABLE(DragJoint, FIELD(m_anchor), FIELD(m_spring), FIELD(m_damping), FIELD(m_reach), FIELD(m_swing))

void DragJoint::OnLateFrame() {
    const float seconds = Clock::Delta();
    if (!m_anchor || seconds <= 0.0f) return;
    const Vector3 anchor = m_anchor->Position();
    Vector3 lag = anchor - Owner().Position();
    if (Length(lag) > m_reach) lag = Normalize(lag) * m_reach;

    // Solved for the speed at the step's end, which stays calm however long the frame was.
    m_velocity = (m_velocity + lag * (m_spring * seconds)) / (1.0f + seconds * (m_damping + m_spring * seconds));
    lag -= m_velocity * seconds;
    Owner().SetPosition(anchor - lag);

    const Vector3 axis = Cross(Vector3::Up(), lag);
    Owner().SetRotation(Quaternion::AngleAxis(m_swing * Clamp01(Length(axis) / m_reach), axis) * m_anchor->Rotation());
}

} // namespace engine
