/// Pools of ready-made copies of object templates: actors, effects, markers, items.
///
/// Pools go by the template's name: a second template of the same name gets the first one's copies. Most code takes and
/// gives back copies through SundriesFunc::Instantiate and Destroy (core/scene/SceneObjects.h).
#pragma once

#include "assets/pools/ObjectPoolComponent.h"
#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <functional>

namespace game {

class ObjectPoolMng : public Singleton<ObjectPoolMng> {
    friend Singleton;

public:
    using GameObjectRef = engine::Ref<engine::GameObject>;
    using CopyMade = std::function<void(const GameObjectRef& copy)>;

    /// Whether the pool copies a template, or takes a living object over: hides it and destroys it with the pool.
    enum class Source { Template, TakenOver };

    enum class When { Now, FrameEnd };

    /// Frees the pools and the scene's two roots.
    void Finalization() override;

    /// Makes the roots of the scene's pooled and unpooled objects anew. For the frame of a scene, when it is created.
    void InitializeActiveScenePool();
    /// What copies in use stand below; goes with its scene.
    GameObjectRef rootActiveScene() const { return m_rootActiveScene; }
    GameObjectRef rootActiveSceneNotPool() const { return m_rootActiveSceneNotPool; }

    /// Makes a pool of that many copies, or brings an existing one to that number; copies in use are never taken back.
    /// The call-back sees the copies that are added to an existing pool.
    void Allocation(const GameObjectRef& objLoaded, int capacity, Source source = Source::Template,
                    const CopyMade& copyMade = {});
    /// Brings an existing pool to that many copies; those in use are never taken back.
    void ResizePool(std::string_view poolName, int capacity);
    /// Makes sure that the pool exists and has an idle copy. False for an absent template.
    bool InstantiateOnly(const GameObjectRef& objLoaded, int defaultPoolSize = 1);

    /// Destroys a pool with its idle copies. Those in use live on and are destroyed when they are given back. The
    /// pool's holder goes at once with all below it; `when` is for copies that were left where they were switched off.
    void Deallocation(const GameObjectRef& objLoaded, When when = When::Now);
    void Deallocation(std::string_view poolName, When when = When::Now);
    /// Destroys the pools that have no copy in use.
    void FlushPools();
    /// Destroys all pools but those that DontDestroyManager keeps.
    void ResetPools();

    /// An active copy at the template's local place. With idle copies left, the pool first grows to `defaultPoolSize`.
    GameObjectRef Instantiate(const GameObjectRef& objLoaded, int defaultPoolSize = 1);
    /// A copy from a pool that exists; absent without one.
    GameObjectRef Instantiate(std::string_view poolName, int defaultPoolSize = 1);
    /// A copy at a place in the world.
    GameObjectRef Instantiate(const GameObjectRef& objLoaded, const engine::Vector3& position,
                              const engine::Quaternion& rotation, int defaultPoolSize = 1);

    bool IsPoolObject(std::string_view poolName) const { return m_pools.contains(poolName); }
    /// Whether the object is a pool's copy.
    static bool IsPoolObject(const GameObjectRef& object);
    /// Copies of the pool, idle and in use; 0 without such a pool.
    int GetPoolCapacity(std::string_view poolName) const;
    /// How many idle copies the pool has; 0 without such a pool.
    int GetRemainCapacity(std::string_view poolName) const;
    bool IsRemainPool(std::string_view poolName) const { return GetRemainCapacity(poolName) != 0; }
    /// What the pool copies; absent without such a pool.
    GameObjectRef GetLoadedObject(std::string_view poolName) const;
    /// What the pool of that copy copies. The copy's name may carry the marker "(p)".
    GameObjectRef GetLoadedObject(const GameObjectRef& object) const;

private:
    ObjectPoolMng() = default;

    std::shared_ptr<PoolInfo> Find(std::string_view poolName) const;
    /// Destroys the pool of that name if its template or holder is gone, as after its bundle was unloaded.
    void DropIfDead(std::string_view poolName);
    std::shared_ptr<PoolInfo> FindOrMake(const GameObjectRef& objLoaded, int capacity);
    /// Adds idle copies until the pool has that many.
    static void Grow(const std::shared_ptr<PoolInfo>& pool, int capacity, const CopyMade& copyMade = {});
    /// Adds one that is ready to be handed out at once.
    static engine::Ref<ObjectPoolComponent> AddCopy(const std::shared_ptr<PoolInfo>& pool,
                                                    const CopyMade& copyMade = {});
    static void Resize(const std::shared_ptr<PoolInfo>& pool, int capacity, const CopyMade& copyMade = {});
    static void DestroyIdleCopy(PoolInfo& pool, When when = When::Now);

    engine::OrderedMap<std::string, std::shared_ptr<PoolInfo>> m_pools;
    GameObjectRef m_rootActiveScene;
    GameObjectRef m_rootActiveSceneNotPool;
};

} // namespace game
