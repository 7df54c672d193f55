/*
 * Makes bundles by running one Packer through fixed steps: share out the files by pattern, compare
 * them with the lists left by the last run, check them, write the bundles, hand over the result.
 * The steps pass their findings on in vectors indexed by a file's place in `Paths()` or by a
 * bundle's place in the list. A file whose path and stamp are unchanged skips the checks and
 * brings its references from the old list; a bundle with nothing new, changed or gone is not
 * written again. Faults are logged where they are found and travel up as false or nullopt.
 */
#include "engine/content/bundles/PackBundles.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/bundles/BundleFile.h"
#include "engine/content/text/TextDocument.h"
#include "engine/content/text/TextForm.h"

#include <map>
#include <sstream>

namespace engine {

namespace {

using Kind = TextDocument::Kind;
using Node = TextDocument::Node;

// Compares letter by letter from the front and calls itself for the rest, so both must run out
// together: a pattern that ends early fits nothing longer.
bool Fits(std::string_view path, std::string_view pattern) {
    if (pattern.empty()) return path.empty();
    if (pattern.front() != '*') {
        // `?` takes one letter but no slash, so "a?c" fits "abc" and not "a/c".
        const bool isFit =
            !path.empty() && (pattern.front() == path.front() || (pattern.front() == '?' && path[0] != '/'));
        return isFit && Fits(path.substr(1), pattern.substr(1));
    }
    // The longer star has to be looked for first, or "**" would be taken as two single stars that
    // both stop at a slash.
    const bool crossesFolders = pattern.starts_with("**");
    pattern.remove_prefix(crossesFolders ? 2 : 1);
    for (;; path.remove_prefix(1)) {
        if (Fits(path, pattern)) return true;
        if (path.empty() || (path.front() == '/' && !crossesFolders)) return false;
    }
}

struct ListedBundle {
    std::string name;
    std::vector<std::string> patterns;
};

// Nullopt means that the list couldn't be read or is malformed, which is logged by then. An empty
// list is no fault and gives an empty vector.
std::optional<std::vector<ListedBundle>> ReadList(const std::string& listFile) {
    const auto text = Files::Read(listFile);
    if (!text) {
        Log::Error(listFile + ": " + text.error().message);
        return std::nullopt;
    }
    const TextDocument document(*text);
    // Gives back nullopt, so that a fault can be logged with its place and returned in one
    // statement.
    const auto fail = [&](uint32_t start, const std::string& message) {
        Log::Error(listFile + ":" + document.PlaceOf(start) + ": " + message);
        return std::nullopt;
    };
    if (const auto& fault = document.FirstFault()) return fail(fault->start, fault->message);

    std::vector<ListedBundle> bundles;
    // Nodes come in pairs, a name and then its list of patterns. The step forward is at the end of
    // the body because it starts from the list, not from the name.
    for (const Node* name = document.First(); name;) {
        const Node* patterns = document.Next(*name);
        if ((name->kind != Kind::Word && name->kind != Kind::Text) || !patterns || patterns->kind != Kind::List)
            return fail(name->start, "here stands NAME [ \"pattern\", ... ]");
        bundles.push_back({document.TextOf(*name), {}});
        for (const Node* pattern = document.First(*patterns); pattern; pattern = document.Next(*pattern))
            bundles.back().patterns.push_back(document.TextOf(*pattern));
        name = document.Next(*patterns);
    }
    return bundles;
}

/// A file as the list beside its bundle remembers it: a line with its path and stamp, then one for each reference.
struct Source {
    // Path, a space and the stamp, as `FindChanges` puts them together. It is the key by which the
    // next run knows the file again, so a change to its form makes every file count as changed
    // once.
    std::string line;
    std::vector<AssetPath> references;
    bool isUnchanged = false;

    // The form that `ReadSources` takes apart again; the two must change together. The path stands
    // last because it may contain spaces.
    std::string Text() const {
        std::string text = line + '\n';
        for (const AssetPath& referred : references)
            text += std::string("\t") + referred.assetClass->name + (referred.isOptional ? " 1 " : " 0 ") +
                    referred.path + '\n';
        return text;
    }
};

/// The references, by the line of their file.
using Sources = std::map<std::string, std::vector<AssetPath>>;

Sources ReadSources(const std::string& text) {
    Sources sources;
    std::istringstream lines(text);
    std::vector<AssetPath>* references = nullptr;
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with('\t')) {
            // The pointer stays good while more lines are added, since a std::map doesn't move its
            // elements.
            references = &sources[line];
            continue;
        }
        std::istringstream words(line);
        std::string className;
        AssetPath referred{};
        // The flag is read as 0 or 1, then `std::ws` skips the space before the path and getline
        // takes all that remains, spaces included.
        std::getline(words >> className >> referred.isOptional >> std::ws, referred.path);
        referred.assetClass = Classes::Find(className);
        // A reference before any file, or to a class that is no longer registered, makes the whole
        // list worthless. With an empty result the bundle's files count as changed and are checked
        // anew.
        if (!references || !referred.assetClass) return {};
        references->push_back(std::move(referred));
    }
    return sources;
}

