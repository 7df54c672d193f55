/// The studio library's registry: one root object, kept across scenes, whose services appear when first asked for.
#pragma once

#include "devtools/studio/ObjectPool.h"
#include "devtools/studio/Tables.h"
#include "devtools/studio/patcher/AssetBundleTable.h"
#include "engine/objects/GameObject.h"

#include <string>
#include <string_view>

namespace game::Vantor {

class AssetBundlePatcher;
class NetworkManager;

/// Takes an asset from the registry's bundles, or else from the built-in content.
class ResourceLoader : public engine::Component {
    ENGINE_CLASS(ResourceLoader, engine::Component)

public:
    engine::Ref<engine::Object> Load(std::string_view path, const engine::ClassTable& assetClass) const;
    template <class T>
    engine::Ref<T> Load(std::string_view path) const {
        return static_cast<T*>(Load(path, T::Class()).Get());
    }

    /// The asset in the table folder that is named after its class.
    template <class T>
    engine::Ref<T> LoadTable() const {
        return Load<T>(TablePath(T::Class()));
    }

private:
    static std::string TablePath(const engine::ClassTable& tableClass);
};

class GlobalSystem : public engine::Component {
    ENGINE_CLASS(GlobalSystem, engine::Component)

public:
    ObjectPoolManager Pool;
    AssetBundleTable assetBundleTable;
    Tables Table;

    engine::Ref<engine::GameObject> CacheRoot() { return Container(m_cacheRoot, "Cache"); }
    engine::Ref<engine::GameObject> SceneRoot() { return Container(m_sceneRoot, "Scene"); }
    engine::Ref<engine::GameObject> PopupRoot() { return Container(m_popupRoot, "Popup"); }

    NetworkManager& Network();
    ResourceLoader& Resource();
    AssetBundlePatcher& Patcher();
    /// The next call of `Patcher` makes a new one. A patch that is under way goes on.
    void DestroyPatcher();

private:
    engine::Ref<engine::GameObject> Container(engine::Ref<engine::GameObject>& container, const char* name);
    template <class T>
    T& Service(engine::Ref<T>& service);

    engine::Ref<engine::GameObject> m_cacheRoot;
    engine::Ref<engine::GameObject> m_sceneRoot;
    engine::Ref<engine::GameObject> m_popupRoot;
    engine::Ref<NetworkManager> m_networkManager;
    engine::Ref<ResourceLoader> m_resourceLoader;
    engine::Ref<AssetBundlePatcher> m_assetBundlePatcher;
};

/// On the main thread only. What these give is for use at once.
namespace Global {

/// Made anew when there is none, or its object was destroyed.
GlobalSystem& System();
Tables& Table();
ResourceLoader& Resource();

constexpr std::string_view GetTableFolder() {
    return "csv";
}
void Initialize();

} // namespace Global

} // namespace game::Vantor
