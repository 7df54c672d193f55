/*
 * Copies trees of game objects, and single data assets, into new objects whose inner references
 * lead to the copies. A copier first makes and notes the parts, attaching each copied tree to its
 * parent and scene; then it fills in the fields of what it noted, and only then do activation
 * steps run. A field can refer to a part that comes later in the tree, and a step must find its
 * fields filled in, so the order can't change. One copier serves one operation, even if that has
 * several roots.
 */
#include "engine/objects/Instantiate.h"
#include "engine/objects/Asset.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/ObjectStore.h"

namespace engine {

CLASS_TABLE(Asset)
CLASS_TABLE(DataAsset)

/// Copies objects in two passes: first all parts, then their fields, since fields refer to other parts.
class ObjectCopier {
public:
    GameObject* Copy(GameObject& source, GameObject* parent, Scene* scene) {
        GameObject* copy = CopyTree(source);
        copy->Attach(parent, scene);
        return copy;
    }

    // Pairs a source with its copy under one index in both lists and leaves that index in the
    // source, so that a lookup needs no map. Parts are noted in the order in which they are made,
    // which is also the order of CopyAllFields.
    template <class T>
    T* Note(Object& source, T* copy) {
        source.m_copyIndex = static_cast<uint32_t>(m_sources.size());
        m_sources.push_back(&source);
        m_copies.push_back(copy);
        return copy;
    }

    void CopyAllFields() {
        for (size_t index = 0; index < m_sources.size(); ++index)
            CopyFields(m_sources[index]->GetClass(), m_copies[index], m_sources[index]);
    }

    static void Activate(GameObject& copy) {
        // The steps may destroy the copy, so a reference watches it; a copy that is gone or has no
        // parent has no parent change to tell.
        const Ref<GameObject> activated = &copy;
        copy.RefreshActive();
        if (activated && copy.m_parent) copy.TellParentChanged();
    }

    /// Wakes them as one tree: all creation steps before any enabled step.
    static void ActivateRoots(std::span<const Ref<GameObject>> roots) {
        for (const Ref<GameObject>& root : roots)
            root->SpreadActive(true);
        // From here on a step of one root may destroy another, so each reference is tested again.
        for (const Ref<GameObject>& root : roots)
            if (root) root->RunCreateSteps();
        for (const Ref<GameObject>& root : roots)
            if (root) root->RunEnableSteps();
    }

    /// The copy of a part; what isn't a part stands for itself.
    Object* CopyOrSame(Object* target) const {
        // If an object, its component and its child were noted as 0, 1 and 2, a reference to the
        // component finds itself at m_sources[1] and becomes m_copies[1]. An outside object whose
        // index is 0 or left from an earlier copy finds another source there, or the end of the
        // list, and is returned unchanged.
        const uint32_t index = target->m_copyIndex;
        return index < m_sources.size() && m_sources[index] == target ? m_copies[index] : target;
    }

private:
    // Makes the parts of one object and, by recursion, of those below it, noting the object before
    // its components and these before its children. The parent of the topmost copy is left to
    // Attach.
    GameObject* CopyTree(GameObject& source) {
        auto* copy = Note(source, new GameObject);
        copy->m_name = source.m_name;
        copy->m_localPosition = source.m_localPosition;
        copy->m_localRotation = source.m_localRotation;
        copy->m_localScale = source.m_localScale;
        copy->m_activeSelf = source.m_activeSelf;
        copy->m_layer = source.m_layer;
        copy->m_hideFlags = source.m_hideFlags;
        copy->m_components.reserve(source.m_components.size());
        for (Component* component : source.m_components) {
            // Parts already marked as destroyed may still be in the lists while destruction steps
            // run; they get no copy.
            if (component->m_destroyed) continue;
            // Made from the component's own class table, so the copy has the derived class and not
            // just the base.
            auto* part = Note(*component, static_cast<Component*>(component->GetClass().make()));
            part->m_owner = copy;
            part->m_steps = component->m_steps;
            copy->m_components.push_back(part);
        }
        copy->m_children.reserve(source.m_children.size());
        for (GameObject* child : source.m_children) {
            if (child->m_destroyed) continue;
            GameObject* part = CopyTree(*child);
            part->m_parent = copy;
            copy->m_children.push_back(part);
        }
        return copy;
    }

    void CopyFields(const ClassTable& table, void* to, const void* from) {
        for (const Member* field : table.Fields())
            CopyValue(*field->type, field->In(to), field->In(from));
    }

    void CopyValue(const ValueType& type, void* to, const void* from) {
        switch (type.kind) {
        case ValueKind::Record:
            CopyFields(type.table(), to, from);
            return;
        case ValueKind::SharedRecord:
            // The copy gets a record of its own to write into; assigning the pointer would leave
            // source and copy sharing one. An absent record clears whatever the new object began
            // with.
            if (const void* record = type.shared->get(from))
                CopyValue(*type.element, type.shared->make(to), record);
            else
                type.shared->clear(to);
            return;
        case ValueKind::List:
            CopyList(type, to, from);
            return;
        case ValueKind::Map:
            CopyMap(type, to, from);
            return;
        case ValueKind::Reference:
            CopyReference(*static_cast<AnyRef*>(to), *static_cast<const AnyRef*>(from));
            return;
        case ValueKind::Event:
            CopyBindings(*static_cast<AnyEvent*>(to), *static_cast<const AnyEvent*>(from));
            return;
        default:
            type.Copy(to, from);
        }
    }