// Call `Distribute` first, then `FindChanges`, `Verify`, `Write` and `TakeBundles`. `FindChanges`
// may be left out if nothing is to be written; then every file counts as changed.
class Packer {
public:
    // Members are set up in the order of their declaration, not of this list. `m_files` has to be
    // declared before `m_shelf` and `m_bundleOf`, which are made from it.
    Packer(std::shared_ptr<const ContentFiles> files, const ShippedForm& shippedForm)
        : m_shippedForm(shippedForm),
          m_files(std::move(files)),
          m_shelf(std::make_shared<AssetShelf>(m_files, ShelfKind::BuiltIn)),
          m_bundleOf(m_files->Paths().size()),
          m_sources(m_bundleOf.size()) {}
    // Checks load assets into the shelf, so it is closed here, whichever way the caller leaves.
    ~Packer() { m_shelf->Close(true); }

    void Distribute(const std::vector<ListedBundle>& bundles) {
        for (const ListedBundle& listed : bundles) {
            // The bundle's name serves as its file name too. The reference holds only until the
            // next `emplace_back`, thus for this round.
            PackedBundle& bundle = m_bundles.emplace_back(PackedBundle{listed.name, listed.name, {}, {}});
            for (size_t file = 0; file < m_bundleOf.size(); ++file) {
                const std::string& path = m_files->Paths()[file];
                const auto fits = [&](const std::string& pattern) { return Fits(path, pattern); };
                // A file that has a bundle is passed over, which is what makes the first fitting
                // bundle win.
                if (m_bundleOf[file] || std::ranges::none_of(listed.patterns, fits)) continue;
                // The new bundle is already in the vector, so its size is the place counted from
                // 1: the second bundle gives 2 and is found at `m_bundles[1]`.
                m_bundleOf[file] = m_bundles.size();
                bundle.paths.push_back(path);
            }
            if (bundle.paths.empty()) Log::Warning("Nothing goes into the bundle " + bundle.name);
        }
    }

    /// Compares the files with those that the bundles in the folder were made from.
    void FindChanges(const std::string& outputFolder) {
        for (size_t bundle = 0; bundle < m_bundles.size(); ++bundle) {
            const std::string target = outputFolder + "/" + m_bundles[bundle].file;
            const FileResult<std::string> text = Files::Read(target + SourcesExtension);
            // A list without its bundle says nothing of use, so both must be there; otherwise all
            // files of the bundle count as changed.
            const bool isThere = text && Files::Exists(target);
            Sources before = ReadSources(isThere ? *text : "");
            bool isSame = isThere;
            for (size_t file = 0; file < m_bundleOf.size(); ++file) {
                if (m_bundleOf[file] != bundle + 1) continue;
                Source& source = m_sources[file];
                source.line = m_files->Paths()[file] + " " + m_files->StampOf(file);
                // Taking the entry out, not just finding it, leaves in `before` what no file of
                // today matches.
                auto known = before.extract(source.line);
                // An unchanged file isn't read by `VerifyFile`, so its references have to come
                // from the old list.
                if (known) source.references = std::move(known.mapped());
                source.isUnchanged = !known.empty();
                isSame &= source.isUnchanged;
            }
            // What is left in `before` has been removed, changed or moved elsewhere. If three
            // files were listed and two remain, both unchanged, `isSame` is still true and only
            // this test has the bundle written again.
            m_stays.push_back(isSame && before.empty());
        }
    }

    /// Reads every changed file that is a model or in a form for people, and notes which bundles refer to each other.
    bool Verify() {
        // Gathered with `&=`, which always evaluates its right side, so one run logs the faults of
        // all files and not just the first.
        bool isWhole = true;
        for (size_t file = 0; file < m_bundleOf.size(); ++file) {
            if (!m_bundleOf[file]) continue;
            // Run only to find out whether the file can be converted; the bytes are dropped, and
            // `Write` makes them again.
            if (m_shippedForm && !m_sources[file].isUnchanged) isWhole &= Ship(file).has_value();
            if (!m_sources[file].isUnchanged) isWhole &= VerifyFile(file);
            // Done for unchanged files too, since the dependencies of a bundle that stays are part
            // of the result as well.
            NoteReferences(file, m_sources[file].references);
        }
        return isWhole;
    }

