/// Holds the patch catalogue and what works on its bundles.
#pragma once

#include "assets/catalogue/AllPatchInfo.h"
#include "assets/catalogue/AssetBundleGroups.h"
#include "core/ComponentSingleton.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class AssetBundleChecker;
class AssetBundleDecompressor;
class AssetBundleDownloader;

class AssetBundleManager : public engine::Component, public ComponentSingleton<AssetBundleManager> {
    ENGINE_CLASS(AssetBundleManager, engine::Component)

public:
    using Bundles = std::vector<std::shared_ptr<PatchInfo>>;
    using Assets = PatchInfo::Assets;
    using Manually = PatchInfo::Manually;
    using State = PatchInfo::DownloadAndLoadState;

    /// Groups without whose bundles the game doesn't start.
    static constexpr const char* Essential_Group_Name[] = {"Initial",   "Essential", "Character",
                                                           "CutScene0", "Tutorial0", "Tutorial0End"};

    /// Null until it has been read.
    const std::shared_ptr<AllPatchInfo>& allPatchInfo() const { return m_allPatchInfo; }
    void SetAllPatchInfo(std::shared_ptr<AllPatchInfo> allPatchInfo) { m_allPatchInfo = std::move(allPatchInfo); }
    const std::shared_ptr<AssetBundleGroups>& assetBundleGroups() const { return m_assetBundleGroups; }
    void SetAssetBundleGroups(std::shared_ptr<AssetBundleGroups> groups) { m_assetBundleGroups = std::move(groups); }

    const engine::Ref<AssetBundleChecker>& checker() const { return m_checker; }
    const engine::Ref<AssetBundleDownloader>& downloader() const { return m_downloader; }
    const engine::Ref<AssetBundleDecompressor>& decompressor() const { return m_decompressor; }

    // Groups. "All" is one too.

    std::vector<std::string> GetAssetBundleNames(std::string_view groupName) const;
    Bundles GetPatchInfo(std::string_view groupName) const;
    /// The bundles of several groups, each once; those of no group may follow.
    enum class AlsoAddOthers { No, Yes };
    Bundles GetPatchInfo(std::span<const std::string> groupNames, AlsoAddOthers alsoAddOthers) const;
    bool CheckEssentialAssetBundle(const PatchInfo& patchInfo) const;

    // Waiting for what others do: none of these starts a download.

    /// Whether one of them isn't as far as that yet.
    static bool NeedsToWait(const Bundles& bundles, State state);
    engine::Routine WaitDownload(std::vector<std::string> groupNames) const;
    engine::Routine WaitDecompress(std::vector<std::string> groupNames) const;

    /// All but those with assets that stay when the scene changes. False without a catalogue.
    bool UnloadAllAssetBundles(Assets assets, Manually manually);
    bool UnloadAssetBundle(PatchInfo& patchInfo, Assets assets, Manually manually = Manually::No) {
        return patchInfo.Unload(assets, manually);
    }

protected:
    void OnCreate() override;

private:
    engine::Routine WaitFor(std::vector<std::string> groupNames, State state) const;

    std::shared_ptr<AllPatchInfo> m_allPatchInfo;
    std::shared_ptr<AssetBundleGroups> m_assetBundleGroups;
    engine::Ref<AssetBundleChecker> m_checker;
    engine::Ref<AssetBundleDownloader> m_downloader;
    engine::Ref<AssetBundleDecompressor> m_decompressor;
};

} // namespace game
