#include "net/tcp/PacketHelper.h"

#include "engine/base/Error.h"
#include "engine/base/NullableText.h"
#include "net/tcp/PacketCompress.h"
#include "net/tcp/ProtoBuf.h"

#include <bit>

namespace game {

using engine::Member;
using engine::ValueKind;
using engine::ValueType;

static_assert(std::endian::native == std::endian::little, "numbers travel as they lie in memory");

namespace {

constexpr size_t MostInSixteenBits = std::numeric_limits<std::uint16_t>::max();
constexpr size_t UsualCommandSize = 64;

/// What of a record travels, worked out once for its class.
struct RecordForm {
    struct Field {
        const Member* member;
        const FieldCompress* compressor;
    };
    std::vector<Field> fields;
    std::vector<engine::Call> encodeHooks;
    std::vector<engine::Call> decodeHooks;
};

const Member* FirstMark(const engine::ClassTable& type, const Member& member, std::string_view kind) {
    const Member* first = nullptr;
    type.ForEachMark(&member, kind, [&](const Member& mark) { first = first ? first : &mark; });
    return first;
}

const FieldCompress* CompressorOf(const Member* mark, const ValueType& type) {
    return mark ? &FieldCompress::For(mark->text, type) : nullptr;
}

RecordForm MakeForm(const engine::ClassTable& record) {
    RecordForm form;
    for (const engine::ClassTable* type = &record; type; type = type->Base())
        for (const Member& member : type->members) {
            if (member.kind == Member::Kind::Method) {
                if (FirstMark(*type, member, "EncodePacketFunc")) form.encodeHooks.push_back(member.call);
                if (FirstMark(*type, member, "DecodePacketFunc")) form.decodeHooks.push_back(member.call);
            }
            // Peers keep these three names for the head of a message.
            const std::string_view name = member.name;
            if (member.kind != Member::Kind::Field || name == "cmd" || name == "cmdHash" || name == "size" ||
                FirstMark(*type, member, "NoEncodePacket"))
                continue;
            form.fields.push_back({&member, CompressorOf(FirstMark(*type, member, "FieldCompress"), *member.type)});
        }
    return form;
}

const RecordForm& FormOf(const engine::ClassTable& record) {
    static std::unordered_map<const engine::ClassTable*, RecordForm> forms;
    if (const auto found = forms.find(&record); found != forms.end()) return found->second;
    return forms.emplace(&record, MakeForm(record)).first->second;
}

bool IsMessage(const ValueType& type) {
    return type.kind == ValueKind::Record && type.table().Is(ProtoBufMessage::Class());
}

/// Whether its bytes in memory are its form.
bool IsPlain(const ValueType& type) {
    return (type.kind >= ValueKind::Int8 && type.kind <= ValueKind::Double) || type.kind == ValueKind::Floats ||
           (type.kind == ValueKind::Enumeration && type.size == sizeof(std::int32_t));
}

[[noreturn]] void RaiseNotSupported(const ValueType& type) {
    throw engine::Error(std::string("[BytesToValue] Not Supported Type : ") +
                        (type.table ? type.table().name : type.name));
}

// Encoding

void EncodeValue(const ValueType& type, const void* value, const FieldCompress* compressor, std::string& bytes);

void EncodeLength(size_t length, std::string& bytes) {
    if (length > MostInSixteenBits) throw engine::Error("a text or list is too long for a relay command");
    PacketConverter::ConvertToBytes(static_cast<std::uint16_t>(length), bytes);
}

bool IsAbsent(const ValueType& type, const void* value) {
    if (type.kind == ValueKind::NullableText) return !*static_cast<const engine::NullableText*>(value);
    return type.kind == ValueKind::SharedRecord && !type.shared->get(value);
}

void EncodeText(const std::string& text, std::string& bytes) {
    EncodeLength(text.size(), bytes);
    bytes += text;
}

void EncodeList(const ValueType& type, void* list, std::string& bytes) {
    const size_t length = type.list->size(list);
    size_t count = 0;
    while (count < length && !IsAbsent(*type.element, type.list->at(list, count)))
        ++count;
    EncodeLength(length, bytes);
    EncodeLength(count, bytes);
    for (size_t index = 0; index < count; ++index)
        EncodeValue(*type.element, type.list->at(list, index), nullptr, bytes);
}

void EncodeRecord(const engine::ClassTable& type, const void* record, std::string& bytes) {
    const RecordForm& form = FormOf(type);
    for (const auto& [field, compressor] : form.fields)
        EncodeValue(*field->type, field->In(record), compressor, bytes);
    const void* const arguments[] = {&bytes};
    for (const engine::Call hook : form.encodeHooks)
        hook(const_cast<void*>(record), arguments, nullptr);
}

void EncodeValue(const ValueType& type, const void* value, const FieldCompress* compressor, std::string& bytes) {
    if (compressor) return compressor->encode(value, bytes);
    if (IsPlain(type) || type.kind == ValueKind::Bool) {
        bytes.append(static_cast<const char*>(value), type.size);
        return;
    }
    if (IsAbsent(type, value)) return;
    if (type.kind == ValueKind::Text) return EncodeText(*static_cast<const std::string*>(value), bytes);
    if (type.kind == ValueKind::NullableText)
        return EncodeText(**static_cast<const engine::NullableText*>(value), bytes);
    if (type.kind == ValueKind::List) return EncodeList(type, const_cast<void*>(value), bytes);
    if (type.kind == ValueKind::SharedRecord)
        return EncodeValue(*type.element, type.shared->get(value), nullptr, bytes);
    if (type.kind != ValueKind::Record || IsMessage(type)) RaiseNotSupported(type);
    EncodeRecord(type.table(), value, bytes);
}

// Decoding

class Decoder {
public:
    explicit Decoder(std::string_view bytes) : buffer(bytes) {}

