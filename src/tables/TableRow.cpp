/*
 * Turns a class table into byte offsets, then uses them to write cells into raw rows and to read
 * them back. The constructor of RowLayout works out the columns once and checks their places; Fill
 * then takes PutTyped or PutText for each cell, and ReadColumn goes the other way through Take.
 * Both directions copy bytes by the Kind of the column, so a new Kind needs a case in each of
 * these switches.
 */
#include "tables/TableRow.h"
#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"

#include <cstring>

namespace game {

namespace {

using Kind = RowLayout::Kind;

Kind KindOf(const engine::Member& field) {
    switch (field.type->kind) {
    case engine::ValueKind::Int32:
    case engine::ValueKind::Enumeration:
        return Kind::Int;
    case engine::ValueKind::Float:
        return Kind::Float;
    case engine::ValueKind::Bool:
        return Kind::Bool;
    default:
        break;
    }
    if (field.type == engine::TypeOf<std::string_view>()) return Kind::Text;
    throw engine::Error(std::string("no table column can have the type of ") + field.name);
}

// Null means that the cell doesn't suit: the place stays as it was and the caller gets false.
template <class Value>
bool Put(void* place, const Value* value) {
    if (value) std::memcpy(place, value, sizeof(Value));
    return value != nullptr;
}

template <class Value>
bool Put(void* place, const std::optional<Value>& value) {
    return Put(place, value ? &*value : nullptr);
}

bool PutTyped(void* place, Kind kind, const VariableType& cell) {
    switch (kind) {
    case Kind::Int:
        return Put(place, std::get_if<int32_t>(&cell));
    case Kind::Float:
        return Put(place, std::get_if<float>(&cell));
    case Kind::Bool:
        return Put(place, std::get_if<bool>(&cell));
    case Kind::Text:
        break;
    }
    // A missing text suits a text column and becomes a view whose data() is null, whereas a
    // missing number is refused above.
    static constexpr std::string_view None;
    return Put(place, std::holds_alternative<std::monostate>(cell) ? &None : std::get_if<std::string_view>(&cell));
}

bool PutText(void* place, Kind kind, const VariableType& cell) {
    const auto* text = std::get_if<std::string_view>(&cell);
    if (!text) return false;
    switch (kind) {
    case Kind::Int:
        return Put(place, engine::ParseInt32(*text));
    case Kind::Float:
        return Put(place, engine::ParseFloat(*text));
    case Kind::Bool:
        return Put(place, engine::ParseBool(*text));
    case Kind::Text:
        break;
    }
    return Put(place, text);
}

// A size of 5 with an alignment of 4 gives (5 + 3) / 4 * 4 = 8, and 8 stays 8.
size_t RoundedUp(size_t size, size_t alignment) {
    return (size + alignment - 1) / alignment * alignment;
}

template <class Value>
Value Take(const void* row, const RowLayout::Column& column) {
    Value value;
    std::memcpy(&value, static_cast<const char*>(row) + column.offset, sizeof(Value));
    return value;
}

} // namespace

CLASS_TABLE(TableHeaderInt, FIELD(key))
CLASS_TABLE(TableHeaderString, FIELD(key))

RowLayout::RowLayout(const engine::ClassTable& rowClass) {
    size_t rowAlignment = 1;
    for (const engine::Member* field : rowClass.Fields()) {
        const Column& column = m_columns.emplace_back(ColumnOf(*field));
        // Numbers and flags are aligned to their size; a string_view is larger than its alignment,
        // so its size won't do.
        const size_t alignment = column.kind == Kind::Text ? alignof(std::string_view) : field->type->size;
        // Cells go by their place, so a field that is left out would shift all that follow.
        if (field->offset != RoundedUp(m_rowSize, alignment))
            throw engine::Error(std::string("the class table of ") + rowClass.name + " lacks what stands before " +
                                field->name);
        // After an int32_t key and a bool this is 5, so an int32_t that follows must lie at 8.
        m_rowSize = field->offset + field->type->size;
        rowAlignment = std::max(rowAlignment, alignment);
    }
    // The end is padded as in the struct itself, to the strictest alignment among the fields: 5
    // becomes 8.
    m_rowSize = RoundedUp(m_rowSize, rowAlignment);
}

RowLayout::Column RowLayout::ColumnOf(const engine::Member& field) {
    return {field.name, KindOf(field), field.offset};
}

bool RowLayout::hasTexts() const {
    return std::ranges::any_of(m_columns, [](const Column& column) { return column.kind == Kind::Text; });
}

// Stops at the first misfit, also when the cells run out; the columns before it are already
// written by then. The result points into m_columns, so it lives no longer than the layout.
const RowLayout::Column* RowLayout::Fill(void* row, std::span<const VariableType> cells, Cells form) const {
    for (size_t index = 0; index < m_columns.size(); ++index) {
        const Column& column = m_columns[index];
        if (index == cells.size()) return &column;
        void* place = static_cast<char*>(row) + column.offset;
        // Keys are typed in every form.
        const bool isTyped = form == Cells::Typed || index == 0;
        if (!(isTyped ? PutTyped : PutText)(place, column.kind, cells[index])) return &column;
    }
    return nullptr;
}

VariableType ReadColumn(const void* row, const RowLayout::Column& column) {
    switch (column.kind) {
    case Kind::Int:
        return Take<int32_t>(row, column);
    case Kind::Float:
        return Take<float>(row, column);
    case Kind::Bool:
        return Take<bool>(row, column);
    case Kind::Text:
        break;
    }
    return Take<std::string_view>(row, column);
}

} // namespace game