    /// Whether copying a value of the type takes more than assigning it.
    static bool HasParts(const ValueType& type) {
        switch (type.kind) {
        case ValueKind::Record:
        case ValueKind::SharedRecord:
        case ValueKind::List:
        case ValueKind::Map:
        case ValueKind::Reference:
        case ValueKind::Event:
            return true;
        default:
            return false;
        }
    }

    void CopyMap(const ValueType& type, void* to, const void* from) {
        // Only the values decide this, since keys are handed on as they are. A map to plain
        // numbers is assigned whole; a map to references goes entry by entry.
        if (!HasParts(*type.element)) {
            type.assign(to, from);
            return;
        }
        // A constructor may have put in entries that the source doesn't have.
        type.map->clear(to);
        const size_t size = type.map->size(from);
        for (size_t index = 0; index < size; ++index)
            CopyValue(*type.element, type.map->add(to, type.map->keyAt(from, index)),
                      type.map->at(const_cast<void*>(from), index));
    }

    void CopyList(const ValueType& type, void* to, const void* from) {
        if (!HasParts(*type.element)) {
            type.assign(to, from);
            return;
        }
        const size_t size = type.list->size(from);
        // Resizing first drops surplus elements and gives each source element a place to be copied
        // into.
        type.list->resize(to, size);
        for (size_t index = 0; index < size; ++index)
            CopyValue(*type.element, type.list->at(to, index), type.list->at(const_cast<void*>(from), index));
    }

    void CopyReference(AnyRef& to, const AnyRef& from) {
        Object* target = from.GetObject();
        // A reference that is empty or whose object is gone is copied as it stands, so it stays
        // absent in the copy.
        to = target ? AnyRef(CopyOrSame(target)) : from;
    }

    void CopyBindings(AnyEvent& to, const AnyEvent& from) {
        // Both must be empty to skip: bindings that a constructor added still have to be replaced
        // by the source's empty list.
        if (from.Bindings().empty() && to.Bindings().empty()) return;
        std::vector<Binding> bindings = from.Bindings();
        for (Binding& binding : bindings) {
            // Source and destination may be the same here, because the target is read before the
            // reference is written.
            CopyReference(binding.target, binding.target);
            if (auto* object = std::get_if<Ref<Object>>(&binding.argument)) CopyReference(*object, *object);
        }
        to.SetBindings(std::move(bindings));
    }

    std::vector<Object*> m_sources;
    std::vector<Object*> m_copies;
};

namespace {

/// Copies the source and gives the copy of one of its parts.
Ref<Object> InstantiatePart(GameObject& source, Object& part, const Ref<GameObject>& parent) {
    ObjectCopier copier;
    GameObject* copy = copier.Copy(source, parent.Get(), parent ? parent->GetScene() : &Scenes::Active());
    copier.CopyAllFields();
    // Looked up before activation, since a step that copies the same source again would overwrite
    // the index in it. Held as a reference, because a step may also destroy the part.
    const Ref<Object> made = copier.CopyOrSame(&part);
    ObjectCopier::Activate(*copy);
    return made;
}

} // namespace

Ref<GameObject> Instantiate(const Ref<GameObject>& source, const Ref<GameObject>& parent) {
    // The root is its own part here, so what comes back is the root's copy and the cast holds.
    return static_cast<GameObject*>(InstantiatePart(*source, *source, parent).Get());
}

Ref<Component> InstantiateOwner(const Ref<Component>& source, const Ref<GameObject>& parent) {
    return static_cast<Component*>(InstantiatePart(source->Owner(), *source, parent).Get());
}

// One copier notes all the trees before any field is copied, so a reference from one root into
// another leads to the other's copy. Empty sources are passed over.
void InstantiateTogether(std::span<const Ref<GameObject>> sources) {
    ObjectCopier copier;
    std::vector<Ref<GameObject>> copies;
    for (const Ref<GameObject>& source : sources)
        if (source) copies.push_back(copier.Copy(*source, nullptr, &Scenes::Active()));
    copier.CopyAllFields();
    ObjectCopier::ActivateRoots(copies);
}

Ref<DataAsset> CopyOf(const DataAsset& asset) {
    auto* copy = static_cast<DataAsset*>(asset.GetClass().make());
    ObjectCopier copier;
    // Noting the asset lets a reference to itself lead to the copy, while other assets it refers
    // to stay shared. The cast is needed because the copy index is written into the source.
    copier.Note(const_cast<DataAsset&>(asset), copy);
    copier.CopyAllFields();
    copy->SetName(asset.Name());
    // Comes last, so that it finds both the fields and the name in place.
    copy->OnLoaded();
    return copy;
}

} // namespace engine
