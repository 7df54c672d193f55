/// What every fixture with a running engine waits with.
#pragma once

#include "engine/objects/Routine.h"

#include <functional>

#include <gtest/gtest.h>

class EngineFixture : public testing::Test {
protected:
    /// Runs frames until it is so. Fails the test if that doesn't come.
    virtual void WaitUntil(const std::function<bool()>& isSo) = 0;

    /// To its end.
    void Run(engine::Routine routine) {
        const engine::RoutineHandle running = engine::AsyncStepExecutor::Start(std::move(routine));
        WaitUntil([&] { return !running.IsRunning(); });
    }
};
