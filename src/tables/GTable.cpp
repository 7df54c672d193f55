#include "tables/GTable.h"
#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/TextAsset.h"
#include "tables/GTableDataAsset.h"

#include <bit>

namespace game {

namespace {

/// A damaged table mustn't fill the log.
constexpr size_t MostRowsLogged = 10;

const engine::ClassTable& HeaderOf(TableFile::KeyType keyType) {
    return keyType == TableFile::KeyType::String ? TableHeaderString::Class() : TableHeaderInt::Class();
}

/// Null if there is none, or one with other keys.
const engine::ClassTable* RowClassOf(const std::string& tableName, TableFile::KeyType keyType) {
    const engine::ClassTable* rowClass = engine::Classes::Find("TH" + tableName);
    return rowClass && rowClass->Is(HeaderOf(keyType)) ? rowClass : nullptr;
}

/// Equal values have equal tags.
uint32_t TagOf(const VariableType& value) {
    if (const auto* text = std::get_if<std::string_view>(&value)) return RowIndex::TagOf(*text);
    if (const auto* number = std::get_if<int32_t>(&value)) return static_cast<uint32_t>(*number);
    if (const auto* flag = std::get_if<bool>(&value)) return *flag ? 1 : 0;
    if (const auto* decimal = std::get_if<float>(&value)) return std::bit_cast<uint32_t>(*decimal + 0.0f); // -0 is 0
    return 0;
}

std::string InWords(const VariableType& cell) {
    const auto* text = std::get_if<std::string_view>(&cell);
    return text ? engine::Format("\"{0}\"", *text) : "a value of another type";
}

} // namespace

bool GTable::Load(const engine::Ref<engine::TextAsset>& file) {
    return file && Read(file->Name(), [&] { return TableFile::FromBytes(file->Bytes()); });
}

bool GTable::LoadCSV(const engine::Ref<engine::TextAsset>& file) {
    return file && Read(file->Name(), [&] { return TableFile::FromText(std::string(file->Text())); });
}

bool GTable::LoadDataAsset(const engine::Ref<GTableDataAsset>& asset) {
    return asset && Read(asset->Name(), [&] { return TableFile::FromDataAsset(*asset); });
}

void GTable::Free() {
    *this = GTable();
}

bool GTable::Read(const std::string& name, const std::function<std::unique_ptr<TableFile>()>& open) {
    std::string inverseSearchField = std::move(m_inverseSearchField);
    Free();
    m_name = name;
    m_inverseSearchField = std::move(inverseSearchField);
    try {
        m_file = open();
    } catch (const engine::Error& error) {
        engine::Log::Error(engine::Format("The table {0} can't be read: {1}", m_name, error.what()));
        return false;
    }

    m_columns = m_file->columns();
    m_keyType = m_file->keyType();
    m_rowClass = RowClassOf(m_name, m_keyType);
    if (!m_rowClass)
        engine::Log::Warning(engine::Format("The table {0} has no row class for its keys: it stays empty", m_name));
    const RowLayout layout(m_rowClass ? *m_rowClass : HeaderOf(m_keyType));

    bool isWhole = true;
    std::vector<bool> isBuilt;
    try {
        ReadRows(layout, isBuilt);
    } catch (const engine::Error& error) {
        engine::Log::Error(engine::Format("The table {0} ends at {1}: {2}", m_name, m_file->Place(), error.what()));
        isWhole = false;
    }
    IndexKeys(isBuilt);
    IndexColumns(layout, isBuilt);
    if (!layout.hasTexts()) m_file.reset();
    return isWhole;
}

void GTable::ReadRows(const RowLayout& layout, std::vector<bool>& isBuilt) {
    m_rowSize = layout.rowSize();
    m_rows = std::make_unique_for_overwrite<std::byte[]>(m_file->mostRows() * m_rowSize);
    isBuilt.reserve(m_file->mostRows());

    size_t failures = 0;
    for (std::vector<VariableType> cells; m_file->ReadRow(cells); ++m_rowCount) {
        const RowLayout::Column* unfit = layout.Fill(m_rows.get() + m_rowCount * m_rowSize, cells, m_file->cellForm());
        isBuilt.push_back(!unfit && m_rowClass);
        if (!unfit || ++failures > MostRowsLogged) continue;
        const size_t column = static_cast<size_t>(unfit - &layout.key());
        engine::Log::Error(engine::Format("The table {0} lacks its row at {1}: {2} can't be {3}", m_name,
                                          m_file->Place(), unfit->name,
                                          column < cells.size() ? InWords(cells[column]) : "missing"));
    }
    if (failures > MostRowsLogged)
        engine::Log::Error(engine::Format("The table {0} lacks {1} rows in all", m_name, failures));
}

void GTable::IndexKeys(const std::vector<bool>& isBuilt) {
    m_keys.Reserve(m_rowCount);
    bool isEachKept = true;
    // Backwards, so that the first row of a key stays.
    for (auto row = static_cast<uint32_t>(m_rowCount); row-- > 0;) {
        if (!isBuilt[row]) {
            isEachKept = false;
            continue;
        }
        const uint32_t later =
            m_keyType == TableFile::KeyType::Number
                ? m_keys.Replace(static_cast<uint32_t>(KeyAt<int32_t>(row)), row, [](uint32_t) { return true; })
                : m_keys.Replace(RowIndex::TagOf(KeyAt<std::string_view>(row)), row, [&](uint32_t other) {
                      return KeyAt<std::string_view>(other) == KeyAt<std::string_view>(row);
                  });
        isEachKept = isEachKept && later == RowIndex::NoRow;
    }
    if (isEachKept) return;

    m_kept.reserve(m_rowCount);
    for (uint32_t row = 0; row < m_rowCount; ++row)
        m_kept.push_back(m_keyType == TableFile::KeyType::Number ? FindKey(KeyAt<int32_t>(row))
                                                                 : FindKey(KeyAt<std::string_view>(row)));
}

void GTable::IndexColumns(const RowLayout& layout, const std::vector<bool>& isBuilt) {
    if (m_inverseSearchField.empty()) return;
    const std::vector<std::string_view> wanted = StringExtension::Split(m_inverseSearchField, ',');
    const std::span<const RowLayout::Column> fields = layout.columns();
    for (size_t column = 0; column < std::min(m_columns.size(), fields.size()); ++column) {
        if (std::ranges::find(wanted, m_columns[column].name) == wanted.end()) continue;
        ColumnIndex& index = m_columnIndexes.emplace_back();
        index.name = m_columns[column].name;
        index.column = fields[column];
        index.next.resize(m_rowCount, RowIndex::NoRow);
        for (auto row = static_cast<uint32_t>(m_rowCount); row-- > 0;) {
            if (!isBuilt[row]) continue;
            const VariableType value = ReadColumn(RowAt(row), index.column);
            index.next[row] = index.first.Replace(
                TagOf(value), row, [&](uint32_t other) { return ReadColumn(RowAt(other), index.column) == value; });
        }
    }
}

GTable::Match GTable::FindValue(std::string_view fieldName, const VariableType& value) const {
    for (const ColumnIndex& index : m_columnIndexes)
        if (index.name == fieldName)
            return {&index, index.first.Find(TagOf(value), [&](uint32_t row) {
                        return ReadColumn(RowAt(row), index.column) == value;
                    })};
    return {};
}

bool GTable::ExistField(std::string_view fieldName) const {
    return std::ranges::find(m_columns, fieldName, &TableFile::Column::name) != m_columns.end();
}

GTable::FieldType GTable::GetFieldType(std::string_view fieldName) const {
    const auto column = std::ranges::find(m_columns, fieldName, &TableFile::Column::name);
    return column == m_columns.end() ? FieldType::None : column->type;
}

void GTable::RaiseWrongClass(const engine::ClassTable& asked) const {
    throw engine::Error(engine::Format("the rows of the table {0} aren't of the class {1}", m_name, asked.name));
}

} // namespace game
