/*
 * Reads a data table from one of three stored forms as rows of cells and writes it out again in
 * any of them. A static From function creates the reader, whose constructor takes in the key type,
 * the columns and a bound on the rows; ReadRow then moves forward one row a call and can't go
 * back. The To functions pull the remaining rows through ReadTypedRow, which parses cells that
 * arrive as text, so a second conversion of the same object finds no rows. ShippedTable builds on
 * this forward movement to gather the faults of a whole text table.
 */
#include "tables/TableFile.h"
#include "core/text/CompressUtil.h"
#include "core/text/StringExtension.h"
#include "engine/base/ByteReader.h"
#include "engine/base/ByteWriter.h"
#include "engine/base/ExactText.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/TextCase.h"
#include "tables/GTableDataAsset.h"

#include <snappy.h>

namespace game {

namespace {

using engine::Format;
using FieldType = TableFile::FieldType;
using KeyType = TableFile::KeyType;

constexpr std::string_view TextFileStart = "Key,";
constexpr std::string_view EnumerationWord = "Enum_";

/// What a cell takes at least in the binary form.
size_t LeastBytes(FieldType type) {
    // These sizes must not exceed what BinaryFile::ReadRow takes for the type, or mostRows would
    // come out too low. A text counts as one byte because its length isn't known before it is
    // read.
    switch (type) {
    case FieldType::None:
        return 0;
    case FieldType::Boolean:
    case FieldType::String:
        return 1;
    case FieldType::Integer:
    case FieldType::Float:
    case FieldType::Enumerate:
        return 4;
    case FieldType::Integer64:
        return 8;
    }
    return 0;
}

// The unpacked layout is an int32 row count, a byte for the number of columns, a byte for the key
// type, a name and a type byte for each column, then the rows. Nothing marks where a row begins,
// so cells have to be read in order and with the types the header gave.
class BinaryFile : public TableFile {
public:
    explicit BinaryFile(std::string bytes) : m_bytes(std::move(bytes)), m_reader(m_bytes) {
        const int32_t rows = m_reader.ReadInt32();
        if (rows < 0) throw engine::Error(Format("says it has {0} rows", rows));
        m_rowCount = static_cast<size_t>(rows);
        const size_t columnCount = m_reader.ReadUInt8();
        // ToBinary writes 0 or 1 here; a byte other than 0 is taken as a text key.
        m_keyType = m_reader.ReadUInt8() == 0 ? KeyType::Number : KeyType::String;
        size_t leastBytes = m_keyType == KeyType::Number ? 4 : 1;
        for (size_t column = 0; column < columnCount; ++column) {
            std::string name = m_reader.ReadText();
            const uint8_t type = m_reader.ReadUInt8();
            // Only bytes 0 to 6 name a member and may be cast. A higher one becomes None, whose
            // cells read nothing. A member added behind Enumerate needs this bound moved.
            m_columns.push_back({std::move(name), type <= static_cast<uint8_t>(FieldType::Enumerate)
                                                      ? static_cast<FieldType>(type)
                                                      : FieldType::None});
            leastBytes += LeastBytes(m_columns.back().type);
        }
        // The row count comes from the file and may be far too high, so the bytes left limit it.
        // With a number key, an int and a string column a row takes at least 4 + 4 + 1 = 9 bytes:
        // 90 bytes left allow 10 rows, even if the header says a million. The divisor can't be 0,
        // as the key alone counts 1 or 4.
        m_mostRows = std::min(m_rowCount, m_reader.bytesLeft() / leastBytes);
    }

    bool ReadRow(std::vector<VariableType>& cells) override {
        if (m_row == m_rowCount) return false;
        // Counted before the cells are read, so that Place names the row that fails; the first is
        // row 1.
        ++m_row;
        cells.resize(1 + m_columns.size());
        if (m_keyType == KeyType::Number)
            cells[0] = m_reader.ReadInt32();
        else
            cells[0] = m_reader.ReadTextView();
        for (size_t column = 0; column < m_columns.size(); ++column) {
            VariableType& cell = cells[1 + column];
            switch (m_columns[column].type) {
            case FieldType::None:
                // The caller's vector is reused between rows, so without this the cell would keep
                // whatever it held before.
                cell = std::monostate();
                break;
            case FieldType::Integer:
            case FieldType::Enumerate:
                cell = m_reader.ReadInt32();
                break;
            case FieldType::Float:
                cell = m_reader.ReadFloat();
                break;
            case FieldType::Boolean:
                cell = m_reader.ReadBool();
                break;
            case FieldType::Integer64:
                cell = m_reader.ReadInt64();
                break;
            case FieldType::String:
                cell = m_reader.ReadTextView();
                break;
            }
        }
        return true;
    }

