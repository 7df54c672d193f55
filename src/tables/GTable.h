/// A data table in memory. Its rows lie side by side, in the order of their file, and are found by key, by place, by a
/// test or by the value of a column that was named beforehand.
#pragma once

#include "tables/RowIndex.h"
#include "tables/TableFile.h"

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class TextAsset;
}

namespace game {

class GTable {
public:
    using FieldType = TableFile::FieldType;

    /// The columns to find rows by, separated by commas. To be said before loading.
    void SetInverseSearchField(std::string names) { m_inverseSearchField = std::move(names); }

    // The asset's name tells the row class. A row that can't be read is logged and left out. An error of the file
    // itself is logged and ends the reading: false, with the rows that came before.

    bool Load(const engine::Ref<engine::TextAsset>& file);
    /// Only the text form, with or without a byte-order mark.
    bool LoadCSV(const engine::Ref<engine::TextAsset>& file);
    bool LoadDataAsset(const engine::Ref<GTableDataAsset>& asset);

    /// Leaves an empty table. Its rows are gone.
    void Free();

    /// Null when the file's name fits no row class.
    const engine::ClassTable* headerType() const { return m_rowClass; }
    /// Rows of the file, also those that can't be had because their key is taken or a cell is damaged.
    int itemCount() const { return static_cast<int>(m_rowCount); }

    /// Whether the file has a column of that name besides the key.
    bool ExistField(std::string_view fieldName) const;
    FieldType GetFieldType(std::string_view fieldName) const;

    // Null where there is no such row. Of rows with the same key the first one counts.

    template <TableRow Row>
    const Row* Key2Item(typename Row::Key key) const {
        return As<Row>(FindKey(key));
    }
    template <TableRow Row>
    bool ExistKey(typename Row::Key key) const {
        return Key2Item<Row>(key) != nullptr;
    }
    /// The row with the key that stands at that place of the file.
    template <TableRow Row>
    const Row* Index2Item(int index) const {
        return As<Row>(KeptAt(index));
    }
    template <TableRow Row, std::predicate<const Row&> Match>
    const Row* FindItem(Match&& match) const {
        for (int index = 0; index < itemCount(); ++index)
            if (const Row* row = OwnAt<Row>(index); row && match(*row)) return row;
        return nullptr;
    }
    template <TableRow Row, std::predicate<const Row&> Match>
    std::vector<const Row*> FindItems(Match&& match) const {
        std::vector<const Row*> found;
        for (int index = 0; index < itemCount(); ++index)
            if (const Row* row = OwnAt<Row>(index); row && match(*row)) found.push_back(row);
        return found;
    }

    // Rows by the value of a column, in the order of the file; none if the column wasn't named before loading.

    template <TableRow Row, class Value>
    const Row* Value2Item(std::string_view fieldName, const Value& value) const {
        return As<Row>(FindValue(fieldName, AsVariable(value)).row);
    }
    template <TableRow Row, class Value>
    std::vector<const Row*> Value2Items(std::string_view fieldName, const Value& value) const {
        std::vector<const Row*> found;
        for (Match match = FindValue(fieldName, AsVariable(value)); match.row != RowIndex::NoRow;
             match.row = match.index->next[match.row])
            found.push_back(As<Row>(match.row));
        return found;
    }

    /// A row without its type, for those who know its class by name only.
    const void* FindRow(int32_t key) const { return RowAt(FindKey(key)); }
    const void* FindRow(std::string_view key) const { return RowAt(FindKey(key)); }

private:
    /// The rows of each value of a column, as chains.
    struct ColumnIndex {
        std::string name;
        RowLayout::Column column;
        RowIndex first;
        std::vector<uint32_t> next;
    };
    struct Match {
        const ColumnIndex* index = nullptr;
        uint32_t row = RowIndex::NoRow;
    };

    template <class Value>
    static VariableType AsVariable(const Value& value) {
        if constexpr (std::is_enum_v<Value>)
            return static_cast<int32_t>(value);
        else if constexpr (std::is_convertible_v<const Value&, std::string_view>)
            return std::string_view(value);
        else
            return value;
    }

    template <TableRow Row>
    const Row* As(uint32_t row) const {
        if (row == RowIndex::NoRow) return nullptr;
        if (m_rowClass != &Row::Class()) [[unlikely]]
            RaiseWrongClass(Row::Class());
        return static_cast<const Row*>(RowAt(row));
    }
    /// Unlike KeptAt, only a row that stands there itself.
    template <TableRow Row>
    const Row* OwnAt(int index) const {
        const uint32_t row = KeptAt(index);
        return row == static_cast<uint32_t>(index) ? As<Row>(row) : nullptr;
    }
    [[noreturn]] void RaiseWrongClass(const engine::ClassTable& asked) const;

    bool Read(const std::string& name, const std::function<std::unique_ptr<TableFile>()>& open);
    /// Notes of each row whether it could be built.
    void ReadRows(const RowLayout& layout, std::vector<bool>& isBuilt);
    void IndexKeys(const std::vector<bool>& isBuilt);
    void IndexColumns(const RowLayout& layout, const std::vector<bool>& isBuilt);

    const void* RowAt(uint32_t row) const { return row == RowIndex::NoRow ? nullptr : m_rows.get() + row * m_rowSize; }
    template <class Key>
    const Key& KeyAt(uint32_t row) const {
        return *static_cast<const Key*>(RowAt(row));
    }
    uint32_t FindKey(int32_t key) const {
        if (m_keyType != TableFile::KeyType::Number) return RowIndex::NoRow;
        return m_keys.Find(static_cast<uint32_t>(key), [](uint32_t) { return true; });
    }
    uint32_t FindKey(std::string_view key) const {
        if (m_keyType != TableFile::KeyType::String) return RowIndex::NoRow;
        return m_keys.Find(RowIndex::TagOf(key), [&](uint32_t row) { return KeyAt<std::string_view>(row) == key; });
    }
    uint32_t KeptAt(int index) const {
        if (index < 0 || index >= itemCount()) return RowIndex::NoRow;
        return m_kept.empty() ? static_cast<uint32_t>(index) : m_kept[static_cast<size_t>(index)];
    }
    Match FindValue(std::string_view fieldName, const VariableType& value) const;

    std::string m_name;
    std::string m_inverseSearchField;
    std::vector<TableFile::Column> m_columns;
    TableFile::KeyType m_keyType = TableFile::KeyType::Number;
    const engine::ClassTable* m_rowClass = nullptr;

    size_t m_rowSize = 0;
    size_t m_rowCount = 0;
    std::unique_ptr<std::byte[]> m_rows;
    std::unique_ptr<TableFile> m_file; // holds the rows' texts
    RowIndex m_keys;
    /// For each place of the file the row with its key; empty while every row can be had.
    std::vector<uint32_t> m_kept;
    std::vector<ColumnIndex> m_columnIndexes;
};

} // namespace game
