#include "net/tcp/ProtoBuf.h"

#include "engine/base/Error.h"

#include <bitset>

#include <protozero/pbf_reader.hpp>
#include <protozero/pbf_writer.hpp>

namespace game {

using engine::ValueKind;
using engine::ValueType;
using protozero::pbf_wire_type;

CLASS_TABLE(ProtoBufMessage)

namespace {

constexpr size_t MostFields = 64;

bool IsNumber(const ValueType& type) {
    return type.kind == ValueKind::Int32 || type.kind == ValueKind::Int64 || type.kind == ValueKind::Enumeration;
}

std::int64_t NumberAt(const ValueType& type, const void* value) {
    return type.size == sizeof(std::int64_t) ? *static_cast<const std::int64_t*>(value)
                                             : *static_cast<const std::int32_t*>(value);
}

void SetNumber(const ValueType& type, void* value, std::int64_t number) {
    if (type.size == sizeof(std::int64_t))
        *static_cast<std::int64_t*>(value) = number;
    else
        *static_cast<std::int32_t*>(value) = static_cast<std::int32_t>(number);
}

bool IsOptional(const engine::ClassTable& type, const engine::Member& field) {
    bool isMarked = false;
    type.ForEachMark(&field, "ProtoBufOptional", [&](const engine::Member&) { isMarked = true; });
    return isMarked;
}

[[noreturn]] void RaiseNoProtoBufForm(const ValueType& type) {
    throw engine::Error(std::string("protocol buffers have no form for the kind ") + type.name);
}

void WriteField(protozero::pbf_writer& writer, protozero::pbf_tag_type tag, const ValueType& type, const void* value) {
    if (IsNumber(type)) return writer.add_int64(tag, NumberAt(type, value));
    if (type.kind == ValueKind::Text) return writer.add_bytes(tag, *static_cast<const std::string*>(value));
    // A nested writer would leave an empty record out.
    if (type.kind == ValueKind::Record) return writer.add_message(tag, ProtoBuf::Encode(type.table(), value));
    if (type.kind != ValueKind::List) RaiseNoProtoBufForm(type);

    std::vector<std::int64_t> numbers;
    for (size_t index = 0; index < type.list->size(value); ++index) {
        const void* element = type.list->at(const_cast<void*>(value), index);
        if (IsNumber(*type.element))
            numbers.push_back(NumberAt(*type.element, element));
        else
            WriteField(writer, tag, *type.element, element);
    }
    writer.add_packed_int64(tag, numbers.begin(), numbers.end());
}

void* AppendElement(const ValueType& listType, void* list) {
    const size_t index = listType.list->size(list);
    listType.list->resize(list, index + 1);
    return listType.list->at(list, index);
}

bool ReadField(protozero::pbf_reader& reader, const ValueType& type, void* value) {
    const bool isDelimited = reader.wire_type() == pbf_wire_type::length_delimited;
    if (type.kind == ValueKind::List) {
        if (!isDelimited || !IsNumber(*type.element))
            return ReadField(reader, *type.element, AppendElement(type, value));
        for (const std::int64_t number : reader.get_packed_int64())
            SetNumber(*type.element, AppendElement(type, value), number);
        return true;
    }
    if (IsNumber(type)) {
        if (reader.wire_type() != pbf_wire_type::varint) return false;
        SetNumber(type, value, reader.get_int64());
        return true;
    }
    if (!isDelimited) return false;
    const protozero::data_view view = reader.get_view();
    const std::string_view bytes(view.data(), view.size());
    if (type.kind == ValueKind::Record) return ProtoBuf::Decode(bytes, type.table(), value);
    if (type.kind != ValueKind::Text) RaiseNoProtoBufForm(type);
    *static_cast<std::string*>(value) = bytes;
    return true;
}

} // namespace

std::string ProtoBuf::Encode(const engine::ClassTable& type, const void* record) {
    std::string bytes;
    protozero::pbf_writer writer(bytes);
    protozero::pbf_tag_type tag = 0;
    for (const engine::Member* field : type.Fields()) {
        ++tag;
        const void* value = field->In(record);
        if (IsOptional(type, *field) && NumberAt(*field->type, value) == 0) continue;
        WriteField(writer, tag, *field->type, value);
    }
    return bytes;
}

bool ProtoBuf::Decode(std::string_view bytes, const engine::ClassTable& type, void* record) {
    const auto fields = type.Fields();
    std::bitset<MostFields> isRead;
    try {
        for (protozero::pbf_reader reader(bytes.data(), bytes.size()); reader.next();) {
            const size_t place = reader.tag() - 1;
            if (place >= fields.size()) {
                reader.skip();
                continue;
            }
            if (!ReadField(reader, *fields[place]->type, fields[place]->In(record))) return false;
            isRead.set(place);
        }
    } catch (const protozero::exception&) {
        return false;
    }
    for (size_t place = 0; place < fields.size(); ++place)
        if (!isRead.test(place) && fields[place]->type->kind != ValueKind::List && !IsOptional(type, *fields[place]))
            return false;
    return true;
}

} // namespace game
