/// What the row of a data table is: its key and one field for each column, in the order of the file.
///
///     struct THLevelUp : TableHeaderInt {
///         ENGINE_DERIVED_RECORD(THLevelUp, TableHeaderInt)
///         int32_t rank = 0;
///         int32_t exp = 0;
///     };
///     // in the source
///     CLASS_TABLE(THLevelUp, FIELD(rank), FIELD(exp))
///
/// The rows of the table LevelUp are of the class THLevelUp. Fields are int32_t, float, bool, std::string_view or an
/// enumeration of TableEnum. Triggers and templates read them by name, so the names are those that data knows.
/// Columns called name, title or desc hold ids of texts; whole numbers called ratio, factor, balance or rate count in
/// ten-thousandths, unless a comment says otherwise; an id of 0 is none.
///
/// Texts lie in the table, so a row serves as long as its table does. A text that isn't there at all has no data().
#pragma once

#include "engine/classes/ClassTable.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <type_traits>
#include <variant>

namespace game {

struct TableHeaderInt {
    ENGINE_RECORD(TableHeaderInt)
    using Key = int32_t;
    int32_t key = 0;
};

struct TableHeaderString {
    ENGINE_RECORD(TableHeaderString)
    using Key = std::string_view;
    std::string_view key;
};

template <class T>
concept TableRow = std::is_base_of_v<TableHeaderInt, T> || std::is_base_of_v<TableHeaderString, T>;

/// The value of a cell. Enumerations are ints; none is monostate.
using VariableType = std::variant<std::monostate, int32_t, int64_t, float, bool, std::string_view>;

/// A row class as tables fill it.
class RowLayout {
public:
    enum class Kind : uint8_t { Int, Float, Bool, Text };
    struct Column {
        const char* name;
        Kind kind;
        uint32_t offset;
    };

    explicit RowLayout(const engine::ClassTable& rowClass);
    static Column ColumnOf(const engine::Member& field);

    const Column& key() const { return m_columns.front(); }
    /// All columns but the key's.
    std::span<const Column> columns() const { return std::span(m_columns).subspan(1); }
    size_t rowSize() const { return m_rowSize; }
    bool hasTexts() const;

    /// Whether the cells are as a text file has them, to be parsed here, or as typed files do.
    enum class Cells { Texts, Typed };
    /// Writes key and columns, which `cells` holds in this order; cells beyond the last column don't count. Gives the
    /// first column that its cell doesn't suit, and null if all is well.
    const Column* Fill(void* row, std::span<const VariableType> cells, Cells form) const;

private:
    std::vector<Column> m_columns;
    size_t m_rowSize = 0;
};

/// The value in one column of a row.
VariableType ReadColumn(const void* row, const RowLayout::Column& column);

/// The value in the column at `index`, counted from 0 after the key; none for any other index.
template <TableRow Row>
VariableType CreateVariable(const Row& row, int index) {
    static const RowLayout layout(Row::Class());
    const auto columns = layout.columns();
    if (index < 0 || static_cast<size_t>(index) >= columns.size()) return {};
    return ReadColumn(&row, columns[static_cast<size_t>(index)]);
}

} // namespace game
