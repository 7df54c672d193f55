/// The bundles that a build needs, as the studio library's patcher knows them, and the folders where they may lie.
#pragma once

#include "engine/classes/ClassTable.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game::Vantor {

inline constexpr std::string_view BundleExtension = "bundle";

enum class AssetBundlePatchOption : std::int32_t {
    None = 0,
    VerifyHash = 1,   ///< a local file of the right size must have the right `forwardMD5` too
    OnDemand = 2,     ///< no patch downloads it
    StarterPack = 4,  ///< means nothing to the patcher
    Localization = 8, ///< a patch downloads it only if its name ends with "ko-kr"
};

constexpr AssetBundlePatchOption operator|(AssetBundlePatchOption left, AssetBundlePatchOption right) {
    return static_cast<AssetBundlePatchOption>(static_cast<std::int32_t>(left) | static_cast<std::int32_t>(right));
}

struct AssetBundleData {
    ENGINE_RECORD(AssetBundleData)
    static constexpr std::int64_t ForwardBytes = 0x80000;

    std::string fileName;
    std::string MD5;        ///< names the archive, here and on the server
    std::string forwardMD5; ///< of the bundle's first `ForwardBytes`, in capitals
    std::int64_t fileSize = 0;
    std::int64_t zipFileSize = 0;
    AssetBundlePatchOption option = AssetBundlePatchOption::None;

    bool ContainsOption(AssetBundlePatchOption flag) const { return (option | flag) == option; }
};

struct AssetBundlePatchManifest {
    ENGINE_RECORD(AssetBundlePatchManifest)
    std::vector<AssetBundleData> bundleDatas;

    /// Sorts first, and makes the folder. Raises an Error when the file can't be written.
    void Write(const std::string& path);
    /// False, and nothing changes, for a file that is missing or empty. A damaged one raises an Error.
    bool Read(const std::string& path);
    bool ExistsBundleData() const { return !bundleDatas.empty(); }
    /// By file name.
    void Sort();
};

/// For the patcher's callers: the patcher itself works in the folder of its setting.
namespace AssetBundlePath {

/// Makes the folders of archives and bundles, unless the patch folder's name is empty.
void Initialize(std::string assetDirectoryName, std::string patchDirectoryName);

std::string AssetDirectory();
/// Beside the application's data folder.
std::string PatchDirectory();
std::string PatchZipDirectory();
std::string PatchBundleDirectory();
std::string PatchDownloadDirectory();

} // namespace AssetBundlePath

} // namespace game::Vantor
