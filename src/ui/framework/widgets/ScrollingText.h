/// Moves a label through its frame, again and again, when it is too wide for it.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/math/Curve.h"

namespace game {

class LocalizeText;

class ScrollingText : public engine::Component {
    ENGINE_CLASS(ScrollingText, engine::Component)

public:
    void SetTextAndStart(std::string desc);

protected:
    void OnCreate() override;

private:
    engine::Routine Scroll();
    float Width() const;

    engine::Ref<LocalizeText> text;
    float speed = 100.0f;                                  // canvas units a second
    float startDelay = 1.0f;                               // also between two passes
    engine::Curve scrollCurve{{0.0f, 1.0f}, {1.0f, 0.0f}}; // from the time of a pass to the part that is hidden

    engine::Vector2 m_startPos;
    engine::RoutineHandle m_scrolling;
};

} // namespace game
