/*
 * Turns records into delimited lines by walking the field table of their class. The header and the
 * rows go through the same `Fields()` in the same order, which is what keeps names above their
 * values. Each field's address and type go to a switch that picks the C++ type to read, and the
 * cells are then joined with the delimiter.
 */
#include "core/text/Csv.h"

#include "core/text/StringExtension.h"
#include "engine/base/NullableText.h"
#include "engine/classes/EnumTable.h"
#include "engine/content/EnumValue.h"

namespace game::SundriesFunc {

namespace {

// Reads the value without a check, so `T` must be the very type that is stored at that address.
template <class T>
std::string TextAs(const void* value) {
    return engine::ToText(*static_cast<const T*>(value));
}

std::string CellOf(const engine::ValueType& type, const void* value) {
    using engine::ValueKind;
    switch (type.kind) {
    case ValueKind::Bool:
        return TextAs<bool>(value);
    case ValueKind::Int8:
        return TextAs<int8_t>(value);
    case ValueKind::Int16:
        return TextAs<int16_t>(value);
    case ValueKind::Int32:
        return TextAs<int32_t>(value);
    case ValueKind::Int64:
        return TextAs<int64_t>(value);
    case ValueKind::UInt8:
        return TextAs<uint8_t>(value);
    case ValueKind::UInt16:
        return TextAs<uint16_t>(value);
    case ValueKind::UInt32:
        return TextAs<uint32_t>(value);
    case ValueKind::UInt64:
        return TextAs<uint64_t>(value);
    case ValueKind::Float:
        return TextAs<float>(value);
    case ValueKind::Double:
        return TextAs<double>(value);
    case ValueKind::Text:
        return TextAs<std::string>(value);
    // An absent text and an empty one both give an empty cell.
    case ValueKind::NullableText:
        return static_cast<const engine::NullableText*>(value)->value_or("");
    case ValueKind::Enumeration: {
        const int64_t number = engine::GetEnumValue(type, value);
        // An enumeration type without a table of members is written as its number.
        return type.enumeration ? engine::EnumText(type.enumeration(), number) : engine::ToText(number);
    }
    // The cell stays, though empty, so that the cells after it keep their columns.
    default:
        return {};
    }
}

} // namespace

std::string GetCsvHeader(const engine::ClassTable& recordClass, std::string_view delimiter) {
    std::vector<std::string> names;
    for (const engine::Member* field : recordClass.Fields())
        names.emplace_back(field->name);
    // The header brings its own line end, whereas `ToCsvFields` leaves that to its caller.
    return StringExtension::ToStringWithToken(names, delimiter) + '\n';
}

// `record` must point to an object of `recordClass`, since the fields are found by their place in
// it.
std::string ToCsvFields(const engine::ClassTable& recordClass, const void* record, std::string_view delimiter) {
    std::vector<std::string> cells;
    for (const engine::Member* field : recordClass.Fields())
        cells.push_back(CellOf(*field->type, field->In(record)));
    return StringExtension::ToStringWithToken(cells, delimiter);
}

} // namespace game::SundriesFunc
