// The three stored forms of a table, and what is damaged in them.

#include "core/text/CompressUtil.h"
#include "tests/tables/TableFixture.h"

using namespace game;

namespace {

class TableFileTest : public TableTest {};

// Written just as ToText() writes it, since the round trip is compared character by character.
// 2147483647 is the largest int32, and 9007199254740993 is 2^53 + 1, which a double can't hold, so
// a total that went through one would show. The names try a comma, quotes and an empty text.
constexpr const char* EveryType = "Key,count,speed,isOpen,total,name,kind\n"
                                  "int,int,float,bool,int64,string,Enum_kind\n"
                                  "1,-5,0.1,true,9007199254740993,\"Bread, fresh\",3\n"
                                  "-2,2147483647,16777216,false,-1,\"a \"\"quoted\"\" word\",0\n"
                                  "3,0,-1e-07,true,0,,999\n";

std::string ErrorOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const engine::Error& error) {
        return error.what();
    }
    return "no error";
}

/// A row's cells as the text form splits them.
std::vector<std::string> CellsOf(const std::string& line) {
    // All columns are strings, so the cells come as they were split, with no conversion. They are
    // copied below because they are only views, and file ends with this function.
    const auto file = TableFile::FromText("Key,a,b,c\nstring,string,string,string\n" + line);
    std::vector<VariableType> cells;
    EXPECT_TRUE(file->ReadRow(cells));
    std::vector<std::string> texts;
    for (const VariableType& cell : cells)
        texts.emplace_back(std::get<std::string_view>(cell));
    return texts;
}

} // namespace

TEST_F(TableFileTest, EachFormHoldsTheSameTable) {
    const std::string packed = TableFile::FromText(EveryType)->ToBinary();
    const engine::Ref<GTableDataAsset> asset = TableFile::FromBytes(packed)->ToDataAsset();
    EXPECT_EQ(TableFile::FromDataAsset(*asset)->ToText(), EveryType);
    EXPECT_EQ(asset->values.size(), 21u);
}

TEST_F(TableFileTest, OnlyTablesInTextFormArePackedForShipping) {
    EXPECT_EQ(TableFile::FromBinary(ShippedTable("Table/Any.csv", EveryType))->ToText(), EveryType);
    // Packing needs both the .csv ending and a text that begins with Key, and without either the
    // content is passed on unchanged.
    EXPECT_EQ(ShippedTable("Table/Any.txt", EveryType), EveryType);
    EXPECT_EQ(ShippedTable("Table/Other.csv", "a,b"), "a,b");
    EXPECT_EQ(ErrorOf([] { ShippedTable("Table/Any.csv", "Key,count\nint,int\n1,2\n2,many\n"); }),
              "line 4: count can't be \"many\"");
}

TEST_F(TableFileTest, LinesAreCutAtCommasOutsideQuotes) {
    using Cells = std::vector<std::string>;
    EXPECT_EQ(CellsOf("k,a,b,c\r\n"), (Cells{"k", "a", "b", "c"}));
    // Three cells for four columns: the missing one is filled with an empty text.
    EXPECT_EQ(CellsOf("k,a,"), (Cells{"k", "a", "", ""}));
    EXPECT_EQ(CellsOf("k,,\"b, c\",d"), (Cells{"k", "", "b, c", "d"}));
    EXPECT_EQ(CellsOf("k,\"say \"\"hi\"\"\",b,c"), (Cells{"k", "say \"\"hi\"\"", "b", "c"}));
    EXPECT_EQ(CellsOf("k,a\"b\"c,d,e"), (Cells{"k", "\"b\"c,d,", "", ""})); // a quote inside a bare cell takes the rest
}

TEST_F(TableFileTest, WhatTheTextFormCannotHoldIsRefused) {
    const engine::Ref<GTableDataAsset> asset = TableFile::FromText("Key,text\nint,string\n1,x\n")->ToDataAsset();
    // Read back, a line break would end the row, and a quote followed by a comma would end the
    // cell.
    for (const char* text : {"two\nlines", "a quote\", then a comma"}) {
        asset->stringValues = {text};
        EXPECT_EQ(ErrorOf([&] { TableFile::FromDataAsset(*asset)->ToText(); }),
                  std::string("the text form can't hold \"") + text + "\"");
    }
    EXPECT_EQ(ErrorOf([] { TableFile::FromText("Key,count\nint,int\n1,many\n")->ToBinary(); }),
              "count can't be \"many\"");
}

TEST_F(TableFileTest, DamagedFilesKeepTheRowsBeforeTheDamage) {
    const auto load = [](const std::string& bytes) {
        GTable table;
        EXPECT_FALSE(table.Load(engine::TextAsset::Make("LevelUp", bytes)));
        return table.itemCount();
    };
    const std::string head = "Key,rank,rankUp,level,exp,goldCount\nint,int,int,int,int,int\n";
    // A value that can't be converted costs one row, but an empty line ends the table: the row
    // with key 2 behind it isn't read.
    EXPECT_EQ(load(head + "1,1,1,1,1,1\n\n2,1,1,1,1,1\n"), 1);
    EXPECT_EQ(load(head + "1,1,1,1,1,1\nx,1,1,1,1,1\n"), 1);
    EXPECT_EQ(load(head + "1,1,1,1,1,1,1\n"), 0);
    EXPECT_EQ(load("Key,rank\nint\n"), 0);
    EXPECT_EQ(load("\xEF\xBB\xBF" + head), 0);
    EXPECT_EQ(load("neither"), 0);
    EXPECT_EQ(TakeProblems(),
              (std::vector<std::string>{
                  "The table LevelUp ends at line 4: the line is empty",
                  "The table LevelUp ends at line 4: the key \"x\" is no whole number",
                  "The table LevelUp ends at line 3: 7 cells for 6 columns",
                  "The table LevelUp can't be read: line 2: 1 types for 2 columns",
                  "The table LevelUp can't be read: starts with a byte-order mark",
                  "The table LevelUp can't be read: neither a packed table nor a text that begins with Key,",
              }));

    // A packed one that is cut short anywhere, before or after packing.
    const std::string packed = TableFile::FromText(head + "1,1,1,1,1,1\n2,1,1,1,1,1\n")->ToBinary();
    const std::string whole = CompressUtil::Decompress(packed).value();
    for (size_t size = 0; size < packed.size(); ++size)
        EXPECT_EQ(load(packed.substr(0, size)), 0);
    // Here the content is cut and then packed again, so unpacking works. A row is six ints of 4
    // bytes, 24 in all: a cut within the last 24 bytes costs only the second row, an earlier one
    // costs both.
    for (size_t size = 0; size < whole.size(); ++size)
        if (const auto cut = CompressUtil::Compress(std::string_view(whole).substr(0, size)))
            EXPECT_EQ(load(*cut), size < whole.size() - 24 ? 0 : 1);
    // Empties the log, so that the check at the end sees only the asset's problem.
    TakeProblems();

    // A data asset that points outside its lists.
    const engine::Ref<GTableDataAsset> asset = TableFile::FromText(head + "1,1,1,1,1,1\n2,1,1,1,1,1\n")->ToDataAsset();
    asset->SetName("LevelUp");
    // values holds places in the asset's lists. The two rows have 12 ints, at places 0 to 11, so
    // 12 is one past the end. The first row is still kept.
    asset->values.back() = 12;
    GTable table;
    EXPECT_FALSE(table.LoadDataAsset(asset));
    EXPECT_EQ(table.itemCount(), 1);
    EXPECT_EQ(TakeProblems(), std::vector<std::string>{"The table LevelUp ends at row 2: value 12 of 12 is asked for"});
}
