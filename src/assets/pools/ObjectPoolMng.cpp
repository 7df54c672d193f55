#include "assets/pools/ObjectPoolMng.h"

#include "assets/bundles/DontDestroyManager.h"
#include "assets/pools/PoolInfo.h"
#include "core/sound/SoundComponents.h"
#include "core/text/StringExtension.h"
#include "core/util/WorkSlot.h"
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

void ObjectPoolMng::DropIfDead(std::string_view poolName) {
    const std::shared_ptr<PoolInfo> pool = Find(poolName);
    if (pool && !(pool->objLoaded && pool->rootHierarchy)) Deallocation(poolName);
}

std::shared_ptr<PoolInfo> ObjectPoolMng::FindOrMake(const GameObjectRef& objLoaded, int capacity) {
    std::shared_ptr<PoolInfo> pool = Find(objLoaded->Name());
    if (pool && pool->objLoaded && pool->rootHierarchy) return pool;

    DropIfDead(objLoaded->Name());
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
        const WorkSlot unheard(PlaySoundInActive::copiesInMaking);
        const engine::Ref<ObjectPoolComponent> copy = AddCopy(pool, copyMade);
        if (!copy) return;
        copy->PutAside();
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
    DropIfDead(objLoaded->Name());
    const bool isNew = !IsPoolObject(objLoaded->Name());
    const std::shared_ptr<PoolInfo> pool = FindOrMake(objLoaded, capacity);
    if (isNew) {
        if (source == Source::Template) return;
        objLoaded->SetParent(pool->rootHierarchy);
        objLoaded->SetActive(false);
        return;
    }
    Resize(pool, capacity, copyMade);
}

void ObjectPoolMng::ResizePool(std::string_view poolName, int capacity) {
    if (const std::shared_ptr<PoolInfo> pool = Find(poolName)) Resize(pool, capacity);
}

void ObjectPoolMng::Resize(const std::shared_ptr<PoolInfo>& pool, int capacity, const CopyMade& copyMade) {
    Grow(pool, capacity, copyMade);
    while (pool->capacity > capacity && !pool->idle.empty())
        DestroyIdleCopy(*pool);
}

bool ObjectPoolMng::InstantiateOnly(const GameObjectRef& objLoaded, int defaultPoolSize) {
    if (!objLoaded) return false;
    const std::shared_ptr<PoolInfo> pool = FindOrMake(objLoaded, defaultPoolSize);
    if (pool->idle.empty()) Grow(pool, pool->capacity + 1);
    return true;
}

void ObjectPoolMng::DestroyIdleCopy(PoolInfo& pool, When when) {
    const engine::Ref<ObjectPoolComponent> copy = pool.idle.back();
    pool.idle.pop_back();
    --pool.capacity;
    if (!copy) return;
    copy->m_pool.reset();
    if (when == When::Now)
        engine::DestroyNow(&copy->Owner());
    else
        engine::Destroy(&copy->Owner());
}

void ObjectPoolMng::Deallocation(const GameObjectRef& objLoaded, When when) {
    if (objLoaded) Deallocation(std::string(objLoaded->Name()), when);
}

void ObjectPoolMng::Deallocation(std::string_view poolName, When when) {
    const std::shared_ptr<PoolInfo> pool = Find(poolName);
    if (!pool) return;
    m_pools.erase(m_pools.find(poolName));
    while (!pool->idle.empty())
        DestroyIdleCopy(*pool, when);
    engine::DestroyNow(pool->rootHierarchy);
}

void ObjectPoolMng::FlushPools() {
    std::vector<std::string> names;
    for (const auto& [name, pool] : m_pools)
        if (pool->usingCount() == 0) names.push_back(name);
    for (const std::string& name : names)
        Deallocation(name);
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

ObjectPoolMng::GameObjectRef ObjectPoolMng::Instantiate(std::string_view poolName, int defaultPoolSize) {
    return Instantiate(GetLoadedObject(poolName), defaultPoolSize);
}

ObjectPoolMng::GameObjectRef ObjectPoolMng::Instantiate(const GameObjectRef& objLoaded, const engine::Vector3& position,
                                                        const engine::Quaternion& rotation, int defaultPoolSize) {
    const GameObjectRef copy = Instantiate(objLoaded, defaultPoolSize);
    if (!copy) return nullptr;
    copy->SetPosition(position);
    copy->SetRotation(rotation);
    return copy;
}

bool ObjectPoolMng::IsPoolObject(const GameObjectRef& object) {
    return object && object->GetComponent<ObjectPoolComponent>();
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

ObjectPoolMng::GameObjectRef ObjectPoolMng::GetLoadedObject(const GameObjectRef& object) const {
    if (!object) return nullptr;
    std::string name = object->Name();
    StringExtension::ReplaceAll(name, "(p)", "");
    return GetLoadedObject(name);
}

} // namespace game
