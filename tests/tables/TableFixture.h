// An engine, the row classes and the log's problems.
#pragma once

#include "engine/base/Error.h"
#include "engine/base/ErrorWatch.h"
#include "engine/base/Log.h"
#include "engine/content/TextAsset.h"
#include "engine/objects/Engine.h"
#include "tables/GTable.h"
#include "tables/GTableDataAsset.h"
#include "tests/EngineFixture.h"

#include <chrono>
#include <thread>

namespace game {

class TableTest : public EngineFixture {
protected:
    TableTest() {
        engine::Classes::RegisterListed();
        m_listener = engine::Log::AddListener(engine::Log::Delivery::MainThread, [this](const engine::LogLine& line) {
            if (line.type != engine::LogType::Log) m_problems.push_back(line.message);
        });
    }
    ~TableTest() override {
        engine::Log::RemoveListener(m_listener);
        EXPECT_EQ(m_problems, std::vector<std::string>()) << "logged, but not expected by the test";
    }

    /// The frames take as long as they say, for as long as files may take.
    void WaitUntil(const std::function<bool()>& isSo) override {
        for (int frame = 0; frame < 10'000 && !isSo(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            m_engine.RunFrame(0.01);
        }
        EXPECT_TRUE(isSo());
    }
    std::vector<std::string> TakeProblems() { return std::exchange(m_problems, {}); }

    engine::Engine m_engine;

private:
    std::vector<std::string> m_problems;
    engine::Log::ListenerToken m_listener;
    engine::ErrorWatch m_judgedHere; // so the tests' main leaves the errors to this fixture
};

} // namespace game
