/// Moves its rectangle from one place to another that is known only at run time, and switches itself off there.
#pragma once

#include "engine/math/Vector2.h"
#include "engine/objects/Component.h"

namespace game {

class TweenPosition : public engine::Component {
    ENGINE_CLASS(TweenPosition, engine::Component)

public:
    void ResetToBeginning();
    void PlayForward();

    // Anchored positions.
    engine::Vector2 from;
    engine::Vector2 to;

protected:
    void OnFrame() override;

private:
    void Place();

    float duration = 0.5f;
    float m_share = 0.0f; // of the duration that has passed
    bool m_isPlaying = false;
};

} // namespace game
