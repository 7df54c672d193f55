/// The stored forms of a data table: a packed binary one, text to be read and edited by people, and a data asset.
///
/// Text form: a line of column names that starts with "Key,", a line of their types (int, float, int64, bool, string,
/// or Enum_ and a name), then one line for each row. A cell with a comma stands in double quotes.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/objects/Ref.h"
#include "tables/TableRow.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class GTableDataAsset;

/// Gives a file's rows one after another, in any of the forms. What is damaged raises an engine::Error.
class TableFile {
public:
    enum class FieldType : uint8_t { None, Integer, Float, Boolean, Integer64, String, Enumerate };
    enum class KeyType : uint8_t { Number, String };
    struct Column {
        std::string name;
        FieldType type;
    };

    static std::unique_ptr<TableFile> FromBinary(std::string_view bytes);
    static std::unique_ptr<TableFile> FromText(std::string text);
    static std::unique_ptr<TableFile> FromDataAsset(const GTableDataAsset& asset);
    /// Text if it starts like text.
    static std::unique_ptr<TableFile> FromBytes(std::string_view bytes);

    // These take the rows that weren't read yet.

    std::string ToBinary();
    std::string ToText();
    engine::Ref<GTableDataAsset> ToDataAsset();

    virtual ~TableFile() = default;

    KeyType keyType() const { return m_keyType; }
    /// All columns but the key's.
    const std::vector<Column>& columns() const { return m_columns; }
    /// No more rows than this follow; safe to reserve memory for.
    size_t mostRows() const { return m_mostRows; }
    RowLayout::Cells cellForm() const { return m_cellForm; }

    /// Puts the next row's key and cells into `cells`; false after the last one. Texts stay valid as long as the file.
    virtual bool ReadRow(std::vector<VariableType>& cells) = 0;
    /// Where the row that was read last stands: "line 12".
    virtual std::string Place() const = 0;

protected:
    TableFile() = default;

    KeyType m_keyType = KeyType::Number;
    std::vector<Column> m_columns;
    size_t m_mostRows = 0;
    RowLayout::Cells m_cellForm = RowLayout::Cells::Typed;

private:
    /// The next row with typed cells, whatever the form.
    bool ReadTypedRow(std::vector<VariableType>& cells);
};
ENGINE_ENUM(TableFile::FieldType)

/// What is packed into a bundle for a table in text form: the binary one. Other files stay as they are.
std::string ShippedTable(const std::string& path, std::string bytes);

} // namespace game
