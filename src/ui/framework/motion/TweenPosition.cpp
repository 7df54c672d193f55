#include "ui/framework/motion/TweenPosition.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(TweenPosition, FIELD(from), FIELD(to), FIELD(duration), METHOD(ResetToBeginning), METHOD(PlayForward))

void TweenPosition::ResetToBeginning() {
    m_share = 0.0f;
    Place();
}

void TweenPosition::PlayForward() {
    m_isPlaying = true;
    SetEnabled(true);
}

void TweenPosition::OnFrame() {
    if (m_isPlaying) {
        m_share = duration > 0.0f ? std::min(1.0f, m_share + engine::Clock::UnscaledDelta() / duration) : 1.0f;
        Place();
        m_isPlaying = m_share < 1.0f;
    }
    SetEnabled(m_isPlaying);
}

void TweenPosition::Place() {
    const float eased = m_share * m_share * (3.0f - 2.0f * m_share);
    engine::CanvasRect::Of(Owner()).SetAnchoredPosition(from + (to - from) * eased);
}

} // namespace game
