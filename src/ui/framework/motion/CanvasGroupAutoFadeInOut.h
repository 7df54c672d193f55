/// Lets a thing fade away while the player doesn't tap, and brings it back with the next tap.
#pragma once

#include "core/util/Action.h"
#include "core/util/DeltaImp.h"
#include "engine/math/Vector2.h"
#include "engine/objects/GameObject.h"

namespace engine {
class CanvasGroup;
} // namespace engine

namespace game {

class CanvasGroupAutoFadeInOut : public engine::Component {
    ENGINE_CLASS(CanvasGroupAutoFadeInOut, engine::Component)

public:
    /// For a button that counts as a tap.
    void OnClickTouch() { OnTouch({}); }
    void OnTouch(engine::Vector2 position);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void FadeIn(float duration);
    void FadeOut();

    engine::Ref<engine::GameObject> target;
    float fadeinDuration = 1.0f;
    float fadeoutDuration = 1.0f;
    float waitTime = 2.0f; // of real time
    bool getEventFromInput = true;

    engine::Ref<engine::CanvasGroup> m_group;
    engine::RoutineHandle m_fading;
    DeltaImp m_fadeoutTimer{1.0f, VariationType::Increase, true};
    enum class State { Resting, FadingOut, FadingIn } m_state = State::Resting;
};

/// Switches its object off after a while, counted from its first frame.
class HideObjectAfterSeconds : public engine::Component {
    ENGINE_CLASS(HideObjectAfterSeconds, engine::Component)

public:
    float seconds() const { return m_Seconds; }

protected:
    void OnFirstFrame() override { m_remainingSeconds = m_Seconds; }
    void OnFrame() override;

private:
    float m_Seconds = 1.0f;
    float m_remainingSeconds = 0.0f;
};

} // namespace game
