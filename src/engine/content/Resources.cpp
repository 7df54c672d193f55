/*
 * Keeps one shelf for the content of the built-in folders and serves asset loads and the engine's
 * requests for scenes from it. Both come through BuiltInShelf, which makes the shelf when it is
 * first needed and again when the folders in use have changed. SetFolders and Withhold only close
 * and drop the shelf, so the next request makes the new one. Scenes are looked for there first and
 * then in the loaded bundles.
 */
#include "engine/content/Resources.h"
#include "engine/base/Error.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/ReadAhead.h"
#include "engine/content/WithheldContent.h"
#include "engine/objects/Scenes.h"
#include "engine/platform/Folders.h"

#include <map>

namespace engine {

namespace {

struct BuiltInContent {
    std::vector<std::string> chosenFolders;
    std::vector<std::string> folders; // that the shelf was made from
    std::string withheld;
    std::shared_ptr<AssetShelf> shelf;
};

BuiltInContent g_builtIn;

/// The files of the folders, without those that are withheld.
class BuiltInFiles : public ContentFiles {
public:
    BuiltInFiles(std::vector<std::string> folders, std::string_view withheld) : m_all(std::move(folders)) {
        for (size_t file = 0; file < m_all.Paths().size(); ++file) {
            // Every path starts with an empty text, so without the first test nothing would be
            // left.
            if (!withheld.empty() && m_all.Paths()[file].starts_with(withheld)) continue;
            m_paths.push_back(m_all.Paths()[file]);
            // Runs in step with m_paths: with the second of three files withheld it holds 0 and 2,
            // so Read(1) reads file 2 of all.
            m_places.push_back(file);
        }
    }
    FileResult<std::string> Read(size_t file) const override { return m_all.Read(m_places[file]); }
    std::string StampOf(size_t file) const override { return m_all.StampOf(m_places[file]); }

private:
    FolderFiles m_all;
    std::vector<size_t> m_places; // among all files
};

// An empty list makes BuiltInShelf give no shelf. As it asks again at each call, the shelf appears
// once the folders are set up.
std::vector<std::string> FoldersInUse() {
    if (!g_builtIn.chosenFolders.empty()) return g_builtIn.chosenFolders;
    try {
        return {Folders::BuiltInContent()};
    } catch (const Error&) {
        return {}; // no folders have been set up yet
    }
}

/// A load that has nothing to wait for.
class NothingToLoad : public AssetLoad {
public:
    bool IsDone() override { return true; }
    float Progress() override { return 1.0f; }
    Ref<Object> GetAsset() const override { return nullptr; }
};

// The first match wins, so a built-in scene hides one of the same name in a bundle.
// "Stages/Forest.scene" answers to "Stages/Forest" and to "Forest".
std::optional<AssetShelf::Place> FindScene(std::string_view name) {
    std::vector<std::shared_ptr<AssetShelf>> shelves{BuiltInShelf()};
    shelves.insert(shelves.end(), AssetShelf::OfBundles().begin(), AssetShelf::OfBundles().end());
    for (const std::shared_ptr<AssetShelf>& shelf : shelves) {
        if (!shelf) continue;
        const std::vector<std::string>& paths = shelf->Files()->Paths();
        for (size_t file = 0; file < paths.size(); ++file) {
            std::string_view path = paths[file];
            if (ExtensionOf(path) != ".scene") continue;
            path.remove_suffix(ExtensionOf(path).size());
            if (path == name || AssetNameOf(paths[file]) == name) return AssetShelf::Place{shelf, file};
        }
    }
    return std::nullopt;
}

/// Answers the engine's questions for scenes.
class SceneSource {
public:
    // Over frames, a call that isn't ready returns early and leaves m_readAhead in place, so that
    // the next call for the same name goes on with it.
    Scenes::SceneContent Give(const std::string& name, bool overFrames) {
        // Scenes load one after the other: what was read for another one belongs to a load that was dropped.
        if (std::exchange(m_name, name) != name) m_readAhead.reset();
        const std::optional<AssetShelf::Place> place = FindScene(name);
        Scenes::SceneContent content;
        if (!place) return content;
        if (overFrames) {
            if (!m_readAhead) {
                m_readAhead = std::make_shared<ReadAhead>();
                m_readAhead->Start(*place, nullptr);
            }
            content.ready = m_readAhead->IsReady();
            content.progress = m_readAhead->Progress();
            if (!content.ready) return content;
        }
        if (auto roots = place->shelf->ReadScene(place->file)) {
            content.found = true;
            content.roots = std::move(*roots);
        }
        // Let go only after ReadScene; a later load of the same scene starts a new one.
        m_readAhead.reset();
        // The engine copies them inside this call's frame.
        for (const Ref<GameObject>& root : content.roots)
            Destroy(root);
        return content;
    }

private:
    std::string m_name;
    std::shared_ptr<ReadAhead> m_readAhead; // of that scene
};

} // namespace

std::shared_ptr<AssetShelf> BuiltInShelf() {
    std::vector<std::string> folders = FoldersInUse();
    if (!g_builtIn.shelf || folders != g_builtIn.folders) {
        if (g_builtIn.shelf) g_builtIn.shelf->Close(false);
        g_builtIn.shelf.reset();
        if (!folders.empty())
            g_builtIn.shelf = std::make_shared<AssetShelf>(std::make_shared<BuiltInFiles>(folders, g_builtIn.withheld),
                                                           ShelfKind::BuiltIn);
        g_builtIn.folders = std::move(folders);
    }
    return g_builtIn.shelf;
}

// Drops the shelf even if the folders are the same, since BuiltInShelf would otherwise keep it and
// not see files that came later.
void Resources::SetFolders(std::vector<std::string> folders) {
    g_builtIn.chosenFolders = std::move(folders);
    if (g_builtIn.shelf) g_builtIn.shelf->Close(false);
    g_builtIn.shelf.reset();
}

void Resources::Withhold(std::string pathStart) {
    g_builtIn.withheld = std::move(pathStart);
    // The folders stay as they are; the call is there to drop the shelf, as paths are filtered
    // only when BuiltInFiles is made.
    SetFolders(g_builtIn.chosenFolders);
}

Ref<Object> Resources::Load(std::string_view path, const ClassTable& assetClass) {
    const std::shared_ptr<AssetShelf> shelf = BuiltInShelf();
    return shelf ? shelf->Load(path, assetClass) : nullptr;
}

std::shared_ptr<AssetLoad> Resources::LoadOverFrames(std::string_view path, const ClassTable& assetClass) {
    const std::shared_ptr<AssetShelf> shelf = BuiltInShelf();
    // A finished load instead of null, so that callers can wait for it as for any other.
    if (!shelf) return std::make_shared<NothingToLoad>();
    return shelf->LoadOverFrames(path, assetClass);
}

// The function shares ownership of the source, which keeps its name and read-ahead from call to
// call.
void Resources::ServeScenes() {
    const auto source = std::make_shared<SceneSource>();
    Scenes::SetSource([source](const std::string& name, bool overFrames) { return source->Give(name, overFrames); });
}

std::string Resources::PathOf(const Object& asset) {
    // The test comes first because at() throws for an asset that isn't listed.
    return IsLoadedAsset(asset) ? LoadedAssets().at(&asset).path : "";
}

} // namespace engine
