/*
 * Walks the fields that a class table lists and gathers the names of marked ones whose value is
 * still unbound. UnboundParts asks the two helpers about each field, then calls itself for records
 * and for lists of records. Names grow from the inside out, as each level puts its own field's
 * name in front of what the deeper call found.
 */
#include "engine/content/text/NeededParts.h"

#include "engine/objects/Ref.h"

namespace engine {

namespace {

/// The marks of a member stand behind it in its table, which ends with a mark of no kind.
bool IsNeeded(const Member& field) {
    // Stops at the next real field as well, so the marks of a later field never count for this
    // one.
    for (const Member* mark = &field + 1; mark->kind == Member::Kind::Mark && *mark->name; ++mark)
        if (std::string_view(mark->name) == "Needed") return true;
    return false;
}

bool IsBound(const ValueType& type, void* value) {
    switch (type.kind) {
    case ValueKind::Reference:
    case ValueKind::AssetReference:
        return static_cast<AnyRef*>(value)->Generation() != 0; // also an asset that is only promised so far
    case ValueKind::Text:
        return !static_cast<std::string*>(value)->empty();
    case ValueKind::List:
        // One unbound element makes the whole list unbound, and so does having no elements.
        for (size_t index = 0; index < type.list->size(value); ++index)
            if (!IsBound(*type.element, type.list->at(value, index))) return false;
        return type.list->size(value) > 0;
    // Other kinds have no unbound state. A marked record is therefore not reported itself, only
    // the marked fields inside it.
    default:
        return true;
    }
}

} // namespace

std::vector<std::string> UnboundParts(const ClassTable& table, void* instance) {
    std::vector<std::string> parts;
    const auto lookInto = [&](const ValueType& record, void* value, const std::string& name) {
        for (const std::string& inner : UnboundParts(record.table(), value))
            parts.push_back(name + "." + inner);
    };
    for (const Member* field : table.Fields()) {
        const ValueType& type = *field->type;
        void* const value = field->In(instance);
        if (IsNeeded(*field) && !IsBound(type, value)) parts.emplace_back(field->name);
        if (type.kind == ValueKind::Record) lookInto(type, value, field->name);
        if (type.kind != ValueKind::List || type.element->kind != ValueKind::Record) continue;
        for (size_t index = 0; index < type.list->size(value); ++index)
            lookInto(*type.element, type.list->at(value, index), field->name + ("[" + std::to_string(index) + "]"));
    }
    return parts;
}

} // namespace engine
