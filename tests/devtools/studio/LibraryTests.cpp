#include "devtools/studio/AudioManager.h"
#include "devtools/studio/CSVLoader.h"
#include "devtools/studio/Global.h"
#include "devtools/studio/Preferences.h"
#include "tests/core/sound/SoundFixture.h"
#include "tests/devtools/ToolFixture.h"

namespace game::Vantor {

namespace {

using engine::GameObject;
using engine::Ref;
using StudioLibrary = ToolTest;

struct Goods {
    ENGINE_RECORD(Goods)
    std::int32_t id = 0;
    std::int64_t stock = -1;
    std::string name;
    std::int32_t percent = 0;
    float share = 0.0f;
    CSVColumnType kind = CSVColumnType::FLOAT;

    std::int32_t PrimaryKey() const { return id; }
};
CLASS_TABLE(Goods, FIELD(id), FIELD(stock), FIELD(name), FIELD(percent), CSV_COLUMN_TYPE(PERMILLAGE), FIELD(share),
            CSV_COLUMN_TYPE(PERMILLAGE_NORMALIZED), FIELD(kind))

TEST_F(StudioLibrary, RowsAreReadByColumnNameAndWrittenBack) {
    Ship("csv/Goods.txt", "id\tName\tpercent\tshare\tkind\tstock\tname\r\n"
                          "1\tignored\t1550\t2500\t1\t5000000000\ta\\nb\r\n\r\n"
                          "2\t\tabc\r\n"
                          "1\t\t100\r\n");
    Ship("csv/OneLine.txt", "id\n1\n2");
    const auto rows = CSVLoader::Load<std::int32_t, Goods>("Goods");
    ASSERT_TRUE(rows);
    ASSERT_EQ(rows->size(), 2u);
    ASSERT_TRUE(CSVFile::Write(Path("out.csv"), std::vector{rows->at(1), rows->at(2)}, ";"));
    EXPECT_EQ(Read("out.csv"), "id;stock;name;percent;share;kind\n1;5000000000;a\\nb;15;0.25;4\n2;-1;;0;0;4");

    EXPECT_TRUE((CSVLoader::Load<std::int32_t, Goods>("OneLine").value().empty()));
    EXPECT_FALSE((CSVLoader::Load<std::int32_t, Goods>("Missing")));
    EXPECT_FALSE(CSVFile::Write(Path("nowhere/out.csv"), std::vector<Goods>(), ";"));
}

TEST_F(StudioLibrary, ADictionaryIsLoadedFromTextOrFromItsAsset) {
    const Ref<TableLocalization_EN> texts = new TableLocalization_EN();
    ASSERT_TRUE(texts->Load("KEY\tVALUE\r\nA,one\\ntwo\r\nB;three", ",;"));
    EXPECT_FALSE(texts->Load("\r\n", ","));
    const auto& copy = engine::CopyOf(*texts)->As<TableLocalization_EN>()->dictionary;
    EXPECT_EQ(copy.at("A").VALUE + copy.at("B").VALUE, "one\ntwothree");

    EXPECT_EQ(Global::Table().ConfigData(), nullptr);
    Ship("csv/TableSystemConfig.asset", R"(TableSystemConfig { keys = ["a"], values = [{ KEY = "a", VALUE = "1" }] })");
    ASSERT_NE(Global::Table().ConfigData(), nullptr);
    EXPECT_EQ(Global::Table().ConfigData()->at("a").VALUE, "1");
}

TEST_F(StudioLibrary, TheRegistryReplacesAStaleOrDestroyedRoot) {
    const Ref<GameObject> stale = GameObject::Make("_ROOT");
    const Ref<GlobalSystem> first = &Global::System();
    EXPECT_FALSE(stale);
    EXPECT_EQ(&Global::System(), first.Get());
    engine::DestroyNow(&first->Owner());
    EXPECT_EQ(Global::System().CacheRoot()->Parent()->Name(), "_ROOT");
}

TEST_F(StudioLibrary, APoolHoldsOneMoreThanItsCapacity) {
    Ship("Coin.prefab", "object Coin { position (1, 2, 3) }");
    const Ref<GameObject> parent = GameObject::Make("Parent");
    ObjectPool pool(3);
    EXPECT_FALSE(pool.Spawn("Missing", parent));

    const Ref<GameObject> coin = pool.Spawn("Coin", parent, Activation::Automatic, 5);
    EXPECT_TRUE(coin->IsActive() && coin->Parent() == parent && coin->Position() == engine::Vector3());
    ASSERT_EQ(pool.GetStack("Coin").size(), 4u);
    pool.Recycle(coin, parent);
    m_engine.RunFrame();
    EXPECT_FALSE(coin);

    const Ref<GameObject> top = pool.GetStack("Coin").back();
    EXPECT_EQ(pool.Spawn("Coin", parent, Activation::Manual), top);
    EXPECT_FALSE(top->IsActive());
    engine::DestroyNow(Global::System().CacheRoot());
    EXPECT_TRUE(pool.Spawn("Coin", parent));

    std::string made;
    const auto note = [&made](const Ref<GameObject>& object) { made += object->Name() + ' '; };
    EXPECT_EQ(pool.Spawn(parent, nullptr, note, SpawnAs::Empty, Activation::Automatic, 2)->ChildCount(), 0u);
    EXPECT_EQ(made, "Parent Parent ");
}

TEST_F(StudioLibrary, PreloadedObjectsAreSpawnedAndCleared) {
    Ship("Coin.prefab", "object Coin {}");
    ObjectPoolManager& pool = Global::System().Pool;
    const Ref<GameObject> stranger = GameObject::Make("Stranger");
    pool.Recycle(stranger);
    pool.Preload("Coin", 3);
    const Ref<GameObject> coin = pool.Spawn("Coin");
    EXPECT_EQ(Global::System().CacheRoot()->ChildCount(), 4u);
    EXPECT_FALSE(pool.Instantiate("Coin")->Parent()) << "no spare one";
    EXPECT_FALSE(pool.Instantiate("Missing"));
    EXPECT_EQ(Global::System().CacheRoot()->ChildCount(), 4u);
    pool.Clear();
    m_engine.RunFrame();
    EXPECT_EQ(Global::System().CacheRoot()->Children(), (std::vector{stranger, coin}));
}

TEST_F(StudioLibrary, EditorPreferencesComeFromTheWorkingFolder) {
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(folder.Path());
    EXPECT_EQ(EditorPreferences::Load().buildOption, BuildOption::Dev);
    // Some text editors put a byte order mark first.
    folder.Write("EditorPreferences.json", "\uFEFF"
                                           R"({"serviceType":4,"buildOption":5,"cdnVersion":"1.2"})");
    EXPECT_EQ(EditorPreferences::Data().serviceType, ServiceType::Japan);
    folder.Write("EditorPreferences.json", "{");
    EXPECT_THROW(EditorPreferences::Load(), engine::Error);
    EXPECT_EQ(EditorPreferences::Data().buildOption, BuildOption::Dist);
    std::filesystem::current_path(before);
}

TEST(GamePreferences, TheCurrentServerIsTheSelectedOneOrTheFirst) {
    for (const auto& [json, port] :
         {std::pair(R"({"selectServer":{"type":"b"},"servers":[{"type":"a"},{"type":"b","chat":{"KR":{"port":2}}}]})",
                    2),
          std::pair(R"({"selectServer":{"type":"c"},"servers":[{"chat":{"KR":{"port":1}}},{"type":"b"}]})", 1),
          std::pair("{}", 0)}) {
        GamePreferences preferences;
        ASSERT_TRUE(engine::FromJsonText(json, preferences));
        preferences.CurrentPreferences();
        EXPECT_TRUE(preferences.servers.empty());
        EXPECT_EQ(preferences.CurrentPreferences().chat.KR.port, port) << json;
    }
}

class StudioAudio : public SoundFixture {};

TEST_F(StudioAudio, MusicStartsOnceAndGoesOnOnlyAfterAPause) {
    const auto clip = Clip("Music", 0.1, 2.0);
    const Ref<AudioManager> audio = GameObject::Make("Audio")->AddComponent<AudioManager>();
    audio->soundVolume = 0.01f;
    audio->PlayBGM(clip, AudioManager::Loop::Yes);
    audio->soundVolume = 1.0f;
    audio->PlayBGM(clip, AudioManager::Loop::Yes);
    audio->PlaySound(Clip("Sound", 0.2));
    audio->Pause();
    audio->UnPause();
    EXPECT_NEAR(Level(), 0.2f, 0.01f);

    audio->StopSound();
    audio->PlayBGM(clip, AudioManager::Loop::Yes);
    audio->Pause();
    EXPECT_FALSE(audio->IsSoundPlaying());
    audio->UnPause();
    EXPECT_TRUE(audio->IsSoundPlaying());
}

} // namespace

} // namespace game::Vantor
