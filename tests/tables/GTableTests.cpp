// Tables in memory: how rows are built and found.

#include "tables/rows/CharacterRows.h"
#include "tables/rows/DialogRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/StageRuleRows.h"
#include "tables/rows/TextRows.h"
#include "tests/tables/TableFixture.h"

using namespace game;

namespace {

class GTableTest : public TableTest {
protected:
    // The fields to search by are set before the text is read. Load() answers true even when rows
    // are dropped or no row class fits, so those cases are told by TakeProblems() and
    // headerType(), not by the check here.
    GTable Load(const std::string& name, const std::string& text, const std::string& inverseSearchField = {}) {
        GTable table;
        table.SetInverseSearchField(inverseSearchField);
        EXPECT_TRUE(table.Load(engine::TextAsset::Make(name, text)));
        return table;
    }
};

template <class Row>
std::vector<int32_t> KeysOf(const std::vector<const Row*>& rows) {
    std::vector<int32_t> keys;
    for (const Row* row : rows)
        keys.push_back(row->key);
    return keys;
}

} // namespace

// Every class takes its cells as texts and as typed values, and gives them back the same.
TEST_F(GTableTest, EveryRowClassIsBuiltFromTextAndFromTypedCells) {
    size_t classes = 0;
    for (const engine::ClassTable* header : {&TableHeaderInt::Class(), &TableHeaderString::Class()})
        for (const engine::ClassTable* rowClass : engine::Classes::DerivedFrom(*header)) {
            SCOPED_TRACE(rowClass->name);
            const RowLayout layout(*rowClass);
            // Columns are found through the class table, so columns left out at its end would make
            // the class larger than its layout.
            ASSERT_EQ(layout.rowSize(), rowClass->size) << "the last columns stand in no class table";
            std::vector<VariableType> typed{layout.key().kind == RowLayout::Kind::Int ? VariableType(7)
                                                                                      : VariableType("seven")};
            std::vector<std::string> texts;
            for (const RowLayout::Column& column : layout.columns()) {
                // typed already holds the key, so the numbers run 100, 200, 300, and a number
                // written to another column's place shows. Divided by 8 they give 12.5, 25 and so
                // on, which a float holds exactly and std::to_string writes without loss.
                const int32_t number = static_cast<int32_t>(typed.size()) * 100;
                switch (column.kind) {
                case RowLayout::Kind::Int:
                    typed.emplace_back(number);
                    break;
                case RowLayout::Kind::Float:
                    typed.emplace_back(number / 8.0f);
                    break;
                case RowLayout::Kind::Bool:
                    typed.emplace_back(true);
                    break;
                case RowLayout::Kind::Text:
                    typed.emplace_back(std::string_view(column.name));
                    break;
                }
                // The texts are made harder to read on purpose, with spaces and capitals for a
                // bool and a plus before an int, and must still give the typed values.
                texts.push_back(column.kind == RowLayout::Kind::Text    ? column.name
                                : column.kind == RowLayout::Kind::Bool  ? " TRUE "
                                : column.kind == RowLayout::Kind::Float ? std::to_string(number / 8.0f)
                                                                        : "+" + std::to_string(number));
            }
            std::vector<VariableType> written{typed[0]};
            // This is a second loop because written only views the texts: adding to texts at the
            // same time could move the strings it points to.
            for (const std::string& text : texts)
                written.emplace_back(std::string_view(text));
            // Fill() has to ignore a surplus cell.
            written.emplace_back("more than the class has");

            for (const auto& [cells, form] :
                 {std::pair(typed, RowLayout::Cells::Typed), std::pair(written, RowLayout::Cells::Texts)}) {
                // uint64_t aligns the buffer for a row, and the extra element rounds up: a row of
                // 20 bytes gets 20 / 8 + 1 = 3 elements.
                std::vector<uint64_t> row(layout.rowSize() / sizeof(uint64_t) + 1);
                // Fill() returns the column it couldn't fill, so nullptr means success.
                EXPECT_EQ(layout.Fill(row.data(), cells, form), nullptr);
                EXPECT_EQ(ReadColumn(row.data(), layout.key()), typed[0]);
                for (size_t column = 0; column < layout.columns().size(); ++column)
                    EXPECT_EQ(ReadColumn(row.data(), layout.columns()[column]), typed[1 + column]);

                // One cell too few, or none where a number is wanted.
                const std::span<const VariableType> all(cells);
                // The cells begin with the key, so taking as many cells as there are columns
                // leaves just the last column without one.
                EXPECT_EQ(layout.Fill(row.data(), all.first(layout.columns().size()), form), &layout.columns().back());
            }
            ++classes;
        }
    // Without this the test would pass if no row classes were registered and the loops ran over
    // nothing.
    EXPECT_GE(classes, 94u);
}

