/// The assets of one set of files, the built-in content or a bundle: found by path and class, each made once.
#pragma once

#include "engine/content/ContentFiles.h"
#include "engine/content/Resources.h"

#include <functional>
#include <memory>
#include <unordered_map>

namespace engine {

/// Built-in files go by their exact short path, those of a bundle in any letter case if none has the right one. Who
/// asks a bundle itself gets its files also by their file name alone; references go by paths.
enum class ShelfKind { BuiltIn, Bundle };

/// The bytes of a file, and what its extension's preparation made of them.
struct FileContent {
    FileResult<std::string> bytes;
    std::shared_ptr<const void> prepared;
};

using PrepareFile = std::function<std::shared_ptr<const void>(std::string_view bytes)>;
/// What the file's extension asks for; may be none. To be asked on the main thread.
PrepareFile PreparationOf(const ContentFiles& files, size_t file);
/// On any thread.
std::shared_ptr<FileContent> ReadAndPrepare(const ContentFiles& files, size_t file, const PrepareFile& prepare);

class AssetShelf : public std::enable_shared_from_this<AssetShelf> {
public:
    AssetShelf(std::shared_ptr<const ContentFiles> files, ShelfKind kind);

    const std::shared_ptr<const ContentFiles>& Files() const { return m_files; }

    Ref<Object> Load(std::string_view path, const ClassTable& assetClass);
    /// As a file of this shelf refers to it: the built-in content is looked through too, and for a bundle other bundles
    /// before it.
    Ref<Object> LoadReferred(std::string_view path, const ClassTable& assetClass);
    std::shared_ptr<AssetLoad> LoadOverFrames(std::string_view path, const ClassTable& assetClass);
    /// The root objects of a scene, which belong to the caller; none for a damaged one.
    std::optional<std::vector<Ref<GameObject>>> ReadScene(size_t file);

    struct Place {
        std::shared_ptr<AssetShelf> shelf;
        size_t file;
        auto operator<=>(const Place&) const = default;
    };
    /// The files that Load and LoadReferred would load; none where there is none or its asset is there already.
    std::optional<Place> FindUnloaded(std::string_view path, const ClassTable& assetClass);
    std::optional<Place> FindUnloadedReferred(std::string_view path, const ClassTable& assetClass);
    /// The file that an asset lies in, and what the file is loaded as: the template of a component, the atlas of a
    /// sprite.
    struct Holder {
        size_t file;
        const ClassTable* fileClass;
    };
    std::optional<Holder> FindHolder(std::string_view path, const ClassTable& assetClass) const {
        return FindHolder(path, assetClass, FindBy::Path);
    }

    /// Used instead of reading the file, for as long as somebody holds it.
    void KeepReadAhead(size_t file, const std::shared_ptr<FileContent>& read) { m_readAhead[file] = read; }

    /// Gives no more assets. What was taken is destroyed too, or stays.
    void Close(bool withAssets);

    /// The open bundles, in the order in which they were loaded.
    static std::vector<std::shared_ptr<AssetShelf>>& OfBundles();

private:
    enum class FindBy { Path, FileName };
    struct Name {
        uint32_t file;
        bool isFileNameAlone;
    };
    struct Made {
        const ClassTable* loaderClass;
        Ref<Object> asset;
    };

    struct HashIgnoringCase {
        size_t operator()(std::string_view text) const;
    };
    struct EqualIgnoringCase {
        bool operator()(std::string_view left, std::string_view right) const;
    };

    std::vector<std::shared_ptr<AssetShelf>> SearchedByReferences();
    std::optional<size_t> FindFile(std::string_view path, const ClassTable& assetClass, FindBy by) const;
    std::optional<Holder> FindHolder(std::string_view path, const ClassTable& assetClass, FindBy by) const;
    std::optional<Holder> FindAsked(std::string_view path, const ClassTable& assetClass) const;
    std::optional<Place> PlaceUnlessMade(const Holder& holder);
    Ref<Object> LoadFrom(const Holder& holder, std::string_view path, const ClassTable& assetClass);
    Ref<Object> LoadFile(size_t file, const ClassTable& assetClass);
    Ref<Object> MakeAsset(size_t file, const ClassTable& loaderClass);
    std::shared_ptr<FileContent> Read(size_t file);
    void NoteLoaded(Object& asset, const std::string& path, int32_t latestBefore);
    void AddName(std::string_view name, size_t file, bool isFileNameAlone);

    std::shared_ptr<const ContentFiles> m_files;
    ShelfKind m_kind;
    bool m_closed = false;
    std::unordered_multimap<std::string_view, Name, HashIgnoringCase, EqualIgnoringCase> m_names;
    std::unordered_map<size_t, std::vector<Made>> m_made;
    std::unordered_map<size_t, std::weak_ptr<FileContent>> m_readAhead;
    std::vector<std::pair<size_t, const ClassTable*>> m_beingMade;
    std::vector<Ref<Object>> m_parts; // what loaders made beside the assets themselves, as the sprites of an atlas
};

/// The built-in content; null before there are folders for it.
std::shared_ptr<AssetShelf> BuiltInShelf();

/// Everything that was made from files, with its full path. Absent entries are left from what lives no more.
struct LoadedAsset {
    Ref<Object> asset;
    std::string path;
};
std::unordered_map<const Object*, LoadedAsset>& LoadedAssets();
bool IsLoadedAsset(const Object& object);

} // namespace engine
