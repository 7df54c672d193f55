/*
 * Turns values described at run time into a JSON tree and back. Writer and reader mirror each
 * other: both switch on the kind of a ValueType, go down into records, lists and maps by
 * recursion, and reach the fields of a record through the same walk and the same key rule. A value
 * that doesn't fit raises a JsonFault, which gathers its path while it passes the enclosing levels
 * and ends as the problem of a JsonReading.
 */
#include "engine/content/json/RecordJson.h"
#include "engine/base/NumberParse.h"
#include "engine/content/EnumValue.h"

#include <limits>

namespace engine {

namespace {

// Thrown by the reader and caught in Run. The place is empty where the fault arises and is put
// together from the inside out.
struct JsonFault {
    std::string place;
    std::string message;

    // A dot is put only before a member: "version" becomes "[3].version" and then
    // "allPatchInfo[3].version", since a place that begins with a bracket is joined without one.
    void LiesIn(std::string_view outer) {
        const bool isMember = !place.empty() && place[0] != '[';
        place = std::string(outer) + (isMember ? "." : "") + place;
    }
};

// Writer and reader both ask here, so a change to the rule reaches both. Under OfProperties a bare
// "m_" stays as it is, and only A to Z are made small: m_2D becomes "2D".
std::string KeyOf(const Member& field, const JsonOptions& options) {
    std::string name = field.name;
    if (options.names == JsonNames::OfFields || !name.starts_with("m_") || name.size() < 3) return name;
    name.erase(0, 2);
    if (name[0] >= 'A' && name[0] <= 'Z') name[0] = static_cast<char>(name[0] + ('a' - 'A'));
    return name;
}

// Climbs to the topmost class first and visits on the way back down. The visitor also gets the
// table that declares the member, because a member's marks are looked up there and not in the
// class of the record.
template <class Visitor>
void ForEachMember(const ClassTable& table, Visitor&& visit) {
    if (const ClassTable* base = table.Base()) ForEachMember(*base, visit);
    for (const Member& member : table.members)
        visit(table, member);
}

/// The property that stands for the whole record; none for a record that is an object.
const Member* TextPropertyOf(const ClassTable& recordClass) {
    const Member* property = nullptr;
    // A null member asks for the marks of the class itself, where JSON_AS_TEXT stands. If
    // FindProperty gives null for the name in the mark, the record is handled as an object.
    recordClass.ForEachMark(nullptr, "JsonAsText",
                            [&](const Member& mark) { property = recordClass.FindProperty(mark.text); });
    return property;
}

// The names follow the order of the floats in memory, and the size decides how many count: 8 bytes
// get x and y, 16 bytes all four. There are no names for a fifth float, so a larger type needs an
// array of its own.
std::span<const char* const> NamesOfFloats(const ValueType& type) {
    static constexpr const char* Vector[] = {"x", "y", "z", "w"};
    static constexpr const char* Colour[] = {"r", "g", "b", "a"};
    static constexpr const char* Rectangle[] = {"x", "y", "width", "height"};
    return std::span(&type == TypeOf<Color>()  ? Colour
                     : &type == TypeOf<Rect>() ? Rectangle
                                               : Vector)
        .first(type.size / sizeof(float));
}

// The exact type matters, as it picks the constructor of JsonValue: a float keeps its short
// digits, and a uint64_t above INT64_MAX stays unsigned.
template <class Number>
JsonValue NumberOf(const void* value) {
    return *static_cast<const Number*>(value);
}

class JsonWriter {
public:
    explicit JsonWriter(const JsonOptions& options) : m_options(options) {}

    JsonValue Record(const ClassTable& recordClass, const void* record) const {
        // Such a record becomes a bare text without an object around it. The getter leaves its
        // result in the text behind the last argument.
        if (const Member* property = TextPropertyOf(recordClass)) {
            std::string text;
            property->call(const_cast<void*>(record), nullptr, &text);
            return text;
        }
        JsonValue object = JsonValue::Object();
        ForEachMember(recordClass, [&](const ClassTable& table, const Member& member) {
            // Only the kind of the field itself is looked at: a list of references passes, and its
            // items come out as null from the default branch of Value.
            if (member.kind != Member::Kind::Field || !CanBeWritten(member.type->kind)) return;
            bool isLeftOut = false;
            table.ForEachMark(&member, "NonJsonMember", [&](const Member&) { isLeftOut = true; });
            if (isLeftOut) return;
            JsonValue value = Value(*member.type, member.In(record));
            // Only members are left out this way. A null record within a list or map is still
            // written, as it doesn't come through here.
            const bool isAbsent = member.type->kind == ValueKind::SharedRecord && value.IsNull();
            if (isAbsent && m_options.absentRecord == JsonAbsentRecord::LeftOut) return;
            object[KeyOf(member, m_options)] = std::move(value);
        });
        return object;
    }