TEST_F(GTableTest, ColumnsAreValueBoxesByTheirPlace) {
    THCharSkill skill;
    skill.coolTIme = 1.5f;
    skill.descSkillLevel = "NEXT";
    EXPECT_EQ(CreateVariable(skill, 4), VariableType(1.5f));
    EXPECT_EQ(CreateVariable(skill, 19), VariableType("NEXT"));
    // Places count from 0 and 19 is the last of this class, so 20 and -1 give an empty value
    // instead of reading outside the row.
    EXPECT_EQ(CreateVariable(skill, 20), VariableType());
    EXPECT_EQ(CreateVariable(skill, -1), VariableType());
    THLockStateRuleTest rule;
    rule.lockState = TableEnum::LockState_Test::Locked;
    EXPECT_EQ(CreateVariable(rule, 0), VariableType(4));
}

TEST_F(GTableTest, RowsAreFoundByKeyPlaceValueAndTest) {
    // The first and third rows share the key 30, and COMMON in the last row differs from Common by
    // case alone. The last argument names the two columns that can be searched by value.
    const GTable table = Load("LoadingTip",
                              "Key,enterSceneName,battleType,level,imageType,image,title,desc\n"
                              "int,string,Enum_StageType,int,Enum_imageType,int,string,string\n"
                              "30,Common,999,1,0,0,FIRST,\n"
                              "10,LobbyScene,1,5,0,0,SECOND,\n"
                              "30,Common,2,9,0,0,TAKEN,\n"
                              "20,COMMON,1,9,0,0,FOURTH,\n",
                              "enterSceneName,battleType");
    EXPECT_EQ(table.itemCount(), 4);
    EXPECT_EQ(table.Key2Item<THLoadingTip>(30)->title, "FIRST");
    EXPECT_FALSE(table.ExistKey<THLoadingTip>(31));
    EXPECT_EQ(table.Index2Item<THLoadingTip>(1)->title, "SECOND");
    EXPECT_EQ(table.Index2Item<THLoadingTip>(2)->title, "FIRST"); // its key is taken
    EXPECT_EQ(table.Index2Item<THLoadingTip>(4), nullptr);
    EXPECT_EQ(table.Index2Item<THLoadingTip>(-1), nullptr);

    const auto common = table.Value2Items<THLoadingTip>("enterSceneName", "Common");
    ASSERT_EQ(common.size(), 2u);
    EXPECT_EQ(common[0]->title, "FIRST");
    EXPECT_EQ(common[1]->title, "TAKEN");
    // The rows 10 and 20 both have battleType 1; the first in the file is given.
    EXPECT_EQ(table.Value2Item<THLoadingTip>("battleType", TableEnum::StageType::Pve)->key, 10);
    EXPECT_EQ(table.Value2Item<THLoadingTip>("battleType", 2)->title, "TAKEN");
    EXPECT_EQ(table.Value2Item<THLoadingTip>("battleType", 2.0f), nullptr); // another type
    EXPECT_EQ(table.Value2Item<THLoadingTip>("level", 9), nullptr);         // not to be searched by
    EXPECT_TRUE(table.Value2Items<THLoadingTip>("enterSceneName", "Nowhere").empty());

    const auto isHigh = [](const THLoadingTip& tip) { return tip.level > 1; };
    // TAKEN has level 9 but isn't found: its key 30 stands for FIRST, whose level is 1.
    EXPECT_EQ(KeysOf(table.FindItems<THLoadingTip>(isHigh)), (std::vector<int32_t>{10, 20})); // each key once
    EXPECT_EQ(table.FindItem<THLoadingTip>(isHigh)->key, 10);

    EXPECT_TRUE(table.ExistField("battleType"));
    EXPECT_FALSE(table.ExistField("Key"));
    EXPECT_EQ(table.GetFieldType("battleType"), GTable::FieldType::Enumerate);
    EXPECT_EQ(table.GetFieldType("nothing"), GTable::FieldType::None);
    // Asking with a row class other than the table's throws, unlike a key that isn't there, which
    // gives null.
    EXPECT_THROW(table.Key2Item<THLevelUp>(30), engine::Error);
}

