/// What the title's steps share. A step begins when it is made and works on the shared runner. One whose road leads to
/// a reset or to another title never completes: it ends together with the title that waits for it.
#pragma once

#include "engine/objects/Routine.h"

#include <memory>

namespace game {

template <class Step>
class TitleStep : public engine::AsyncOperation {
public:
    template <class... Arguments>
    static std::shared_ptr<Step> Start(Arguments&&... arguments) {
        auto step = std::make_shared<Step>(std::forward<Arguments>(arguments)...);
        TitleStep& base = *step;
        base.m_routine = engine::AsyncStepExecutor::Start(base.DoSequence());
        return step;
    }
    ~TitleStep() override { m_routine.Stop(); }

    bool keepWaiting() override { return m_wait; }

protected:
    virtual engine::Routine DoSequence() = 0;

    bool m_wait = true;

private:
    engine::RoutineHandle m_routine;
};

} // namespace game
