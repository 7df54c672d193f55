/*
 * Sets a label's text and, if it is wider than the parent rectangle, starts an endless routine
 * that waits, moves the label and puts it back. A new text stops the running routine and begins
 * again from the position saved in OnCreate.
 */
#include "ui/framework/widgets/ScrollingText.h"

#include "engine/canvas/TextHolder.h"
#include "engine/math/Scalar.h"
#include "engine/objects/Clock.h"
#include "tables/localize/LocalizeText.h"

namespace game {

using engine::CanvasRect;

CLASS_TABLE(ScrollingText, NEEDED_FIELD(text), FIELD(speed), FIELD(startDelay), FIELD(scrollCurve),
            METHOD(SetTextAndStart))

void ScrollingText::OnCreate() {
    m_startPos = CanvasRect::Of(Owner()).AnchoredPosition();
}

float ScrollingText::Width() const {
    const engine::TextHolder* const label = text->label();
    return label ? label->PreferredWidth() : 0.0f;
}

void ScrollingText::SetTextAndStart(std::string desc) {
    text->SetText(std::move(desc));
    // Must come before the position is reset, or the old routine could go on moving the label.
    m_scrolling.Stop();
    CanvasRect& rect = CanvasRect::Of(Owner());
    rect.SetAnchoredPosition(m_startPos);
    const CanvasRect* const frame = rect.ParentRect();
    if (frame && Width() > frame->Width()) m_scrolling = StartRoutine(Scroll());
}

engine::Routine ScrollingText::Scroll() {
    CanvasRect& rect = CanvasRect::Of(Owner());
    for (;;) {
        co_await engine::WaitSeconds(startDelay);
        const float width = Width();
        // A width of 300 at speed 100 takes 3 seconds. The speed must be above 0: at 0 the
        // duration is infinite and the pass doesn't end.
        const float duration = width / speed;
        for (float passed = engine::Clock::Delta(); passed < duration; passed += engine::Clock::Delta()) {
            const float scroll = engine::Lerp(0.0f, width, scrollCurve.Evaluate(passed / duration));
            rect.SetAnchoredPosition({-scroll, m_startPos.y});
            co_await engine::NextFrame();
        }
        rect.SetAnchoredPosition(m_startPos);
    }
}

} // namespace game
