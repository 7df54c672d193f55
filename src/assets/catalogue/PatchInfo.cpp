/*
 * Keeps one bundle's record in step with its files and its loaded object. `Initialize` must supply
 * the folders before paths or the URL are asked for. `CheckDownloadState` takes the first state
 * from the disk through `FindStateOfFiles`; later `SetAssetBundle` and `Unload` move it between
 * `Decompressed` and `Loaded`. Paths inside the folder go through `JoinToFolder`, which refuses
 * names that could lead elsewhere.
 */
#include "assets/catalogue/PatchInfo.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Random.h"
#include "engine/platform/SystemFacts.h"

#include <filesystem>
#include <limits>

namespace game {

using State = PatchInfo::DownloadAndLoadState;

ENUM_TABLE(PatchInfo::DownloadAndLoadState, MEMBER(None), MEMBER(CheckedNotDownloaded), MEMBER(Checked),
           MEMBER(NotDownloaded), MEMBER(Downloading), MEMBER(Downloaded), MEMBER(Decompressed), MEMBER(Loading),
           MEMBER(Loaded))

CLASS_TABLE(PatchInfo::Variant, FIELD(key), FIELD(value))
CLASS_TABLE(PatchInfo::FileInfo, FIELD(nameWithExtension), FIELD(size), FIELD(hash))
CLASS_TABLE(PatchInfo, FIELD(fullName), FIELD(name), FIELD(variants), FIELD(downloadFileInfo), FIELD(fileInfo),
            FIELD(isScene), FIELD(buildVersion), FIELD(version), FIELD(directories), FIELD(dependencies),
            FIELD(doNotUnloadOption), FIELD(compressAssetBundleOption), FIELD(compressZipOption))

namespace {

/// A file of another size is none that the catalogue knows.
bool HasFile(const std::string& path, std::int32_t size) {
    std::error_code error;
    const auto found = std::filesystem::file_size(path, error);
    // A missing file ends here; only one that exists with another size is deleted below.
    if (error) return false;
    if (found == static_cast<std::uintmax_t>(size)) return true;
    if (const engine::FileResult<> deleted = engine::Files::Delete(path); !deleted)
        engine::Log::Warning(deleted.error().message);
    return false;
}

} // namespace

/// A name with a folder in it could lead anywhere.
bool PatchInfo::IsFileName(std::string_view name) {
    // The length 3 is needed: without it the view would end at the null character and not search
    // for it.
    return !name.empty() && name != "." && name != ".." &&
           name.find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos;
}

PatchInfo::PatchInfo() : buildVersion(engine::SystemFacts::Current().applicationVersion) {}

void PatchInfo::SetVariants(std::string_view variant) {
    variants.clear();
    if (variant.empty()) return;
    const std::vector<std::string_view> keys = StringExtension::Split(name, '_');
    const std::vector<std::string_view> values = StringExtension::Split(variant, '.');
    // Checked before the subtraction below, which would wrap around. `variants` is already empty
    // when this throws.
    if (values.size() > keys.size()) throw engine::Error("the bundle " + name + " has fewer words than its variant");
    // Values are matched to the last keys. For the name "voice_language_quality" and "ko-kr.low"
    // there are 3 keys and 2 values, so index 0 takes keys[1], "language", and index 1 takes
    // keys[2], "quality".
    for (std::size_t index = 0; index < values.size(); ++index)
        variants.push_back({std::string(keys[keys.size() - values.size() + index]), std::string(values[index])});
}

void PatchInfo::Initialize(std::string remoteDownloadDirectory, std::string localDownloadDirectory) {
    m_remoteDownloadDirectory = std::move(remoteDownloadDirectory);
    m_localDownloadDirectory = std::move(localDownloadDirectory);
}

std::string PatchInfo::JoinToFolder(const std::string& fileName) const {
    if (!IsFileName(fileName)) throw engine::Error("the bundle " + fullName + " has no file in the download folder");
    return m_localDownloadDirectory + "/" + fileName;
}

std::string PatchInfo::GetFilePath() const {
    return JoinToFolder(fileInfo.nameWithExtension);
}

std::string PatchInfo::GetDownloadedFilePath() const {
    return JoinToFolder(downloadFileInfo.nameWithExtension);
}

std::string PatchInfo::GetPartialFilePath() const {
    // The suffix keeps an unfinished file from being taken for the finished one in
    // `FindStateOfFiles`.
    return JoinToFolder(downloadFileInfo.nameWithExtension + ".part");
}

std::string PatchInfo::GetDownloadURL() const {
    using Limits = std::numeric_limits<std::int32_t>;
    return engine::Format("{0}/{1}?r={2}", m_remoteDownloadDirectory, downloadFileInfo.nameWithExtension,
                          engine::Random::Shared().Range(Limits::min(), Limits::max()));
}

State PatchInfo::FindStateOfFiles() const {
    // Both paths are built first, so a bad name throws before any file is deleted.
    const std::string bundle = GetFilePath();
    const std::string downloaded = GetDownloadedFilePath();
    // The bundle is tried first because it is further on than the archive. Without an archive both
    // paths are the same, and the comparison below keeps the bundle from being deleted.
    if (HasFile(bundle, fileInfo.size)) {
        // A client that ended just after unpacking has left the archive.
        if (downloaded != bundle) (void)engine::Files::Delete(downloaded);
        return State::Decompressed;
    }
    if (HasFile(downloaded, downloadFileInfo.size)) return State::Downloaded;
    return State::NotDownloaded;
}

void PatchInfo::CheckDownloadState() {
    // `CheckedNotDownloaded` needs no look at the disk. From `NotDownloaded` on the state is left
    // alone, or a running download or a loaded bundle would be set back.
    if (downloadAndLoadState == State::None || downloadAndLoadState == State::Checked)
        downloadAndLoadState = FindStateOfFiles();
    else if (downloadAndLoadState == State::CheckedNotDownloaded)
        downloadAndLoadState = State::NotDownloaded;
}

void PatchInfo::SetAssetBundle(const engine::Ref<engine::AssetBundle>& assetBundle) {
    m_assetBundle = assetBundle;
    downloadAndLoadState = assetBundle ? State::Loaded : State::Decompressed;
    // Stays true after an unload, while `wasDamaged` is cleared only by a bundle that did load.
    loadedOnce |= static_cast<bool>(assetBundle);
    if (assetBundle) wasDamaged = false;
}

bool PatchInfo::Unload(Assets assets, Manually manually) {
    // With `WhenNotLoadAll`, an unload that destroys the assets goes through and one that keeps
    // them is refused; `EveryTime` refuses both.
    const bool isAllowed =
        manually == Manually::Yes || (assets == Assets::Destroy ? doNotUnloadOption != DoNotUnloadOption::EveryTime
                                                                : doNotUnloadOption == DoNotUnloadOption::None);
    if (!isAllowed || downloadAndLoadState != State::Loaded) return false;
    if (m_assetBundle) m_assetBundle->Unload(assets == Assets::Destroy);
    // The state falls back to `Decompressed`, so the bundle can be loaded again from its file
    // without a download.
    SetAssetBundle(nullptr);
    return true;
}

} // namespace game