TEST_F(GTableTest, RowsThatCannotBeBuiltAreNamedAndLeftOut) {
    const GTable config = Load("GameConfig", "Key,valueInt,valueFloat,valueString\n"
                                             "string,int,float,string\n"
                                             "GOOD,1,0.5,text\n"
                                             "NO_NUMBER,,0,\n"
                                             "SHORT,1\n"
                                             "NO_TEXT,1,0\n"
                                             "NO_NUMBER,3,0,later\n");
    EXPECT_EQ(TakeProblems(), (std::vector<std::string>{
                                  "The table GameConfig lacks its row at line 4: valueInt can't be \"\"",
                                  "The table GameConfig lacks its row at line 5: valueFloat can't be \"\"",
                              }));
    // Rows that were left out still count and hold their place, so the places of the others don't
    // shift.
    EXPECT_EQ(config.itemCount(), 5);
    EXPECT_EQ(config.Key2Item<THGameConfig>("GOOD")->valueFloat, 0.5f);
    EXPECT_EQ(config.Key2Item<THGameConfig>("NO_TEXT")->valueString, "");
    EXPECT_EQ(config.Key2Item<THGameConfig>("SHORT"), nullptr);
    EXPECT_EQ(config.Index2Item<THGameConfig>(2), nullptr);
    // The failed row didn't take the key NO_NUMBER, so the later row has it, and place 1 leads
    // there through the key.
    EXPECT_EQ(config.Index2Item<THGameConfig>(1)->valueString, "later"); // the row that has the key

    // A whole column of another type: a few lines in the log, not thousands.
    std::string text = "Key,text\nint,int\n";
    for (int row = 0; row < 1000; ++row)
        text += std::to_string(row) + ",5\n";
    // Packing keeps the cells as ints, which the class's text column doesn't take.
    const GTable words = Load("BanWords", TableFile::FromText(text)->ToBinary());
    EXPECT_EQ(words.Index2Item<THBanWords>(0), nullptr);
    const std::vector<std::string> problems = TakeProblems();
    // Ten rows are named one by one, and one more line gives the total.
    ASSERT_EQ(problems.size(), 11u);
    EXPECT_EQ(problems.front(), "The table BanWords lacks its row at row 1: Text can't be a value of another type");
    EXPECT_EQ(problems.back(), "The table BanWords lacks 1000 rows in all");

    EXPECT_EQ(Load("Unheard", "Key,a\nint,int\n1,2\n").headerType(), nullptr);
    EXPECT_EQ(Load("BanWords", "Key,text\nstring,string\na,b\n").headerType(), nullptr); // numbers are its keys
    EXPECT_EQ(TakeProblems().size(), 2u);
}

TEST_F(GTableTest, FreedTablesAnswerNothing) {
    GTable table = Load("BanWords", "Key,text\nint,string\n1,bad\n");
    table.Free();
    EXPECT_EQ(table.Key2Item<THBanWords>(1), nullptr);
    EXPECT_EQ(table.Index2Item<THBanWords>(0), nullptr);
    EXPECT_EQ(table.itemCount(), 0);
}

TEST_F(GTableTest, TextsOutliveTheFile) {
    GTable table;
    {
        const engine::Ref<engine::TextAsset> file =
            engine::TextAsset::Make("BanWords", "Key,text\nint,string\n1,bad\n");
        const engine::Ref<GTableDataAsset> asset = TableFile::FromBytes(file->Bytes())->ToDataAsset();
        // The name decides the row class, as the table Unheard above shows, so it has to be set
        // before loading.
        asset->SetName("BanWords");
        ASSERT_TRUE(table.LoadDataAsset(asset));
        // File and asset are destroyed before the text is read, so the table has to keep its texts
        // alive by itself. Moving the table mustn't disturb them either.
        engine::DestroyNow(file);
        engine::DestroyNow(asset);
    }
    m_engine.RunFrame();
    const GTable moved = std::move(table);
    EXPECT_EQ(moved.Key2Item<THBanWords>(1)->Text, "bad");
}
