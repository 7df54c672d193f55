/*
 * Keeps one root object for the studio library and adds its services to it as components on first
 * request. Everything goes through System, so even asking for a table can create the root. Service
 * and Container test their reference on each call, so whatever has been destroyed in the meantime
 * is made again.
 */
#include "devtools/studio/Global.h"

#include "devtools/studio/network/NetworkManager.h"
#include "devtools/studio/patcher/AssetBundlePatcher.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/Resources.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Scenes.h"

namespace game::Vantor {

namespace {

constexpr const char* RootName = "_ROOT";
constexpr int FramesPerSecond = 60;

} // namespace

CLASS_TABLE(ResourceLoader)

engine::Ref<engine::Object> ResourceLoader::Load(std::string_view path, const engine::ClassTable& assetClass) const {
    // The bundles come first, so a bundled asset takes the place of a built-in one with the same
    // path.
    const engine::Ref<engine::Object> asset = Global::System().assetBundleTable.LoadAsset(path, assetClass);
    return asset ? asset : engine::Resources::Load(path, assetClass);
}

// A class whose table name is "Foo" gives "csv/Foo".
std::string ResourceLoader::TablePath(const engine::ClassTable& tableClass) {
    return engine::Format("{0}/{1}", Global::GetTableFolder(), tableClass.name);
}

CLASS_TABLE(GlobalSystem)

engine::Ref<engine::GameObject> GlobalSystem::Container(engine::Ref<engine::GameObject>& container, const char* name) {
    if (!container) container = engine::GameObject::Make(name, &Owner());
    return container;
}

template <class T>
T& GlobalSystem::Service(engine::Ref<T>& service) {
    if (!service) service = Owner().AddComponent<T>();
    return *service;
}

NetworkManager& GlobalSystem::Network() {
    return Service(m_networkManager);
}

ResourceLoader& GlobalSystem::Resource() {
    return Service(m_resourceLoader);
}

AssetBundlePatcher& GlobalSystem::Patcher() {
    return Service(m_assetBundlePatcher);
}

void GlobalSystem::DestroyPatcher() {
    if (m_assetBundlePatcher) engine::DestroyNow(m_assetBundlePatcher); // else its downloads go on
    m_assetBundlePatcher = nullptr;
}

GlobalSystem& Global::System() {
    static engine::Ref<GlobalSystem> system;
    if (system) return *system;
    // A top-level object that has the root's name but isn't the one held here is destroyed before
    // the new one is made, so that two don't stand side by side. One that has a parent is left
    // alone.
    if (const auto stale = engine::Scenes::FindObject(RootName); stale && !stale->Parent()) engine::DestroyNow(stale);
    const engine::Ref<engine::GameObject> root = engine::GameObject::Make(RootName);
    // Otherwise a change of scene would take the pool, the tables and the services with it.
    root->KeepAcrossScenes();
    system = root->AddComponent<GlobalSystem>();
    return *system;
}

Tables& Global::Table() {
    return System().Table;
}

ResourceLoader& Global::Resource() {
    return System().Resource();
}

void Global::Initialize() {
    engine::Engine::SetTargetFrameRate(FramesPerSecond);
}

} // namespace game::Vantor
