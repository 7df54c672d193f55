/// Turns its object about the axis that faces the player, up to an angle, from zero each time that it is enabled.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class RotateUI : public engine::Component {
    ENGINE_CLASS(RotateUI, engine::Component)

public:
    float degreePerSecond() const { return m_DegreePerSecond; }
    float maxDegree() const { return m_MaxDegree; }
    /// One frame's turn. False once it has arrived.
    bool Rotate();

protected:
    void OnEnable() override { m_currentDegree = 0.0f; }
    void OnFrame() override { Rotate(); }

private:
    float m_DegreePerSecond = 360.0f; // of game time
    float m_MaxDegree = 0.0f;         // without one the object is held upright

    float m_currentDegree = 0.0f;
};

} // namespace game
