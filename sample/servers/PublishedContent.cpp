#include "sample/servers/PublishedContent.h"

#include "assets/catalogue/AssetBundleGroups.h"
#include "client/Client.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/util/Hashing.h"
#include "core/util/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/PackBundles.h"
#include "engine/content/Resources.h"
#include "engine/platform/SystemFacts.h"
#include "tables/TableFile.h"

#include <ctime>
#include <filesystem>
#include <map>
#include <set>
#include <zip.h>

namespace standin {

using engine::Files::Read;
using game::AllPatchInfo;
using game::Config;
using game::PatchInfo;

namespace {

std::string MustRead(const std::string& path) {
    engine::FileResult<std::string> bytes = Read(path);
    if (!bytes) throw engine::Error(bytes.error().message);
    return std::move(*bytes);
}

/// Plain writing: a served folder can be made again at any time.
void MustWrite(const std::string& path, std::string_view bytes) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    (void)engine::Files::Delete(path);
    if (const engine::FileResult<> written = engine::Files::Append(path, bytes); !written)
        throw engine::Error(written.error().message);
}

void WriteZip(const std::string& path, const std::string& name, std::string_view bytes) {
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_source_t* source = archive ? zip_source_buffer(archive, bytes.data(), bytes.size(), 0) : nullptr;
    if (!source || zip_file_add(archive, name.c_str(), source, 0) < 0 || zip_close(archive) != 0)
        throw engine::Error("can't write " + path);
}

PatchInfo::FileInfo Describe(std::string name, std::string_view bytes) {
    return {std::move(name), static_cast<std::int32_t>(bytes.size()), game::SundriesFunc::MD5Hash(bytes)};
}

std::string CatalogueName() {
    return engine::Format("patch_{0}.json", Config::platformCode());
}

} // namespace

PublishedBundles::PublishedBundles(std::string folder) : m_folder(std::move(folder)) {
    std::filesystem::create_directories(m_folder);
}

PatchInfo& PublishedBundles::Add(const std::string& fullName, std::string_view bytes, Packing packing) {
    const auto bundle = std::make_shared<PatchInfo>();
    bundle->fullName = fullName;
    bundle->name = fullName.substr(0, fullName.find('.'));
    if (bundle->name.size() < fullName.size())
        bundle->SetVariants(std::string_view(fullName).substr(bundle->name.size() + 1));
    const std::string name = fullName + "-" + game::SundriesFunc::MD5Hash(bytes).substr(0, 8);
    bundle->fileInfo = Describe(name + ".bundle", bytes);
    bundle->downloadFileInfo = bundle->fileInfo;
    if (packing == Packing::Zip) {
        bundle->compressZipOption = PatchInfo::CompressZipOption::Zip;
        WriteZip(m_folder + "/" + name + ".zip", name + ".bundle", bytes);
        bundle->downloadFileInfo = Describe(name + ".zip", MustRead(m_folder + "/" + name + ".zip"));
    } else {
        MustWrite(m_folder + "/" + name + ".bundle", bytes);
    }
    m_catalogue->allPatchInfo.push_back(bundle);
    return *bundle;
}

void PublishedBundles::WriteCatalogue() const {
    if (const engine::FileResult<> written = m_catalogue->Export(m_folder + "/" + CatalogueName()); !written)
        throw engine::Error(written.error().message);
}

std::string PathOfBundles() {
    return engine::Format("/patch/{0}/{1}", engine::SystemFacts::Current().applicationVersion, Config::platformCode());
}

