// The sample's own interface, with its boxes, lines and cards.
#pragma once

#include "client/Client.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tests/SampleContent.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/manager/Manager.h"

#include <chrono>
#include <functional>
#include <thread>

#include <gtest/gtest.h>

namespace game {

class NoticeTest : public testing::Test {
protected:
    NoticeTest() {
        engine::Folders::Use(engine::Folders::Below(m_folder.Path()));
        engine::Settings::Reload();
        static const bool isRegistered = [] {
            NameLayers();
            engine::Classes::RegisterListed();
            RegisterAllAssets();
            return true;
        }();
        EXPECT_TRUE(isRegistered);
        ServeContent();
        StringMng::Instance().Initialization(); // of the texts for later there are the ids
        engine::Input::Join(m_engine);
        UI::Manager::Instance();
        m_engine.RunFrame();
    }

    /// The sample's, and what the test has written to "Content" by now.
    void ServeContent() { UseSampleResources(m_folder, {m_folder.Path() + "/Content"}); }
    void Pass(double seconds) {
        for (double passed = 0.0; passed < seconds - 0.05; passed += 0.1)
            m_engine.RunFrame(0.1);
    }
    /// Runs frames until it is so, and leaves time to the threads that load.
    void WaitUntil(const std::function<bool()>& isSo) {
        for (int frame = 0; frame < 5000 && !isSo(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            m_engine.RunFrame(0.02);
        }
        ASSERT_TRUE(isSo());
    }
    void Play(std::string_view input) {
        engine::InputScript script(input);
        script.Play();
        WaitUntil([&] { return script.IsDone(); });
    }

    TemporaryFolder m_folder;
    engine::Engine m_engine;
};

} // namespace game
