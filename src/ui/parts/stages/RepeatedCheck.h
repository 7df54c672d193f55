/// Looks again and again at what changes with the server's clock, as the events of a stage.
#pragma once

#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"

#include <functional>
#include <optional>

namespace game::Parts {

/// It runs on the shared runner, so a part that has one stops it when it is disabled. It ends with the part.
class RepeatedCheck {
public:
    /// Checks at once; without `seconds` that is all.
    void Restart(engine::Component* part, std::optional<float> seconds, const std::function<void()>& check) {
        Stop();
        if (seconds) m_loop = engine::AsyncStepExecutor::Start(Repeat(part, *seconds, check));
        check(); // last, for it may enable or disable the part
    }
    void Stop() { m_loop.Stop(); }

private:
    static engine::Routine Repeat(engine::Ref<engine::Component> part, float seconds, std::function<void()> check) {
        while (true) {
            co_await engine::WaitSeconds(seconds);
            if (!part) co_return;
            check();
        }
    }

    engine::RoutineHandle m_loop;
};

} // namespace game::Parts
