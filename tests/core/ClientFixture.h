/// A running engine with settings, files and built-in content of its own.
#pragma once

#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "tables/localize/StringMng.h"
#include "tests/EngineFixture.h"
#include "tests/SpendProcess.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <chrono>
#include <optional>
#include <thread>

class ClientFixture : public EngineFixture {
protected:
    ClientFixture() {
        SpendProcess();
        engine::Folders::Use(engine::Folders::Below(m_folder.Path()));
        engine::Settings::Reload();
        engine::Classes::RegisterListed();
        m_engine.emplace();
        game::StringMng::Instance().Initialization(); // without a language texts show as their ids
    }

    /// What is there at the next start: the settings file alone.
    void Restart() {
        m_engine.reset();
        engine::Settings::Reload();
        m_engine.emplace();
    }

    void RunFrame(double seconds = 0.02) { m_engine->RunFrame(seconds); }
    /// In eighths of a second, which add up exactly.
    void Pass(double seconds) {
        for (; seconds > 0.0; seconds -= 0.125)
            RunFrame(0.125);
    }

    /// Runs frames, which take as long as they say, for as long as a network may need.
    bool RunUntil(const std::function<bool()>& isDone) {
        for (int frame = 0; frame < 1000; ++frame) {
            if (isDone()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            RunFrame(0.01);
        }
        return false;
    }
    void WaitUntil(const std::function<bool()>& isSo) override { EXPECT_TRUE(RunUntil(isSo)); }

    TemporaryFolder m_folder;
    std::optional<engine::Engine> m_engine;
};
