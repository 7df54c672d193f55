/// Tab-separated text read into records, whose fields the first line names, and records written as such text.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/classes/ClassTable.h"

#include <concepts>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

/// After a field in a class table, in place of the column type that the field's own type implies.
#define CSV_COLUMN_TYPE(columnType)                                                                                    \
    MARK("CSVColumnTypeAttribute", nullptr, static_cast<int32_t>(::game::Vantor::CSVColumnType::columnType), 0)

namespace game::Vantor {

enum class CSVColumnType : std::int32_t {
    INT,
    LONG,
    PERMILLAGE,            ///< 1550 is the whole number 15
    PERMILLAGE_NORMALIZED, ///< 2500 is 0.25
    FLOAT,
    STRING,
    ENUM, ///< this and the next clear their field
    UNDEFINED,
};

template <class Row, class Key>
concept CSVTable = requires(const Row& row) {
    { row.PrimaryKey() } -> std::convertible_to<Key>;
};

namespace CSVLoader {

inline constexpr char delimiter = '\t';

/// The field of each column, by its index. A column whose text is no field's exact name has no entry.
using ColumnLookup = std::map<std::size_t, const engine::Member*>;
ColumnLookup MakeLookupColumn(std::string_view columnLine, const engine::ClassTable& type);

/// A number that can't be read is 0.
using Value = std::variant<std::monostate, std::int32_t, std::int64_t, float, std::string>;
Value ReadValue(CSVColumnType columnType, std::string_view value);

/// A field that has no column type, or can't hold a value of the one that it names, stays as it is.
void SetFieldValue(const engine::ClassTable& type, void* target, const engine::Member& field, std::string_view value);

/// Sets the fields of a row of the type from one line.
using RowFiller = std::function<void(void* row)>;
/// Whether a backslash and an "n" in a cell stand for a line break.
enum class LineBreaks { None, Escaped };

/// Calls `addRow` for each line after the header. Lines end with "\r\n", and empty ones are dropped. Cells are split at
/// any of the delimiters; the first row says how many count. False for a text without lines.
bool ReadRows(std::string_view text, const engine::ClassTable& type, std::string_view delimiters, LineBreaks lineBreaks,
              const std::function<void(const RowFiller&)>& addRow);

void WarnOfRepeatedKey(const engine::ClassTable& type);
std::optional<std::string> LoadText(std::string_view filename);

/// Of rows that share a key the first one stays.
template <class Key, CSVTable<Key> Row>
std::optional<engine::OrderedMap<Key, Row>> Parse(std::string_view text, std::string_view delimiters,
                                                  LineBreaks lineBreaks) {
    engine::OrderedMap<Key, Row> rows;
    const auto addRow = [&rows](const RowFiller& fill) {
        Row row{};
        fill(&row);
        Key key = row.PrimaryKey();
        if (!rows.emplace(std::move(key), std::move(row)).second) WarnOfRepeatedKey(Row::Class());
    };
    if (!ReadRows(text, Row::Class(), delimiters, lineBreaks, addRow)) return std::nullopt;
    return rows;
}

/// The text resource "csv/filename". None when there is none, or it has no lines.
template <class Key, CSVTable<Key> Row>
std::optional<engine::OrderedMap<Key, Row>> Load(std::string_view filename) {
    return Parse<Key, Row>(LoadText(filename).value_or(""), {&delimiter, 1}, LineBreaks::None);
}

} // namespace CSVLoader

namespace CSVFile {

bool Write(const std::string& filePath, const engine::ClassTable& type, std::span<const void* const> list,
           std::string_view delemeter);

/// A header and a line for each record; nothing is quoted. False for a type without fields, or a failed write.
template <class Record>
bool Write(const std::string& filePath, const std::vector<Record>& list, std::string_view delemeter) {
    std::vector<const void*> records;
    for (const Record& record : list)
        records.push_back(&record);
    return Write(filePath, Record::Class(), records, delemeter);
}

} // namespace CSVFile

} // namespace game::Vantor