    void Value(const ValueType& type, void* value, const FieldCompress* compressor) {
        if (buffer.HasFailed()) return;
        if (compressor) return compressor->decode(buffer, value);
        if (IsPlain(type))
            buffer.Take(type.size).copy(static_cast<char*>(value), type.size);
        else if (type.kind == ValueKind::Bool)
            *static_cast<bool*>(value) = buffer.Take<bool>();
        else if (type.kind == ValueKind::Text)
            *static_cast<std::string*>(value) = Text();
        else if (type.kind == ValueKind::NullableText)
            *static_cast<engine::NullableText*>(value) = Text();
        else if (type.kind == ValueKind::List)
            List(type, value);
        else if (type.kind == ValueKind::SharedRecord)
            Value(*type.element, type.shared->make(value), nullptr);
        else if (type.kind == ValueKind::Record && !IsMessage(type))
            Record(type.table(), value);
        else
            RaiseNotSupported(type);
    }

    BytesBuffer buffer;

private:
    std::string_view Text() { return buffer.Take(buffer.Take<std::uint16_t>()); }

    void List(const ValueType& type, void* list) {
        const size_t length = buffer.Take<std::uint16_t>();
        const size_t count = buffer.Take<std::uint16_t>();
        m_elements += length;
        // Absent elements take memory but no bytes, so only a limit for the whole command holds them.
        if (count > length || m_elements > MostInSixteenBits) return buffer.Fail();
        type.list->resize(list, length);
        for (size_t index = 0; index < count; ++index)
            Value(*type.element, type.list->at(list, index), nullptr);
    }

    void Record(const engine::ClassTable& type, void* record) {
        const RecordForm& form = FormOf(type);
        for (const auto& [field, compressor] : form.fields)
            Value(*field->type, field->In(record), compressor);
        const void* const arguments[] = {&buffer};
        for (const engine::Call hook : form.decodeHooks)
            if (!buffer.HasFailed()) hook(record, arguments, nullptr);
    }

    size_t m_elements = 0;
};

} // namespace

std::string_view BytesBuffer::Take(size_t count) {
    if (count > m_rest.size()) Fail();
    if (m_hasFailed) return {};
    const std::string_view taken = m_rest.substr(0, count);
    m_rest.remove_prefix(count);
    return taken;
}

PacketArguments::~PacketArguments() {
    for (size_t index = 0; index < m_count; ++index) {
        if (m_types[index]->kind == ValueKind::Record) m_types[index]->table().destroy(m_addresses[index]);
        if (m_types[index]->kind == ValueKind::Text) std::destroy_at(static_cast<std::string*>(m_addresses[index]));
    }
}

void* PacketArguments::Add(const ValueType& type) {
    if (m_count == Most) throw engine::Error("a relay command has too many arguments");
    Room& room = m_rooms[m_count];
    if (type.kind == ValueKind::Record)
        m_addresses[m_count] = type.table().make();
    else if (type.kind == ValueKind::Text)
        m_addresses[m_count] = new (&room) std::string;
    else if (IsPlain(type) || type.kind == ValueKind::Bool)
        m_addresses[m_count] = &(room = {});
    else
        RaiseNotSupported(type);
    m_types[m_count] = &type;
    return m_addresses[m_count++];
}

std::string PacketHelper::ToBytes(ParameterAttributes listAttributes, PacketValues objects) {
    std::string bytes;
    bytes.reserve(UsualCommandSize);
    for (const auto& [type, value] : objects) {
        if (type != engine::TypeOf<PacketValues>()) {
            EncodeValue(*type, value, nullptr, bytes);
            continue;
        }
        const PacketValues arguments = *static_cast<const PacketValues*>(value);
        for (size_t index = 0; index < arguments.size(); ++index) {
            const PacketValue& argument = arguments[index];
            if (IsAbsent(*argument.type, argument.value)) break;
            const Member* mark = arguments.size() == listAttributes.size() ? listAttributes[index] : nullptr;
            EncodeValue(*argument.type, argument.value, CompressorOf(mark, *argument.type), bytes);
        }
    }
    return bytes;
}

bool PacketHelper::ToPacket(std::span<const ValueType* const> types, std::string_view data, size_t dataSkipSize,
                            ParameterAttributes listAttributes, PacketArguments& values) {
    Decoder decoder(data);
    decoder.buffer.Take(dataSkipSize);
    const size_t attributeSkipCount = types.size() - std::min(types.size(), listAttributes.size());
    for (size_t index = 0; index < types.size(); ++index) {
        const ValueType& type = *types[index];
        void* value = values.Add(type);
        if (IsMessage(type)) {
            if (!ProtoBuf::Decode(data, type.table(), value)) return false;
            decoder.buffer.Take(decoder.buffer.Rest().size());
            continue;
        }
        const Member* mark = index < attributeSkipCount ? nullptr : listAttributes[index - attributeSkipCount];
        decoder.Value(type, value, CompressorOf(mark, type));
    }
    return !decoder.buffer.HasFailed();
}

} // namespace game
