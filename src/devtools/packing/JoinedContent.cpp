/*
 * Turns the loose pieces of a content folder into the files that are shipped: string tables,
 * tables with their added rows, lists of tables, views and sprites, and a map of drawable
 * characters. The constructor does the work in steps that share m_files, where a path leads either
 * to a source file on disk or to bytes made here. A step reads through BytesOf, erases pieces that
 * went into something else and puts its result back with Set, so later steps see what earlier ones
 * made. Faults are logged and noted while the work goes on. Read and StampOf then serve the result
 * by its place in m_paths, and WriteJoinedFiles writes out just the made files.
 */
#include "devtools/packing/JoinedContent.h"

#include "assets/atlases/SpriteAtlasTables.h"
#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/FontAsset.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/text/TextDocument.h"
#include "engine/content/text/TextForm.h"
#include "engine/draw/assets/Picture.h"
#include "tables/GTableMng.h"
#include "tables/TableFile.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/views/View.h"

#include <array>
#include <set>
#include <sstream>

#include <pugixml.hpp>

namespace game {

using engine::AssetNameOf;
using engine::Format;
using engine::TextDocument;

namespace {

// The extension counts with its dot, so callers add ".prefab" or ".csv" to what is left.
std::string WithoutExtension(const std::string& path) {
    return path.substr(0, path.size() - engine::ExtensionOf(path).size());
}

// "a/b/c.png" gives "a/b"; a path without a slash gives an empty folder.
std::string FolderOf(const std::string& path) {
    const size_t slash = path.rfind('/');
    return slash == std::string::npos ? "" : path.substr(0, slash);
}

/// Remembers which file has given a key.
class KeyOwners {
public:
    /// False if another file was first.
    bool Claim(std::string_view key, const std::string& path) {
        // try_emplace leaves an entry that is there, so the first file keeps the key. The same
        // file may claim its key again and gets true: repeats within one file have to be noticed
        // by the caller.
        const std::string& owner = m_owners.try_emplace(std::string(key), path).first->second;
        if (owner != path) engine::Log::Warning(Format("{0}: {1} is in {2} already", path, key, owner));
        return owner == path;
    }

private:
    std::map<std::string, std::string> m_owners;
};

/// A table asset while it is being filled; a new one if there is no text for it.
template <class Table>
class TableInWork {
public:
    TableInWork(const std::string& path, const std::string& text) {
        // The name of the class with an empty body is the shortest text that the reader can make
        // such an asset from.
        const std::string bytes = text.empty() ? std::string(Table::Class().name) + " {}" : text;
        m_asset = engine::TextForm::ReadDataAsset({path, bytes, nullptr, nullptr});
    }
    // Ends the asset together with this object, so a reference that List gave must not be used
    // after it.
    ~TableInWork() { engine::DestroyNow(m_asset); }

    /// False for a damaged one.
    explicit operator bool() const { return m_asset && m_asset->template As<Table>(); }

    /// The lists that only tools fill.
    template <class Item>
    std::vector<Item>& List(std::string_view field) {
        // The field is looked up by its name at run time and the cast is unchecked: the name must
        // exist in Table, and Item must be exactly the type of its elements.
        return *static_cast<std::vector<Item>*>(Table::Class().FindField(field)->In(m_asset.Get()));
    }

