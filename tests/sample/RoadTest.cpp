// The road that a player takes, without a display: from the first scene through the patch to the lobby.

#include "client/Client.h"
#include "core/config/CDNFiles.h"
#include "engine/content/Resources.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Scenes.h"
#include "sample/servers/ContentServer.h"
#include "sample/servers/PublishedContent.h"
#include "screens/lobby/LobbyUI.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <chrono>
#include <thread>

#include <gtest/gtest.h>

using namespace game;

namespace {

class RoadTest : public testing::Test {
protected:
    RoadTest() {
        const bool isPublished = standin::PublishContent({.sampleFolder = "sample",
                                                          .servedFolder = m_folder.Path() + "/served",
                                                          .shippedFolder = m_shipped,
                                                          .address = m_server.server().Url("")});
        EXPECT_TRUE(isPublished);
        engine::Resources::SetFolders({m_shipped, "sample/content/Resources"});
    }

    /// Time runs faster than the network, so that waits cost little.
    template <class Condition>
    bool RunUntil(Condition&& isReached) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!isReached()) {
            if (std::chrono::steady_clock::now() > end) return false;
            m_client.GetEngine().RunFrame(0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    static bool IsInLobby() {
        const auto lobby = UI::Manager::GetPlaying<LobbyUI>();
        return lobby && lobby->IsShown() && !UI::Manager::isVisibleLoadingScreen();
    }
    /// The box that has a built-in text for its message.
    static engine::Ref<MessageBox> BoxWith(std::string_view textId) {
        const engine::Ref<MessageBox> box = MessageBox::openedView();
        return box && box->IsShown() && box->message() == StringMng::Instance().GetBuiltInString(textId) ? box
                                                                                                         : nullptr;
    }
    /// Says yes to all questions on the way.
    bool GoToLobby() {
        return RunUntil([] {
            if (const engine::Ref<MessageBox> box = MessageBox::openedView(); box && box->IsShown())
                box->OnClickPositiveButton();
            return IsInLobby();
        });
    }
    int BundleRequestCount() {
        int count = 0;
        const std::string path = standin::PathOfBundles();
        const auto files = engine::Files::List(m_folder.Path() + "/served" + path);
        for (const std::string& file : *files)
            if (file.ends_with(".zip")) count += m_server.server().RequestCount(path + "/" + file);
        return count;
    }

    TemporaryFolder m_folder;
    const std::string m_shipped = m_folder.Path() + "/shipped";
    standin::ContentServer m_server{m_folder.Path() + "/served"};
    Client m_client{{.contentFolders = {m_shipped, "sample/content/Resources"},
                     .dataFolder = m_folder.Path() + "/data",
                     .server = m_server.server().Url(""),
                     .width = 180,
                     .height = 320,
                     .sound = ClientSound::Silent}};
};

TEST_F(RoadTest, TheFirstStartPatchesAndTheNextOneDoesnt) {
    ASSERT_TRUE(GoToLobby());
    const int requests = BundleRequestCount();
    EXPECT_GT(requests, 0);
    const auto name = engine::Scenes::FindObject("SampleMedalCell")->FindByName("Name")->GetComponent<LocalizeText>();
    EXPECT_EQ(name->text(), StringMng::Get("CHAR_EMBERCUB"));
    EXPECT_NE(name->text(), "CHAR_EMBERCUB");

    UI::Manager::ResetAndShowFirstSplash();
    ASSERT_TRUE(RunUntil([] { return !IsInLobby(); }));
    ASSERT_TRUE(RunUntil([] { return IsInLobby() || MessageBox::openedView(); }));
    EXPECT_FALSE(MessageBox::openedView());
    EXPECT_EQ(BundleRequestCount(), requests);
}

struct Step {
    const char* name;
    std::string (*failing)(); ///< a path on the server, or a bundle
};

class FailingStepTest : public RoadTest, public testing::WithParamInterface<Step> {};

TEST_P(FailingStepTest, IsTriedAgainWhenThePlayerWants) {
    ASSERT_TRUE(m_server.SetFault(GetParam().failing(), "500"));
    ASSERT_TRUE(RunUntil([] {
        if (const engine::Ref<MessageBox> question = MessageBox::openedView();
            question && question->IsShown() && !BoxWith("BUILT_IN_CONTENT_SERVER_CONNECT_FAIL"))
            question->OnClickPositiveButton();
        return BoxWith("BUILT_IN_CONTENT_SERVER_CONNECT_FAIL");
    }));
    EXPECT_FALSE(UI::Manager::GetPlaying<LobbyUI>());
    m_server.server().ClearFaults();
    EXPECT_TRUE(GoToLobby());
}

INSTANTIATE_TEST_SUITE_P(
    Steps, FailingStepTest,
    testing::Values(Step{"Configuration", [] { return "/" + CDNConfig::GetRemoteFilePath("dev", "1.0.0", "android"); }},
                    Step{"Zone", [] { return "/" + CDNZoneConfig::GetRemoteFilePath("dev", "android"); }},
                    Step{"Catalogue", [] { return standin::PathOfBundles() + "/patch_android.json"; }},
                    Step{"Bundle", [] { return std::string("common"); }}),
    [](const auto& info) { return std::string(info.param.name); });

struct ZoneNotice {
    const char* wish;
    const char* text; ///< the id of a built-in text, or the server's own message
    bool mayGoOn;
};

class ZoneNoticeTest : public RoadTest, public testing::WithParamInterface<ZoneNotice> {};

TEST_P(ZoneNoticeTest, IsShownBeforeThePatch) {
    const std::string zoneFile = "/" + CDNZoneConfig::GetRemoteFilePath("dev", "android");
    ASSERT_TRUE(m_server.SetFault(zoneFile, GetParam().wish));
    ASSERT_TRUE(RunUntil([] { return MessageBox::openedView() && MessageBox::openedView()->IsShown(); }));
    EXPECT_EQ(MessageBox::openedView()->message(), StringMng::Instance().GetBuiltInString(GetParam().text));
    EXPECT_EQ(BundleRequestCount(), 0);

    if (!GetParam().mayGoOn) m_server.server().ClearFaults();
    MessageBox::openedView()->OnBackPressed(true);
    EXPECT_TRUE(GoToLobby());
}

INSTANTIATE_TEST_SUITE_P(Zone, ZoneNoticeTest,
                         testing::Values(ZoneNotice{"maintenance", "The servers are being worked on.", false},
                                         ZoneNotice{"update", "BUILT_IN_CLIENT_MIN_VER", false},
                                         ZoneNotice{"recommend", "BUILT_IN_CLIENT_MAX_VER", true}),
                         [](const auto& info) { return std::string(info.param.wish); });

} // namespace
