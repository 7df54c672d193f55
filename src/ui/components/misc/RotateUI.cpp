/*
 * Adds to an angle frame by frame and writes it as the object's local z rotation.
 */
#include "ui/components/misc/RotateUI.h"

#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(RotateUI, FIELD(m_DegreePerSecond), FIELD(m_MaxDegree))

bool RotateUI::Rotate() {
    if (m_MaxDegree > 0.0f) {
        if (m_currentDegree >= m_MaxDegree) return false;
        // At 360 degrees per second, 0.05 s adds 18 degrees; the min makes the last step land
        // exactly on the limit.
        m_currentDegree = std::min(m_currentDegree + engine::Clock::Delta() * m_DegreePerSecond, m_MaxDegree);
    }
    Owner().SetLocalEulerAngles({0.0f, 0.0f, m_currentDegree});
    return true;
}

} // namespace game
