/*
 * Copies between two record types through their class tables, matching fields by name and
 * recursing into nested records.
 */
#include "net/tcp/NetworkUtility.h"

#include "records/Base64String.h"

namespace game {

void NetworkUtility::CopyFieldsByName(const engine::ClassTable& sourceType, const void* source,
                                      const engine::ClassTable& targetType, void* target) {
    using engine::ValueKind;
    // Going through the target's fields means that source fields without a match are ignored, and
    // unmatched target fields keep their values.
    for (const engine::Member* field : targetType.Fields()) {
        const engine::Member* sourceField = sourceType.FindField(field->name);
        if (!sourceField) continue;
        const engine::ValueType& type = *field->type;
        const void* from = sourceField->In(source);
        void* to = field->In(target);
        // Types are compared by address, as each has one descriptor. In the last branch make(to)
        // runs only for a matching source record, so other shared fields aren't created.
        if (sourceField->type == &type)
            type.Copy(to, from);
        else if (sourceField->type == engine::TypeOf<std::string>() && &type == engine::TypeOf<Base64String>())
            static_cast<Base64String*>(to)->Set(*static_cast<const std::string*>(from));
        else if (sourceField->type->kind == ValueKind::Record && type.kind == ValueKind::Record)
            CopyFieldsByName(sourceField->type->table(), from, type.table(), to);
        else if (sourceField->type->kind == ValueKind::Record && type.kind == ValueKind::SharedRecord)
            CopyFieldsByName(sourceField->type->table(), from, type.element->table(), type.shared->make(to));
    }
}

} // namespace game