    std::string Place() const override { return Format("row {0}", m_row); }

private:
    // Has to be declared before m_reader, since members are initialised in this order and the
    // reader is built on these bytes.
    std::string m_bytes;
    engine::ByteReader m_reader;
    size_t m_rowCount = 0;
    size_t m_row = 0;
};

/// Cuts a row's line at its commas. A cell in double quotes keeps its commas and loses the quotes around it; a doubled
/// quote inside stays doubled.
void SplitLine(std::string_view line, std::vector<std::string_view>& cells) {
    // The line `1,"a,b",c` gives the cells 1, then a,b without its quotes, then c. The results are
    // views of the line, added behind what the vector already holds, so callers pass an empty one.
    size_t start = 0;
    bool isInQuotes = false;
    bool hadQuote = false;
    for (size_t index = 0; index < line.size(); ++index) {
        if (line[index] == '"') {
            isInQuotes = !isInQuotes;
            hadQuote = true;
        } else if (line[index] == ',' && !isInQuotes) {
            // In a cell with quotes, a comma ends it only right behind a quote. The cell `"a"b,c"`
            // therefore stays whole and gives a"b,c, although its second quote had switched
            // isInQuotes off. The index can't be 0 here, as a quote was passed before.
            if (hadQuote && line[index - 1] != '"') continue;
            const std::string_view cell = line.substr(start, index - start);
            cells.push_back(hadQuote && cell.size() > 1 ? cell.substr(1, cell.size() - 2) : cell);
            start = index + 1;
            hadQuote = false;
        }
    }
    // An empty last cell isn't added: "a," gives one cell and an empty line none.
    // TextFile::ReadRow and CheckLine fill up the missing ones.
    if (start == line.size()) return;
    const std::string_view cell = line.substr(start);
    cells.push_back(hadQuote && cell.size() > 1 ? cell.substr(1, cell.size() - 2) : cell);
}

FieldType TypeOfWord(std::string_view word) {
    // The prefix has to match in case, while the words below match in any. What follows the prefix
    // is not kept. An unknown word gives None, and ParseCell then ignores that column's texts.
    if (word.starts_with(EnumerationWord)) return FieldType::Enumerate;
    const std::string lower = engine::ToLower(word);
    if (lower == "int") return FieldType::Integer;
    if (lower == "float") return FieldType::Float;
    if (lower == "int64") return FieldType::Integer64;
    if (lower == "bool") return FieldType::Boolean;
    if (lower == "string") return FieldType::String;
    return FieldType::None;
}

// Hands out the cells as views of its own text and leaves parsing to ReadTypedRow or the caller;
// only a number key is parsed here.
class TextFile : public TableFile {
public:
    explicit TextFile(std::string text) : m_text(std::move(text)) {
        m_cellForm = RowLayout::Cells::Texts;
        const std::vector<std::string_view> names = StringExtension::Split(NextLine().value_or(""), ',');
        const std::vector<std::string_view> types = StringExtension::Split(NextLine().value_or(""), ',');
        // Fewer types than names would make the loop below read past the end of the types. Surplus
        // types are ignored.
        if (types.size() < names.size())
            throw engine::Error(Format("line 2: {0} types for {1} columns", types.size(), names.size()));
        // Only the exact word "string" makes a text key; any other word means a number.
        m_keyType = types[0] == "string" ? KeyType::String : KeyType::Number;
        for (size_t column = 1; column < names.size(); ++column)
            m_columns.push_back({std::string(names[column]), TypeOfWord(types[column])});
        // Both header lines are taken by now, so just the rows are counted.
        m_mostRows = LinesLeft();
    }

