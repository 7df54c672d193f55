/// Counts down, second by second, to a moment of the server's clock.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace game {

class IntervalTimeEventSender : public engine::Component {
    ENGINE_CLASS(IntervalTimeEventSender, engine::Component)

public:
    using TimeEvent = engine::BoundEvent<std::int64_t>;

    /// A countdown to the same moment goes on. With `skipInvalidTime`, a moment that has passed raises nothing.
    void StartAlarm(std::int64_t tick, bool skipInvalidTime);
    bool isRunning() const { return m_isRunning; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Routine CountDown();

    engine::BoundEvent<> onStart;
    TimeEvent onUpdate; // the seconds that are left
    engine::BoundEvent<> onEnd;

    std::int64_t m_targetTime = 0;
    bool m_isRunning = false; // goes on when the component is switched on again
    engine::RoutineHandle m_countdown;
};

} // namespace game
