/*
 * Turns short or partial names into asset paths for the current language and quality, and loads
 * assets and scenes. The path helpers need only strings and the current settings. The asset
 * loaders take the same course at once or as a routine: they try the pool first, then read from
 * the client itself or from a bundle. A routine shares its operation with whoever asked, writes
 * the asset into it and sets its flag at the end, which is what keepWaiting reads. Failure shows
 * only as an absent asset, so callers have to check for it.
 */
#include "assets/loader/AssetLoads.h"

#include "assets/atlases/SpriteAtlasTables.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "assets/pools/ObjectPoolMng.h"
#include "core/config/Config.h"
#include "core/text/StringExtension.h"
#include "effects/objects/EffectTable.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/Resources.h"
#include "engine/objects/Scenes.h"
#include "sdk/crash/ZTCrash.h"
#include "tables/localize/LocalizationManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using StringExtension::ReplaceAll;

namespace {

constexpr std::string_view Root = "Assets/Resources";
constexpr std::string_view VariantsFolder = "Variants";

/// Below the root, with "/" between folders.
std::string Rooted(std::string_view path) {
    // The root is added only where the path doesn't start with it, so rooting twice changes
    // nothing: "UI\Icon" gives "Assets/Resources/UI/Icon", and that comes back as it is.
    std::string rooted = path.starts_with(Root) ? std::string(path) : std::string(Root) + '/' + std::string(path);
    std::ranges::replace(rooted, '\\', '/');
    return rooted;
}

// Without an effect table nothing is hidden, and loads go on.
bool IsHidden(std::string_view path) {
    const engine::Ref<EffectTable> effectTable = ResMng::Instance().effectTable();
    return effectTable && effectTable->CheckIgnoreByAssetPath(path);
}

/// The template that a pool has already; absent when there is no such pool.
engine::Ref<engine::Object> FindInPool(std::string_view path, const engine::ClassTable& assetClass, UsePool usePool) {
    // Callers cast the result to the class they asked for without a check, so a request for
    // another class, such as a sprite, must not be answered with a pool's game object.
    if (usePool == UsePool::No || &assetClass != &engine::GameObject::Class()) return nullptr;
    return SundriesFunc::GetObjectFromPool(path);
}

// Null without a bundle manager, so callers check it before they look anything up.
std::shared_ptr<AllPatchInfo> Catalogue() {
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    return bundles ? bundles->allPatchInfo() : nullptr;
}

} // namespace

std::string SundriesFunc::GetAssetPath(std::string_view assetDirectory, std::string_view assetName,
                                       std::string_view extension) {
    if (assetDirectory.empty() || assetName.empty()) return {};
    std::string path = Rooted(assetDirectory) + '/' + std::string(assetName);
    // The name may carry its extension already: with ".png", "Coin" becomes "Coin.png" and
    // "Coin.png" stays.
    if (!assetName.ends_with(extension)) path += extension;
    return path;
}

std::string SundriesFunc::GetAssetPath(std::string_view resourcePath, std::string_view extension,
                                       CheckVariant checkVariant) {
    if (resourcePath.empty()) return {};
    std::string path = Rooted(resourcePath);
    // The language is read from the argument, not from the copy being changed, so the view stays
    // valid during the replacement. When the current language is "ja-jp",
    // "UI/Variants/ko-kr/Title" becomes "Assets/Resources/UI/Variants/ja-jp/Title", and then gets
    // its extension.
    if (checkVariant == CheckVariant::Yes)
        ReplaceAll(path, GetVariantString(resourcePath), LocalizationManager::Instance().variant());
    if (!resourcePath.ends_with(extension)) path += extension;
    return path;
}

std::string SundriesFunc::GetSingleSpriteAssetPath(std::string_view assetPath, std::string_view extension,
                                                   CheckVariant checkVariant) {
    if (assetPath.empty()) return {};
    std::string path(assetPath);
    std::ranges::replace(path, '\\', '/');
    // Without a slash rfind gives npos, and adding 1 wraps round to 0. For "UI/Icon/Coin" the
    // result is 8: the directory is the 7 characters before the slash, and the name starts after
    // it.
    const size_t nameStart = path.rfind('/') + 1; // 0 for a path without folders
    if (checkVariant == CheckVariant::Yes && nameStart > 0) {
        const std::string variants[] = {engine::EnumText(Config::Instance().customUIQuality()),
                                        LocalizationManager::Instance().variant()};
        const std::string_view directory = std::string_view(path).substr(0, nameStart - 1);
        if (const auto found = UI::Manager::spriteAtlasTable().GetSingleSpriteDirectory(directory, variants))
            return *found + '/' + path.substr(nameStart);
    }
    // Any extension counts here, unlike in GetAssetPath: "Coin.jpg" keeps its own even when ".png"
    // is asked for.
    if (engine::ExtensionOf(path).empty()) path += extension;
    return path;
}

