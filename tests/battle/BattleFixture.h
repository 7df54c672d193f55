/// A battle on the sample's content, without its scene: a player with six medals, all state holders, a camera rig, and
/// a flat stage of 32 by 32 around the origin whose cells are all free.
///
///     const auto cub = Ally(Embercub, {0, 0, -1});
///     const auto foe = Enemy(Capling, {0, 0, 1});
///     cub->CmdUseSkill(TableEnum::SkillType::Normal, 0, QZActor::LookTarget::Yes);
///     Steps(30);
#pragma once

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeGrid.h"
#include "camera/input/TouchReceiver.h"
#include "camera/rig/GCamera.h"
#include "client/MainFrame.h"
#include "core/sound/SoundMng.h"
#include "core/time/TimeManager.h"
#include "engine/content/TextAsset.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Instantiate.h"
#include "sample/servers/FolderLock.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "tables/rows/CharacterRows.h"
#include "tests/ExpectedErrors.h"
#include "tests/SampleTables.h"
#include "tests/battle/stage/GridFile.h"
#include "tests/client/RunningClient.h"
#include "tests/net/CannedServer.h"
#include "triggers/ai/QZAITriggerContainer.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

class BattleFixture : public RunningClient {
protected:
    using Actor = engine::Ref<QZActor>;

    /// The characters of the medals 1 to 6, which are the deck's slots 0 to 5, and the sample's bosses.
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
    static constexpr std::int64_t UserNo = 7;
    static constexpr std::int32_t OwnTeam = 1;
    static constexpr std::int32_t OtherTeam = 0;
    /// Its mob 1 is a Fernling, and its mob 2 the last boss, a Capling.
    static constexpr std::int32_t FirstStage = 1010101;

    enum class Field { Flat, None };
    /// Whether a unit's script plays it, or it does only what the test says.
    enum class Mind { Off, On };

    /// A test that loads the real battle scene asks for no field.
    explicit BattleFixture(Field field = Field::Flat, engine::Drawing drawing = engine::Drawing::Nothing)
        : RunningClient("", drawing) {
        UseSampleTables(m_folder.Path() + "/Content", {m_folder.Path() + "/joined", "sample/content/Resources"});
        ServeSample();
        StartManagers();
        LogIn();
        if (field == Field::Flat) MakeField();
    }
    /// Takes down what would outlive the engine, as the client does on its way back to the title.
    ~BattleFixture() override {
        MessageBox::Clear();
        TouchReceiver::disableAllReceiver = false;
        QZAITriggerContainer::Instance().Finalization();
        if (!MainFrame::Instance()) engine::GameObject::Make("MainFrame")->AddComponent<MainFrame>();
        engine::DestroyNow(&MainFrame::Instance()->Owner());
    }

    static BattleRuleTF& Rules() { return Holder<BattleRuleTF>(); }
    static BattleDeckTF& Deck() { return Holder<BattleDeckTF>(); }
    static QZStage& Stage() { return *QZStage::currentStage(); }

    /// Frames of a thirtieth of a second, which is one frame of an action.
    void Steps(int count = 1) { m_engine.RunFrames(count, 1.0 / 30.0); }
    /// To its end, within a minute.
    void Run(engine::Routine routine) {
        const engine::RoutineHandle running = engine::AsyncStepExecutor::Start(std::move(routine));
        WaitUntil([&] { return !running.IsRunning(); });
    }

    // Actors at level 1 with skills of level 1, on the field and facing forward. They have had no frame yet.

    static Actor MakeActor(std::int32_t character, std::int32_t team, const engine::Vector3& position = {},
                           Mind mind = Mind::Off) {
        const Actor actor = QZActor::CreateActor(character, 1, {.usingType = UsingType::Battle, .defaultTeam = team});
        if (!actor) throw engine::Error("can't make the character " + std::to_string(character));
        Place(*actor, position, mind);
        return actor;
    }
    static Actor Ally(std::int32_t character = Embercub, const engine::Vector3& position = {}, Mind mind = Mind::Off) {
        return MakeActor(character, OwnTeam, position, mind);
    }
    static Actor Enemy(std::int32_t character = Capling, const engine::Vector3& position = {0, 0, 2},
                       Mind mind = Mind::Off) {
        return MakeActor(character, OtherTeam, position, mind);
    }
    /// The unit of that slot's medal, in the battle's deck.
    static Actor DeckUnit(std::int32_t slot, DeckStatus status, const engine::Vector3& position = {},
                          Mind mind = Mind::Off) {
        const Actor actor = Deck().AddDeck(QZMedal::Search({UserNo, slot + 1}), slot, OwnTeam);
        actor->SetShortUniqueID(BattleDeckTF::GetShortUniqueID(slot, OwnTeam));
        Deck().ChangeDeckStatus(slot, status);
        Place(*actor, position, mind);
        return actor;
    }
    static MBStateBase& StatusOf(const Actor& actor) { return actor->stateBase()->status; }

