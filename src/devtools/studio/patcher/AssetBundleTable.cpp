/*
 * Keeps loaded bundles in a map by name and finds assets in them by short paths. Load fills the
 * map, Unload empties it, and LoadAsset goes through Find to the one bundle that can hold the
 * path.
 */
#include "devtools/studio/patcher/AssetBundleTable.h"

#include "assets/Util.h"

#include <filesystem>

namespace game::Vantor {

void AssetBundleTable::Load(const std::string& bundleFileName, const std::string& outputDirectory) {
    const std::string name = std::filesystem::path(bundleFileName).stem().string();
    if (Exists(name)) return;
    // A failed load leaves no entry, so a later call tries again.
    if (const auto bundle = engine::AssetBundle::LoadFromFile(outputDirectory + '/' + bundleFileName))
        m_dictionary[name] = bundle;
}

void AssetBundleTable::Unload(const std::string& name) {
    if (const engine::Ref<engine::AssetBundle> bundle = Find(name)) bundle->Unload(false);
    m_dictionary.erase(name);
}

engine::Ref<engine::Object> AssetBundleTable::LoadAsset(std::string_view assetPath,
                                                        const engine::ClassTable& assetClass) const {
    const std::string name = Util::GetRootDirectoryName(std::string(assetPath));
    const engine::Ref<engine::AssetBundle> bundle = Find(name);
    if (!bundle) return nullptr;
    const std::string wanted = Util::ToUnixPath(std::string(assetPath));
    for (const std::string& fullPath : bundle->AssetPaths()) {
        // The added slash lets a path that begins with the name match too, and makes the slash's
        // position that of the name in fullPath: 17 for "Assets/Resources/ui/Coin.png", which
        // leaves "ui/Coin.png".
        const std::size_t start = ('/' + fullPath).find('/' + name + '/');
        if (start == std::string::npos) continue;
        const std::string path = fullPath.substr(start);
        if (path != wanted && path.substr(0, path.rfind('.')) != wanted) continue;
        // Without an extension several files may match, so one that doesn't load as the asked
        // class is passed over.
        if (const engine::Ref<engine::Object> asset = bundle->Load(fullPath, assetClass)) return asset;
    }
    return nullptr;
}

engine::Ref<engine::AssetBundle> AssetBundleTable::Find(std::string_view name) const {
    const auto found = m_dictionary.find(name);
    return found == m_dictionary.end() ? nullptr : found->second;
}

} // namespace game::Vantor
