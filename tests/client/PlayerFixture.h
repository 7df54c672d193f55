/// All of the sample's content, and a player with six medals who has just logged in: what the game's screens need.
///
///     const auto popup = CreateUIView<RankingPopup>();
///     popup->Open(Tween::No);
///     Steps();
///     Play("touch RankingPopup/Close");
#pragma once

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "camera/input/TouchReceiver.h"
#include "client/MainFrame.h"
#include "core/sound/SoundMng.h"
#include "core/time/TimeManager.h"
#include "sample/servers/FolderLock.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "tables/rows/CharacterRows.h"
#include "tests/ExpectedErrors.h"
#include "tests/SampleTables.h"
#include "tests/client/RunningClient.h"
#include "tests/net/CannedServer.h"
#include "triggers/ai/QZAITriggerContainer.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

class PlayerFixture : public RunningClient {
protected:
    static constexpr std::int64_t UserNo = 7;
    static constexpr std::int32_t MedalCount = 6;
    /// The characters of the medals 1 to 6, which are the player's deck, and the sample's bosses.
    enum Character : std::int32_t {
        Embercub = 1001,
        Tideling,
        Mosshorn,
        Lumipip,
        Capling,
        Fernling,
        Gnarloak = 2001,
        Rumblewhale
    };
    /// Its mob 1 is a Fernling, and its mob 2 the last boss, a Capling.
    static constexpr std::int32_t FirstStage = 1010101;

    explicit PlayerFixture(engine::Drawing drawing = engine::Drawing::Nothing) : RunningClient("", drawing) {
        UseSampleTables(m_folder.Path() + "/Content", {m_folder.Path() + "/joined", "sample/content/Resources"});
        ServeSample();
        StartManagers();
        LogIn();
    }
    /// Takes down what would outlive the engine, as the client does on its way back to the title.
    ~PlayerFixture() override {
        MessageBox::Clear();
        TouchReceiver::disableAllReceiver = false;
        QZAITriggerContainer::Instance().Finalization();
        if (!MainFrame::Instance()) engine::GameObject::Make("MainFrame")->AddComponent<MainFrame>();
        engine::DestroyNow(&MainFrame::Instance()->Owner());
    }

    /// Frames of a thirtieth of a second, which is one frame of an action.
    void Steps(int count = 1) { m_engine.RunFrames(count, 1.0 / 30.0); }

    /// The server lets the player into the first stage's battle.
    void StartFirstStage() {
        Holder<StageTF>().SetStageID(FirstStage);
        m_server.Deliver("StartStage", R"({"gameKey": 77, "stageID": 1010101})");
        m_server.Posted().clear();
    }

    // Content of the test's own.

    /// Adds lines to a table, as `AddRows("SkillAbility", "9001,...")`. `searched` are the columns that the game finds
    /// its rows by, where the table has such. Pointers to the table's rows don't outlive the call.
    void AddRows(const std::string& table, const std::string& lines, const std::string& searched = "") {
        std::string& text = m_tables[table];
        if (text.empty()) text = *engine::Files::Read(m_folder.Path() + "/Content/Table/" + table + ".csv");
        text += (text.ends_with('\n') ? "" : "\n") + lines + "\n";
        const std::string path = "Added" + std::to_string(++m_addedCount) + "/" + table;
        m_folder.Write("Content/" + path + ".csv", text);
        ServeContent();
        ASSERT_TRUE(GTableMng::Instance().LoadAndAddTable(
            {.path = path, .name = table, .inverseSearchField = searched, .isBuiltIn = true}));
    }
    /// Serves files by their paths below Assets/Resources, beside the sample's. For one call, early in the test.
    void Serve(const std::map<std::string, std::string>& files) {
        for (const auto& [path, bytes] : files)
            m_folder.Write("Own/Resources/" + path, bytes);
        const std::string list = m_folder.Write("own.txt", R"(own [ "Assets/Resources/**" ])");
        m_bundles.push_back(engine::PackBundles(list, m_folder.Path() + "/Own", BundleFolder()).value().front());
        engine::AssetBundle::UnloadAll(false);
        ServeBundles(BundleFolder(), m_bundles);
    }

    CannedServer m_server;

private:
    std::string BundleFolder() const { return m_folder.Path() + "/bundles"; }

    /// Only what has changed since an earlier program is packed again.
    static std::vector<engine::PackedBundle> PackSample(const std::string& folder) {
        const auto content = JoinedSample(JoinedContent::Half::Downloaded);
        const standin::FolderLock lock(folder);
        lock.Take();
        const auto packed = engine::PackBundles("sample/cdn/bundles.txt", content, folder, ShippedTable);
        if (!packed) throw engine::Error("the sample's content is damaged");
        return *packed;
    }

    /// All tests share the packed bundles, beside their programs.
    void ServeSample() {
        static const std::string shared =
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sample-bundles";
        static const std::vector<engine::PackedBundle> packed = PackSample(shared);
        m_bundles = packed;
        std::filesystem::create_directories(BundleFolder());
        for (const engine::PackedBundle& bundle : m_bundles)
            std::filesystem::create_symlink(shared + "/" + bundle.file, BundleFolder() + "/" + bundle.file);
        ServeBundles(BundleFolder(), m_bundles);
    }

    static void StartManagers() {
        ResMng::Instance().CompleteResourceAccess();
        ObjectPoolMng::Instance().Initialization();
        SoundMng::Instance().Initialization();
        UI::Manager::Instance();
        TimeManager::CreateInstance();
        MainFrame::InitializeManagersForViewTable();
        MainFrame::InitializeManagersForRemote();
    }

    void LogIn() {
        m_engine.RunFrame();
        m_server.Deliver("PreLogin", R"({"userNo": 7, "userTag": "tag"})");
        std::string medals;
        std::string slots;
        for (std::int32_t number = 1; number <= MedalCount; ++number) {
            medals += (number == 1 ? "{" : ", {") +
                      engine::Format(
                          R"("medalNo": {0}, "fennikID": {1}, "bRank": {2}, "rank": {2}, "lv": 1, )"
                          R"("skills": "{1}01.{1}11.{1}21")",
                          number, 1000 + number,
                          static_cast<std::int32_t>(GTableMng::Instance().Key2Item<THCharList>(1000 + number)->rank)) +
                      "}";
            slots += engine::Format(R"(, "slot_{0}_medal_no": {0})", number);
        }
        m_server.Deliver("Login", R"({
            "now": 1700006400, "midnight": 1700060400, "initWeek": 1700406000, "initMonth": 1701356400, "day": 3,
            "accountInfo": {"userNo": 7, "level": 1, "gold": 1000, "cash": 100, "energy": 20, "energyMaxCount": 20,
                "pvpBattery": 5, "pvpMaxBattery": 5, "maxMedalCnt": 50, "maxInvenCnt": 50},
            "quest": {"qInfo": []}, "sp": {"spNo": 1, "spGrp": 1}, "spInfo": {"nowSpNo": 1, "spNo": 1, "lastGrd": 101},
            "medals": [)" + medals + R"(], "userDeckInfo": [{"deckID": 1)" +
                                      slots + "}]}");
        m_server.Posted().clear();
    }

    std::vector<engine::PackedBundle> m_bundles;
    std::map<std::string, std::string> m_tables;
    int m_addedCount = 0;
};

} // namespace game
