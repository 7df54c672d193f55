/// Content as the client loads it, joined from the small files that people write. A feature adds files, and edits no
/// list that all features share:
///
///     Texts/Shop.texts            KEY "English" "Korean" "Japanese" "Chinese"; become the string tables
///     UI/ShopUI.prefab            is in the view table if its root has a View; every scene is in it too
///     Table/ShopList.csv          is in TableList.xml as "shoplist"
///     Table/ShopList.xml          <Table InverseSearchField="tab"/>: other attributes for that entry
///     Table/GameConfig/Shop.csv   more rows of Table/GameConfig.csv, below the same two head lines
///     UI/Kit/Basket.png           one more sprite of UI/Kit.atlas, on a texture of its own
///     UI/Kit/Shop.atlas           more sprites of it, with their borders and pivots
///     UI/Banner.atlas             is in the atlas table for the folder UI/Banner; the file may be empty
///     Fonts/.../Content.font      the text font of a language; Table/Glyphs.bytes tells what all of them can draw
///
/// What is written by hand into the view table or the atlas table counts first. An atlas also takes in the folders that
/// its entry there names. Templates name the sprites of an atlas with variants by the first of those folders,
/// "UI/Icon/Coin", and get them in the player's quality and language. A key or name that two files give is logged as a
/// warning, and the first one counts.
#pragma once

#include "engine/content/ContentFiles.h"

#include <map>
#include <optional>

namespace engine {
struct ClassTable;
class TextDocument;
} // namespace engine

namespace game {

struct SpriteAtlasItem;

/// The classes of the components that a template's text gives to its root; none for a damaged one.
std::vector<const engine::ClassTable*> RootComponentsIn(const engine::TextDocument& document);

class JoinedContent : public engine::ContentFiles {
public:
    /// The folders "Resources" and "Assets" of the content.
    enum class Half { BuiltIn, Downloaded };

    /// The rows of the tables are enough for who reads nothing else; that takes a fraction of the time.
    enum class Extent { All, Rows };

    /// Logs all faults, and joins what is sound. An engine must exist, and the classes must be registered.
    JoinedContent(const std::string& contentFolder, Half half, Extent extent = Extent::All);

    bool isWhole() const { return m_isWhole; }

    engine::FileResult<std::string> Read(size_t file) const override;
    std::string StampOf(size_t file) const override;

    /// Writes the files that were made by joining. For the built-in half, a client that looks into that folder before
    /// "Resources" has it all.
    engine::FileResult<> WriteJoinedFiles(const std::string& folder) const;

private:
    struct File {
        std::optional<size_t> source; ///< none for a joined one
        std::string bytes;
    };

    void JoinTexts();
    void JoinRows();
    void ListTables();
    void ListViews();
    void ListGlyphs();
    void JoinAtlases();
    void JoinAtlas(const std::string& atlas, const std::vector<std::string>& folders);
    void AddSpritesBoundLate(const SpriteAtlasItem& entry);
    const char* ViewClassOf(const std::string& text, int depth = 0);

    std::vector<std::string> PathsEndingWith(std::string_view end) const;
    std::vector<std::string> PathsIn(const std::string& folder, std::string_view extension) const;
    /// Empty for a file that isn't there.
    std::string BytesOf(const std::string& path);
    void Set(const std::string& path, std::string bytes) { m_files[path] = {std::nullopt, std::move(bytes)}; }
    void Fault(const std::string& message);

    std::string m_contentFolder;
    bool m_isBuiltIn;
    std::string m_root; // what the paths begin with
    engine::FolderFiles m_sources;
    std::map<std::string, File> m_files;
    bool m_isWhole = true;
};

} // namespace game