    bool ReadRow(std::vector<VariableType>& cells) override {
        const std::optional<std::string_view> line = NextLine();
        if (!line) return false;
        m_cells.clear();
        SplitLine(*line, m_cells);
        // An empty line between rows is an error and not the end of the table, which NextLine
        // reports with nullopt.
        if (m_cells.empty()) throw engine::Error("the line is empty");
        if (m_cells.size() > 1 + m_columns.size())
            throw engine::Error(Format("{0} cells for {1} columns", m_cells.size(), 1 + m_columns.size()));

        // What a line leaves out at its end is an empty text.
        cells.assign(1 + m_columns.size(), std::string_view(""));
        // Fits because the check above limits the line's cells to the key and the known columns.
        std::copy(m_cells.begin(), m_cells.end(), cells.begin());
        if (m_keyType == KeyType::String) return true;
        const std::optional<int32_t> key = engine::ParseInt32(m_cells[0]);
        if (!key) throw engine::Error(Format("the key \"{0}\" is no whole number", m_cells[0]));
        cells[0] = *key;
        return true;
    }

    std::string Place() const override { return Format("line {0}", m_line); }

private:
    /// Without its end, which is "\n", "\r\n" or "\r".
    std::optional<std::string_view> NextLine() {
        const std::string_view rest = std::string_view(m_text).substr(m_position);
        if (rest.empty()) return std::nullopt;
        // Raised only when there is a line, so Place keeps naming the last one after the end is
        // reached.
        ++m_line;
        const size_t end = rest.find_first_of("\r\n");
        if (end == std::string_view::npos) {
            m_position = m_text.size();
            return rest;
        }
        // Both characters of "\r\n" are skipped together; otherwise the "\n" would come back as an
        // empty line, which ReadRow rejects.
        m_position += end + (rest.substr(end, 2) == "\r\n" ? 2 : 1);
        return rest.substr(0, end);
    }

    size_t LinesLeft() const {
        if (m_position == m_text.size()) return 0;
        size_t ends = 1;
        // A "\r\n" counts once, by its "\r". The text "1,a\r\n2,b" gives 1 + 1 = 2 lines. With a
        // line end after the last row the result is one too high, which an upper bound may be.
        // Looking one character back is possible because the header lines stand before m_position.
        for (size_t index = m_position; index < m_text.size(); ++index)
            ends += m_text[index] == '\r' || (m_text[index] == '\n' && m_text[index - 1] != '\r') ? 1 : 0;
        return ends;
    }

    // The cells given out point into this text, so it must not change after construction.
    std::string m_text;
    size_t m_position = 0;
    size_t m_line = 0;
    std::vector<std::string_view> m_cells;
};

// The asset keeps one array of values per type. Its `values` holds, row by row, one index per
// field into the array of that field's type, with the key as field 0.
class DataAssetFile : public TableFile {
public:
    explicit DataAssetFile(const GTableDataAsset& asset) : m_asset(&asset) {
        m_keyType = asset.isStringKey ? KeyType::String : KeyType::Number;
        for (size_t column = 1; column < asset.fields.size(); ++column)
            m_columns.push_back({asset.fields[column].fieldName, asset.fields[column].fieldType});
        // Without fields the bound stays 0, so ReadRow ends at once and there is no division by
        // zero. Unlike in the other forms, this is the exact number of rows ReadRow gives.
        if (!asset.fields.empty()) m_mostRows = asset.values.size() / asset.fields.size();

        // The rows' texts mustn't go with the asset.
        size_t size = 0;
        for (const std::string& text : asset.stringValues)
            size += text.size();
        // The views below point into the block while it still grows. Reserving the full size first
        // keeps it from moving, which would leave the earlier views dangling.
        m_textBlock.reserve(size);
        for (const std::string& text : asset.stringValues) {
            m_texts.push_back({m_textBlock.data() + m_textBlock.size(), text.size()});
            m_textBlock += text;
        }
    }

    bool ReadRow(std::vector<VariableType>& cells) override {
        if (m_row == m_mostRows) return false;
        // With a key and two columns a row has three indexes, so the row at m_row 2 starts at
        // values[6].
        const int32_t* places = m_asset->values.data() + m_row * (1 + m_columns.size());
        ++m_row;
        cells.resize(1 + m_columns.size());
        cells[0] = Cell(m_keyType == KeyType::String ? FieldType::String : FieldType::Integer, places[0]);
        for (size_t column = 0; column < m_columns.size(); ++column)
            cells[1 + column] = Cell(m_columns[column].type, places[1 + column]);
        return true;
    }

