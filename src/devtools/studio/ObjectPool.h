/// The studio library's pools: idle objects wait, switched off, in a stack for each template's name.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/objects/GameObject.h"

#include <functional>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

namespace game::Vantor {

/// Whether a spawned object is switched on, or left as it is for the caller to do that.
enum class Activation { Automatic, Manual };
/// Whether a new object is a copy of its template, or an empty one of that name.
enum class SpawnAs { Copy, Empty };

class ObjectPool {
public:
    using Object = engine::Ref<engine::GameObject>;
    using Stack = std::vector<Object>;
    using OnInstantiate = std::function<void(const Object&)>;

    static constexpr int Unlimited = std::numeric_limits<int>::max();

    /// A stack holds one object more than the capacity.
    explicit ObjectPool(int maxCapacity = Unlimited) : m_maxCapacity(maxCapacity) {}

    /// Through the registry's resource loader. One that was found is kept.
    Object LoadTemplate(const std::string& path);

    /// An idle object. An empty stack gets `count` new ones, of which the last is given. Absent without a template.
    Object Spawn(const Object& source, const Object& parent, const OnInstantiate& onInstantiate = nullptr,
                 SpawnAs kind = SpawnAs::Copy, Activation activation = Activation::Automatic, int count = 1);
    Object Spawn(const std::string& path, const Object& parent, Activation activation = Activation::Automatic,
                 int count = 1);

    /// Switches the object off and moves it. It is pooled if there is a stack of that name, or else of its own.
    void Recycle(const Object& object, const Object& parent, std::string_view name = "");
    /// The copies wait in the registry's cache container.
    void Preload(const std::string& path, int count);
    /// Destroys the idle objects and forgets the templates.
    void Clear();

    Stack& GetStack(const std::string& name) { return m_table[name]; }
    /// Passes over objects that were destroyed while they waited.
    static Object PopStack(Stack& stack);
    static Object CreateObject(const std::string& name);
    /// At the origin, not turned.
    static Object InstantiateObject(const Object& source, const std::string& name);

private:
    int m_maxCapacity;
    engine::OrderedMap<std::string, Stack> m_table;
    engine::OrderedMap<std::string, engine::AssetRef<engine::GameObject>> m_templates;
};

/// A pool without a limit, whose objects stand in the registry's cache container unless a parent is named.
class ObjectPoolManager {
public:
    using Object = ObjectPool::Object;

    /// A plain copy that no pool knows.
    Object Instantiate(const std::string& path);
    Object Spawn(const Object& source);
    Object Spawn(const std::string& path, Activation activation = Activation::Automatic, int count = 1);
    Object Spawn(const std::string& path, const Object& parent, Activation activation = Activation::Automatic,
                 int count = 1);
    void Preload(const std::string& path, int count) { m_defaultPool.Preload(path, count); }
    void Recycle(const Object& object);
    void Recycle(const Object& object, const Object& parent) { m_defaultPool.Recycle(object, parent); }
    void Clear() { m_defaultPool.Clear(); }

private:
    ObjectPool m_defaultPool;
};

} // namespace game::Vantor
