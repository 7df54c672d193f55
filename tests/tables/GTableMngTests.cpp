// The sample's tables as the client gets them: from a packed bundle, by the catalogue.

#include "assets/loader/AssetLoads.h"
#include "core/util/GameConfig.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/RuleGetters.h"
#include "tests/tables/ContentFixture.h"

using namespace game;

namespace {

class GTableMngTest : public ContentTest {
protected:
    // The manager is one for all tests, so tests that load tables end with Finalization();
    // otherwise the next test would still find their rows.
    GTableMng& m_tables = GTableMng::Instance();
};

} // namespace

TEST_F(GTableMngTest, SampleTablesLoadAtOnceAndOverFrames) {
    EXPECT_EQ(m_tables.Key2Item<THCharList>(1001), nullptr);
    EXPECT_EQ(SundriesFunc::GetGameConfigInt("NICKNAME_MAX", 5), 5);

    // Has to come before Initialization(), which fails without a catalogue, as the test
    // WithoutACatalogueItCanBeTriedAgain shows.
    Serve("sample/content");
    m_tables.Initialization();
    ASSERT_TRUE(GTableMng::isInitialized());
    const THCharList* character = m_tables.Key2Item<THCharList>(1001);
    ASSERT_TRUE(character);
    EXPECT_EQ(character->rank, TableEnum::RANK::D_Rank);
    EXPECT_EQ(m_tables.GetTable("charlist"), m_tables.GetTable<THCharList>());
    EXPECT_EQ(SundriesFunc::GetGameConfigInt("NICKNAME_MAX", 5), 12);

    m_tables.Finalization();
    EXPECT_EQ(m_tables.Key2Item<THCharList>(1001), nullptr);
    EXPECT_EQ(character->name, "CHAR_EMBERCUB"); // who still holds a row may read it

    Run(m_tables.InitializationAsync());
    ASSERT_TRUE(GTableMng::isInitialized());
    EXPECT_EQ(m_tables.loadProgress(), 1.0f);
    EXPECT_TRUE(m_tables.Key2Item<THCharList>(1001));
    m_tables.Finalization();
}