namespace {

/// Changes with every source file.
std::string StampOf(const std::string& sampleFolder) {
    std::string text = PathOfBundles();
    for (const std::string folder : {sampleFolder + "/content/Assets", sampleFolder + "/cdn"}) {
        const auto files = engine::Files::List(folder, engine::Files::ListDepth::AllSubfolders);
        if (!files) throw engine::Error(files.error().message);
        for (const std::string& file : *files) {
            const std::filesystem::path path = folder + "/" + file;
            text += engine::Format("\n{0} {1} {2}", file, std::filesystem::file_size(path),
                                   std::filesystem::last_write_time(path).time_since_epoch().count());
        }
    }
    return text;
}

/// A folder whose files all lie in one bundle is named in place of them.
void DescribePaths(AllPatchInfo& catalogue, const std::vector<engine::PackedBundle>& packed) {
    const auto folderOf = [](const std::string& path) { return path.substr(0, path.rfind('/')); };
    std::map<std::string, std::set<std::size_t>> bundlesOf;
    for (std::size_t index = 0; index < packed.size(); ++index)
        for (const std::string& path : packed[index].paths)
            bundlesOf[folderOf(path)].insert(index);
    for (std::size_t index = 0; index < packed.size(); ++index) {
        PatchInfo& bundle = *catalogue.allPatchInfo[index];
        std::set<std::string> directories;
        for (const std::string& path : packed[index].paths) {
            directories.insert(bundlesOf[folderOf(path)].size() == 1 ? folderOf(path) : path);
            if (!path.ends_with(".scene")) continue;
            bundle.isScene = true;
            catalogue.allSceneInfo.push_back({std::filesystem::path(path).stem().string(), bundle.name});
        }
        bundle.directories.assign(directories.begin(), directories.end());
        bundle.dependencies = packed[index].dependencies;
    }
}

bool PublishBundles(const ContentPlaces& places) {
    const std::string folder = places.servedFolder + PathOfBundles();
    const std::string packedFolder = places.servedFolder + "/packed";
    const auto packed = engine::PackBundles(places.sampleFolder + "/cdn/bundles.txt",
                                            places.sampleFolder + "/content/Assets", packedFolder, game::ShippedTable);
    if (!packed) return false;
    std::filesystem::remove_all(folder);
    PublishedBundles bundles(folder);
    for (const engine::PackedBundle& bundle : *packed)
        bundles.Add(bundle.name, MustRead(packedFolder + "/" + bundle.file), PublishedBundles::Packing::Zip);
    DescribePaths(bundles.catalogue(), *packed);
    // Any text will do that differs from time to time.
    bundles.catalogue().dateTime = engine::ToText(static_cast<std::int64_t>(std::time(nullptr)));
    bundles.WriteCatalogue();
    MustWrite(folder + "/" + game::AssetBundleGroups::FileName,
              MustRead(places.sampleFolder + "/cdn/" + game::AssetBundleGroups::FileName));
    return true;
}

/// What a client carries from the start: the bundles themselves, and a list of their names.
void Ship(const ContentPlaces& places) {
    const std::string folder = places.servedFolder + PathOfBundles();
    const auto catalogue = AllPatchInfo::ImportFromJson(MustRead(folder + "/" + CatalogueName()));
    const auto groups =
        game::AssetBundleGroups::ImportFromJson(MustRead(folder + "/" + game::AssetBundleGroups::FileName));
    const game::AssetBundleGroup* initial = groups ? groups->Find("Initial") : nullptr;
    if (!catalogue || !initial) return;
    const std::vector<std::string>& names = initial->assetBundleNames();
    std::string list;
    for (const std::shared_ptr<PatchInfo>& bundle : catalogue->allPatchInfo) {
        if (std::ranges::find(names, bundle->name) == names.end()) continue;
        const std::string& file = bundle->fileInfo.nameWithExtension;
        MustWrite(places.shippedFolder + "/" + file, MustRead(places.servedFolder + "/packed/" + bundle->fullName));
        list += file + "\n";
    }
    MustWrite(places.shippedFolder + "/patch.txt", list);
}

void PublishConfiguration(const ContentPlaces& places) {
    const std::string platform = Config::platformCode();
    const std::string version = engine::SystemFacts::Current().applicationVersion;
    const std::string zone = Config::Instance().cdnZone();
    const auto source = [&](const std::string& name) { return MustRead(places.sampleFolder + "/cdn/" + name); };
    const auto publish = [&](const std::string& path, std::string_view bytes) {
        MustWrite(places.servedFolder + "/" + path, bytes);
    };
    std::string config = source("config.json");
    game::StringExtension::ReplaceAll(config, "{0}", places.address);
    publish(game::CDNConfig::GetRemoteFilePath(zone, version, platform),
            Config::GetEncryptedData(config, game::CDNConfig::GetAESKey()).value());
    // Beside the zone's file lie the ones that ask players for something. The content server can answer with them.
    for (const std::string folder : {"", "/maintenance", "/update", "/recommend"}) {
        const std::string zoneConfig = source(folder + "/zoneConfig.json");
        publish(game::CDNZoneConfig::GetRemoteFilePath(zone + folder, platform),
                Config::GetEncryptedData(zoneConfig, game::CDNZoneConfig::GetAESKey()).value());
    }
    publish(game::CDNServerConfig::GetRemoteFilePath("live"), source("server.json"));
    publish(Config::MaintenanceMsgFileName, source(Config::MaintenanceMsgFileName));
}

} // namespace

bool PublishContent(const ContentPlaces& places) {
    game::RegisterAllClasses();
    game::RegisterAllAssets();
    game::NameLayers();
    // The client's own settings say where it looks and by which keys it reads.
    engine::Resources::SetFolders({places.sampleFolder + "/content/Resources"});
    PublishConfiguration(places);
    const std::string stampFile = places.servedFolder + "/stamp";
    const std::string stamp = StampOf(places.sampleFolder);
    const engine::FileResult<std::string> lastStamp = Read(stampFile);
    if (!lastStamp || *lastStamp != stamp) {
        if (!PublishBundles(places)) return false;
        MustWrite(stampFile, stamp);
    }
    if (!places.shippedFolder.empty()) Ship(places);
    return true;
}

} // namespace standin