    // Content of the test's own.

    /// Adds lines to a table, as `AddRows("SkillAbility", "9001,...")`. `searched` are the columns that the game finds
    /// its rows by, where the table has such. Pointers to the table's rows don't outlive the call.
    void AddRows(const std::string& table, const std::string& lines, const std::string& searched = "") {
        std::string& text = m_tables[table];
        if (text.empty()) text = *engine::Files::Read(m_folder.Path() + "/Content/Table/" + table + ".csv");
        text += (text.ends_with('\n') ? "" : "\n") + lines + "\n";
        const std::string path = "Added" + std::to_string(++m_addedCount) + "/" + table;
        m_folder.Write("Content/" + path + ".csv", text);
        ListContentAgain();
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

    /// Gives the stage those cells, in the letters of GridFile.
    static void UseGrid(const std::vector<std::string>& rows) {
        Stage().heightBase()->Load(*engine::TextAsset::Make("Grid", GridFile(rows)));
    }

    CannedServer m_server;

private:
    static void Place(QZActor& actor, const engine::Vector3& position, Mind mind) {
        actor.Owner().SetPosition(position);
        if (mind == Mind::Off && actor.aiBase()) actor.aiBase()->SetEnabled(false);
    }

    void ListContentAgain() const {
        engine::Resources::SetFolders(
            {m_folder.Path() + "/Content", m_folder.Path() + "/joined", "sample/content/Resources"});
    }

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
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "battle-bundles";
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
        for (std::int32_t number = 1; number <= BattleDeckTF::deckCount; ++number) {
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
        Holder<StageTF>().SetStageID(FirstStage);
        m_server.Deliver("StartStage", R"({"gameKey": 77, "stageID": 1010101})");
        m_server.Posted().clear();
    }

    /// What the battle scene's frame does, but for the deck and the triggers.
    void MakeField() {
        const auto rig = engine::GameObject::Make("Camera");
        rig->SetPosition({0, 13, -17.5f});
        rig->SetLocalEulerAngles({36, 0, 0});
        rig->AddComponent<engine::Camera>()->SetRole(engine::CameraRole::Main);
        rig->AddComponent<GCamera>();

        ObjectPoolMng::Instance().InitializeActiveScenePool();
        QZAITriggerContainer::Instance().Initialization();
        Run(GlobalResourceTF::Instance()->InitializationAsync(GlobalResourceTF::ResourceType::Battle));
        m_folder.Write("Content/Field.prefab", R"(object Field {
            QZStage {}  QZTriggerSystem {}  HeightDivision {}  QuadtreeGrid { gridSize = 100, desiredCellSize = 5 }
            object Ground { layer Terrain, position (0, -0.5, 0), BoxCollider { m_size = (100, 1, 100) } }
        })");
        ListContentAgain();
        engine::Instantiate(engine::Resources::Load<engine::GameObject>("Field"));
        Stage().Initialize(FirstStage);
        UseGrid(std::vector(32, std::string(32, '.')));

        Deck().doUpdate = true;
        Rules().InitBattleRule(BattleRuleType::Normal, 1);
        Steps();
        Holder<GameTimerTF>().ResetTimer(TimerType::Stage, GameTimerTF::Enable::Yes);
        Holder<GameTimerTF>().ResetTimer(TimerType::Stage_Realtime, GameTimerTF::Enable::Yes);
    }

    std::vector<engine::PackedBundle> m_bundles;
    std::map<std::string, std::string> m_tables;
    int m_addedCount = 0;
};

} // namespace game
