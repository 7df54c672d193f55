/*
 * Makes up for the time scale by playing particles faster or slower, and moves them by hand while
 * the stage's time stands still. OnFrame chooses between the two ways, and startPlaybackSpeed
 * carries the state from one frame to the next. Animators are simply put on the real clock once.
 */
#include "effects/objects/UnscaledParticleObject.h"

#include "battle/flow/GameTimerTF.h"
#include "core/scene/SceneObjects.h"
#include "engine/animation/Animator.h"
#include "engine/objects/Clock.h"
#include "engine/particles/ParticleSystem.h"

namespace game {

CLASS_TABLE(UnscaledParticleObject, FIELD(listParticle))

namespace {

/// No speed makes up for an engine that stands still, whatever the stage's timer says.
bool StageTimeRuns() {
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    return timers && timers->GetRootTimeScale(TimerType::Stage) > 0.0f && engine::Clock::TimeScale() > 0.0f;
}

} // namespace

void UnscaledParticleObject::OnCreate() {
    ComponentEx::OnCreate();
    if (listParticle.empty()) listParticle = SundriesFunc::GetComponentsInChildren<engine::ParticleSystem>(Owner());
    for (const auto& animator : Owner().GetComponentsInChildren<engine::Animator>(engine::Search::WithInactive))
        animator->SetClock(engine::ClipClock::Real);
}

void UnscaledParticleObject::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    startPlaybackSpeed = engine::Clock::TimeScale();
    // At a time scale of 0.5 the particles play at speed 2, which comes out as real time.
    if (StageTimeRuns()) Adjust(1.0f / engine::Clock::TimeScale());
}

void UnscaledParticleObject::OnFrame() {
    if (StageTimeRuns()) {
        if (engine::Clock::TimeScale() != startPlaybackSpeed) Adjust(1.0f / engine::Clock::TimeScale());
        return;
    }
    for (const engine::Ref<engine::ParticleSystem>& system : listParticle)
        if (system)
            system->Simulate(engine::Clock::UnscaledDelta(), engine::ParticleReach::Alone,
                             engine::SimulateFrom::Present);
    // The 0 differs from any running time scale, so the first frame in which time runs again calls
    // Adjust.
    startPlaybackSpeed = 0.0f;
}

void UnscaledParticleObject::Adjust(float speed) {
    if (!StageTimeRuns()) return;
    for (const engine::Ref<engine::ParticleSystem>& system : listParticle) {
        if (!system) continue;
        system->SetSpeed(speed);
        // Systems that were moved by hand have to be started again; those that kept playing only
        // change speed.
        if (startPlaybackSpeed <= 0.0f) system->Play();
    }
    startPlaybackSpeed = engine::Clock::TimeScale();
}

} // namespace game
