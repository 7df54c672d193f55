#include "devtools/studio/patcher/AssetBundlePatchManifest.h"

#include "assets/Util.h"
#include "core/text/TextFunctions.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/StableSort.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Folders.h"

#include <filesystem>

namespace game::Vantor {

namespace {

std::string s_assetDirectoryName = "Bundle";
std::string s_patchDirectoryName = "Patch";

} // namespace

CLASS_TABLE(AssetBundleData, FIELD(fileName), FIELD(MD5), FIELD(forwardMD5), FIELD(fileSize), FIELD(zipFileSize),
            FIELD(option))
CLASS_TABLE(AssetBundlePatchManifest, FIELD(bundleDatas))

void AssetBundlePatchManifest::Write(const std::string& path) {
    Sort();
    (void)engine::Files::MakeFolders(std::filesystem::path(path).parent_path().string());
    const engine::FileResult<> written =
        engine::Files::Write(path, engine::ToJson(*this).ToText(engine::JsonLayout::Indented));
    if (!written) throw engine::Error(written.error().message);
}

bool AssetBundlePatchManifest::Read(const std::string& path) {
    const engine::FileResult<std::string> bytes = engine::Files::Read(path);
    if (!bytes || bytes->empty()) return false;
    AssetBundlePatchManifest read;
    if (const auto reading = engine::FromJsonText(SundriesFunc::ConvertByteArrayToUTF8String(*bytes), read); !reading)
        throw engine::Error(path + ": " + reading.problem);
    bundleDatas = std::move(read.bundleDatas);
    return true;
}

void AssetBundlePatchManifest::Sort() {
    engine::StableSort(bundleDatas, [](const auto& left, const auto& right) { return left.fileName < right.fileName; });
}

void AssetBundlePath::Initialize(std::string assetDirectoryName, std::string patchDirectoryName) {
    s_assetDirectoryName = std::move(assetDirectoryName);
    s_patchDirectoryName = std::move(patchDirectoryName);
    if (s_patchDirectoryName.empty()) return;
    Util::CreateDirectory(PatchZipDirectory());
    Util::CreateDirectory(PatchBundleDirectory());
}

std::string AssetBundlePath::AssetDirectory() {
    return engine::Folders::ApplicationData() + '/' + s_assetDirectoryName;
}

std::string AssetBundlePath::PatchDirectory() {
    return std::filesystem::path(engine::Folders::ApplicationData()).parent_path().string() + '/' +
           s_patchDirectoryName;
}

std::string AssetBundlePath::PatchZipDirectory() {
    return PatchDirectory() + "/zip";
}

std::string AssetBundlePath::PatchBundleDirectory() {
    return PatchDirectory() + '/' + std::string(BundleExtension);
}

std::string AssetBundlePath::PatchDownloadDirectory() {
    return PatchDirectory() + "/download";
}

} // namespace game::Vantor