std::string_view SundriesFunc::GetVariantString(std::string_view resourcePath) {
    constexpr std::string_view Separators = "/\\";
    const size_t folder = resourcePath.find(VariantsFolder);
    if (folder == std::string_view::npos) return {};
    // In "UI/Variants/ko-kr/Title" the folder is found at 3 and the next separator at 11, so the
    // part below is "ko-kr/Title".
    const size_t start = resourcePath.find_first_of(Separators, folder);
    if (start == std::string_view::npos) return {};
    const std::string_view below = resourcePath.substr(start + 1);
    const std::string_view variant = below.substr(0, below.find_first_of(Separators));
    // Only a part with a hyphen counts as a language: "UI/Variants/High/Title" gives an empty
    // view. The result points into the argument, which must outlive it.
    return variant.find('-') == std::string_view::npos ? std::string_view() : variant;
}

std::string SundriesFunc::GetAssetPathConvertedVariant(std::string assetPath, std::string_view originalVariant,
                                                       std::string_view originalQuality) {
    // Both replacements cover the whole path, so an original that also occurs in the file name is
    // changed there too.
    ReplaceAll(assetPath, originalVariant, LocalizationManager::Instance().variant());
    ReplaceAll(assetPath, originalQuality, engine::EnumText(Config::Instance().customUIQuality()));
    return assetPath;
}

std::string SundriesFunc::GetSignalTextAssetString(const SignalTextAsset& value) {
    if (const auto* path = std::get_if<std::string>(&value)) return *path;
    // The variant may hold a reference that is itself empty, so that is checked before the name is
    // read.
    const auto* asset = std::get_if<engine::AssetRef<engine::Object>>(&value);
    return asset && *asset ? (*asset)->Name() : std::string();
}

SundriesFunc::GameObjectRef SundriesFunc::GetObjectFromPool(std::string_view resourceOrAssetPath) {
    // Folders play no part in the lookup: two files of one name in different folders lead to the
    // same template.
    return ObjectPoolMng::Instance().GetLoadedObject(engine::AssetNameOf(resourceOrAssetPath));
}

engine::Ref<engine::Object> SundriesFunc::LoadObject(const std::string& path, const engine::ClassTable& assetClass,
                                                     const AssetLoadOptions& options) {
    const bool isBuiltIn = options.from == AssetLoadOptions::From::BuiltIn;
    if (path.empty() || (!isBuiltIn && IsHidden(path))) return nullptr;
    // The pool is asked before anything is read, so poolType and keep have no effect on a request
    // that it answers.
    if (const engine::Ref<engine::Object> pooled = FindInPool(path, assetClass, options.usePool)) return pooled;
    if (isBuiltIn) return engine::Resources::Load(path, assetClass);
    return ResMng::Instance().LoadAssetFromAssetBundle(path, assetClass, options.poolType, options.keep);
}

namespace {

/// Ends an operation however its routine ends, so that nobody waits for ever.
class EndOfLoad {
public:
    explicit EndOfLoad(bool& isLoaded) : m_isLoaded(isLoaded) {}
    EndOfLoad(const EndOfLoad&) = delete;
    // Runs at each co_return, on an exception, and when a routine is destroyed while it waits. The
    // reference is still valid then, because the routine's own pointer to the operation outlives
    // its locals.
    ~EndOfLoad() { m_isLoaded = true; }

private:
    bool& m_isLoaded;
};

/// Loads the bundle over frames if it isn't loaded.
engine::Routine Open(std::shared_ptr<PatchInfo> patchInfo) {
    // The end of this wait doesn't mean that the bundle is open: one that isn't on the device ends
    // it too. Callers therefore look at assetBundle() again.
    if (!patchInfo->assetBundle()) co_await LoadRelatedAssetBundleAsyncOperation::Start(patchInfo, WhenFailed::Restart);
}

/// A bundle that has yet to be downloaded is no fault: the start asks for fonts and tables before the first patch.
void ReportMissingBundle(const std::string& path, const PatchInfo& patchInfo) {
    if (patchInfo.downloadAndLoadState < PatchInfo::DownloadAndLoadState::Decompressed) return;
    ZTCrash::ReportCustomLog("assetBundle is null!!!",
                             engine::Format("Load Asset Name : {0}, Patch Info State {1}, Patch Info Name {2}", path,
                                            engine::EnumText(patchInfo.downloadAndLoadState), patchInfo.name));
}

} // namespace

