#include "ui/framework/motion/CanvasGroupAutoFadeInOut.h"

#include "camera/input/InputHandler.h"
#include "core/scene/SceneObjects.h"
#include "engine/objects/Clock.h"
#include "ui/framework/motion/FadeAlpha.h"

namespace game {

CLASS_TABLE(CanvasGroupAutoFadeInOut, FIELD(target), FIELD(fadeinDuration), FIELD(fadeoutDuration), FIELD(waitTime),
            FIELD(getEventFromInput), METHOD(OnClickTouch))
CLASS_TABLE(HideObjectAfterSeconds, FIELD(m_Seconds))

void CanvasGroupAutoFadeInOut::OnCreate() {
    if (getEventFromInput) InputHandler::AddShortTapEvent(InputHandler::ShortTapHandler::To<&Self::OnTouch>(this));
    m_fadeoutTimer.Reset(waitTime, VariationType::Increase, true);
    if (target) m_group = SundriesFunc::AddComponent<engine::CanvasGroup>(*target);
}

void CanvasGroupAutoFadeInOut::OnFrame() {
    if (!target || !target->IsActiveSelf() || m_state == State::FadingOut) return;
    if (!m_fadeoutTimer.Update(1.0f)) FadeOut();
}

void CanvasGroupAutoFadeInOut::OnDisable() {
    m_state = State::Resting; // its fade ends with it
}

void CanvasGroupAutoFadeInOut::FadeOut() {
    m_state = State::FadingOut;
    m_fading.Stop();
    m_fading = StartRoutine(FadeAlpha(m_group, 1.0f, 0.0f, fadeoutDuration, {this, [this] {
                                                                                 SundriesFunc::SetActive(target, false);
                                                                                 m_state = State::Resting;
                                                                                 m_fadeoutTimer.Reset();
                                                                             }}));
}

void CanvasGroupAutoFadeInOut::FadeIn(float duration) {
    m_state = State::FadingIn;
    SundriesFunc::SetActive(target, true);
    m_fading.Stop();
    m_fading = StartRoutine(FadeAlpha(m_group, 0.0f, 1.0f, duration, {this, [this] {
                                                                          m_state = State::Resting;
                                                                          m_fadeoutTimer.Reset();
                                                                      }}));
}

void CanvasGroupAutoFadeInOut::OnTouch(engine::Vector2 position) {
    if (!target || !Owner().IsActive()) return;
    if (!target->IsActiveSelf())
        FadeIn(fadeinDuration);
    else if (m_state != State::FadingIn)
        FadeIn(0.0f);
}

void HideObjectAfterSeconds::OnFrame() {
    m_remainingSeconds -= engine::Clock::Delta();
    if (m_remainingSeconds <= 0.0f) Owner().SetActive(false);
}

} // namespace game
