/// Tells others when the screen's size has changed.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace game {

class CheckChangeScreenSize : public engine::Component {
    ENGINE_CLASS(CheckChangeScreenSize, engine::Component)

public:
    /// Called in the frame after the change.
    engine::BoundEvent<>& onChangeScreenSize() { return m_onChangeScreenSize; }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    engine::BoundEvent<> m_onChangeScreenSize;
    engine::Vector2 m_lastScreenSize;
};

} // namespace game