    JsonValue Value(const ValueType& type, const void* value) const {
        switch (type.kind) {
        case ValueKind::Bool:
            return *static_cast<const bool*>(value);
        case ValueKind::Int8:
            return NumberOf<int8_t>(value);
        case ValueKind::Int16:
            return NumberOf<int16_t>(value);
        case ValueKind::Int32:
            return NumberOf<int32_t>(value);
        case ValueKind::Int64:
            return NumberOf<int64_t>(value);
        case ValueKind::UInt8:
            return NumberOf<uint8_t>(value);
        case ValueKind::UInt16:
            return NumberOf<uint16_t>(value);
        case ValueKind::UInt32:
            return NumberOf<uint32_t>(value);
        case ValueKind::UInt64:
            return NumberOf<uint64_t>(value);
        case ValueKind::Float:
            return NumberOf<float>(value);
        case ValueKind::Double:
            return NumberOf<double>(value);
        case ValueKind::Text:
            return *static_cast<const std::string*>(value);
        case ValueKind::NullableText: {
            const auto& text = *static_cast<const NullableText*>(value);
            // With JsonAbsentText::Empty an absent text can't be told from an empty one when it is
            // read back.
            return text || m_options.absentText == JsonAbsentText::Null ? JsonValue(text) : JsonValue("");
        }
        case ValueKind::Enumeration:
            return GetEnumValue(type, value);
        case ValueKind::Floats: {
            JsonValue object = JsonValue::Object();
            const auto* number = static_cast<const float*>(value);
            for (const char* name : NamesOfFloats(type))
                object[name] = *number++;
            return object;
        }
        case ValueKind::Record:
            return Record(type.table(), value);
        case ValueKind::SharedRecord: {
            const void* record = type.shared->get(value);
            return record ? Value(*type.element, record) : JsonValue();
        }
        case ValueKind::List: {
            JsonValue list = JsonValue::List();
            for (size_t index = 0, size = type.list->size(value); index < size; ++index)
                list.Add(Value(*type.element, type.list->at(const_cast<void*>(value), index)));
            return list;
        }
        case ValueKind::Map: {
            JsonValue object = JsonValue::Object();
            for (size_t index = 0, size = type.map->size(value); index < size; ++index)
                object[type.map->keyAt(value, index)] =
                    Value(*type.element, type.map->at(const_cast<void*>(value), index));
            return object;
        }
        default:
            return {};
        }
    }

private:
    /// References, curves, events and values without a description stay in their process.
    static bool CanBeWritten(ValueKind kind) {
        return kind != ValueKind::Opaque && kind != ValueKind::Curve && kind != ValueKind::Reference &&
               kind != ValueKind::AssetReference && kind != ValueKind::Event;
    }

    const JsonOptions& m_options;
};

/// Raises a JsonFault at the first value that doesn't fit; its place grows on the way out.
class JsonReader {
public:
    explicit JsonReader(const JsonOptions& options) : m_options(options) {}

    void Record(const JsonValue& json, const ClassTable& recordClass, void* record) const {
        // Null leaves the record with whatever its fields held. For an item of a list these are
        // fresh values, because List empties the list first.
        if (json.IsNull()) return;
        if (const Member* property = TextPropertyOf(recordClass)) return Set<std::string>(json, *property, record);
        if (!json.IsObject()) Fail(json, "object");
        ForEachMember(recordClass, [&](const ClassTable& table, const Member& member) {
            if (member.kind == Member::Kind::Property && member.set) return Property(json, recordClass, member, record);
            if (member.kind != Member::Kind::Field) return;
            const std::string key = KeyOf(member, m_options);
            const auto read = [&](std::string_view name) {
                if (const JsonValue* value = json.Find(name))
                    Within(name, [&] { Value(*value, *member.type, member.In(record)); });
            };
            // Former names are used as they stand, without KeyOf. They are read before the present
            // key, so that this one has the last word if both are there.
            table.ForEachMark(&member, "FormerName", [&](const Member& mark) { read(mark.text); });
            read(key);
        });
    }

