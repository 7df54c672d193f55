/// Turns what it covers to a colour, and clears it again. The whole screen's is reached through LoadingManager.
#pragma once

#include "engine/math/Color.h"
#include "ui/framework/views/View.h"

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

namespace game {

class Fade : public View {
    ENGINE_CLASS(Fade, View)

public:
    using View::Hide;
    using View::Show;

    void Show(float duration, Action callback = {}, const engine::Color& color = engine::Color::Black());
    void Hide(float duration, Action callback = {}, const engine::Color& color = engine::Color::Black());

    /// Counts its changes: whoever has shown it can tell whether that still holds.
    std::uint32_t changeCount() const { return m_changeCount; }

    /// For one that is added to a view at run time.
    void SetCanvasGroup(const engine::Ref<engine::CanvasGroup>& group) { canvasGroup = group; }

private:
    void Begin(const engine::Color& color);

    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::Image> imageColor;

    engine::RoutineHandle m_lastCoroutine;
    std::uint32_t m_changeCount = 0;
};

} // namespace game
