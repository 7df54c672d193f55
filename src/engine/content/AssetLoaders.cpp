/*
 * Keeps the tables of which loader reads an extension as which class, and turns a file's bytes
 * into an asset through them. Load picks a registration with Find, has the bytes prepared if the
 * caller hasn't done so, runs the loader within a link batch and checks the class of what comes
 * out. The tables are filled with the engine's own formats at first use, and later registrations
 * add to them or replace entries. The path helpers at the end define what counts as extension and
 * name for the callers.
 */
#include "engine/content/AssetLoaders.h"
#include "engine/base/Log.h"
#include "engine/base/TextCase.h"
#include "engine/content/AssetLinks.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/TextAsset.h"
#include "engine/content/text/TextForm.h"

#include <map>

namespace engine {

namespace {

struct Registration {
    std::string extension;
    const ClassTable* assetClass;
    AssetLoaders::Loader loader;
};

struct Registry {
    std::vector<Registration> loaders;
    std::map<std::string, AssetLoaders::Preparation, std::less<>> preparations;
    std::map<const ClassTable*, AssetLoaders::Parts> parts;

    Registry() {
        const auto add = [this](const char* extension, const ClassTable& assetClass, AssetLoaders::Loader loader) {
            loaders.push_back({extension, &assetClass, std::move(loader)});
        };
        add(".prefab", GameObject::Class(), TextForm::ReadTemplate);
        add(".asset", DataAsset::Class(), TextForm::ReadDataAsset);
        for (const char* extension : {".txt", ".bytes", ".csv", ".json", ".xml"})
            add(extension, TextAsset::Class(), TextAsset::Read);
        // Scenes have a preparation but no loader here, since AssetShelf::ReadScene hands them to
        // TextForm directly.
        for (const char* extension : {".prefab", ".asset", ".scene"})
            preparations[extension] = TextForm::Preparation();
    }
};

Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

/// A loader of exactly that class first, then one of a derived class, then one that reads many classes.
const Registration* Find(std::string_view extension, const ClassTable& assetClass) {
    const Registration* best = nullptr;
    int bestRank = 3;
    for (const Registration& entry : TheRegistry().loaders) {
        if (entry.extension != extension) continue;
        const int rank = entry.assetClass == &assetClass    ? 0
                         : entry.assetClass->Is(assetClass) ? 1
                         : assetClass.Is(*entry.assetClass) ? 2
                                                            : 3;
        // Rank 3 means no fit and is also the starting value, so unfit entries drop out here.
        // Among equal ranks the earlier registration stays. Asked for a class derived from
        // DataAsset, the built-in ".asset" entry has rank 2, and a loader registered for exactly
        // that class beats it with 0.
        if (rank >= bestRank) continue;
        best = &entry;
        bestRank = rank;
    }
    return best;
}

} // namespace

void AssetLoaders::Register(std::string_view extension, const ClassTable& assetClass, Loader loader) {
    std::vector<Registration>& loaders = TheRegistry().loaders;
    const auto same = std::ranges::find_if(loaders, [&](const Registration& entry) {
        return entry.extension == extension && entry.assetClass == &assetClass;
    });
    // A replaced loader keeps its place in the list, and with it the order that ExtensionsFor
    // reports.
    if (same != loaders.end())
        same->loader = std::move(loader);
    else
        loaders.push_back({std::string(extension), &assetClass, std::move(loader)});
}

void AssetLoaders::RegisterPreparation(std::string_view extension, Preparation preparation) {
    TheRegistry().preparations.insert_or_assign(std::string(extension), std::move(preparation));
}

const AssetLoaders::Preparation* AssetLoaders::PreparationFor(std::string_view extension) {
    const auto& preparations = TheRegistry().preparations;
    const auto found = preparations.find(extension);
    // The pointer leads into a map node, so registering other extensions leaves it valid.
    return found == preparations.end() ? nullptr : &found->second;
}

void AssetLoaders::RegisterParts(const ClassTable& partClass, Parts parts) {
    TheRegistry().parts.insert_or_assign(&partClass, std::move(parts));
}

const AssetLoaders::Parts* AssetLoaders::PartsFor(const ClassTable& partClass) {
    const auto& parts = TheRegistry().parts;
    const auto found = parts.find(&partClass);
    return found == parts.end() ? nullptr : &found->second;
}

void AssetLoaders::MarkShared(Object& asset) {
    // This entry makes IsLoadedAsset true, so AssetShelf::NoteLoaded doesn't take the object for a
    // part of the file being loaded.
    LoadedAssets()[&asset] = {&asset, ""};
}

std::vector<std::string> AssetLoaders::ExtensionsFor(const ClassTable& assetClass) {
    std::vector<std::string> extensions;
    for (const Registration& entry : TheRegistry().loaders)
        if ((entry.assetClass->Is(assetClass) || assetClass.Is(*entry.assetClass)) &&
            std::ranges::find(extensions, entry.extension) == extensions.end())
            extensions.push_back(entry.extension);
    return extensions;
}

const ClassTable* AssetLoaders::LoaderClassFor(std::string_view extension, const ClassTable& assetClass) {
    const Registration* found = Find(extension, assetClass);
    return found ? found->assetClass : nullptr;
}

Ref<Object> AssetLoaders::Load(const AssetSource& source, const ClassTable& assetClass) {
    const std::string_view extension = ExtensionOf(source.path);
    const Registration* found = Find(extension, assetClass);
    if (!found) return nullptr;

    Ref<Object> asset;
    AssetLinks::InBatch([&] {
        const Preparation* preparation = PreparationFor(extension);
        // Caught inside the batch, so one bad file leaves its asset empty while the loads around
        // it go on.
        try {
            if (source.prepared || !preparation) {
                asset = found->loader(source);
            } else {
                AssetSource prepared = source;
                prepared.prepared = preparation->prepare(source.bytes);
                asset = found->loader(prepared);
            }
        } catch (...) {
            Log::CurrentException("loading " + source.path);
        }
        // Named before the outermost batch ends, so OnLoaded already sees the name.
        if (Asset* named = asset ? asset->As<Asset>() : nullptr) named->SetName(std::string(AssetNameOf(source.path)));
    });
    // A loader for a broader class (rank 2 in Find) may make something other than what was asked
    // for. That object is destroyed here, as nobody else would get hold of it.
    if (!asset || asset->GetClass().Is(assetClass)) return asset;
    DestroyNow(asset);
    return nullptr;
}

std::string_view WithoutAssetRoot(std::string_view path) {
    constexpr std::string_view Root = "Assets/Resources/";
    // Case doesn't matter: "assets/resources/UI/Coin.png" gives "UI/Coin.png". A path shorter than
    // the root is compared whole and comes back unchanged.
    return EqualsIgnoreCase(path.substr(0, Root.size()), Root) ? path.substr(Root.size()) : path;
}

std::string_view ExtensionOf(std::string_view path) {
    const size_t dot = path.rfind('.');
    // A dot with a slash after it belongs to a folder: "v1.2/Coin" has no extension, and
    // "a/b.tar.gz" has ".gz".
    return dot == std::string_view::npos || path.find('/', dot) != std::string_view::npos ? "" : path.substr(dot);
}

std::string_view AssetNameOf(std::string_view path) {
    path.remove_suffix(ExtensionOf(path).size());
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole rest is the name.
    return path.substr(path.rfind('/') + 1);
}

} // namespace engine
