#include "assets/pools/ObjectPoolMng.h"

#include "assets/bundles/DontDestroyManager.h"
#include "assets/pools/PoolInfo.h"
#include "engine/objects/Instantiate.h"

namespace game {

using engine::GameObject;

namespace {

/// Makes one more copy, active as its template is. Absent when it destroyed itself while it was made.
engine::Ref<ObjectPoolComponent> MakeCopy(const PoolInfo& pool, const ObjectPoolMng::CopyMade& copyMade) {
    const engine::Ref<GameObject> copy = pool.objLoaded ? engine::Instantiate(pool.objLoaded) : nullptr;
    if (!copy) return nullptr;
    if (copyMade) copyMade(copy);
    copy->SetParent(pool.rootHierarchy, engine::KeepPlace::Local);
    return copy->AddComponent<ObjectPoolComponent>();
}

} // namespace

void ObjectPoolMng::Finalization() {
    engine::DestroyNow(m_rootActiveScene);
    engine::DestroyNow(m_rootActiveSceneNotPool);
    ResetPools();
    Singleton::Finalization();
}

void ObjectPoolMng::InitializeActiveScenePool() {
    engine::DestroyNow(m_rootActiveScene);
    engine::DestroyNow(m_rootActiveSceneNotPool);
    m_rootActiveScene = GameObject::Make("ObjectPoolActiveSceneObjects");
    m_rootActiveSceneNotPool = GameObject::Make("NonPoolActiveSceneObjects");
}

std::shared_ptr<PoolInfo> ObjectPoolMng::Find(std::string_view poolName) const {
    const auto found = m_pools.find(poolName);
    return found == m_pools.end() ? nullptr : found->second;
}

std::shared_ptr<PoolInfo> ObjectPoolMng::FindOrMake(const GameObjectRef& objLoaded, int capacity) {
    std::shared_ptr<PoolInfo> pool = Find(objLoaded->Name());
    // A pool whose template or holder is gone can't serve: its template's bundle was unloaded and loaded again.
    if (pool && pool->objLoaded && pool->rootHierarchy) return pool;

    pool = std::make_shared<PoolInfo>();
    pool->objLoaded = objLoaded;
    pool->rootHierarchy = GameObject::Make(objLoaded->Name(), rootHierarchy());
    pool->position = objLoaded->LocalPosition();
    pool->rotation = objLoaded->LocalRotation();
    pool->scale = objLoaded->LocalScale();
    m_pools[objLoaded->Name()] = pool;
    Grow(pool, capacity);
    return pool;
}

void ObjectPoolMng::Grow(const std::shared_ptr<PoolInfo>& pool, int capacity, const CopyMade& copyMade) {
    while (pool->capacity < capacity) {
        const engine::Ref<ObjectPoolComponent> copy = AddCopy(pool, copyMade);
        if (!copy) return;
        copy->ReleaseComponents();
        copy->Owner().SetActive(false);
    }
}

engine::Ref<ObjectPoolComponent> ObjectPoolMng::AddCopy(const std::shared_ptr<PoolInfo>& pool,
                                                        const CopyMade& copyMade) {
    const engine::Ref<ObjectPoolComponent> copy = MakeCopy(*pool, copyMade);
    if (!copy) return nullptr;
    copy->m_pool = pool;
    copy->UpdateComponent();
    pool->idle.push_back(copy);
    ++pool->capacity;
    return copy;
}

void ObjectPoolMng::Allocation(const GameObjectRef& objLoaded, int capacity, Source source, const CopyMade& copyMade) {
    if (!objLoaded) return;
    const bool isNew = !IsPoolObject(objLoaded->Name());
    const std::shared_ptr<PoolInfo> pool = FindOrMake(objLoaded, capacity);
    if (isNew) {
        if (source == Source::Template) return;
        objLoaded->SetParent(pool->rootHierarchy);
        objLoaded->SetActive(false);
        return;
    }
    Grow(pool, capacity, copyMade);
    while (pool->capacity > capacity && !pool->idle.empty())
        DestroyIdleCopy(*pool);
}

void ObjectPoolMng::DestroyIdleCopy(PoolInfo& pool) {
    const engine::Ref<ObjectPoolComponent> copy = pool.idle.back();
    pool.idle.pop_back();
    --pool.capacity;
    if (!copy) return;
    copy->m_pool.reset();
    engine::DestroyNow(&copy->Owner());
}

void ObjectPoolMng::Deallocation(const GameObjectRef& objLoaded) {
    if (objLoaded) Deallocation(std::string(objLoaded->Name()));
}

void ObjectPoolMng::Deallocation(std::string_view poolName) {
    const std::shared_ptr<PoolInfo> pool = Find(poolName);
    if (!pool) return;
    m_pools.erase(m_pools.find(poolName));
    while (!pool->idle.empty())
        DestroyIdleCopy(*pool);
    engine::DestroyNow(pool->rootHierarchy);
}

void ObjectPoolMng::ResetPools() {
    std::vector<std::string> names;
    for (const auto& [name, pool] : m_pools)
        if (!DontDestroyManager::Instance().NeedDontDestroy(DontDestroyManager::PoolType::SceneObject, name))
            names.push_back(name);
    for (const std::string& name : names)
        Deallocation(name);
}

ObjectPoolMng::GameObjectRef ObjectPoolMng::Instantiate(const GameObjectRef& objLoaded, int defaultPoolSize) {
    if (!objLoaded) return nullptr;
    const std::shared_ptr<PoolInfo> pool = FindOrMake(objLoaded, defaultPoolSize);
    std::vector<engine::Ref<ObjectPoolComponent>>& idle = pool->idle;
    while (!idle.empty() && !idle.back())
        idle.pop_back();
    if (idle.empty())
        AddCopy(pool);
    else
        Grow(pool, defaultPoolSize);
    if (idle.empty()) return nullptr;

    const engine::Ref<ObjectPoolComponent> copy = idle.back();
    idle.pop_back();
    copy->HandOut(m_rootActiveScene);
    return copy ? &copy->Owner() : nullptr;
}

int ObjectPoolMng::GetPoolCapacity(std::string_view poolName) const {
    const std::shared_ptr<PoolInfo> pool = Find(poolName);
    return pool ? pool->capacity : 0;
}

int ObjectPoolMng::GetRemainCapacity(std::string_view poolName) const {
    const std::shared_ptr<PoolInfo> pool = Find(poolName);
    return pool ? static_cast<int>(pool->idle.size()) : 0;
}

ObjectPoolMng::GameObjectRef ObjectPoolMng::GetLoadedObject(std::string_view poolName) const {
    const std::shared_ptr<PoolInfo> pool = Find(poolName);
    return pool ? pool->objLoaded : GameObjectRef();
}

} // namespace game
