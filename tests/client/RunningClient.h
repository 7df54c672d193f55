/// The whole client with the sample's built-in content, for tests in C++ of what a journey can't see or stage.
/// It has no graphics context, no servers and no scene, unless a test asks for one.
#pragma once

#include "client/Client.h"
#include "client/script/ScriptPlayer.h"
#include "engine/objects/Engine.h"
#include "tables/localize/StringMng.h"
#include "tests/SampleContent.h"

#include <gtest/gtest.h>

namespace game {

class RunningClient : public testing::Test {
protected:
    explicit RunningClient(std::string firstScene = "")
        : m_client({.contentFolders = {"sample/content/Resources"},
                    .dataFolder = m_folder.Path(),
                    .firstScene = std::move(firstScene),
                    .drawing = engine::Drawing::Nothing,
                    .sound = ClientSound::Silent}) {
        ServeContent();
        StringMng::Instance().Initialization(); // the texts of the asset bundles show as their ids
    }

    /// What the test has written to "Content" by now goes before the sample's.
    void ServeContent() { UseSampleResources(m_folder, {m_folder.Path() + "/Content"}); }

    /// Lines of a journey, as "touch Close".
    void Play(std::string_view script) { m_player.Play(script); }
    void Pass(double seconds) { m_player.Pass(seconds); }
    /// Fails the test if it isn't so within a minute of the client's time.
    void WaitUntil(const std::function<bool()>& isSo) {
        ASSERT_EQ(m_player.Await(60.0, [&] { return isSo() ? "" : "the wait ran out"; }), "");
    }

    TemporaryFolder m_folder;
    Client m_client;
    engine::Engine& m_engine = m_client.GetEngine();
    ScriptPlayer m_player{m_engine};
};

} // namespace game
