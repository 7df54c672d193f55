#include "core/scene/SceneObjects.h"

#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "effects/objects/EffectTable.h"
#include "engine/base/Log.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"

namespace game::SundriesFunc {

using engine::GameObject;

GameObjectRef Instantiate(const GameObjectRef& objLoaded, UsePool usePool, int defaultPoolSize) {
    if (!objLoaded) return nullptr;
    const engine::Ref<EffectTable> effects = ResMng::Instance().effectTable();
    if (effects && effects->CheckIgnoreByEffectName(objLoaded->Name())) return nullptr;
    if (usePool == UsePool::Yes) return ObjectPoolMng::Instance().Instantiate(objLoaded, defaultPoolSize);
    const GameObjectRef copy = engine::Instantiate(objLoaded);
    const GameObjectRef root = ObjectPoolMng::Instance().rootActiveSceneNotPool();
    if (copy && root) copy->SetParent(root);
    return copy;
}

GameObjectRef Instantiate(const GameObjectRef& objLoaded, const engine::Vector3& position,
                          const engine::Quaternion& rotation, UsePool usePool, int defaultPoolSize) {
    const GameObjectRef copy = Instantiate(objLoaded, usePool, defaultPoolSize);
    if (!copy) return nullptr;
    copy->SetPosition(position);
    copy->SetRotation(rotation);
    return copy;
}

namespace {

/// Whether the object came from a pool and is on its way back.
bool GiveBack(const GameObjectRef& object, float seconds, UsePool usePool) {
    if (usePool == UsePool::No) return false;
    const engine::Ref<ObjectPoolComponent> pooled = object->GetComponent<ObjectPoolComponent>();
    if (pooled) pooled->PoolDestroy(seconds);
    return static_cast<bool>(pooled);
}

} // namespace

void Destroy(const GameObjectRef& object, float seconds, UsePool usePool) {
    if (!object || GiveBack(object, seconds, usePool)) return;
    if (seconds < 0.0f)
        engine::DestroyNow(object);
    else
        engine::DestroyAfter(object, seconds);
}

void DestroyImmediate(const GameObjectRef& object, UsePool usePool) {
    Destroy(object, -1.0f, usePool);
}

void Destroy(const engine::Ref<engine::Component>& component, float seconds) {
    if (component) Destroy(GameObjectRef(&component->Owner()), seconds);
}

void DestroyImmediate(const engine::Ref<engine::Component>& component) {
    if (component) DestroyImmediate(GameObjectRef(&component->Owner()));
}

bool SetActive(const GameObjectRef& object, bool active) {
    if (!object || object->IsActiveSelf() == active) return false;
    object->SetActive(active);
    return true;
}

GameObjectRef FindChildObject(const GameObjectRef& object, std::string_view nameOrPath) {
    if (!object) return nullptr;
    return nameOrPath.find('/') != std::string_view::npos ? object->FindByPath(nameOrPath)
                                                          : object->FindByName(nameOrPath);
}

void ChangeLayer(const GameObjectRef& object, std::string_view layerName) {
    const int layer = engine::Layers::Find(layerName);
    if (layer < 0)
        engine::Log::Warning("there is no layer \"" + std::string(layerName) + "\"");
    else if (object)
        object->SetLayerOfTree(layer);
}

bool HasParentHideFlag(const GameObject& object, const GameObject& root) {
    constexpr int DontSave = 52;
    for (const GameObject* tested = &object; tested; tested = tested->Parent().Get()) {
        if (tested->HideFlags() != 0 && tested->HideFlags() != DontSave) return true;
        if (tested == &root) return false;
    }
    return false;
}

engine::Ref<engine::Component> AddComponent(GameObject& object, std::string_view className) {
    const engine::ClassTable* componentClass = engine::Classes::Find(className);
    if (!componentClass || !componentClass->Is(engine::Component::Class())) return nullptr;
    if (engine::Component* existing = object.FindComponent(*componentClass)) return existing;
    return object.AddComponent(*componentClass);
}

} // namespace game::SundriesFunc
