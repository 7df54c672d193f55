/*
 * Keeps idle objects in stacks by name, so that they can be used again. Spawn takes one from the
 * stack of its source's name or makes one, and Recycle switches an object off and puts it back.
 * The name is the link between an object and its stack: sources that share a name share a stack,
 * and an object that was renamed isn't filed under its old name unless the caller passes it.
 * ObjectPoolManager forwards to one default pool and uses the cache root where no parent is given.
 */
#include "devtools/studio/ObjectPool.h"

#include "devtools/studio/Global.h"
#include "engine/objects/Instantiate.h"

namespace game::Vantor {

// A remembered template that has since been destroyed counts as missing and is loaded again. A
// failed load isn't remembered, so the next call tries anew.
ObjectPool::Object ObjectPool::LoadTemplate(const std::string& path) {
    if (const auto found = m_templates.find(path); found != m_templates.end() && found->second) return found->second;
    const Object loaded = Global::Resource().Load<engine::GameObject>(path);
    if (loaded) m_templates[path] = loaded;
    return loaded;
}

ObjectPool::Object ObjectPool::Spawn(const Object& source, const Object& parent, const OnInstantiate& onInstantiate,
                                     SpawnAs kind, Activation activation, int count) {
    if (!source) return nullptr;
    const std::string name = source->Name();
    // The stack has to exist before any spare is made, since Recycle pools only under names that
    // the table has.
    Stack& stack = GetStack(name);
    const auto make = [&] {
        const Object made = kind == SpawnAs::Empty ? CreateObject(name) : InstantiateObject(source, name);
        // Runs once for each object made, spares included, and not for one that comes off the
        // stack.
        if (made && onInstantiate) onInstantiate(made);
        return made;
    };

    Object spawned;
    if (stack.empty()) {
        // With a count of 5 and an empty stack, this makes 4 spares, and the fifth object is made
        // below and handed out. The count plays no part while the stack holds entries.
        for (int spare = 1; spare < count; ++spare)
            Recycle(make(), Global::System().CacheRoot(), name);
    } else {
        spawned = PopStack(stack);
    }
    // Also reached when the stack held nothing but destroyed objects.
    if (!spawned) spawned = make();
    if (!spawned) return nullptr; // a copy may destroy itself when it is made
    // The parent is set first, so that the object becomes active in its final place.
    spawned->SetParent(parent);
    if (activation == Activation::Automatic) spawned->SetActive(true);
    return spawned;
}

ObjectPool::Object ObjectPool::Spawn(const std::string& path, const Object& parent, Activation activation, int count) {
    return Spawn(LoadTemplate(path), parent, nullptr, SpawnAs::Copy, activation, count);
}

void ObjectPool::Recycle(const Object& object, const Object& parent, std::string_view name) {
    if (!object) return;
    object->SetActive(false);
    object->SetParent(parent);
    // A given name goes before the object's own, so spares land in the right stack even if the
    // callback has renamed them.
    auto found = m_table.find(name.empty() ? std::string_view(object->Name()) : name);
    // An object of an unknown name stays inactive under `parent`, neither pooled nor destroyed.
    if (found == m_table.end()) return;
    if (std::cmp_greater(found->second.size(), m_maxCapacity))
        engine::Destroy(object);
    else
        found.value().push_back(object);
}

void ObjectPool::Preload(const std::string& path, int count) {
    const Object source = LoadTemplate(path);
    if (!source) return;
    GetStack(source->Name()); // without one the copies would not be pooled
    for (int made = 0; made < count; ++made)
        Recycle(InstantiateObject(source, source->Name()), Global::System().CacheRoot());
}

// Destroys idle objects only. The emptied stacks stay in the table, so objects still in use can be
// recycled later.
void ObjectPool::Clear() {
    for (auto entry = m_table.begin(); entry != m_table.end(); ++entry)
        while (const Object idle = PopStack(entry.value()))
            engine::Destroy(idle);
    m_templates.clear();
}

// Takes the newest first and drops entries whose object was destroyed while it lay idle. Null
// therefore means that the stack is now empty, which is what ends the loop in Clear.
ObjectPool::Object ObjectPool::PopStack(Stack& stack) {
    Object popped;
    while (!popped && !stack.empty()) {
        popped = stack.back();
        stack.pop_back();
    }
    return popped;
}

ObjectPool::Object ObjectPool::CreateObject(const std::string& name) {
    return engine::GameObject::Make(name);
}

ObjectPool::Object ObjectPool::InstantiateObject(const Object& source, const std::string& name) {
    const Object copy = engine::Instantiate(source);
    if (!copy) return nullptr;
    copy->SetLocalPosition({});
    copy->SetLocalRotation({});
    // Recycle finds the stack by this name, so the copy has to carry that of its source.
    copy->SetName(name);
    return copy;
}

// Makes a fresh copy even when the pool has an idle one.
ObjectPoolManager::Object ObjectPoolManager::Instantiate(const std::string& path) {
    const Object source = m_defaultPool.LoadTemplate(path);
    return source ? ObjectPool::InstantiateObject(source, source->Name()) : nullptr;
}

ObjectPoolManager::Object ObjectPoolManager::Spawn(const Object& source) {
    return m_defaultPool.Spawn(source, Global::System().CacheRoot());
}

ObjectPoolManager::Object ObjectPoolManager::Spawn(const std::string& path, Activation activation, int count) {
    return Spawn(path, Global::System().CacheRoot(), activation, count);
}

ObjectPoolManager::Object ObjectPoolManager::Spawn(const std::string& path, const Object& parent, Activation activation,
                                                   int count) {
    return m_defaultPool.Spawn(path, parent, activation, count);
}

void ObjectPoolManager::Recycle(const Object& object) {
    Recycle(object, Global::System().CacheRoot());
}

} // namespace game::Vantor
