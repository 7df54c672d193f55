#include "ui/framework/motion/Fade.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/Image.h"
#include "ui/framework/motion/FadeAlpha.h"

namespace game {

CLASS_TABLE(Fade, FIELD(canvasGroup), FIELD(imageColor))

void Fade::Show(float duration, Action callback, const engine::Color& color) {
    SundriesFunc::SetActive(&Owner(), true);
    Begin(color);
    m_lastCoroutine =
        engine::AsyncStepExecutor::Start(FadeAlpha(canvasGroup, 0.0f, 1.0f, duration, std::move(callback)));
}

void Fade::Hide(float duration, Action callback, const engine::Color& color) {
    Begin(color);
    const Action hide = {this, [this, callback = std::move(callback)] {
                             SundriesFunc::SetActive(&Owner(), false);
                             callback();
                         }};
    m_lastCoroutine = engine::AsyncStepExecutor::Start(FadeAlpha(canvasGroup, 1.0f, 0.0f, duration, hide));
}

void Fade::Begin(const engine::Color& color) {
    ++m_changeCount;
    m_lastCoroutine.Stop();
    if (imageColor) imageColor->SetColor(color);
}

} // namespace game
