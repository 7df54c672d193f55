/// The darkness that lies below a popup with a stack's blocker, one for all stacks. It comes and goes softly, so that
/// nothing flashes between two popups, while the blocker takes the touches and gives them back at once.
#pragma once

#include "engine/canvas/Graphic.h"

namespace game {

class BlockerShade : public engine::Component {
    ENGINE_CLASS(BlockerShade, engine::Component)

protected:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    void SetAlpha(float alpha);
    void TakeOver();

    engine::Ref<engine::GameObject> blocker; // its sibling
    int place = 0;                           // of its stack: those with a higher one lie in front

    engine::Ref<engine::Graphic> m_shade;
    float m_gone = 1.0f; // 0 while it is dark
};

} // namespace game
