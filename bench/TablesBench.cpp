/*
 * Measures loading, memory and look-ups of tables built from generated text. One large table shows
 * the cost per row and per key, and 150 small ones show the cost of loading many. The packed bytes
 * are made before the timing starts, so the figures for loading cover unpacking and reading but
 * not making the file.
 */
#include "bench/Bench.h"
#include "core/text/CompressUtil.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/TextAsset.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Heap.h"
#include "tables/GTable.h"

using namespace game;

namespace {

/// Six numbers and four texts.
struct THMeasured : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THMeasured, TableHeaderInt)
    int32_t group = 0;
    // The texts are views and own nothing, so a record is only good while the characters it points
    // to are kept.
    std::string_view name;
    int32_t level = 0;
    float speed = 0.0f;
    std::string_view icon;
    int32_t price = 0;
    int32_t amount = 0;
    std::string_view title;
    std::string_view desc;
    float size = 0.0f;
};
CLASS_TABLE(THMeasured, FIELD(group), FIELD(name), FIELD(level), FIELD(speed), FIELD(icon), FIELD(price), FIELD(amount),
            FIELD(title), FIELD(desc), FIELD(size))

/// Keys in steps of 7, so that they are neither dense nor in the order of the look-ups below.
constexpr int32_t KeyStep = 7;

// Writes a line of column names, a line of their types, then the rows. Row 3 begins with the key
// 21, group 3, NAME_0000003, level 3 and speed 0.75. The columns carry the names of the fields
// above.
std::string PackedTable(int rows) {
    std::string text = "Key,group,name,level,speed,icon,price,amount,title,desc,size\n"
                       "int,int,string,int,float,string,int,int,string,string,float\n";
    for (int row = 0; row < rows; ++row)
        text += engine::Format("{0},{1},NAME_{2:0000000},{3},{4},Icon/{2:0000000},{5},{6},TITLE_{2:000000},"
                               "DESCR_{2:000000},1.5\n",
                               row * KeyStep, row % 100, row, row % 60, row * 0.25f, row * 10, row % 7);
    return TableFile::FromText(text)->ToBinary();
}

} // namespace

void MeasureTables() {
    // Static, so that the array is still there after this function has returned.
    static const engine::ClassTable* const classes[] = {&THMeasured::Class()};
    engine::Classes::Register(classes);
    const engine::Engine engine;

    constexpr int Rows = 100'000;
    const std::string packed = PackedTable(Rows);
    const engine::Ref<engine::TextAsset> file = engine::TextAsset::Make("Measured", packed);
    bench::Figure("table of 100,000 rows, loaded", "ms",
                  [&] {
                      GTable table;
                      table.Load(file);
                      bench::Keep(table);
                  },
                  {.atMost = 60});
    // Part of the figure above, shown by itself to tell unpacking from reading the rows.
    bench::Figure("  unpacking alone", "ms", [&] { bench::Keep(CompressUtil::Decompress(packed)); });

    // The packed bytes and the asset exist already, so the difference below leaves them out.
    const size_t before = engine::HeapBytes();
    GTable table;
    table.Load(file);
    // The unpacked text is a temporary that is gone after this statement, before the heap is read
    // again.
    const double fileSize = static_cast<double>(CompressUtil::Decompress(packed)->size());
    bench::Value("its memory against the unpacked file", "times",
                 static_cast<double>(engine::HeapBytes() - before) / fileSize, {.atMost = 3});

    std::vector<int32_t> keys;
    for (uint32_t index = 0; index < 4096; ++index)
        keys.push_back(static_cast<int32_t>(index * 7919 % Rows) * KeyStep);
    bench::Figure("row found by key", "ns",
                  [&] {
                      int64_t sum = 0;
                      // Each key belongs to a row, which is why the result is used without a check
                      // for null.
                      for (const int32_t key : keys)
                          sum += table.Key2Item<THMeasured>(key)->key;
                      bench::Keep(sum);
                  },
                  {.per = static_cast<double>(keys.size()), .atMost = 20});

    const engine::Ref<engine::TextAsset> usual = engine::TextAsset::Make("Measured", PackedTable(400));
    bench::Figure("150 tables of 400 rows, loaded", "ms",
                  [&] {
                      std::vector<GTable> tables(150);
                      for (GTable& each : tables) {
                          // Set before Load. With 400 rows and groups of row % 100, there are 4
                          // rows to a group.
                          each.SetInverseSearchField("group");
                          each.Load(usual);
                      }
                      bench::Keep(tables);
                  },
                  {.atMost = 100});
}