TEST_F(GTableMngTest, TablesThatCannotBeReadAreNamedAndTheOthersLoad) {
    const std::string folder = m_folder.Path() + "/content";
    // The list mixes several cases. gone and secret name the same absent file, but only gone is
    // reported, as secret is marked UseDevOnly. levels is nested in a Part and names ko-kr, yet is
    // read from the ja-jp file written below. Status.csv ends at an empty line before its first
    // row.
    m_folder.Write(
        "content/Assets/Resources/Table/TableList.xml",
        "<TableList>"
        "<Table Name='gone' FileName='Assets/Resources/Table/Gone.csv'/>"
        "<Table Name='secret' FileName='Assets/Resources/Table/Gone.csv' UseDevOnly='True'/>"
        "<Part><Table Name='levels' FileName='Assets/Resources/Table/ko-kr/LevelUp.csv' UseVariant='true'/></Part>"
        "<Table Name='first' FileName='Assets/Resources/Table/ChapterTypeRule.csv'"
        " InverseSearchField='chapterType' UseVariant='yes'/>"
        "<Table Name='broken' FileName='Assets/Resources/Table/Status.csv'/>"
        "</TableList>");
    m_folder.Write("content/Assets/Resources/Table/ja-jp/LevelUp.csv",
                   "Key,rank,rankUp,level,exp,goldCount\nint,int,int,int,int,int\n1,2,3,4,5,6\n");
    m_folder.Write("content/Assets/Resources/Table/ChapterTypeRule.csv",
                   "Key,chapterType,viewType,worldMode,showWhenLocked\nint,int,int,int,int\n1,2,7,3,-1\n2,2,8,1,0\n");
    m_folder.Write("content/Assets/Resources/Table/Status.csv", "Key,statusID\nint,int\n\n");
    Serve(folder);

    m_tables.Initialization();
    // Trouble inside a file is reported under the file's name, Status, and the failed loading
    // under the name in the list, broken.
    EXPECT_EQ(TakeProblems(), (std::vector<std::string>{
                                  "The table gone wasn't loaded from Assets/Resources/Table/Gone.csv",
                                  "The table Status ends at line 3: the line is empty",
                                  "The table broken wasn't loaded from Assets/Resources/Table/Status.csv",
                              }));
    EXPECT_TRUE(GTableMng::isInitialized());
    EXPECT_EQ(m_tables.GetTable("broken"), nullptr);

    // Columns by name, as triggers ask for them.
    EXPECT_EQ(m_tables.Key2ItemValue<int32_t>("levels", 1, "level"), 4);
    EXPECT_EQ(m_tables.Key2ItemValue<int32_t>("levels", 1, "key"), 1);
    EXPECT_EQ((m_tables.Key2ItemValue<THLevelUp, int32_t>(1, "exp")), 5);
    EXPECT_EQ(m_tables.Key2ItemValue<int32_t>("levels", 1, "Level"), 0);
    EXPECT_EQ(m_tables.Key2ItemValue<float>("levels", 1, "level"), 0.0f);
    EXPECT_EQ(m_tables.Key2ItemValue<std::string_view>("levels", 9, "level").data(), nullptr);
    EXPECT_EQ(m_tables.Key2ItemValue<int32_t>("first", 1, "worldMode"), 0); // an enumeration is no int
    EXPECT_EQ(m_tables.Key2ItemValue<VariableType>("first", 1, "worldMode"), VariableType(3));

    using TableEnum::ChapterType;
    // Both rows have chapterType 2, which is Weekly, and the first one answers: viewType is 7, and
    // -1 for showWhenLocked counts as true. PVP has no row and gets Day; the lock-state table
    // isn't loaded at all, so its title is a null text.
    EXPECT_EQ(THChapterTypeRuleTestGetter::GetViewType(ChapterType::Weekly), 7);
    EXPECT_TRUE(THChapterTypeRuleTestGetter::GetShowWhenLocked(ChapterType::Weekly));
    EXPECT_EQ(THChapterTypeRuleTestGetter::GetWorldMode(ChapterType::PVP), TableEnum::WorldMode::Day);
    EXPECT_EQ(THLockStateRuleTestGetter::GetTitle(TableEnum::LockState_Test::Locked).data(), nullptr);

    std::string loaded;
    // The callback runs for a failure too, with a null table.
    for (const char* file : {"ChapterTypeRule", "Gone"})
        Run(m_tables.LoadAndAddTableAsync(
            {.path = engine::Format("Assets/Resources/Table/{0}.csv", file), .name = file, .inverseSearchField = ""},
            [&](const std::shared_ptr<GTable>& table) { loaded += table ? "yes " : "no "; }));
    EXPECT_EQ(loaded, "yes no ");
    EXPECT_TRUE(m_tables.GetTable("ChapterTypeRule") && !m_tables.GetTable("Gone"));

    m_tables.Finalization();
}

TEST_F(GTableMngTest, WithoutACatalogueItCanBeTriedAgain) {
    m_tables.Initialization();
    EXPECT_FALSE(GTableMng::isInitialized());
    Run(m_tables.InitializationAsync());
    EXPECT_FALSE(GTableMng::isInitialized());
    // One problem for each attempt: the failed first one doesn't keep the second from trying.
    EXPECT_EQ(TakeProblems().size(), 2u);
}

TEST_F(GTableMngTest, AssetPathsAreFullAndInTheCurrentLanguage) {
    using namespace SundriesFunc;
    // The prefix and the extension are added only where they are missing, and backslashes become
    // slashes.
    EXPECT_EQ(GetAssetPath("UI\\Icon", "a", ".png"), "Assets/Resources/UI/Icon/a.png");
    EXPECT_EQ(GetAssetPath("Assets/Resources/UI", "a.png", ".png"), "Assets/Resources/UI/a.png");
    EXPECT_EQ(GetAssetPath("", "a", ".png"), "");
    // ko-kr becomes en-us here, whereas the table path in the test above was read from ja-jp.
    EXPECT_EQ(GetAssetPath("UI/Variants/ko-kr/a", ".png"), "Assets/Resources/UI/Variants/en-us/a.png");
    EXPECT_EQ(GetAssetPath("UI/Variants/ko-kr/a", ".png", CheckVariant::No),
              "Assets/Resources/UI/Variants/ko-kr/a.png");
    // Neither Common nor the hyphen in a-b is taken for a language.
    EXPECT_EQ(GetAssetPath("UI/Variants/Common/a-b", ".png"), "Assets/Resources/UI/Variants/Common/a-b.png");
    // Only swaps the language folder; no prefix or extension is added.
    EXPECT_EQ(GetAssetPathConvertedVariant("T/ko-kr/Normal/x"), "T/en-us/Normal/x");
}
