/*
 * Turns delimited text into records and back, working from class tables so that one body of code
 * serves every record type. ReadRows cuts the text into lines, matches the header's names to
 * fields and hands a filler for each row to its callback. The filler passes cells to
 * SetFieldValue, which parses by column type and stores by the kind of the field. The typed
 * templates Parse and Load sit on top and own the rows. Writing is separate and shares no state
 * with reading.
 */
#include "devtools/studio/CSVLoader.h"

#include "core/text/Csv.h"
#include "core/text/StringExtension.h"
#include "devtools/studio/Global.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Saturate.h"
#include "engine/content/EnumValue.h"
#include "engine/content/TextAsset.h"

namespace game::Vantor {

namespace {

using engine::ValueKind;

// A mark on the field wins over its own type, and the last of several marks counts. Bool, double
// and enum fields imply no column type, so without a mark their cells are skipped.
std::optional<CSVColumnType> ColumnTypeOf(const engine::ClassTable& type, const engine::Member& field) {
    std::optional<CSVColumnType> marked;
    type.DeclaringClass(field)->ForEachMark(&field, "CSVColumnTypeAttribute", [&](const engine::Member& mark) {
        marked = static_cast<CSVColumnType>(mark.number);
    });
    if (marked) return marked;
    switch (field.type->kind) {
    case ValueKind::Int32:
        return CSVColumnType::INT;
    case ValueKind::Int64:
        return CSVColumnType::LONG;
    case ValueKind::Float:
        return CSVColumnType::FLOAT;
    case ValueKind::Text:
    case ValueKind::NullableText:
        return CSVColumnType::STRING;
    default:
        return std::nullopt;
    }
}

/// Stores a value that is of one of the kinds `From`, and clears the field for no value.
template <class Field, class... From>
void StoreAs(void* address, const CSVLoader::Value& value) {
    // The variant holds one alternative at a time, so at most one part of the fold below stores
    // anything. A value of a kind outside `From` matches none, and the field keeps what it had.
    Field& field = *static_cast<Field*>(address);
    if (std::holds_alternative<std::monostate>(value)) field = Field();
    ((std::holds_alternative<From>(value) ? void(field = static_cast<Field>(std::get<From>(value))) : void()), ...);
}

// Empty cells are kept so that later cells stay in their columns: with a comma as delimiter,
// "a,,b" gives three cells and "a," gives two. The loop runs while start is equal to the size as
// well, which yields the empty cell after a closing delimiter.
std::vector<std::string> SplitCells(std::string_view line, std::string_view delimiters) {
    std::vector<std::string> cells;
    for (std::size_t start = 0; start <= line.size();) {
        const std::size_t end = std::min(line.find_first_of(delimiters, start), line.size());
        cells.emplace_back(line.substr(start, end - start));
        start = end + 1;
    }
    return cells;
}

// The views point into `text`, which has to outlive them. "a\r\n\r\nb" gives the two lines "a" and
// "b".
std::vector<std::string_view> SplitLines(std::string_view text) {
    constexpr std::string_view LineEnd = "\r\n";
    std::vector<std::string_view> lines;
    for (std::size_t start = 0; start < text.size();) {
        // Without a further line end, find returns npos, which the minimum turns into the end of
        // the text.
        const std::size_t end = std::min(text.find(LineEnd, start), text.size());
        if (end > start) lines.push_back(text.substr(start, end - start));
        start = end + LineEnd.size();
    }
    return lines;
}

} // namespace

// If two columns have the same name, both map to the one field, and the cell further right is
// stored last.
CSVLoader::ColumnLookup CSVLoader::MakeLookupColumn(std::string_view columnLine, const engine::ClassTable& type) {
    ColumnLookup lookup;
    const auto fields = type.Fields();
    const std::vector<std::string_view> names = StringExtension::Split(columnLine, delimiter);
    for (std::size_t column = 0; column < names.size(); ++column) {
        const auto field = std::ranges::find(fields, names[column], &engine::Member::name);
        if (field != fields.end()) lookup[column] = *field;
    }
    return lookup;
}

CSVLoader::Value CSVLoader::ReadValue(CSVColumnType columnType, std::string_view value) {
    const auto asFloat = [value] { return engine::ParseFloat(value).value_or(0.0f); };
    switch (columnType) {
    case CSVColumnType::INT:
        return engine::ParseInt32(value).value_or(0);
    case CSVColumnType::LONG:
        return engine::ParseInt64(value).value_or(0);
    case CSVColumnType::PERMILLAGE:
        return engine::ToInt32(asFloat() * 0.01f);
    case CSVColumnType::PERMILLAGE_NORMALIZED:
        return asFloat() * 0.0001f;
    case CSVColumnType::FLOAT:
        return asFloat();
    case CSVColumnType::STRING:
        return std::string(value);
    default:
        return {};
    }
}

// The column type decides how the text is read, and the field's kind decides which results it
// accepts. Whole numbers may widen, as from INT into a 64-bit or floating field, but nothing is
// narrowed: a LONG column leaves a 32-bit field as it was.
void CSVLoader::SetFieldValue(const engine::ClassTable& type, void* target, const engine::Member& field,
                              std::string_view value) {
    if (field.kind != engine::Member::Kind::Field) return;
    const std::optional<CSVColumnType> columnType = ColumnTypeOf(type, field);
    if (!columnType) return;
    const Value read = ReadValue(*columnType, value);
    void* const address = field.In(target);
    switch (field.type->kind) {
    case ValueKind::Bool:
        return StoreAs<bool>(address, read);
    case ValueKind::Int32:
        return StoreAs<std::int32_t, std::int32_t>(address, read);
    case ValueKind::Int64:
        return StoreAs<std::int64_t, std::int32_t, std::int64_t>(address, read);
    case ValueKind::Float:
        return StoreAs<float, std::int32_t, std::int64_t, float>(address, read);
    case ValueKind::Double:
        return StoreAs<double, std::int32_t, std::int64_t, float>(address, read);
    case ValueKind::Text:
        return StoreAs<std::string, std::string>(address, read);
    case ValueKind::NullableText:
        return StoreAs<engine::NullableText, std::string>(address, read);
    case ValueKind::Enumeration:
        // An enum field needs a mark to get this far. Marked INT it takes the cell's number;
        // marked ENUM or UNDEFINED it is set to 0.
        if (const auto* number = std::get_if<std::int32_t>(&read)) engine::SetEnumValue(*field.type, address, *number);
        if (std::holds_alternative<std::monostate>(read)) engine::SetEnumValue(*field.type, address, 0);
        return;
    default:
        return;
    }
}

bool CSVLoader::ReadRows(std::string_view text, const engine::ClassTable& type, std::string_view delimiters,
                         LineBreaks lineBreaks, const std::function<void(const RowFiller&)>& addRow) {
    const std::vector<std::string_view> lines = SplitLines(text);
    if (lines.empty()) return false;
    const ColumnLookup lookup = MakeLookupColumn(lines.front(), type);
    std::optional<std::size_t> columnCount;
    for (const std::string_view line : std::span(lines).subspan(1)) {
        std::vector<std::string> cells = SplitCells(line, delimiters);
        // The first row after the header fixes the count for the whole text. If it has 3 cells, a
        // fourth cell in a later row is ignored.
        if (!columnCount) columnCount = cells.size();
        // The filler refers to this loop's locals, so `addRow` has to use it before it returns and
        // must not keep it.
        addRow([&](void* row) {
            for (const auto& [column, field] : lookup) {
                // The lookup is ordered by column, so once one column is out of range, the rest
                // are too. The fields of missing cells keep the values that the row came with.
                if (column >= std::min(*columnCount, cells.size())) break;
                // Done after the split, so the new line breaks can't cut a row in two.
                if (lineBreaks == LineBreaks::Escaped) StringExtension::ReplaceAll(cells[column], "\\n", "\n");
                SetFieldValue(type, row, *field, cells[column]);
            }
        });
    }
    return true;
}

void CSVLoader::WarnOfRepeatedKey(const engine::ClassTable& type) {
    engine::Log::Warning(engine::Format("A row of {0} is dropped: an earlier one has its key.", type.name));
}

std::optional<std::string> CSVLoader::LoadText(std::string_view filename) {
    const auto asset =
        Global::Resource().Load<engine::TextAsset>(engine::Format("{0}/{1}", Global::GetTableFolder(), filename));
    // The text is copied, so the result doesn't depend on the asset staying loaded.
    return asset ? std::optional(std::string(asset->Text())) : std::nullopt;
}

// The records come untyped, so each pointer has to lead to an object of `type`. An empty list
// still writes the header.
bool CSVFile::Write(const std::string& filePath, const engine::ClassTable& type, std::span<const void* const> list,
                    std::string_view delemeter) {
    if (type.Fields().empty()) return false;
    std::vector<std::string> lines;
    for (const void* record : list)
        lines.push_back(SundriesFunc::ToCsvFields(type, record, delemeter));
    const std::string header = SundriesFunc::GetCsvHeader(type, delemeter);
    return static_cast<bool>(engine::Files::Write(filePath, header + StringExtension::ToStringWithToken(lines, "\n")));
}

} // namespace game::Vantor