    std::string Text() const { return engine::TextForm::Write(*m_asset); }

private:
    engine::Ref<engine::DataAsset> m_asset;
};

} // namespace

// Texts come before rows, since a string table made from them is a .csv that may have a folder of
// further rows. The lists come after both, to see the finished files. m_root and m_sources are
// made from m_isBuiltIn, so the class has to declare that one before them.
JoinedContent::JoinedContent(const std::string& contentFolder, Half half, Extent extent)
    : m_contentFolder(contentFolder),
      m_isBuiltIn(half == Half::BuiltIn),
      m_root(m_isBuiltIn ? "" : "Assets/Resources/"),
      m_sources({contentFolder + (m_isBuiltIn ? "/Resources" : "/Assets")}, m_isBuiltIn ? "" : "Assets/") {
    // Only the index is kept here. The bytes of a source file are read when somebody asks for
    // them.
    for (size_t source = 0; source < m_sources.Paths().size(); ++source)
        m_files[m_sources.Paths()[source]].source = source;
    if (extent == Extent::All) JoinTexts();
    JoinRows();
    if (extent == Extent::All) {
        if (!m_isBuiltIn) ListTables();
        if (!m_isBuiltIn) ListGlyphs();
        ListViews();
        JoinAtlases();
    }
    // Has to be last: the steps above add and erase files, while Read and StampOf count on a list
    // that no longer changes. It has the sorted order of the map.
    for (const auto& [path, file] : m_files)
        m_paths.push_back(path);
}

engine::FileResult<std::string> JoinedContent::Read(size_t file) const {
    const File& found = m_files.at(m_paths[file]);
    return found.source ? m_sources.Read(*found.source) : found.bytes;
}

std::string JoinedContent::StampOf(size_t file) const {
    const File& found = m_files.at(m_paths[file]);
    // A made file has no source on disk to take a stamp from, so the general way of the base class
    // serves for it.
    return found.source ? m_sources.StampOf(*found.source) : ContentFiles::StampOf(file);
}

// Source files are passed over. The first failure ends it and is returned; what was written before
// stays in the folder.
engine::FileResult<> JoinedContent::WriteJoinedFiles(const std::string& folder) const {
    for (const auto& [path, file] : m_files) {
        if (file.source) continue;
        if (auto made = engine::Files::MakeFolders(folder + "/" + FolderOf(path)); !made) return made;
        if (auto written = engine::Files::Write(folder + "/" + path, file.bytes); !written) return written;
    }
    return {};
}

// Gives copies in sorted order, so that callers can erase and set files while they go through the
// list.
std::vector<std::string> JoinedContent::PathsEndingWith(std::string_view end) const {
    std::vector<std::string> paths;
    for (const auto& [path, file] : m_files)
        if (path.ends_with(end)) paths.push_back(path);
    return paths;
}

std::vector<std::string> JoinedContent::PathsIn(const std::string& folder, std::string_view extension) const {
    std::vector<std::string> paths;
    const std::string start = folder + "/";
    // Paths with the same start lie side by side in the sorted map, so the search jumps to the
    // first and stops after the last. The folder is compared too, as deeper files share that
    // start: for "T/Item", "T/Item/a.csv" is taken and "T/Item/b/c.csv" is not.
    for (auto file = m_files.lower_bound(start); file != m_files.end() && file->first.starts_with(start); ++file)
        if (file->first.ends_with(extension) && FolderOf(file->first) == folder) paths.push_back(file->first);
    return paths;
}

// Empty for a path that isn't there, which callers use to begin a new file. A failed read is empty
// as well, but is noted as a fault.
std::string JoinedContent::BytesOf(const std::string& path) {
    const auto found = m_files.find(path);
    if (found == m_files.end()) return {};
    if (!found->second.source) return found->second.bytes;
    engine::FileResult<std::string> bytes = m_sources.Read(*found->second.source);
    if (!bytes) Fault(path + ": " + bytes.error().message);
    return bytes ? std::move(*bytes) : "";
}

// Nothing is thrown, so one run can tell of several faults. Each caller decides what it leaves
// out.
void JoinedContent::Fault(const std::string& message) {
    engine::Log::Error(message);
    m_isWhole = false;
}

// Texts

namespace {

/// In the order of a ".texts" file.
constexpr std::array TextVariants{"en-us", "ko-kr", "ja-jp", "zh-cn"};

// A row must stay on one line, so a line break becomes a backslash and an n. A text with a comma
// is put in quotes, or it would count as two cells: Yes, sir becomes "Yes, sir".
std::string TextCell(std::string text) {
    StringExtension::ReplaceAll(text, "\n", "\\n");
    return text.find_first_of(",\"") == std::string::npos ? text : '"' + text + '"';
}

} // namespace

// Without any ".texts" file nothing is set, and string tables that are there as .csv stay as they
// are. Otherwise one pass fills both forms, the single table with all languages and the table per
// language, and the half decides which is kept.
void JoinedContent::JoinTexts() {
    const std::vector<std::string> paths = PathsEndingWith(".texts");
    if (paths.empty()) return;
    // Two head lines, as many as JoinRows sets apart from the rows.
    std::string builtIn = "Key,Korean,English,Japan,China\nstring,string,string,string,string\n";
    std::vector<std::string> downloaded(TextVariants.size(), "Key,text\nstring,string\n");
    KeyOwners keys;
    for (const std::string& path : paths) {
        const TextDocument document(BytesOf(path));
        // Must follow BytesOf, which finds the file through m_files. The file goes even if it
        // turns out to be faulty.
        m_files.erase(path);
        if (const auto& fault = document.FirstFault()) {
            Fault(Format("{0}:{1}: {2}", path, document.PlaceOf(fault->start), fault->message));
            continue;
        }
        std::set<std::string> ownKeys;
        // The loop has no step of its own: the inner one moves on over the texts and stops at the
        // first node that is none, which is the next key. So a key with three texts costs only its
        // own entry, and reading goes on at the key after it.
        for (const TextDocument::Node* node = document.First(); node;) {
            const TextDocument::Node& keyNode = *node;
            const std::string key = document.TextOf(keyNode);
            std::vector<std::string> cells;
            while ((node = document.Next(*node)) && node->kind == TextDocument::Kind::Text)
                cells.push_back(TextCell(document.TextOf(*node)));
            if (keyNode.kind != TextDocument::Kind::Word || cells.size() != TextVariants.size()) {
                Fault(Format(R"({0}:{1}: here stands KEY "English" "Korean" "Japanese" "Chinese")", path,
                             document.PlaceOf(keyNode.start)));
                continue;
            }
            // Claim says yes to a second claim by the same file, so a repeat within it is told
            // here. It is a warning only, and the row still goes in.
            if (!ownKeys.insert(key).second)
                engine::Log::Warning(
                    Format("{0}:{1}: {2} is in this file already", path, document.PlaceOf(keyNode.start), key));
            if (!keys.Claim(key, path)) continue;
            // The texts stand in the order of TextVariants, English first, but this table has
            // Korean first, hence cells[1] before cells[0].
            builtIn += key + ',' + cells[1] + ',' + cells[0] + ',' + cells[2] + ',' + cells[3] + '\n';
            // The check above made sure that there are as many cells as variants, so the index
            // fits both lists.
            for (size_t language = 0; language < cells.size(); ++language)
                downloaded[language] += key + ',' + cells[language] + '\n';
        }
    }
    if (m_isBuiltIn) return Set("Table/StringTable.csv", std::move(builtIn));
    // Korean, for one, goes to "Assets/Resources/Table/Variants/ko-kr/StringTable_New.csv".
    for (size_t language = 0; language < TextVariants.size(); ++language)
        Set(Format("{0}Table/Variants/{1}/StringTable_New.csv", m_root, TextVariants[language]),
            std::move(downloaded[language]));
}

// Tables

namespace {

/// "; it has chrExp where that has charExp"
std::string FirstDifference(std::string head, std::string wantedHead) {
    // With commas for line breaks, both head lines are compared as one row of words. The words
    // point into these two parameters, which are copies for that reason.
    for (std::string* lines : {&head, &wantedHead})
        std::ranges::replace(*lines, '\n', ',');
    const std::vector<std::string_view> words = StringExtension::Split(head, ',');
    const std::vector<std::string_view> wanted = StringExtension::Split(wantedHead, ',');
    // Stops at the first pair that differs. If one head is merely the beginning of the other,
    // there is no such pair and nothing is added to the message.
    const auto [own, others] = std::ranges::mismatch(words, wanted);
    return own == words.end() || others == wanted.end() ? "" : Format("; it has {0} where that has {1}", *own, *others);
}

} // namespace

// The pieces of "Item.csv" are the .csv files right in the folder "Item" beside it. They are
// checked one by one, and their rows go below those of the table under a single head.
void JoinedContent::JoinRows() {
    constexpr size_t HeadLines = 2;
    for (const std::string& table : PathsEndingWith(".csv")) {
        std::vector<std::string> pieces = PathsIn(WithoutExtension(table), ".csv");
        if (pieces.empty()) continue;
        // The table goes first: its head is the measure for the pieces, and its rows win where a
        // piece has the same key.
        pieces.insert(pieces.begin(), table);
        std::string head;
        std::string rows;
        KeyOwners keys;
        for (const std::string& path : pieces) {
            std::string text = BytesOf(path);
            std::erase(text, '\r'); // as spreadsheets end their lines
            m_files.erase(path);
            // The lines are views into text, which must stay unchanged until the rows are copied.
            // Empty ones are dropped, so a line break at the end makes no row.
            std::vector<std::string_view> lines = StringExtension::Split(text, '\n');
            std::erase(lines, "");
            const std::string ownHead = lines.size() < HeadLines ? "" : Format("{0}\n{1}\n", lines[0], lines[1]);
            if (path == table) head = ownHead;
            try {
                (void)TableFile::FromBytes(text); // raises an Error for what is no table at all
                ShippedTable(path, text);         // a fault is to be named by the line of this file
                if (ownHead != head)
                    throw engine::Error("its two head lines aren't those of " + table + FirstDifference(ownHead, head));
            } catch (const engine::Error& error) {
                Fault(path + ": " + error.what());
                // Where the first column is Key, only the faulty file is left out and the others
                // are still joined. For other tables the head is cleared, so nothing is set below,
                // and the table, erased above, is missing from the content.
                if (head.starts_with("Key,")) continue;
                head.clear();
                break; // it would seem to be the others' fault
            }
            // The key is what stands before the first comma: 101 for "101,Sword". A line without a
            // comma is a key as a whole.
            for (size_t line = HeadLines; line < lines.size(); ++line)
                if (keys.Claim(lines[line].substr(0, lines[line].find(',')), path)) rows.append(lines[line]) += '\n';
        }
        if (!head.empty()) Set(table, head + rows);
    }
}

// A list that the content brings along is left alone. Otherwise a table gets an entry if it has a
// .csv or an .xml in the list's folder, and the .xml gives the entry its attributes.
void JoinedContent::ListTables() {
    if (m_files.contains(GTableMng::AssetPath)) return;
    // A set, so that a table with both files is listed once.
    std::set<std::string> tables;
    for (const char* extension : {".csv", ".xml"})
        for (const std::string& path : PathsIn(FolderOf(GTableMng::AssetPath), extension))
            tables.insert(WithoutExtension(path));

    pugi::xml_document list;
    pugi::xml_node root = list.append_child("TableList");
    for (const std::string& table : tables) {
        const std::string path = table + ".xml";
        const std::string text = m_files.contains(path) ? BytesOf(path) : "<Table/>";
        // What the .xml says moves into the list, so the file itself isn't shipped.
        m_files.erase(path);
        pugi::xml_document own;
        if (!own.load_string(text.c_str()) || !own.child("Table")) {
            Fault(path + R"(: here stands <Table ATTRIBUTE="VALUE" .../>)");
            continue;
        }
        // Copied, because the document it was read into ends with this turn of the loop.
        pugi::xml_node entry = root.append_copy(own.child("Table"));
        // Attributes written in the .xml are kept; only those that lack are filled in.
        if (!entry.attribute("Name")) entry.append_attribute("Name") = engine::ToLower(AssetNameOf(path)).c_str();
        if (!entry.attribute("FileName")) entry.append_attribute("FileName") = (table + ".csv").c_str();
    }
    std::ostringstream text;
    list.save(text);
    Set(GTableMng::AssetPath, text.str());
}

// Fonts

/// What one player types, players of all languages read: a character counts if the text font of each can draw it. There
/// is a bit for each UTF-16 unit, the highest of a byte first. Halves of pairs, which emoji are made of, have none.
void JoinedContent::ListGlyphs() {
    // Takes the same folder and the same start of paths as m_sources has in this half, so paths
    // from m_files can be loaded from the shelf as they are.
    const auto files = std::make_shared<engine::FolderFiles>(std::vector{m_contentFolder + "/Assets"}, "Assets/");
    const auto shelf = std::make_shared<engine::AssetShelf>(files, engine::ShelfKind::BuiltIn);
    std::vector<std::shared_ptr<engine::Font>> fonts;
    for (const std::string& path : PathsEndingWith("/Content.font"))
        if (const auto font = shelf->Load(path, engine::FontAsset::Class()))
            fonts.push_back(font->As<engine::FontAsset>()->GetFont());
    // The fonts are held by shared pointers of their own, so they can still be asked after the
    // shelf is closed.
    shelf->Close(true);
    // For an empty list all_of is true, and every character would count as drawable.
    if (fonts.empty()) return;

    // 65536 units at 8 to a byte make 8192 bytes.
    std::string bits(0x10000 / 8, '\0');
    for (size_t unit = 0; unit < bits.size() * 8; ++unit) {
        const auto canDraw = [unit](const auto& font) { return font->HasGlyph(static_cast<char32_t>(unit)); };
        // For "A", unit 65, that is byte 8 and the bit 0x80 >> 1, which is 0x40.
        if (std::ranges::all_of(fonts, canDraw)) bits[unit / 8] |= static_cast<char>(0x80 >> unit % 8);
    }
    Set(m_root + "Table/Glyphs.bytes", std::move(bits));
}

// Views

std::vector<const engine::ClassTable*> RootComponentsIn(const TextDocument& document) {
    using Kind = TextDocument::Kind;
    // The first block at the top level is the body of the root; the words before it are passed
    // over. A text with a fault has no components here.
    const TextDocument::Node* body = document.FirstFault() ? nullptr : document.First();
    while (body && body->kind != Kind::Block)
        body = document.Next(*body);
    std::vector<const engine::ClassTable*> components;
    if (!body) return components;

    bool isChild = false; // an object may have the name of a class
    for (const TextDocument::Node* node = document.First(*body); node; node = document.Next(*node)) {
        const std::string_view word = node->kind == Kind::Word ? document.Source(*node) : "";
        // Stays true from the word that opens a child until the block of that child has passed. In
        // "object Button { }" the name Button is therefore not taken for a component of the root,
        // while a class name after the block is looked up again.
        isChild = node->kind != Kind::Block && (isChild || word == "object" || word == "copy" || word == "change");
        const engine::ClassTable* component = isChild ? nullptr : engine::Classes::Find(word);
        if (component && component->Is(engine::Component::Class())) components.push_back(component);
    }
    return components;
}

/// Null for a template whose root has no view. What is wrong with the text is passed over: its reader will say it.
const char* JoinedContent::ViewClassOf(const std::string& text, int depth) {
    constexpr int DeepestCopy = 16; // ends a template that copies itself
    const TextDocument document(text);
    // A view on the root itself goes before one that it would get from the template it copies.
    for (const engine::ClassTable* component : RootComponentsIn(document))
        if (component->Is(View::Class())) return component->name;

    const TextDocument::Node* root = document.FirstFault() ? nullptr : document.First();
    if (!root || !document.Next(*root)) return nullptr;
    if (document.Source(*root) != "copy" || depth == DeepestCopy) return nullptr;
    const std::string written = document.TextOf(*document.Next(*root));
    // The root and the extension are taken off and put on anew, so it doesn't matter whether the
    // template writes them.
    const std::string copied = WithoutExtension(std::string(engine::WithoutAssetRoot(written))) + ".prefab";
    if (m_files.contains(m_root + copied)) return ViewClassOf(BytesOf(m_root + copied), depth + 1);
    // A template may copy a built-in one. While the other half is joined, that one isn't in
    // m_files, so it is read from the folder directly.
    const engine::FileResult<std::string> builtIn = engine::Files::Read(m_contentFolder + "/Resources/" + copied);
    return builtIn ? ViewClassOf(*builtIn, depth + 1) : nullptr;
}

// New entries go behind those that the table asset has already. If the asset can't be read as a
// view table, it is left as it is and a fault is noted.
void JoinedContent::ListViews() {
    const std::string tablePath = m_root + (m_isBuiltIn ? "Table" : "ViewTable") + "/ViewTable.asset";
    TableInWork<ViewTable> table(tablePath, BytesOf(tablePath));
    if (!table) return Fault(tablePath + " is no view table that can be filled");
    // The built-in half finds a view by its resource path without extension, the other by its full
    // asset path; the field that doesn't apply stays empty.
    const auto add = [&](std::string_view list, const std::string& path, const char* viewClass) {
        ViewTable::Item& item = table.List<ViewTable::Item>(list).emplace_back();
        item.m_ItemName = AssetNameOf(path);
        item.m_ResourcePath = m_isBuiltIn ? WithoutExtension(path) : "";
        item.m_AssetPath = m_isBuiltIn ? "" : path;
        item.m_ViewClassName = viewClass;
        item.m_IsBuiltIn = m_isBuiltIn;
    };
    KeyOwners names;
    // The name is claimed only once a view is found, so a template without one can't take the name
    // from a view. Of two views with the same name, the first by path is listed.
    for (const std::string& path : PathsEndingWith(".prefab"))
        if (const char* viewClass = ViewClassOf(BytesOf(path)); viewClass && names.Claim(AssetNameOf(path), path))
            add("m_Views", path, viewClass);
    // Scenes have no view class, and their names aren't checked against those of views.
    for (const std::string& path : PathsEndingWith(".scene"))
        add("m_Scenes", path, "");
    Set(tablePath, table.Text());
}

// Sprites

void JoinedContent::JoinAtlases() {
    // The table's entries say first which folders belong to which atlas. Then atlases without an
    // entry get one, and each that is no piece of another is filled from its folders.
    const std::string tablePath = m_root + (m_isBuiltIn ? "Table" : "ViewTable") + "/SpriteAtlasTable.asset";
    TableInWork<SpriteAtlasTable> table(tablePath, BytesOf(tablePath));
    if (!table) return Fault(tablePath + " is no atlas table that can be filled");
    std::vector<SpriteAtlasItem>& entries = table.List<SpriteAtlasItem>("m_SpriteAtlantes");

    // The keys are written like the paths in m_files, so that an atlas found there can be looked
    // up. takenFolders holds the folders of all atlases together, to recognise pieces.
    std::map<std::string, std::vector<std::string>> foldersOf;
    std::set<std::string> takenFolders;
    for (const SpriteAtlasItem& entry : entries)
        for (const VariantAndItem& variant : entry.variants()) {
            auto& folders = foldersOf[m_isBuiltIn ? variant.resourcePath() + ".atlas" : variant.assetPath()];
            for (const std::string& folder : entry.spriteAssetDirectories())
                takenFolders.insert(folders.emplace_back(m_root + std::string(engine::WithoutAssetRoot(folder))));
        }

    // By their paths, an atlas comes before the pieces in its folder.
    for (const std::string& atlas : PathsEndingWith(".atlas")) {
        // An atlas in a folder that another one takes is a piece of that one. It works in one pass
        // because '.' sorts before '/': "UI.atlas" has taken the folder "UI" before
        // "UI/Icons.atlas" has its turn.
        if (takenFolders.contains(FolderOf(atlas))) continue;
        const std::string own = WithoutExtension(atlas);
        if (!foldersOf.contains(atlas)) {
            VariantAndItem file;
            file.m_ResourcePath = m_isBuiltIn ? own : "";
            file.m_AssetPath = m_isBuiltIn ? "" : atlas;
            // The entry wants the path with its root. In the built-in half paths have none, so it
            // is put in front.
            const std::string folder = m_isBuiltIn ? "Assets/Resources/" + own : own;
            entries.push_back({std::string(AssetNameOf(atlas)), {file}, {folder}, m_isBuiltIn});
        }
        std::vector<std::string>& folders = foldersOf[atlas];
        // The folder with the atlas's own name belongs to it even if its entry lists only others.
        if (std::ranges::find(folders, own) == folders.end()) folders.push_back(own);
        takenFolders.insert(own);
        JoinAtlas(atlas, folders);
    }
    // Comes after the loop, since it reads the sprite names from the joined atlas, with those of
    // pieces and single pictures.
    for (const SpriteAtlasItem& entry : entries)
        if (entry.variants().size() > 1 && !entry.spriteAssetDirectories().empty()) AddSpritesBoundLate(entry);
    Set(tablePath, table.Text());
}

// For an atlas with several variants: each sprite gets a small file that names the atlas by its
// entry and not by a variant. The caller makes sure that there is a variant and a folder, as both
// lists are asked for their first item.
void JoinedContent::AddSpritesBoundLate(const SpriteAtlasItem& entry) {
    const VariantAndItem& first = entry.variants().front();
    const std::string atlas = m_isBuiltIn ? first.resourcePath() + ".atlas" : first.assetPath();
    const std::string folder = m_root + std::string(engine::WithoutAssetRoot(entry.spriteAssetDirectories().front()));
    try {
        engine::ForEachLine(BytesOf(atlas), [&](engine::LineWords& words) {
            if (!words.Take("sprite")) return true;
            // The sprite "coin" in the folder "F" becomes "F/coin.sprite".
            const std::string sprite = folder + "/" + words.Word("the sprite's name");
            // A picture of its own is the same in all variants, and is found as it is.
            if (!m_files.contains(sprite + ".png")) Set(sprite + ".sprite", Format("atlas \"{0}\"", entry.name()));
            return true;
        });
    } catch (const engine::Error& error) {
        Fault(atlas + ": " + error.what());
    }
}

// Adds the text of the pieces to that of the atlas, then an entry for each picture that isn't
// named yet.
void JoinedContent::JoinAtlas(const std::string& atlas, const std::vector<std::string>& folders) {
    const std::string own = BytesOf(atlas);
    std::string text = own;
    for (const std::string& folder : folders) {
        // Pieces have to come before pictures: they name their sheets, and the search below must
        // find those names in the text.
        for (const std::string& piece : PathsIn(folder, ".atlas"))
            text += '\n' + BytesOf(piece);
        for (const std::string& picture : PathsIn(folder, ".png")) {
            const std::string_view path = engine::WithoutAssetRoot(picture);
            if (text.find(path) != std::string::npos) continue; // a sheet, whose sprites are named already
            // A single picture becomes one sprite that covers it wholly: one of 64 by 32 gets the
            // rectangle 0 0 64 32.
            if (const auto size = engine::Picture::SizeOfPng(BytesOf(picture)))
                text += Format("\ntexture \"{0}\"\nsprite \"{1}\" 0 0 {2} {3}", path, AssetNameOf(picture), size->width,
                               size->height);
            else
                Fault(picture + " is no PNG");
        }
    }
    // An atlas that gained nothing isn't set, so one that comes from a source file is still served
    // from there.
    if (text != own) Set(atlas, std::move(text));
}

} // namespace game
