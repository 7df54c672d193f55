/// The patch catalogue: which asset bundles there are, and what each of them holds.
#pragma once

#include "engine/content/AssetBundle.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// One bundle.
class PatchInfo {
public:
    std::string name;
    /// Of the bundle, on this device.
    std::string filePath;
    /// Folders or single assets, as "Assets/Resources/Table".
    std::vector<std::string> directories;
    /// Bundles that must be loaded with this one.
    std::vector<std::string> dependencies;

    /// Absent while it isn't loaded.
    engine::Ref<engine::AssetBundle> assetBundle() const { return m_assetBundle; }
    void SetAssetBundle(const engine::Ref<engine::AssetBundle>& assetBundle) { m_assetBundle = assetBundle; }

private:
    engine::Ref<engine::AssetBundle> m_assetBundle;
};

struct SceneInfo {
    std::string sceneName;
    std::string assetBundleName;
};

class AllPatchInfo {
public:
    std::vector<std::shared_ptr<PatchInfo>> allPatchInfo;
    std::vector<SceneInfo> allSceneInfo;

    // Null where there is none.

    /// The bundle that holds the asset; by the letter case given first, then by any.
    std::shared_ptr<PatchInfo> GetPatchInfoByAssetPath(std::string_view assetPath) const;
    std::shared_ptr<PatchInfo> GetPatchInfoByName(std::string_view name) const;
    const SceneInfo* GetSceneAssetBundle(std::string_view sceneName) const;
    /// The bundles to be loaded before this one.
    std::vector<std::shared_ptr<PatchInfo>> GetDependencies(const PatchInfo& patchInfo) const;
};

} // namespace game
