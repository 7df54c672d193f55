/*
 * Shows a visitor the references that an object holds in its fields, also those within records,
 * lists, maps and event bindings. The visitor gets the place itself, so it may put in another
 * reference, for which SetReference does the writing. ClassTable and ValueType tell where the
 * values lie; VisitReferencesOfTree goes on to components and children.
 */
#include "engine/content/ReferenceWalk.h"
#include "engine/objects/BoundEvent.h"

#include <bit>

namespace engine {

namespace {

class Walk {
public:
    explicit Walk(const ReferenceVisitor& visit) : m_visit(visit) {}

    void Fields(const ClassTable& table, void* instance) {
        for (const Member* field : table.Fields())
            Value(*field->type, field->In(instance));
    }

private:
    void Value(const ValueType& type, void* value) {
        switch (type.kind) {
        case ValueKind::Reference:
        case ValueKind::AssetReference:
            m_visit(type.kind, *static_cast<AnyRef*>(value));
            return;
        case ValueKind::Record:
            return Fields(type.table(), value);
        case ValueKind::SharedRecord:
            return Shared(type, value);
        case ValueKind::List:
            if (!CanHoldReferences(type.element->kind)) return;
            // The length is taken once, so the visitor must not make the list longer or shorter.
            for (size_t index = 0, size = type.list->size(value); index < size; ++index)
                Value(*type.element, type.list->at(value, index));
            return;
        case ValueKind::Map:
            if (!CanHoldReferences(type.element->kind)) return;
            for (size_t index = 0, size = type.map->size(value); index < size; ++index)
                Value(*type.element, type.map->at(value, index));
            return;
        case ValueKind::Event:
            return Bindings(*static_cast<AnyEvent*>(value));
        default:
            return;
        }
    }

    // Relies on the order of ValueKind: whatever can hold a reference has to stand at Record or
    // after it. A kind placed before it would be passed over in lists and maps, though not as a
    // plain field.
    static bool CanHoldReferences(ValueKind kind) { return kind >= ValueKind::Record; }

    void Shared(const ValueType& type, void* value) {
        void* record = type.shared->get(value);
        // Shared records may hold each other in a ring.
        if (!record || std::ranges::find(m_around, record) != m_around.end()) return;
        // Only the records around the current one are noted: A holding B holding A ends at the
        // second A, while a record held by two fields is visited twice.
        m_around.push_back(record);
        Value(*type.element, record);
        m_around.pop_back();
    }

    void Bindings(AnyEvent& event) {
        if (event.Bindings().empty()) return;
        // Works on a copy, which is set only if the visitor reports a change, so a visitor that
        // replaces a reference has to return true.
        std::vector<Binding> bindings = event.Bindings();
        bool changed = false;
        for (Binding& binding : bindings) {
            changed |= m_visit(ValueKind::Reference, binding.target);
            if (auto* object = std::get_if<Ref<Object>>(&binding.argument))
                changed |= m_visit(ValueKind::Reference, *object);
        }
        if (changed) event.SetBindings(std::move(bindings));
    }

    const ReferenceVisitor& m_visit;
    std::vector<void*> m_around; // the shared records that the walk is inside of
};

} // namespace

void VisitReferences(Object& object, const ReferenceVisitor& visit) {
    Walk(visit).Fields(object.GetClass(), &object);
}

void VisitReferencesOfTree(Object& root, const ReferenceVisitor& visit) {
    VisitReferences(root, visit);
    const auto* object = root.As<GameObject>();
    if (!object) return;
    for (Component* component : object->Components())
        VisitReferences(*component, visit);
    for (size_t index = 0; index < object->ChildCount(); ++index)
        VisitReferencesOfTree(*object->Child(index), visit);
}

void SetReference(ValueKind kind, AnyRef& place, const AnyRef& value) {
    // All references to assets are laid out alike, whatever their class.
    if (kind == ValueKind::AssetReference)
        static_cast<AssetRef<Object>&>(place) = AssetRef<Object>(std::bit_cast<Ref<Object>>(value));
    else
        place = value;
}

} // namespace engine