    void Value(const JsonValue& json, const ValueType& type, void* to) const {
        switch (type.kind) {
        case ValueKind::Bool:
            return Flag(json, *static_cast<bool*>(to));
        case ValueKind::Int8:
            return Number<int8_t>(json, type, to);
        case ValueKind::Int16:
            return Number<int16_t>(json, type, to);
        case ValueKind::Int32:
            return Number<int32_t>(json, type, to);
        case ValueKind::Int64:
            return Number<int64_t>(json, type, to);
        case ValueKind::UInt8:
            return Number<uint8_t>(json, type, to);
        case ValueKind::UInt16:
            return Number<uint16_t>(json, type, to);
        case ValueKind::UInt32:
            return Number<uint32_t>(json, type, to);
        case ValueKind::UInt64:
            return Number<uint64_t>(json, type, to);
        case ValueKind::Float:
            *static_cast<float*>(to) = static_cast<float>(Real(json));
            return;
        case ValueKind::Double:
            *static_cast<double*>(to) = Real(json);
            return;
        case ValueKind::Text:
            *static_cast<std::string*>(to) = json.IsNull() ? "" : Text(json);
            return;
        case ValueKind::NullableText:
            *static_cast<NullableText*>(to) = json.IsNull() ? std::nullopt : NullableText(Text(json));
            return;
        case ValueKind::Enumeration:
            return SetEnumValue(type, to, Enumeration(json, type));
        case ValueKind::Floats: {
            // Null is refused here, unlike for a record. A missing component keeps its value while
            // the pointer still moves on, so {"y": 2} sets only the second float.
            if (!json.IsObject()) Fail(json, type.name);
            auto* number = static_cast<float*>(to);
            for (const char* name : NamesOfFloats(type)) {
                if (const JsonValue* value = json.Find(name)) *number = static_cast<float>(Real(*value));
                ++number;
            }
            return;
        }
        case ValueKind::Record:
            return Record(json, type.table(), to);
        case ValueKind::SharedRecord:
            // Always a new one: others may share what was there before.
            if (json.IsNull()) return type.shared->clear(to);
            // Only a list behind a shared pointer drops null entries, so it calls List itself; the
            // way through Value would keep them.
            if (type.element->kind == ValueKind::List)
                return List(json, *type.element, type.shared->make(to), NullRecords::Dropped);
            return Value(json, *type.element, type.shared->make(to));
        case ValueKind::List:
            return List(json, type, to, NullRecords::Kept);
        case ValueKind::Map:
            // Null gives an empty map, as GetMembers has nothing for it and the map is cleared all
            // the same.
            if (!json.IsNull() && !json.IsObject()) Fail(json, "object");
            type.map->clear(to);
            for (const auto& [name, value] : json.GetMembers())
                Within(name, [&] { Value(value, *type.element, type.map->add(to, name)); });
            return;
        default:
            return; // what is never written isn't read either
        }
    }

private:
    enum class NullRecords { Kept, Dropped };

    // Lists and objects are only named, while other values are quoted up to 40 characters, so that
    // a long text doesn't fill the message.
    [[noreturn]] static void Fail(const JsonValue& json, std::string_view expected) {
        std::string written = json.IsList() ? "a list" : json.IsObject() ? "an object" : json.ToText();
        if (written.size() > 40) written = written.substr(0, 40) + "...";
        throw JsonFault{"", written + " is no " + std::string(expected)};
    }

    // Runs one step of the descent and adds its name to a fault that passes. The fault must be
    // caught by reference: the bare throw sends on the original, and a name added to a copy would
    // be lost.
    template <class Read>
    static void Within(std::string_view name, Read&& read) {
        try {
            read();
        } catch (JsonFault& fault) {
            fault.LiesIn(name);
            throw;
        }
    }

    bool TakesTextForms(const JsonValue& json) const {
        return m_options.kinds == JsonKinds::TextFormsToo && json.IsText();
    }

    void Flag(const JsonValue& json, bool& to) const {
        std::optional<bool> flag = json.AsBool();
        if (!flag && TakesTextForms(json)) flag = ParseBool(*json.AsText());
        if (!flag) Fail(json, "bool");
        to = *flag;
    }

    // Reads into the widest integer of the same signedness and then checks the range of the real
    // type: 300 for a uint8_t is above 255 and fails, instead of wrapping to 44.
    template <class Integer>
    void Number(const JsonValue& json, const ValueType& type, void* to) const {
        using Wide = std::conditional_t<std::is_signed_v<Integer>, int64_t, uint64_t>;
        std::optional<Wide> number;
        if constexpr (std::is_signed_v<Integer>)
            number = json.AsInt64();
        else
            number = json.AsUInt64();
        // A negative text is turned away for an unsigned type, since the cast would make
        // 18446744073709551615 of "-1".
        if (!number && TakesTextForms(json))
            if (const std::optional<int64_t> parsed = ParseInt64(*json.AsText());
                parsed && (*parsed >= 0 || std::is_signed_v<Integer>))
                number = static_cast<Wide>(*parsed);
        if (!number || *number < std::numeric_limits<Integer>::min() || *number > std::numeric_limits<Integer>::max())
            Fail(json, type.name);
        *static_cast<Integer*>(to) = static_cast<Integer>(*number);
    }

    double Real(const JsonValue& json) const {
        std::optional<double> number = json.AsDouble();
        if (!number && TakesTextForms(json)) number = ParseDouble(*json.AsText());
        if (!number) Fail(json, "number");
        return *number;
    }