    /// Called after `FindChanges`.
    bool Write(const std::string& outputFolder) const {
        if (const auto made = Files::MakeFolders(outputFolder); !made) return Fail(outputFolder, made.error());
        for (size_t bundle = 0; bundle < m_bundles.size(); ++bundle) {
            if (m_stays[bundle]) continue;
            std::string sources;
            std::vector<BundledFile> files;
            for (size_t file = 0; file < m_bundleOf.size(); ++file) {
                if (m_bundleOf[file] != bundle + 1) continue;
                // Bytes are fetched bundle by bundle, so no more than one bundle's files are held
                // at a time.
                std::optional<std::string> bytes = Ship(file);
                if (!bytes) return false;
                files.push_back({m_files->Paths()[file], std::move(*bytes)});
                sources += m_sources[file].Text();
            }
            const std::string target = outputFolder + "/" + m_bundles[bundle].file;
            // The list goes first and comes back last. If the run breaks off in between, there is
            // no list beside the bundle, and the next run makes it anew instead of taking a
            // half-written one for unchanged.
            FileResult<> written = Files::Delete(target + SourcesExtension);
            if (written) written = WriteBundleFile(target, files);
            if (written) written = Files::Write(target + SourcesExtension, sources);
            if (!written) return Fail(target, written.error());
        }
        return true;
    }

    // Empties the packer, so this has to be the last call.
    std::vector<PackedBundle> TakeBundles() { return std::move(m_bundles); }

private:
    static constexpr const char* SourcesExtension = ".files";

    static bool Fail(const std::string& path, const FileError& error) {
        Log::Error(path + ": " + error.message);
        return false;
    }

    /// The bytes to be packed; none for a damaged file, which is logged.
    std::optional<std::string> Ship(size_t file) const {
        const std::string& path = m_files->Paths()[file];
        auto bytes = m_files->Read(file);
        if (!bytes) {
            Fail(path, bytes.error());
            return std::nullopt;
        }
        // Without a conversion the bytes are packed as they were read.
        if (!m_shippedForm) return std::move(*bytes);
        // Only an Error counts as damage of the file; other exceptions pass through to the caller.
        try {
            return m_shippedForm(path, std::move(*bytes));
        } catch (const Error& error) {
            Log::Error(path + ": " + error.what());
            return std::nullopt;
        }
    }

    bool VerifyFile(size_t file) {
        const std::string& path = m_files->Paths()[file];
        const std::string_view extension = ExtensionOf(path);
        const AssetLoaders::Preparation* preparation = AssetLoaders::PreparationFor(extension);
        const bool refers = preparation && preparation->references;
        // Kinds whose loader names no references pass unread, save atlases and materials, which
        // are loaded below.
        if (!refers && extension != ".atlas" && extension != ".mat") return true;
        const auto bytes = m_files->Read(file);
        if (!bytes) return Fail(path, bytes.error());
        // If preparing gives nothing, the references stay empty and the reading below decides
        // whether the file is sound.
        if (const auto prepared = refers ? preparation->prepare(*bytes) : nullptr)
            m_sources[file].references = preparation->references(prepared.get());
        const AssetSource source{path, *bytes,
                                 [this](std::string_view referred, const ClassTable& assetClass) {
                                     return FindReferred(referred, assetClass);
                                 },
                                 nullptr, false};
        if (extension == ".asset") return Discard(TextForm::ReadDataAsset(source));
        if (extension == ".prefab") return Discard(TextForm::ReadTemplate(source));
        // The kinds that are left are loaded through the shelf as any Asset; no result means a
        // fault.
        if (extension != ".scene") return static_cast<bool>(m_shelf->Load(path, Asset::Class()));
        const auto roots = TextForm::ReadScene(source);
        if (!roots) return false;
        // The scene was built only to see whether it can be, so its objects mustn't outlive the
        // check.
        for (const Ref<GameObject>& root : *roots)
            DestroyNow(root);
        return true;
    }

    static bool Discard(const Ref<Object>& read) {
        // Noted before the object is destroyed, while the Ref still tells whether reading worked.
        const bool isRead = static_cast<bool>(read);
        DestroyNow(read);
        return isRead;
    }

