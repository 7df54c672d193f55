/*
 * Opens asset bundles, at once or on the thread pool, and gives out the bundle already loaded when
 * the same file is asked for again. Both ways build a new bundle in BundleLoad::Take, which puts
 * the opened file behind a shelf and records both. Two static lists tie this together: the loaded
 * bundles, and the loads under way by file, through which a second request joins the first. A
 * bundle then passes requests for assets on to its shelf until it is unloaded.
 */
#include "engine/content/bundles/AssetBundle.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/bundles/BundleFile.h"
#include "engine/platform/ThreadPool.h"

#include <map>

namespace engine {

CLASS_TABLE(AssetBundle)

class BundleLoad;

namespace {

using OpenedFile = FileResult<std::shared_ptr<const BundleFile>>;

std::vector<Ref<AssetBundle>>& Loaded() {
    static std::vector<Ref<AssetBundle>> bundles;
    // Bundles destroyed since the last call drop out here, so this must not be called again while
    // going through the returned list.
    std::erase_if(bundles, [](const Ref<AssetBundle>& bundle) { return !bundle; });
    return bundles;
}

std::map<std::string, std::weak_ptr<BundleLoad>>& LoadsUnderWay() {
    static std::map<std::string, std::weak_ptr<BundleLoad>> loads;
    return loads;
}

} // namespace

class BundleLoad : public AssetBundleLoad, public std::enable_shared_from_this<BundleLoad> {
public:
    explicit BundleLoad(std::string file) : m_file(std::move(file)) {}
    ~BundleLoad() override {
        // A finished load has removed its entry already, and by now a newer load may stand under
        // the same file.
        if (!m_done) LoadsUnderWay().erase(m_file);
    }

    void Start(BundleCheck check) {
        auto opened = std::make_shared<OpenedFile>();
        // The worker writes only to `opened`; the static lists have no lock and are left to the
        // second function. That function holds the load, which so lives on even if the caller
        // drops it.
        ThreadPool::Run([file = m_file, check, opened] { *opened = BundleFile::Open(file, check); },
                        [load = shared_from_this(), opened](ThreadPool::Outcome) { load->Finish(*opened); });
    }

    /// Does nothing once it is done: a load at once may have been faster.
    void Finish(const OpenedFile& opened) {
        if (m_done) return;
        m_bundle = Take(m_file, opened);
        m_done = true;
        LoadsUnderWay().erase(m_file);
    }

    static Ref<AssetBundle> FindLoaded(const std::string& file) {
        for (const Ref<AssetBundle>& bundle : Loaded())
            if (bundle->m_file == file) return bundle;
        return nullptr;
    }

    bool IsDone() override { return m_done; }
    float Progress() override { return m_done ? 1.0f : 0.0f; }
    Ref<AssetBundle> GetBundle() const override { return m_bundle; }

    static Ref<AssetBundle> Take(const std::string& file, const OpenedFile& opened) {
        // Looked up again, since the same file may have been loaded while this one was being
        // opened; the newly opened one is then not used.
        if (const Ref<AssetBundle> loaded = FindLoaded(file)) return loaded;
        if (!opened) {
            Log::Error(file + ": " + opened.error().message);
            return nullptr;
        }
        const auto shelf = std::make_shared<AssetShelf>(*opened, ShelfKind::Bundle);
        AssetShelf::OfBundles().push_back(shelf);
        const Ref<AssetBundle> bundle = new AssetBundle(file, shelf);
        Loaded().push_back(bundle);
        return bundle;
    }

private:
    std::string m_file;
    Ref<AssetBundle> m_bundle;
    bool m_done = false;
};

// "Data/Level.pack" gives the name "Level.pack". Without a slash rfind gives npos, and adding 1
// wraps to 0, so the whole text is the name.
AssetBundle::AssetBundle(const std::string& file, std::shared_ptr<AssetShelf> shelf)
    : m_file(file), m_name(file.substr(file.rfind('/') + 1)), m_shelf(std::move(shelf)) {
    for (const std::string& path : m_shelf->Files()->Paths())
        (ExtensionOf(path) == ".scene" ? m_scenePaths : m_assetPaths).push_back(path);
}

AssetBundle::~AssetBundle() {
    // Unload empties `m_shelf` before it destroys the bundle, so this closes the shelf only for a
    // bundle destroyed in another way.
    if (m_shelf) m_shelf->Close(false);
}

Ref<AssetBundle> AssetBundle::LoadFromFile(const std::string& file, BundleCheck check) {
    if (const Ref<AssetBundle> loaded = BundleLoad::FindLoaded(file)) return loaded;
    const auto underWay = LoadsUnderWay().find(file);
    const std::shared_ptr<BundleLoad> load = underWay == LoadsUnderWay().end() ? nullptr : underWay->second.lock();
    const OpenedFile opened = BundleFile::Open(file, check);
    if (!load) return BundleLoad::Take(file, opened);
    // Whoever waits on the pending load gets this bundle too, or null if opening failed.
    load->Finish(opened);
    return load->GetBundle();
}

std::shared_ptr<AssetBundleLoad> AssetBundle::LoadFromFileOverFrames(const std::string& file, BundleCheck check) {
    std::weak_ptr<BundleLoad>& underWay = LoadsUnderWay()[file];
    if (std::shared_ptr<BundleLoad> load = underWay.lock()) return load;
    const auto load = std::make_shared<BundleLoad>(file);
    underWay = load;
    load->Start(check);
    return load;
}

std::vector<Ref<AssetBundle>> AssetBundle::AllLoaded() {
    return Loaded();
}

void AssetBundle::UnloadAll(bool withAssets) {
    for (const Ref<AssetBundle>& bundle : AllLoaded())
        bundle->Unload(withAssets);
}

Ref<Object> AssetBundle::Load(std::string_view path, const ClassTable& assetClass) {
    return m_shelf ? m_shelf->Load(path, assetClass) : nullptr;
}

std::shared_ptr<AssetLoad> AssetBundle::LoadOverFrames(std::string_view path, const ClassTable& assetClass) {
    if (!m_shelf) throw Error("\"" + m_name + "\" is unloaded");
    return m_shelf->LoadOverFrames(path, assetClass);
}

void AssetBundle::Unload(bool withAssets) {
    if (!m_shelf) return;
    m_shelf->Close(withAssets);
    m_shelf.reset();
    DestroyNow(this);
}

} // namespace engine
