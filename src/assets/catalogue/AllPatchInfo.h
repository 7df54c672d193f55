/// The patch catalogue: which asset bundles there are for this version of the client.
///
/// A bundle may be there in several variants, for languages and qualities. Of each name one record is in force: the
/// first that suits the current variants.
#pragma once

#include "assets/catalogue/DownloadInfo.h"
#include "assets/catalogue/PatchInfo.h"
#include "engine/base/Files.h"
#include "engine/base/OrderedMap.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct SceneInfo {
    ENGINE_RECORD(SceneInfo)
    std::string sceneName;
    std::string assetBundleName;
};

class AllPatchInfo {
    ENGINE_RECORD(AllPatchInfo)

public:
    using Bundle = std::shared_ptr<PatchInfo>;
    using Variants = engine::OrderedMap<std::string, std::string>;

    // The file. What stands here is all that it holds.

    std::string dateTime; ///< when it was made; any text
    std::vector<Bundle> allPatchInfo;
    std::vector<SceneInfo> allSceneInfo;

    /// Null for a text that is no catalogue, or that names files outside the download folder; the log says why. Any
    /// thread may call it.
    static std::shared_ptr<AllPatchInfo> ImportFromJson(std::string_view json);
    engine::FileResult<> Export(const std::string& path) const;

    // Setting up.

    /// Makes the catalogue ready for use. Unloads every loaded bundle with its assets, since their records go.
    void InitializeInPlayer(const std::string& remoteURL, const std::string& localDownloadDirectory);
    /// Takes a word for each key, as {"language", "ko-kr"}. Unloads the bundles and chooses anew which are in force.
    void SetCurrentVariants(const Variants& variants);
    /// A record is only kept out by another word for one of its own keys.
    bool IsSameVariant(const PatchInfo& patchInfo) const;

    // Looking up. Null where there is none.

    /// The bundle that holds the asset; by the letter case given first, then by any.
    Bundle TryGetPatchInfoByAssetPath(std::string_view assetPath) const;
    /// The record in force.
    Bundle TryGetPatchInfoByName(std::string_view name) const;
    /// The bundle of any variant that has this full name.
    Bundle TryGetPatchInfoByFullName(std::string_view fullName) const;
    /// All whose full name has the word in it, in any letter case; none for an empty word.
    std::vector<Bundle> TryGetPatchInfosByKeyword(std::string_view keyword) const;
    const SceneInfo* GetSceneAssetBundle(std::string_view sceneName) const;
    /// What must be loaded for a bundle, in the order of loading; the bundle itself comes last.
    std::vector<Bundle> GetDependencies(const PatchInfo& patchInfo) const;

    /// The records in force, by name.
    const engine::OrderedMap<std::string, Bundle>& currentPatchInfo() const { return m_currentPatchInfo; }
    int totalCount() const { return static_cast<int>(m_currentPatchInfo.size()); }

    // Progress.

    const DownloadInfo& downloadInfo() const { return m_downloadInfo; }
    /// Counts anew. Resetting the initial sizes lets what is done by now count as done before.
    enum class ResetInitialDownload { No, Yes };
    void UpdateDownloadInfo(ResetInitialDownload resetInitialDownload);

    /// Whether the catalogue is another one than at the last `UpdateLastDateTime`.
    bool isDownloadInfoUpdated() const;
    void UpdateLastDateTime() const;
    /// Whether this device has ever had a whole patch.
    static bool HasPatchedBefore();
    /// Puts that on the disk, with all other settings that have changed.
    void SyncDownloaded() const;

private:
    void ChooseCurrent();

    engine::OrderedMap<std::string, Bundle> m_byFullName;
    engine::OrderedMap<std::string, Bundle> m_currentPatchInfo;
    // Names of bundles by what they hold; the latter by the same in small letters.
    engine::OrderedMap<std::string, std::string> m_directories;
    engine::OrderedMap<std::string, std::string> m_lowerDirectories;
    engine::OrderedMap<std::string, SceneInfo> m_scenes;
    Variants m_currentVariants;
    DownloadInfo m_downloadInfo;
};

} // namespace game