    // With TextFormsToo the number 12 gives "12". Null would give "null", which is why Value deals
    // with it before it calls this.
    std::string Text(const JsonValue& json) const {
        if (const std::string* text = json.AsText()) return *text;
        if (m_options.kinds == JsonKinds::TextFormsToo && !json.IsList() && !json.IsObject()) return json.ToText();
        Fail(json, "text");
    }

    int64_t Enumeration(const JsonValue& json, const ValueType& type) const {
        std::optional<int64_t> value = json.AsInt64();
        // A text is looked up as a name first, and read as a number only if no name matches and
        // text forms are allowed. Either result must still pass FitsEnum.
        if (const std::string* text = json.AsText()) {
            if (type.enumeration) value = type.enumeration().Find(*text);
            if (!value && TakesTextForms(json)) value = ParseInt64(*text);
        }
        if (!value || !FitsEnum(type, *value)) Fail(json, type.enumeration ? type.enumeration().name : type.name);
        return *value;
    }

    // index counts the items of the JSON and count those of the target, and they part once a null
    // is dropped: [a, null, b] fills places 0 and 1, a fault in b still names [2], and the last
    // resize cuts the list to 2.
    void List(const JsonValue& json, const ValueType& type, void* to, NullRecords nullRecords) const {
        if (!json.IsNull() && !json.IsList()) Fail(json, "list");
        const bool dropsNull = nullRecords == NullRecords::Dropped && type.element->kind == ValueKind::SharedRecord;
        const JsonValue::Items& items = json.GetItems();
        type.list->resize(to, 0); // so that no item keeps what it had
        type.list->resize(to, items.size());
        size_t index = 0;
        size_t count = 0;
        try {
            for (; index < items.size(); ++index)
                if (!dropsNull || !items[index].IsNull())
                    Value(items[index], *type.element, type.list->at(to, count++));
        } catch (JsonFault& fault) {
            fault.LiesIn("[" + std::to_string(index) + "]");
            throw;
        }
        type.list->resize(to, count);
    }

    /// A property without a field of its name is set by its setter, if it takes a single value.
    void Property(const JsonValue& json, const ClassTable& recordClass, const Member& property, void* record) const {
        // The name is used as it stands, without KeyOf. Kinds other than texts and single values
        // are passed over without a fault.
        const JsonValue* value = json.Find(property.name);
        if (!value || recordClass.FindField(property.name)) return;
        Within(property.name, [&] {
            const ValueType& type = *property.type;
            if (type.kind == ValueKind::Text) return Set<std::string>(*value, property, record);
            if (type.kind == ValueKind::NullableText) return Set<NullableText>(*value, property, record);
            // Relies on the order of ValueKind: a kind that gets here from between Bool and
            // Enumeration must fit into the eight bytes of NumberRoom.
            if (type.kind >= ValueKind::Bool && type.kind <= ValueKind::Enumeration)
                Set<NumberRoom>(*value, property, record);
        });
    }

    /// Takes a number, flag or enumeration of any size.
    struct alignas(int64_t) NumberRoom {
        std::byte bytes[sizeof(int64_t)];
    };

    // Reads into room of its own first, so a value that doesn't fit raises its fault before the
    // setter runs. Room must be what Value writes for the property's kind, as Value sees only an
    // untyped pointer.
    template <class Room>
    void Set(const JsonValue& json, const Member& property, void* record) const {
        Room value{};
        Value(json, *property.type, &value);
        const void* const arguments[] = {&value};
        property.set(record, arguments, nullptr);
    }

    const JsonOptions& m_options;
};

// Other exceptions than a JsonFault pass through. An empty problem means success, which works
// because Fail never makes an empty message. A fault at the very top has no place, so its message
// stands without a colon in front.
template <class Read>
JsonReading Run(Read&& read) {
    try {
        read();
        return {};
    } catch (const JsonFault& fault) {
        return {fault.place.empty() ? fault.message : fault.place + ": " + fault.message};
    }
}

} // namespace

JsonValue ToJson(const ValueType& type, const void* value, const JsonOptions& options) {
    return JsonWriter(options).Value(type, value);
}

JsonValue ToJson(const ClassTable& recordClass, const void* record, const JsonOptions& options) {
    return JsonWriter(options).Record(recordClass, record);
}

JsonReading FromJson(const JsonValue& json, const ValueType& type, void* value, const JsonOptions& options) {
    return Run([&] { JsonReader(options).Value(json, type, value); });
}

JsonReading FromJson(const JsonValue& json, const ClassTable& recordClass, void* record, const JsonOptions& options) {
    return Run([&] { JsonReader(options).Record(json, recordClass, record); });
}

} // namespace engine