// Static, with the operation passed as a shared pointer by value, so that the operation lives
// until the routine ends even if whoever asked lets it go. The class table is only referred to and
// must outlive the load.
engine::Routine AbstractLoadAssetAsyncOperation::LoadObject(std::shared_ptr<AbstractLoadAssetAsyncOperation> self,
                                                            std::string path, const engine::ClassTable& assetClass,
                                                            AssetLoadOptions options) {
    const EndOfLoad end(self->m_isLoaded);
    if (path.empty() || IsHidden(path)) co_return;
    self->m_asset = FindInPool(path, assetClass, options.usePool);
    if (self->m_asset) co_return;

    if (options.from == AssetLoadOptions::From::BuiltIn) {
        if (!options.loadAsync) {
            self->m_asset = engine::Resources::Load(path, assetClass);
            co_return;
        }
        const std::shared_ptr<engine::AssetLoad> load = engine::Resources::LoadOverFrames(path, assetClass);
        co_await load;
        self->m_asset = load->GetAsset();
        co_return;
    }

    const std::shared_ptr<AllPatchInfo> catalogue = Catalogue();
    const std::shared_ptr<PatchInfo> patchInfo = catalogue ? catalogue->TryGetPatchInfoByAssetPath(path) : nullptr;
    // A path that the catalogue doesn't know ends like other failed loads, with the flag set and
    // the asset absent.
    if (!patchInfo) co_return;
    co_await Open(patchInfo);
    if (!patchInfo->assetBundle()) co_return ReportMissingBundle(path, *patchInfo);
    if (options.loadAsync) {
        const std::shared_ptr<engine::AssetLoad> load = patchInfo->assetBundle()->LoadOverFrames(path, assetClass);
        co_await load;
        self->m_asset = load->GetAsset();
    } else {
        self->m_asset = patchInfo->assetBundle()->Load(path, assetClass);
    }
    // Has to come after the asset was taken from the bundle. Assets::Keep is passed because
    // m_asset still needs what was loaded.
    if (ResMng::Instance().enableUnloadImmediate())
        AssetBundleManager::Instance()->UnloadAssetBundle(*patchInfo, AssetBundleManager::Assets::Keep);
    if (options.keep == ResMng::Keep::Yes) DontDestroyManager::Instance().Add(options.poolType, path, patchInfo->name);
}

// A built-in scene goes straight to the load; one from a bundle is loaded only when its bundle is
// open and lists it. Nothing here sets m_asset, so the end of the operation doesn't tell whether
// the scene came.
engine::Routine AbstractLoadAssetAsyncOperation::LoadScene(std::shared_ptr<AbstractLoadAssetAsyncOperation> self,
                                                           std::string sceneName, AssetLoadOptions::From from) {
    const EndOfLoad end(self->m_isLoaded);
    if (sceneName.empty()) co_return;
    if (from == AssetLoadOptions::From::AssetBundles) {
        const std::shared_ptr<AllPatchInfo> catalogue = Catalogue();
        // Two lookups lead to the bundle: the scene's name gives the bundle's name, and that gives
        // the patch info. Either may find nothing.
        const SceneInfo* scene = catalogue ? catalogue->GetSceneAssetBundle(sceneName) : nullptr;
        const std::shared_ptr<PatchInfo> patchInfo =
            scene ? catalogue->TryGetPatchInfoByName(scene->assetBundleName) : nullptr;
        if (!patchInfo) co_return;
        co_await Open(patchInfo);
        if (!patchInfo->assetBundle()) co_return;
        const std::vector<std::string>& paths = patchInfo->assetBundle()->ScenePaths();
        // The bundle lists paths while the caller gives a bare name, so each path is reduced to
        // its asset name before the two are compared.
        if (std::ranges::find(paths, sceneName, engine::AssetNameOf) == paths.end()) co_return;
    }
    // When only this routine knows of the load, a reset has dropped who asked, and leads somewhere else.
    if (self.use_count() > 1) co_await engine::Scenes::LoadOverFrames(sceneName);
}

std::shared_ptr<LoadSceneAsyncOperation> LoadSceneAsyncOperation::Start(std::string sceneName,
                                                                        AssetLoadOptions::From from) {
    // The pointer held here counts as a user of the operation, so a routine that reaches its last
    // step before this returns still loads the scene.
    auto operation = std::make_shared<LoadSceneAsyncOperation>();
    engine::AsyncStepExecutor::Start(LoadScene(operation, std::move(sceneName), from));
    return operation;
}

} // namespace game
