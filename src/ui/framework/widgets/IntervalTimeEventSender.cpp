/*
 * Runs a countdown as a routine that raises a start event, an update about every second and an end
 * event. The target time also tells a running routine whether it has been replaced. The running
 * flag outlives switching off, which lets OnEnable resume.
 */
#include "ui/framework/widgets/IntervalTimeEventSender.h"

#include "core/time/TimeManager.h"

namespace game {

CLASS_TABLE(IntervalTimeEventSender, FIELD(onStart), FIELD(onUpdate), FIELD(onEnd))

void IntervalTimeEventSender::StartAlarm(std::int64_t tick, bool skipInvalidTime) {
    if (m_countdown.IsRunning() && tick == m_targetTime) return;
    std::exchange(m_countdown, {}).Stop();
    m_targetTime = tick;
    if (skipInvalidTime && tick < TimeManager::Instance()->now()) return;
    engine::RoutineHandle countdown = StartRoutine(CountDown());
    if (!m_countdown.IsRunning()) m_countdown = std::move(countdown); // a listener may have started another
}

engine::Routine IntervalTimeEventSender::CountDown() {
    const std::int64_t target = m_targetTime;
    m_isRunning = true;
    onStart.Call();
    while (target == m_targetTime) { // a listener may have started another countdown
        const std::int64_t left = m_targetTime - TimeManager::Instance()->now();
        onUpdate.Call(std::max<std::int64_t>(left, 0));
        // The target must be passed, not just reached: with 2 left, listeners get 2, 1, 0 and then
        // 0 again.
        if (left < 0) break;
        co_await engine::WaitSeconds(1.0f);
    }
    if (target != m_targetTime) co_return;
    m_isRunning = false;
    // Cleared before the event, so a listener can start the next countdown, even to the same
    // moment.
    m_countdown = {};
    onEnd.Call();
}

void IntervalTimeEventSender::OnEnable() {
    // Starts from the top, so onStart is raised again, and a moment that passed meanwhile still
    // gets its end event.
    if (m_isRunning) StartAlarm(m_targetTime, false);
}

void IntervalTimeEventSender::OnDisable() {
    std::exchange(m_countdown, {}).Stop();
}

} // namespace game
