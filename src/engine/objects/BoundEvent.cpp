/*
 * Calls the methods that a template's bindings name, looking them up in the class tables at run
 * time. An event's call enters through CallBindings, which handles one binding after another and
 * catches what each throws, so a failing listener doesn't keep the next from its turn. A binding
 * with a fixed argument goes to CallFixed, which searches for a method that can take it; one
 * without gets the event's own values.
 */
#include "engine/objects/BoundEvent.h"
#include "engine/base/Log.h"
#include "engine/classes/EnumTable.h"
#include "engine/objects/ObjectStore.h"

namespace engine {

namespace {

/// Room for one argument of any kind that a template can write down.
union PlainValue {
    int64_t integer = 0;
    float number;
    double real;
    bool flag;
};

/// Writes the fixed argument as the type that a method takes; null if it can't be one.
const void* AsParameter(const ValueType& type, const FixedArgument& argument, PlainValue& room) {
    // Text fits a text parameter as it is, or an enumeration if it is one of its names.
    if (const auto* text = std::get_if<std::string>(&argument)) {
        if (type.kind == ValueKind::Text) return text;
        if (type.kind != ValueKind::Enumeration || !type.enumeration) return nullptr;
        const std::optional<int64_t> value = type.enumeration().Find(*text);
        if (!value) return nullptr;
        room.integer = *value; // little-endian: the low bytes are the smaller integer
        return &room;
    }
    if (const auto* object = std::get_if<Ref<Object>>(&argument)) {
        if (type.kind != ValueKind::Reference && type.kind != ValueKind::AssetReference) return nullptr;
        // An empty reference fits whatever class the parameter asks for; otherwise the object's
        // class must pass the check.
        return !*object || (*object)->GetClass().Is(type.table()) ? object : nullptr;
    }
    if (const auto* flag = std::get_if<bool>(&argument)) {
        room.flag = *flag;
        return type.kind == ValueKind::Bool ? &room : nullptr;
    }
    // CallBinding keeps an empty argument away from here, so one of these two is set, and the
    // cases below may read the real whenever the integer is null.
    const auto* integer = std::get_if<int64_t>(&argument);
    const auto* real = std::get_if<double>(&argument);
    switch (type.kind) {
    case ValueKind::Int8:
    case ValueKind::Int16:
    case ValueKind::Int32:
    case ValueKind::Int64:
    case ValueKind::UInt8:
    case ValueKind::UInt16:
    case ValueKind::UInt32:
    case ValueKind::UInt64:
    case ValueKind::Enumeration:
        // A real is not cut to fit: 2.5 for an Int32 gives null, while 2 for a Float below becomes
        // 2.0.
        if (!integer) return nullptr;
        room.integer = *integer;
        return &room;
    case ValueKind::Float:
        room.number = static_cast<float>(integer ? static_cast<double>(*integer) : *real);
        return &room;
    case ValueKind::Double:
        room.real = integer ? static_cast<double>(*integer) : *real;
        return &room;
    default:
        return nullptr;
    }
}

bool CallFixed(Object& target, const Binding& binding) {
    const ClassTable* table = &target.GetClass();
    // Starts at the object's own class and climbs to its bases, so a fitting method of the derived
    // class wins.
    for (; table; table = table->Base()) {
        for (const Member& member : table->members) {
            if (member.kind != Member::Kind::Method || binding.method != member.name || member.parameterCount != 1)
                continue;
            PlainValue room;
            const void* value = AsParameter(*member.parameters[0], binding.argument, room);
            // Another method of the same name may still fit: with the argument 5, one that takes
            // text is passed over for one that takes an integer.
            if (!value) continue;
            member.call(&target, &value, nullptr);
            return true;
        }
    }
    return false;
}

bool CallBinding(Object& target, const Binding& binding, std::span<const ValueType* const> types,
                 const void* const* values) {
    if (!std::holds_alternative<std::monostate>(binding.argument)) return CallFixed(target, binding);
    const Member* method = target.GetClass().FindMethod(binding.method, types);
    // A method without parameters doesn't care what the event tells.
    if (!method) method = target.GetClass().FindMethod(binding.method, {});
    if (!method) return false;
    method->call(&target, values, nullptr);
    return true;
}

} // namespace

void AnyEvent::CallBindings(std::span<const ValueType* const> types, const void* const* values) const {
    // Walks a copy, as a listener may replace the bindings while they are being called.
    for (const Binding& binding : std::vector<Binding>(m_bindings)) {
        Object* target = binding.target.Get();
        if (!target) continue;
        try {
            if (!CallBinding(*target, binding, types, values))
                Log::Error("An event is bound to " + std::string(target->GetClass().name) + "." + binding.method +
                           ", which takes other arguments or doesn't exist");
        } catch (...) {
            LogStepError(*target, binding.method.c_str());
        }
    }
}

void AnyEvent::LogListenerError(const Object* owner) {
    if (owner)
        LogStepError(*owner, "a listener");
    else
        Log::CurrentException("a listener");
}

} // namespace engine