    std::string Place() const override { return Format("row {0}", m_row); }

private:
    // Turns an index into the value it stands for. For None the index isn't looked at, which is
    // why Append can store a plain 0 there.
    VariableType Cell(FieldType type, int32_t place) const {
        switch (type) {
        case FieldType::None:
            return {};
        case FieldType::Integer:
            return At(m_asset->intValues, place);
        case FieldType::Float:
            return At(m_asset->floatValues, place);
        case FieldType::Boolean:
            return At(m_asset->boolValues, place) != 0;
        case FieldType::Integer64:
            return At(m_asset->longValues, place);
        case FieldType::String:
            return At(m_texts, place);
        case FieldType::Enumerate:
            return At(m_asset->enumValues, place);
        }
        throw engine::Error("a column of an unknown type");
    }

    template <class Value>
    static Value At(const std::vector<Value>& values, int32_t place) {
        // The sign is tested before the cast, which would turn a negative index into a huge one.
        if (place < 0 || static_cast<size_t>(place) >= values.size())
            throw engine::Error(Format("value {0} of {1} is asked for", place, values.size()));
        return values[static_cast<size_t>(place)];
    }

    engine::Ref<const GTableDataAsset> m_asset;
    std::string m_textBlock;
    std::vector<std::string_view> m_texts;
    size_t m_row = 0;
};

// Turns a failed parse into an error with the column's name and the text; the caller adds the
// place.
template <class Value>
VariableType Parsed(const std::optional<Value>& value, std::string_view text, const std::string& column) {
    if (!value) throw engine::Error(Format("{0} can't be \"{1}\"", column, text));
    return *value;
}

// A String cell comes back as the same view, without a copy, and so depends on the file's text.
VariableType ParseCell(std::string_view text, const TableFile::Column& column) {
    switch (column.type) {
    case FieldType::None:
        return {};
    case FieldType::Integer:
    case FieldType::Enumerate:
        return Parsed(engine::ParseInt32(text), text, column.name);
    case FieldType::Float:
        return Parsed(engine::ParseFloat(text), text, column.name);
    case FieldType::Boolean:
        return Parsed(engine::ParseBool(text), text, column.name);
    case FieldType::Integer64:
        return Parsed(engine::ParseInt64(text), text, column.name);
    case FieldType::String:
        break;
    }
    return text;
}

// Chooses by what the cell holds, not by the column's type, so cells must have gone through
// ReadTypedRow: an int still held as text would be written as text. An empty cell writes nothing,
// matching LeastBytes and BinaryFile::ReadRow for None.
void WriteCell(engine::ByteWriter& writer, const VariableType& cell) {
    if (const auto* number = std::get_if<int32_t>(&cell))
        writer.WriteInt32(*number);
    else if (const auto* text = std::get_if<std::string_view>(&cell))
        writer.WriteText(*text);
    else if (const auto* decimal = std::get_if<float>(&cell))
        writer.WriteFloat(*decimal);
    else if (const auto* flag = std::get_if<bool>(&cell))
        writer.WriteBool(*flag);
    else if (const auto* large = std::get_if<int64_t>(&cell))
        writer.WriteInt64(*large);
}

std::string CellText(const VariableType& cell) {
    if (const auto* text = std::get_if<std::string_view>(&cell)) {
        // Quotes inside are not doubled, because SplitLine wouldn't halve them again. The texts
        // this can't carry are caught by CheckLine.
        const bool needsQuotes = text->find_first_of(",\"") != std::string_view::npos;
        return needsQuotes ? '"' + std::string(*text) + '"' : std::string(*text);
    }
    if (const auto* decimal = std::get_if<float>(&cell)) return engine::ExactText(*decimal);
    if (const auto* number = std::get_if<int32_t>(&cell)) return engine::ToText(*number);
    if (const auto* large = std::get_if<int64_t>(&cell)) return engine::ToText(*large);
    if (const auto* flag = std::get_if<bool>(&cell)) return *flag ? "true" : "false";
    return "";
}

const char* WordOf(FieldType type) {
    switch (type) {
    case FieldType::None:
        return "none";
    case FieldType::Integer:
        return "int";
    case FieldType::Float:
        return "float";
    case FieldType::Boolean:
        return "bool";
    case FieldType::Integer64:
        return "int64";
    case FieldType::String:
        return "string";
    case FieldType::Enumerate:
        // Only the prefix; ToText puts the column's name behind it, so a column Color gets the
        // type Enum_Color.
        return "Enum_";
    }
    return "none";
}

/// The text form can't hold every text: a line end, or a lone quote beside a comma, would be read as something else.
void CheckLine(std::string_view line, std::span<const VariableType> cells) {
    // Splits the finished line with the reader's own function and compares. The text a",b is
    // written as `"a",b"`, which splits behind the second quote and gives a instead, so it is
    // refused. Line ends need their own test, as SplitLine doesn't treat them as special.
    std::vector<std::string_view> readAgain;
    SplitLine(line, readAgain);
    // Empty cells at the end of the line weren't returned by SplitLine and are put back here.
    readAgain.resize(cells.size(), "");
    for (size_t index = 0; index < cells.size(); ++index) {
        const auto* text = std::get_if<std::string_view>(&cells[index]);
        if (text && (*text != readAgain[index] || text->find_first_of("\r\n") != std::string_view::npos))
            throw engine::Error(Format("the text form can't hold \"{0}\"", *text));
    }
}

template <class Value>
int32_t Append(std::vector<Value>& values, Value value) {
    values.push_back(std::move(value));
    // The index of the value just added, which goes into the asset's `values`.
    return static_cast<int32_t>(values.size() - 1);
}

int32_t Append(GTableDataAsset& asset, FieldType type, const VariableType& cell) {
    switch (type) {
    case FieldType::None:
        // A None cell still needs an entry, or the rows would differ in length and DataAssetFile
        // would find the later ones at the wrong offset.
        return 0;
    case FieldType::Integer:
        return Append(asset.intValues, std::get<int32_t>(cell));
    case FieldType::Float:
        return Append(asset.floatValues, std::get<float>(cell));
    case FieldType::Boolean:
        return Append(asset.boolValues, static_cast<uint8_t>(std::get<bool>(cell)));
    case FieldType::Integer64:
        return Append(asset.longValues, std::get<int64_t>(cell));
    case FieldType::String:
        return Append(asset.stringValues, std::string(std::get<std::string_view>(cell)));
    case FieldType::Enumerate:
        return Append(asset.enumValues, std::get<int32_t>(cell));
    }
    return 0;
}

} // namespace

ENUM_TABLE(TableFile::FieldType, MEMBER(None), MEMBER(Integer), MEMBER(Float), MEMBER(Boolean), MEMBER(Integer64),
           MEMBER(String), MEMBER(Enumerate))

CLASS_TABLE(GTableDataAsset::FieldData, FIELD(fieldName), FIELD(fieldType))
CLASS_TABLE(GTableDataAsset, FIELD(isStringKey), FIELD(fields), FIELD(values), FIELD(intValues), FIELD(longValues),
            FIELD(floatValues), FIELD(boolValues), FIELD(stringValues), FIELD(enumValues))

std::unique_ptr<TableFile> TableFile::FromBinary(std::string_view bytes) {
    std::optional<std::string> unpacked = CompressUtil::Decompress(bytes);
    if (!unpacked) throw engine::Error("neither a packed table nor a text that begins with Key,");
    return std::make_unique<BinaryFile>(std::move(*unpacked));
}

std::unique_ptr<TableFile> TableFile::FromText(std::string text) {
    return std::make_unique<TextFile>(std::move(text));
}

std::unique_ptr<TableFile> TableFile::FromDataAsset(const GTableDataAsset& asset) {
    return std::make_unique<DataAssetFile>(asset);
}

std::unique_ptr<TableFile> TableFile::FromBytes(std::string_view bytes) {
    if (bytes.starts_with(TextFileStart)) return FromText(std::string(bytes));
    // With the mark in front the text isn't recognised by its start and would go on to be
    // unpacked, ending in a less helpful message.
    if (bytes.starts_with("\xEF\xBB\xBF")) throw engine::Error("starts with a byte-order mark");
    return FromBinary(bytes);
}

// The key is left alone, since ReadRow delivers it typed in all forms. If a cell can't be parsed,
// its line is already used up and the next call goes on with the following one.
bool TableFile::ReadTypedRow(std::vector<VariableType>& cells) {
    if (!ReadRow(cells)) return false;
    if (m_cellForm == RowLayout::Cells::Typed) return true;
    for (size_t column = 0; column < m_columns.size(); ++column) {
        VariableType& cell = cells[1 + column];
        cell = ParseCell(std::get<std::string_view>(cell), m_columns[column]);
    }
    return true;
}

std::string TableFile::ToBinary() {
    int32_t rowCount = 0;
    // The row count stands before the rows but is known only after the last one, so the rows are
    // gathered in a writer of their own.
    engine::ByteWriter rows;
    for (std::vector<VariableType> cells; ReadTypedRow(cells); ++rowCount)
        for (const VariableType& cell : cells)
            WriteCell(rows, cell);

    // The count is stored in one byte and leaves out the key.
    if (m_columns.size() > UINT8_MAX) throw engine::Error("the binary form holds 255 columns at most");
    engine::ByteWriter whole;
    whole.WriteInt32(rowCount);
    whole.WriteUInt8(static_cast<uint8_t>(m_columns.size()));
    whole.WriteUInt8(static_cast<uint8_t>(m_keyType));
    for (const Column& column : m_columns) {
        whole.WriteText(column.name);
        // The member's number is what gets stored, so reordering FieldType would change the
        // meaning of tables already written.
        whole.WriteUInt8(static_cast<uint8_t>(column.type));
    }
    whole.WriteBytes(rows.bytes());

    // Every table is packed, also one of a few bytes, which gets longer by it.
    std::string packed;
    snappy::Compress(reinterpret_cast<const char*>(whole.bytes().data()), whole.bytes().size(), &packed);
    return packed;
}

std::string TableFile::ToText() {
    // Just "Key": the comma comes with the first column in the loop.
    std::string names(TextFileStart, 0, TextFileStart.size() - 1);
    std::string types = m_keyType == KeyType::String ? "string" : "int";
    for (const Column& column : m_columns) {
        names += ',' + column.name;
        types += std::string(",") + WordOf(column.type) + (column.type == FieldType::Enumerate ? column.name : "");
    }
    std::string text = names + '\n' + types + '\n';
    for (std::vector<VariableType> cells; ReadTypedRow(cells);) {
        std::string line = CellText(cells[0]);
        for (size_t column = 1; column < cells.size(); ++column)
            line += ',' + CellText(cells[column]);
        CheckLine(line, cells);
        text += line + '\n';
    }
    return text;
}

engine::Ref<GTableDataAsset> TableFile::ToDataAsset() {
    const engine::Ref<GTableDataAsset> asset = new GTableDataAsset;
    asset->isStringKey = m_keyType == KeyType::String;
    const FieldType keyField = asset->isStringKey ? FieldType::String : FieldType::Integer;
    asset->fields.push_back({"Key", keyField});
    for (const Column& column : m_columns)
        asset->fields.push_back({column.name, column.type});
    // The cells run parallel to `fields`, key first. Rows (1, a) and (2, b) with a number key and
    // a string column give intValues 1, 2, stringValues a, b and values 0, 0, 1, 1.
    for (std::vector<VariableType> cells; ReadTypedRow(cells);)
        for (size_t column = 0; column < cells.size(); ++column)
            asset->values.push_back(Append(*asset, asset->fields[column].fieldType, cells[column]));
    return asset;
}

std::string ShippedTable(const std::string& path, std::string bytes) {
    // Both conditions are needed: a .csv that doesn't start like text, such as one already packed,
    // passes through unchanged.
    if (!path.ends_with(".csv") || !bytes.starts_with(TextFileStart)) return bytes;
    bytes.erase(bytes.find_last_not_of("\r\n") + 1); // the last lines may be empty
    // Outside the try below, so a fault in the header lines ends the work at once.
    const std::unique_ptr<TableFile> table = TableFile::FromText(std::move(bytes));
    std::string faults;
    for (;;) {
        // After a fault the next turn goes on behind its row.
        const std::string placeBefore = table->Place();
        try {
            std::string binary = table->ToBinary();
            if (faults.empty()) return binary;
            break;
        } catch (const engine::Error& error) {
            faults += (faults.empty() ? "" : "; ") + table->Place() + ": " + error.what();
            // An error that came without a further line being read would come again on the next
            // turn, so the loop ends here.
            if (table->Place() == placeBefore) break;
        }
    }
    throw engine::Error(faults);
}

} // namespace game
