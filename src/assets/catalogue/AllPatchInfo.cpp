/*
 * Reads the list of all bundles from JSON, builds lookup tables over it and adds up the download
 * progress. ImportFromJson only fills and checks the lists; InitializeInPlayer must follow before
 * any lookup can find something. A bundle has a plain name and a full name that tells its variants
 * apart: the current table maps each plain name to a bundle that fits the chosen variants, and is
 * rebuilt by ChooseCurrent whenever the choice changes. The tables share the PatchInfo objects
 * with the list, so a state written by a transfer shows up in the next UpdateDownloadInfo.
 */
#include "assets/catalogue/AllPatchInfo.h"

#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "engine/base/TextCase.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Settings.h"

namespace game {

using State = PatchInfo::DownloadAndLoadState;

CLASS_TABLE(SceneInfo, FIELD(sceneName), FIELD(assetBundleName))
CLASS_TABLE(AllPatchInfo, FIELD(dateTime), FIELD(allPatchInfo), FIELD(allSceneInfo))

namespace {

constexpr const char* LastDateTime = "DownloadInfo.LastDateTime";

// Returns the first problem found, or an empty text. The file names come from the catalogue and
// are used to form paths, so each must be a bare file name.
std::string FindProblem(const AllPatchInfo& catalogue) {
    for (const AllPatchInfo::Bundle& bundle : catalogue.allPatchInfo) {
        if (!bundle || bundle->fullName.empty()) return "a bundle has no name";
        if (!PatchInfo::IsFileName(bundle->fileInfo.nameWithExtension) ||
            !PatchInfo::IsFileName(bundle->downloadFileInfo.nameWithExtension))
            return "the bundle " + bundle->fullName + " has a file outside the download folder";
    }
    return {};
}

/// Empty for what stands in no folder.
std::string_view FolderOf(std::string_view path) {
    const std::size_t end = path.rfind('/');
    return end == std::string_view::npos ? std::string_view() : path.substr(0, end);
}

template <class Map, class Key>
const typename Map::mapped_type* Find(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

} // namespace

std::shared_ptr<AllPatchInfo> AllPatchInfo::ImportFromJson(std::string_view json) {
    auto catalogue = std::make_shared<AllPatchInfo>();
    std::string problem;
    const std::optional<engine::JsonValue> value = engine::JsonValue::Parse(json, &problem);
    // Any other text in JSON would be read as a catalogue without bundles, and all files would be deleted.
    if (value && !value->Find("allPatchInfo")) problem = "there is no list of bundles";
    // Each step runs only while no problem is known, so the value is read only after it was
    // parsed, and the names are checked only after the fields were filled.
    if (problem.empty()) problem = engine::FromJson(*value, AllPatchInfo::Class(), catalogue.get()).problem;
    if (problem.empty()) problem = FindProblem(*catalogue);
    if (problem.empty()) return catalogue;
    engine::Log::Warning("PatchInfo.ImportFromJson > failed : " + problem);
    return nullptr;
}

engine::FileResult<> AllPatchInfo::Export(const std::string& path) const {
    return engine::Files::Write(path, engine::ToJson(AllPatchInfo::Class(), this).ToText());
}

void AllPatchInfo::InitializeInPlayer(const std::string& remoteURL, const std::string& localDownloadDirectory) {
    // Loaded bundles go before the tables that lead to them are emptied.
    engine::AssetBundle::UnloadAll(true);
    m_currentVariants.clear();
    m_byFullName.clear();
    m_directories.clear();
    m_lowerDirectories.clear();
    m_scenes.clear();
    // Of two bundles with the same full name or directory, the later one counts.
    for (const Bundle& bundle : allPatchInfo) {
        // Each bundle gets its address and folder here.
        bundle->Initialize(remoteURL, localDownloadDirectory);
        m_byFullName[bundle->fullName] = bundle;
        // A directory leads to a plain name, not to a bundle, so that a later change of variants
        // needs no new directory table.
        for (const std::string& directory : bundle->directories)
            m_directories[directory] = bundle->name;
    }
    // Of several spellings of a directory, the first one counts.
    for (const auto& [directory, name] : m_directories)
        m_lowerDirectories.insert({engine::ToLower(directory), name});
    for (const SceneInfo& scene : allSceneInfo)
        m_scenes[scene.sceneName] = scene;
    ChooseCurrent();
}

void AllPatchInfo::SetCurrentVariants(const Variants& variants) {
    // The old choice is unloaded first, because bundles that don't fit the new variants can't be
    // reached through the current table afterwards.
    for (const auto& [name, bundle] : m_currentPatchInfo)
        bundle->Unload(PatchInfo::Assets::Keep, PatchInfo::Manually::Yes);
    m_currentVariants = variants;
    ChooseCurrent();
}

bool AllPatchInfo::IsSameVariant(const PatchInfo& patchInfo) const {
    // Only a key that was chosen with another value rules a bundle out. With language=en chosen, a
    // bundle for language=de fails, while one with only quality=hd, or with no variants at all,
    // passes.
    return std::ranges::all_of(patchInfo.variants, [this](const PatchInfo::Variant& variant) {
        const std::string* current = Find(m_currentVariants, variant.key);
        return !current || *current == variant.value;
    });
}

void AllPatchInfo::ChooseCurrent() {
    m_currentPatchInfo.clear();
    // Only the totals are set here; the other sums stay as they were until UpdateDownloadInfo.
    m_downloadInfo.totalDownloadFileSize = 0;
    for (const Bundle& bundle : allPatchInfo) {
        if (!IsSameVariant(*bundle)) continue;
        m_downloadInfo.totalDownloadFileSize += bundle->downloadFileInfo.size;
        m_currentPatchInfo.insert({bundle->name, bundle});
    }
    // Decompression progress is measured in download sizes too, as in UpdateDownloadInfo, so both
    // totals are the same.
    m_downloadInfo.totalDecompressedFileSize = m_downloadInfo.totalDownloadFileSize;
}

AllPatchInfo::Bundle AllPatchInfo::TryGetPatchInfoByAssetPath(std::string_view assetPath) const {
    // The path itself is tried first, then each folder above it: for "Art/Hero/Body.png" that is
    // the whole path, "Art/Hero" and "Art", so the deepest entry wins. All of this is done with
    // the exact spelling before it is repeated in lower case. An entry whose bundle isn't current
    // doesn't end the search; the next folder up is tried.
    const std::string lowerPath = engine::ToLower(assetPath);
    for (const auto& [directories, wanted] :
         {std::pair(&m_directories, assetPath), std::pair(&m_lowerDirectories, std::string_view(lowerPath))})
        for (std::string_view path = wanted; !path.empty(); path = FolderOf(path))
            if (const std::string* name = Find(*directories, path))
                if (Bundle bundle = TryGetPatchInfoByName(*name)) return bundle;
    return nullptr;
}

AllPatchInfo::Bundle AllPatchInfo::TryGetPatchInfoByName(std::string_view name) const {
    const Bundle* bundle = Find(m_currentPatchInfo, name);
    return bundle ? *bundle : nullptr;
}

AllPatchInfo::Bundle AllPatchInfo::TryGetPatchInfoByFullName(std::string_view fullName) const {
    // Unlike the lookup by plain name, this also finds bundles of variants that aren't current.
    const Bundle* bundle = Find(m_byFullName, fullName);
    return bundle ? *bundle : nullptr;
}

std::vector<AllPatchInfo::Bundle> AllPatchInfo::TryGetPatchInfosByKeyword(std::string_view keyword) const {
    std::vector<Bundle> found;
    // An empty keyword finds nothing rather than everything.
    if (keyword.empty()) return found;
    for (const auto& [fullName, bundle] : m_byFullName)
        if (StringExtension::Contains(fullName, keyword, true)) found.push_back(bundle);
    return found;
}

const SceneInfo* AllPatchInfo::GetSceneAssetBundle(std::string_view sceneName) const {
    // Null for an unknown scene. The pointer leads into the table and is valid only until
    // InitializeInPlayer rebuilds it.
    return Find(m_scenes, sceneName);
}

std::vector<AllPatchInfo::Bundle> AllPatchInfo::GetDependencies(const PatchInfo& patchInfo) const {
    std::vector<Bundle> found;
    // The lambda is handed to itself because it has no name to call itself by.
    const auto collect = [&](const auto& collectNext, std::string_view name) -> void {
        const Bundle bundle = TryGetPatchInfoByName(name);
        // Skipping what was already found also ends the recursion when bundles depend on each
        // other in a circle.
        if (!bundle || std::ranges::find(found, bundle) != found.end()) return;
        found.push_back(bundle);
        // Dependencies are full names. The part before the first dot is the plain name, so
        // "hero.hd" becomes "hero" and leads to whichever variant is current.
        for (const std::string& fullName : bundle->dependencies)
            collectNext(collectNext, std::string_view(fullName).substr(0, fullName.find('.')));
    };
    collect(collect, patchInfo.name);
    // The bundle itself was found first and so comes last: if A depends on B and C, the result is
    // C, B, A. It is empty if A isn't current.
    std::ranges::reverse(found);
    return found;
}

void AllPatchInfo::UpdateDownloadInfo(ResetInitialDownload resetInitialDownload) {
    // All sums start again from zero. The totals are carried over because ChooseCurrent sets them,
    // and the old values are still needed for the initial sizes below.
    const DownloadInfo before = std::exchange(m_downloadInfo, {});
    DownloadInfo& info = m_downloadInfo;
    info.totalDownloadFileSize = before.totalDownloadFileSize;
    info.totalDecompressedFileSize = before.totalDecompressedFileSize;
    for (const auto& [name, bundle] : m_currentPatchInfo) {
        const State state = bundle->downloadAndLoadState;
        const std::int64_t size = bundle->downloadFileInfo.size;
        if (state == State::NotDownloaded || state == State::CheckedNotDownloaded) {
            info.needsToDownloadFileSize += size;
            // What an earlier attempt left on the disk already counts as progress. A bundle of 100
            // bytes with 40 there adds 100 to what is needed and 40 to what has come.
            info.downloadingFileSize += bundle->downloadedLocalFileSize;
        }
        if (state >= State::NotDownloaded) info.targetDownloadFileSize += size;
        // The first number is what was there when the attempt began, the second what has come
        // since: 30 and 20 make 50. BundleTransfer keeps the two apart, so nothing counts twice.
        if (state == State::Downloading)
            info.downloadingFileSize += bundle->downloadedLocalFileSize + bundle->downloadingFileSize;
        // From here on the comparisons rely on the order of the states, so a bundle that has gone
        // further still counts for the earlier stages.
        if (state >= State::Downloaded) {
            info.downloadedFileSize += size;
            ++info.downloadedCount;
        }
        if (state == State::Loading) info.loadingFileSize += bundle->loadingFileSize;
        if (state >= State::Loaded) info.loadedFileSize += size;
        if (state <= State::Downloaded) {
            info.needsToDecompressedFileSize += size;
            info.targetDecompressedFileSize += size;
        }
        if (state >= State::Decompressed) info.decompressedFileSize += size;
    }
    // The initial sizes mark where progress began. They are kept from call to call until a caller
    // asks for a reset, which sets them to what is done now.
    const bool resets = resetInitialDownload == ResetInitialDownload::Yes;
    info.initialiDownloadedFileSize = resets ? info.downloadedFileSize : before.initialiDownloadedFileSize;
    info.initialiDecompressedFileSize = resets ? info.decompressedFileSize : before.initialiDecompressedFileSize;
}

bool AllPatchInfo::isDownloadInfoUpdated() const {
    // True while the stored date differs from that of this catalogue; UpdateLastDateTime makes
    // them equal.
    return engine::Settings::GetText(LastDateTime) != dateTime;
}

void AllPatchInfo::UpdateLastDateTime() const {
    engine::Settings::SetText(LastDateTime, dateTime);
}

bool AllPatchInfo::HasPatchedBefore() {
    // The stored date also serves as the sign that a catalogue was once recorded on this device.
    return !engine::Settings::GetText(LastDateTime).empty();
}

void AllPatchInfo::SyncDownloaded() const {
    engine::Settings::Flush();
}

} // namespace game
