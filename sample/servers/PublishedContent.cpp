#include "sample/servers/PublishedContent.h"

#include "assets/catalogue/AssetBundleGroups.h"
#include "client/Client.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/text/Hashing.h"
#include "core/text/StringExtension.h"
#include "devtools/packing/ContentCheck.h"
#include "devtools/packing/JoinedContent.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/Resources.h"
#include "engine/content/bundles/PackBundles.h"
#include "engine/platform/SystemFacts.h"
#include "sample/servers/FolderLock.h"
#include "tables/TableFile.h"

#include <chrono>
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
    constexpr zip_uint32_t Fastest = 1;
    if (!source || zip_file_add(archive, name.c_str(), source, 0) < 0 ||
        zip_set_file_compression(archive, 0, ZIP_CM_DEFLATE, Fastest) != 0 || zip_close(archive) != 0)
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

std::string PathOfThumbnail(const game::UserPartsData& avatar) {
    // The last digit of a part is the body that it fits.
    return engine::Format("/avatars/{0}_{1}_{2}.png", avatar.hair / 10, avatar.face / 10, avatar.top / 10);
}

std::string PathOfBundles() {
    return engine::Format("/patch/{0}/{1}", engine::SystemFacts::Current().applicationVersion, Config::platformCode());
}

namespace {

/// Changes with every source file.
std::string StampOf(const std::string& sampleFolder) {
    const engine::FolderFiles files({sampleFolder + "/content", sampleFolder + "/cdn"});
    std::string text = PathOfBundles();
    for (std::size_t file = 0; file < files.Paths().size(); ++file)
        text += "\n" + files.Paths()[file] + " " + files.StampOf(file);
    return text;
}

/// Links cost no time, and stay what they are: a packed file is replaced, never changed.
void LinkFile(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::create_directories(to.parent_path());
    std::filesystem::remove(to);
    std::error_code failure;
    std::filesystem::create_hard_link(from, to, failure);
    if (failure) std::filesystem::copy_file(from, to);
}

void LinkFolder(const std::string& from, const std::string& to) {
    const engine::FolderFiles files({from});
    for (const std::string& path : files.Paths())
        LinkFile(from + "/" + path, to + "/" + path);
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
        bundle.isScene = false;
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

/// The bundle's entry in the last catalogue, if its archive is there and holds these bytes.
std::shared_ptr<PatchInfo> FindZipped(const AllPatchInfo* last, std::string_view name, std::string_view bytes,
                                      const std::string& servedFolder) {
    if (!last) return nullptr;
    for (const std::shared_ptr<PatchInfo>& entry : last->allPatchInfo)
        if (entry->fullName == name && entry->fileInfo.hash == game::SundriesFunc::MD5Hash(bytes) &&
            engine::Files::Exists(servedFolder + "/" + entry->downloadFileInfo.nameWithExtension))
            return entry;
    return nullptr;
}

/// What a client carries from the start: the bundles themselves, and a list of their names.
void Ship(const AllPatchInfo& catalogue, const std::string& groupsText, const std::string& packedFolder) {
    const auto groups = game::AssetBundleGroups::ImportFromJson(groupsText);
    const game::AssetBundleGroup* initial = groups ? groups->Find("Initial") : nullptr;
    if (!initial) return;
    const std::string folder = packedFolder + "/shipped/AssetBundles/" + Config::platformCode();
    const std::vector<std::string>& names = initial->assetBundleNames();
    std::string list;
    for (const std::shared_ptr<PatchInfo>& bundle : catalogue.allPatchInfo) {
        if (std::ranges::find(names, bundle->name) == names.end()) continue;
        const std::string& file = bundle->fileInfo.nameWithExtension;
        LinkFile(packedFolder + "/bundles/" + bundle->fullName, folder + "/" + file);
        list += file + "\n";
    }
    MustWrite(folder + "/patch.txt", list);
}

/// Fills "bundles", "served" and "shipped" in the packed folder.
bool Pack(const std::string& sampleFolder, const std::string& packedFolder) {
    using game::JoinedContent;
    const auto builtIn = std::make_shared<JoinedContent>(sampleFolder + "/content", JoinedContent::Half::BuiltIn);
    const auto downloaded = std::make_shared<JoinedContent>(sampleFolder + "/content", JoinedContent::Half::Downloaded);
    // Templates also name sprites that join a built-in atlas.
    std::filesystem::remove_all(packedFolder + "/joined");
    if (const engine::FileResult<> written = builtIn->WriteJoinedFiles(packedFolder + "/joined"); !written)
        throw engine::Error(written.error().message);
    engine::Resources::SetFolders({packedFolder + "/joined", sampleFolder + "/content/Resources"});
    const bool isBuiltInWhole = engine::VerifyContent(builtIn, game::ShippedTable) && builtIn->isWhole();
    const auto packed = engine::PackBundles(sampleFolder + "/cdn/bundles.txt", downloaded, packedFolder + "/bundles",
                                            game::ShippedTable);
    if (!packed || !downloaded->isWhole() || !isBuiltInWhole) return false;
    game::CheckContent(sampleFolder + "/content", *downloaded, *builtIn);

    const std::string served = packedFolder + "/served";
    const engine::FileResult<std::string> lastText = Read(served + "/" + CatalogueName());
    const auto last = lastText ? AllPatchInfo::ImportFromJson(*lastText) : nullptr;
    PublishedBundles bundles(served);
    std::set<std::string> archives;
    for (const engine::PackedBundle& bundle : *packed) {
        const std::string bytes = MustRead(packedFolder + "/bundles/" + bundle.file);
        if (std::shared_ptr<PatchInfo> zipped = FindZipped(last.get(), bundle.name, bytes, served))
            bundles.Keep(std::move(zipped));
        else
            bundles.Add(bundle.name, bytes, PublishedBundles::Packing::Zip);
        archives.insert(bundles.catalogue().allPatchInfo.back()->downloadFileInfo.nameWithExtension);
    }
    const engine::FolderFiles files({served});
    for (const std::string& file : files.Paths())
        if (!archives.contains(file)) std::filesystem::remove(served + "/" + file);
    DescribePaths(bundles.catalogue(), *packed);
    // Leaving the lobby or a battle destroys what the bundles have given, but fonts are loaded only once.
    for (const std::shared_ptr<PatchInfo>& bundle : bundles.catalogue().allPatchInfo)
        if (bundle->name.starts_with("fonts")) bundle->doNotUnloadOption = PatchInfo::DoNotUnloadOption::EveryTime;
    // Any text will do that differs from time to time.
    bundles.catalogue().dateTime =
        engine::ToText(std::int64_t{std::chrono::system_clock::now().time_since_epoch().count()});
    bundles.WriteCatalogue();
    const std::string groups = MustRead(sampleFolder + "/cdn/" + game::AssetBundleGroups::FileName);
    MustWrite(served + "/" + game::AssetBundleGroups::FileName, groups);

    std::filesystem::remove_all(packedFolder + "/shipped");
    Ship(bundles.catalogue(), groups, packedFolder);
    if (const engine::FileResult<> written = builtIn->WriteJoinedFiles(packedFolder + "/shipped"); !written)
        throw engine::Error(written.error().message);
    return true;
}

/// The warnings that are logged while it lives.
class WarningNotes {
public:
    WarningNotes()
        : m_listener(engine::Log::AddListener(engine::Log::Delivery::AnyThread, [this](const engine::LogLine& line) {
              if (line.type == engine::LogType::Warning) m_text += line.message + '\n';
          })) {}
    WarningNotes(const WarningNotes&) = delete;
    WarningNotes& operator=(const WarningNotes&) = delete;
    ~WarningNotes() { engine::Log::RemoveListener(m_listener); }

    const std::string& Text() const { return m_text; }

private:
    std::string m_text;
    engine::Log::ListenerToken m_listener;
};

void RepeatWarnings(const std::string& text) {
    for (const std::string_view warning : game::StringExtension::Split(text, '\n'))
        if (!warning.empty()) engine::Log::Warning(warning);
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
    std::string server = source("server.json");
    game::StringExtension::ReplaceAll(server, "{0}", places.gameAddress);
    for (const char* target : {"live", "dev"})
        publish(game::CDNServerConfig::GetRemoteFilePath(target), server);
    publish(Config::MaintenanceMsgFileName, source(Config::MaintenanceMsgFileName));
    for (const auto& picture : std::filesystem::directory_iterator(places.sampleFolder + "/cdn/avatars"))
        publish("avatars/" + picture.path().filename().string(), MustRead(picture.path().string()));
}

} // namespace

void UseClientSettings(const std::string& sampleFolder) {
    engine::Classes::RegisterListed();
    game::RegisterAllAssets();
    game::NameLayers();
    engine::Resources::SetFolders({sampleFolder + "/content/Resources"});
}

bool PublishContent(const ContentPlaces& places) {
    UseClientSettings(places.sampleFolder);
    PublishConfiguration(places);
    const std::string packed = places.packedFolder.empty() ? places.servedFolder + "/packed" : places.packedFolder;
    const FolderLock lock(packed);
    lock.Take();
    const std::string stamp = StampOf(places.sampleFolder);
    if (const engine::FileResult<std::string> last = Read(packed + "/stamp"); !last || *last != stamp) {
        std::filesystem::remove(packed + "/stamp");
        const WarningNotes warnings;
        if (!Pack(places.sampleFolder, packed)) return false;
        MustWrite(packed + "/warnings", warnings.Text());
        MustWrite(packed + "/stamp", stamp);
    } else if (const engine::FileResult<std::string> warnings = Read(packed + "/warnings")) {
        RepeatWarnings(*warnings); // until they are mended
    }
    std::filesystem::remove_all(places.servedFolder + PathOfBundles());
    LinkFolder(packed + "/served", places.servedFolder + PathOfBundles());
    if (!places.shippedFolder.empty()) LinkFolder(packed + "/shipped", places.shippedFolder);
    return true;
}

} // namespace standin
