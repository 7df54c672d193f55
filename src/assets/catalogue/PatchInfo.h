/// One asset bundle of the patch catalogue: what it holds, where it comes from, and how far it has got on this device.
///
/// Its state moves on from `NotDownloaded` over `Downloading`, `Downloaded` (and verified) and `Decompressed` (ready to
/// be loaded) to `Loaded`, and back when something fails or is unloaded. Only the main thread changes it.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/classes/EnumTable.h"
#include "engine/content/bundles/AssetBundle.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace game {

class PatchInfo {
    ENGINE_RECORD(PatchInfo)

public:
    /// Compared as numbers: a later one is further on.
    enum class DownloadAndLoadState : std::int32_t {
        None = 0, ///< the files haven't been looked at
        CheckedNotDownloaded = 1,
        Checked = 2,
        NotDownloaded = 3,
        Downloading = 4,
        Downloaded = 5,
        Decompressed = 6,
        Loading = 7,
        Loaded = 8,
    };
    /// Which unloads leave the bundle alone, unless it is unloaded by hand.
    enum class DoNotUnloadOption : std::int32_t { None = 0, WhenNotLoadAll = 1, EveryTime = 2 };
    enum class CompressAssetBundleOption : std::int32_t { None = 0, LZ4 = 1, Uncompressed = 2, LZMA = 3 };
    /// Whether the file to download is the bundle itself or an archive with it.
    enum class CompressZipOption : std::int32_t { None = 0, Zip = 1 };

    struct Variant {
        ENGINE_RECORD(Variant)
        std::string key;   ///< "language"
        std::string value; ///< "ko-kr"
    };
    struct FileInfo {
        ENGINE_RECORD(FileInfo)
        std::string nameWithExtension;
        std::int32_t size = 0;
        std::string hash; ///< MD5 in small hexadecimal digits
    };

    PatchInfo();

    // What the catalogue says.

    std::string fullName; ///< with the variant
    std::string name;
    std::vector<Variant> variants;
    FileInfo downloadFileInfo; ///< the file on the server
    FileInfo fileInfo;         ///< the bundle
    bool isScene = false;
    std::string buildVersion;
    std::int32_t version = 0;
    /// Folders or single assets, as "Assets/Resources/Table".
    std::vector<std::string> directories;
    /// Full names of bundles that must be loaded with this one.
    std::vector<std::string> dependencies;
    DoNotUnloadOption doNotUnloadOption = DoNotUnloadOption::None;
    CompressAssetBundleOption compressAssetBundleOption = CompressAssetBundleOption::None;
    CompressZipOption compressZipOption = CompressZipOption::None;

    /// For who assembles a catalogue: the last words of the name are the keys of the variant's words, "ko-kr.low".
    void SetVariants(std::string_view variant);

    // Its files. A name that leads out of the folder raises an Error; no catalogue with one is ever taken.

    static bool IsFileName(std::string_view name);
    void Initialize(std::string remoteDownloadDirectory, std::string localDownloadDirectory);
    /// Where the bundle lies on the device.
    std::string GetFilePath() const;
    /// Where the downloaded and verified file lies: the bundle itself, if it comes without an archive.
    std::string GetDownloadedFilePath() const;
    /// What has been downloaded so far, or not been verified yet.
    std::string GetPartialFilePath() const;
    /// Never the same twice, so that nothing on the way answers from its store.
    std::string GetDownloadURL() const;

    /// What the files say, by their sizes; deletes those of a wrong size. Any thread may ask.
    DownloadAndLoadState FindStateOfFiles() const;
    /// Takes the state from the files, unless it is known.
    void CheckDownloadState();

    // How far it is.

    DownloadAndLoadState downloadAndLoadState = DownloadAndLoadState::None;
    bool isFullDisk = false;                  ///< the last attempt failed for lack of space
    std::int64_t downloadingFileSize = 0;     ///< received by the running download
    std::int64_t downloadedLocalFileSize = 0; ///< was there before it
    std::int64_t loadingFileSize = 0;         ///< progress of a load over frames, in bytes of the downloaded file
    bool loadedOnce = false;
    bool wasDamaged = false; ///< its file was deleted for that, and the next load fetches it again
    bool busy = false;       ///< somebody is loading it

    // The loaded bundle.

    /// Absent while it isn't loaded.
    engine::Ref<engine::AssetBundle> assetBundle() const { return m_assetBundle; }
    /// With a bundle the state becomes `Loaded`, without one `Decompressed`.
    void SetAssetBundle(const engine::Ref<engine::AssetBundle>& assetBundle);

    /// What was taken from the bundle may go with it.
    enum class Assets { Keep, Destroy };
    enum class Manually { No, Yes };
    /// False when it isn't loaded, or its option keeps it.
    bool Unload(Assets assets, Manually manually);

private:
    std::string JoinToFolder(const std::string& fileName) const;

    std::string m_remoteDownloadDirectory;
    std::string m_localDownloadDirectory;
    engine::Ref<engine::AssetBundle> m_assetBundle;
};
ENGINE_ENUM(PatchInfo::DownloadAndLoadState)

} // namespace game
