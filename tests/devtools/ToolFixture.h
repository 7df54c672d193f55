/// An engine whose folders and built-in content lie in a folder of the test's own.
#pragma once

#include "devtools/ToolSettings.h"
#include "engine/content/Resources.h"
#include "engine/content/json/RecordJson.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "tests/engine/platform/TemporaryFolder.h"

#include <chrono>
#include <gtest/gtest.h>
#include <thread>

namespace game {

class ToolTest : public testing::Test {
public:
    ToolTest() {
        engine::Classes::RegisterListed();
        engine::Folders::Use(engine::Folders::Below(Path("client")));
        Ship("Nothing.txt", "");
    }

    std::string Path(const std::string& name) const { return folder.Path() + '/' + name; }
    std::string Read(const std::string& name) const { return ReadText(Path(name)); }
    bool Has(const std::string& name) const { return std::filesystem::exists(Path(name)); }

    /// Adds a file to the built-in content.
    void Ship(const std::string& name, const std::string& text) const {
        folder.Write("content/" + name, text);
        engine::Resources::SetFolders({Path("content")});
    }
    void Ship(const ToolSettings& settings) const { Ship("Developer/ToolSettings.json", engine::ToJsonText(settings)); }

    /// Frames, of no game time unless that is named, until it holds.
    void RunUntil(const std::function<bool()>& isDone, double frameSeconds = 0.0) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!isDone()) {
            ASSERT_LT(std::chrono::steady_clock::now(), end) << "it never came to that";
            m_engine.RunFrame(frameSeconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    TemporaryFolder folder;
    engine::Engine m_engine;
};

} // namespace game