    /// Copied templates are needed; pictures, sounds and the like are for those who show them.
    Ref<Object> FindReferred(std::string_view path, const ClassTable& assetClass) {
        // For other classes the reader gets null here; whether they exist is found out by
        // `NoteReferences`.
        return assetClass.Is(GameObject::Class()) ? m_shelf->LoadReferred(path, assetClass) : nullptr;
    }

    /// An atlas may be there without the sprite that is named, and a model without the mesh. Only changed files are
    /// searched for, since that reads what they name.
    bool IsThere(size_t file, AssetShelf& shelf, const AssetPath& referred) const {
        const auto holder = shelf.FindHolder(referred.path, *referred.assetClass);
        const AssetLoaders::Parts* parts = AssetLoaders::PartsFor(*referred.assetClass);
        // True if the path leads into a file that holds the thing as one of its parts. A thing
        // with a file of its own is there as soon as the holder is found.
        const bool isPart = holder && parts && holder->fileClass == parts->wholeClass;
        // `isUnchanged` is that of the file that refers, not of the holder. Loading stands last,
        // so that it happens only when the cheaper answers don't settle it.
        return holder && (!isPart || m_sources[file].isUnchanged || shelf.Load(referred.path, *referred.assetClass));
    }

    void NoteReferences(size_t file, const std::vector<AssetPath>& references) {
        // Needs a file that has a bundle, as `Verify` makes sure; a 0 would wrap around to a huge
        // index.
        PackedBundle& bundle = m_bundles[m_bundleOf[file] - 1];
        for (const AssetPath& referred : references) {
            if (!IsThere(file, *m_shelf, referred)) {
                const std::shared_ptr<AssetShelf> builtIn = BuiltInShelf();
                if (referred.isOptional || (builtIn && IsThere(file, *builtIn, referred))) continue;
                Log::Warning(m_files->Paths()[file] + ": there is no " + referred.assetClass->name + " \"" +
                             referred.path + "\" among the content");
                // Only the line grows here. The references being walked belong to the same Source
                // and must not be touched.
                m_sources[file].line += " lacks something"; // so that it counts as changed, and is warned of again
                continue;
            }
            // Never null here, because `IsThere` has just found the holder in the same shelf.
            const auto target = m_shelf->FindHolder(referred.path, *referred.assetClass);
            const size_t other = m_bundleOf[target->file];
            // No dependency comes from a target that is in no bundle or in the same one.
            if (!other || other == m_bundleOf[file]) continue;
            const std::string& name = m_bundles[other - 1].name;
            if (std::ranges::find(bundle.dependencies, name) == bundle.dependencies.end())
                bundle.dependencies.push_back(name);
        }
    }

    // Only a reference: the function has to outlive the packer, as the parameters of the functions
    // below do.
    const ShippedForm& m_shippedForm;
    std::shared_ptr<const ContentFiles> m_files;
    std::shared_ptr<AssetShelf> m_shelf;
    std::vector<size_t> m_bundleOf; // for each file its bundle's place from 1; 0 for none
    // For each file, at the same place as in `m_bundleOf`.
    std::vector<Source> m_sources;
    std::vector<PackedBundle> m_bundles;
    // Filled by `FindChanges` alone; `Write` reads one entry for each bundle.
    std::vector<bool> m_stays; // for each bundle
};

} // namespace

std::optional<std::vector<PackedBundle>> PackBundles(const std::string& listFile,
                                                     std::shared_ptr<const ContentFiles> files,
                                                     const std::string& outputFolder, const ShippedForm& shippedForm) {
    const auto listed = ReadList(listFile);
    if (!listed) return std::nullopt;
    Packer packer(std::move(files), shippedForm);
    packer.Distribute(*listed);
    packer.FindChanges(outputFolder);
    // The order matters: `Write` isn't reached if a check has failed, so the old bundles stay
    // untouched then.
    if (!packer.Verify() || !packer.Write(outputFolder)) return std::nullopt;
    return packer.TakeBundles();
}

std::optional<std::vector<PackedBundle>> PackBundles(const std::string& listFile, const std::string& contentFolder,
                                                     const std::string& outputFolder, const ShippedForm& shippedForm) {
    return PackBundles(listFile, std::make_shared<FolderFiles>(std::vector{contentFolder}, "Assets/"), outputFolder,
                       shippedForm);
}

bool VerifyContent(std::shared_ptr<const ContentFiles> files, const ShippedForm& shippedForm) {
    Packer packer(std::move(files), shippedForm);
    // One bundle takes every file, since "**" crosses folders. `FindChanges` is left out, so no
    // file passes as unchanged, and nothing is written.
    packer.Distribute({{"all", {"**"}}});
    return packer.Verify();
}

} // namespace engine
