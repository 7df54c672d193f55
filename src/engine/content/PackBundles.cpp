/*
 * Packs content files into bundles as a list file tells, and writes only the bundles whose files
 * changed. ReadList gives names and patterns, and Packer does the rest in a fixed order:
 * Distribute gives a file to at most one bundle, FindChanges compares stamps with those of the
 * last packing, Verify reads the files and collects dependencies, and Write stores the bundles
 * with their stamps. The steps share m_bundleOf and m_isUnchanged, both indexed by file.
 * VerifyContent does without FindChanges and Write.
 */
#include "engine/content/PackBundles.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/AssetShelf.h"
#include "engine/content/BundleFile.h"
#include "engine/content/TextDocument.h"
#include "engine/content/TextForm.h"

namespace engine {

namespace {

using Kind = TextDocument::Kind;
using Node = TextDocument::Node;

bool Fits(std::string_view path, std::string_view pattern) {
    if (pattern.empty()) return path.empty();
    if (pattern.front() != '*') {
        const bool isFit =
            !path.empty() && (pattern.front() == path.front() || (pattern.front() == '?' && path[0] != '/'));
        return isFit && Fits(path.substr(1), pattern.substr(1));
    }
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

std::optional<std::vector<ListedBundle>> ReadList(const std::string& listFile) {
    const auto text = Files::Read(listFile);
    if (!text) {
        Log::Error(listFile + ": " + text.error().message);
        return std::nullopt;
    }
    const TextDocument document(*text);
    const auto fail = [&](uint32_t start, const std::string& message) {
        Log::Error(listFile + ":" + document.PlaceOf(start) + ": " + message);
        return std::nullopt;
    };
    if (const auto& fault = document.FirstFault()) return fail(fault->start, fault->message);

    std::vector<ListedBundle> bundles;
    // Nodes come in pairs, a name and its list, so each round moves on by two. A document without
    // nodes gives no bundles and is no fault.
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

class Packer {
public:
    Packer(std::shared_ptr<const ContentFiles> files, const ShippedForm& shippedForm)
        : m_shippedForm(shippedForm),
          m_files(std::move(files)),
          m_shelf(std::make_shared<AssetShelf>(m_files, ShelfKind::BuiltIn)),
          m_bundleOf(m_files->Paths().size()),
          m_isUnchanged(m_bundleOf.size()) {}
    // What reading has loaded into the shelf is destroyed with it, so no templates outlive the
    // packing.
    ~Packer() { m_shelf->Close(true); }

    void Distribute(const std::vector<ListedBundle>& bundles) {
        for (const ListedBundle& listed : bundles) {
            PackedBundle& bundle = m_bundles.emplace_back(PackedBundle{listed.name, listed.name, {}, {}});
            for (size_t file = 0; file < m_bundleOf.size(); ++file) {
                const std::string& path = m_files->Paths()[file];
                const auto fits = [&](const std::string& pattern) { return Fits(path, pattern); };
                if (m_bundleOf[file] || std::ranges::none_of(listed.patterns, fits)) continue;
                // The bundle was added just before, so the size is its place counted from 1, and 0
                // is left to mean no bundle. A file that has a place keeps it: the first fitting
                // bundle in the list wins.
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
            const FileResult<std::string> read = Files::Read(target + SourcesExtension);
            // Stamps without their bundle count for nothing: if the bundle is gone, all its files
            // are taken as changed.
            const std::string before = read && Files::Exists(target) ? *read : "";
            // The newline in front lets the search below match whole lines from the first one on,
            // so that "b/a.png 5" isn't found within "x/b/a.png 5". It also keeps this text from
            // ever being empty, which in m_newSources means that the bundle stays.
            std::string sources = "\n";
            for (size_t file = 0; file < m_bundleOf.size(); ++file) {
                if (m_bundleOf[file] != bundle + 1) continue;
                const std::string line = m_files->Paths()[file] + " " + m_files->StampOf(file) + "\n";
                m_isUnchanged[file] = before.find("\n" + line) != std::string::npos;
                sources += line;
            }
            // Compared as a whole, so that taking a file out also makes the bundle new, though no
            // line of the other files changed.
            m_newSources.push_back(sources == before ? "" : sources);
        }
    }

    /// Reads every packed file that is in a form for people, and notes which bundles refer to each other.
    bool Verify() {
        bool isWhole = true;
        for (size_t file = 0; file < m_bundleOf.size(); ++file) {
            if (!m_bundleOf[file]) continue;
            // The loop goes on after a failure, so one run logs the faults of every file it
            // checks. The shipped bytes are made here only to see whether they can be; Write makes
            // them again.
            if (m_shippedForm && !m_isUnchanged[file]) isWhole &= Ship(file).has_value();
            const std::string_view extension = ExtensionOf(m_files->Paths()[file]);
            if (extension != ".prefab" && extension != ".asset" && extension != ".scene") continue;
            isWhole &= VerifyFile(file, extension);
        }
        return isWhole;
    }

    bool Write(const std::string& outputFolder) const {
        if (const auto made = Files::MakeFolders(outputFolder); !made) return Fail(outputFolder, made.error());
        for (size_t bundle = 0; bundle < m_bundles.size(); ++bundle) {
            if (m_newSources[bundle].empty()) continue;
            std::vector<BundledFile> files;
            for (size_t file = 0; file < m_bundleOf.size(); ++file) {
                if (m_bundleOf[file] != bundle + 1) continue;
                std::optional<std::string> bytes = Ship(file);
                if (!bytes) return false;
                files.push_back({m_files->Paths()[file], std::move(*bytes)});
            }
            const std::string target = outputFolder + "/" + m_bundles[bundle].file;
            // The stamps go first and come back last. If writing stops in between, the next
            // FindChanges finds no stamps and packs this bundle again; with the old ones left, a
            // half-written bundle could pass for current.
            FileResult<> written = Files::Delete(target + SourcesExtension);
            if (written) written = WriteBundleFile(target, files);
            if (written) written = Files::Write(target + SourcesExtension, m_newSources[bundle]);
            if (!written) return Fail(target, written.error());
        }
        return true;
    }

    std::vector<PackedBundle> TakeBundles() { return std::move(m_bundles); }

private:
    static constexpr const char* SourcesExtension = ".sources";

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
        // Without a shipped form the bytes go in as they are. The form may throw an Error, which
        // is caught here so that one bad file doesn't end the check of the others.
        if (!m_shippedForm) return std::move(*bytes);
        try {
            return m_shippedForm(path, std::move(*bytes));
        } catch (const Error& error) {
            Log::Error(path + ": " + error.what());
            return std::nullopt;
        }
    }

    bool VerifyFile(size_t file, std::string_view extension) {
        const std::string& path = m_files->Paths()[file];
        const auto bytes = m_files->Read(file);
        if (!bytes) return Fail(path, bytes.error());
        // Comes before the early return, because the dependencies of every bundle are handed back,
        // also of one that isn't written again.
        NoteReferences(file, *bytes);
        if (m_isUnchanged[file]) return true;
        const AssetSource source{path, *bytes,
                                 [this](std::string_view referred, const ClassTable& assetClass) {
                                     return FindReferred(referred, assetClass);
                                 },
                                 nullptr, false};
        if (extension == ".asset") return Discard(TextForm::ReadDataAsset(source));
        if (extension == ".prefab") return Discard(TextForm::ReadTemplate(source));
        const auto roots = TextForm::ReadScene(source);
        if (!roots) return false;
        for (const Ref<GameObject>& root : *roots)
            DestroyNow(root);
        return true;
    }

    static bool Discard(const Ref<Object>& read) {
        // Settled before the object is destroyed, so that the answer is about the reading and not
        // about what is left afterwards.
        const bool isRead = static_cast<bool>(read);
        DestroyNow(read);
        return isRead;
    }

    /// Copied templates are needed; pictures, sounds and the like are for those who show them.
    Ref<Object> FindReferred(std::string_view path, const ClassTable& assetClass) {
        return assetClass.Is(GameObject::Class()) ? m_shelf->LoadReferred(path, assetClass) : nullptr;
    }

    void NoteReferences(size_t file, const std::string& bytes) {
        const AssetLoaders::Preparation form = TextForm::Preparation();
        PackedBundle& bundle = m_bundles[m_bundleOf[file] - 1];
        for (const AssetPath& referred : form.references(form.prepare(bytes).get())) {
            const auto target = m_shelf->FindHolder(referred.path, *referred.assetClass);
            // The content being packed is asked first, then the built-in one, where a hit makes no
            // dependency. A file found in neither is only warned about and doesn't fail the
            // packing.
            if (!target) {
                const std::shared_ptr<AssetShelf> builtIn = BuiltInShelf();
                if (builtIn && builtIn->FindHolder(referred.path, *referred.assetClass)) continue;
                Log::Warning(m_files->Paths()[file] + ": there is no " + referred.assetClass->name + " \"" +
                             referred.path + "\" among the content");
                continue;
            }
            const size_t other = m_bundleOf[target->file];
            if (!other || other == m_bundleOf[file]) continue;
            const std::string& name = m_bundles[other - 1].name;
            // Each name is added once: if two files of the first bundle refer to the third, it is
            // listed a single time.
            if (std::ranges::find(bundle.dependencies, name) == bundle.dependencies.end())
                bundle.dependencies.push_back(name);
        }
    }

    const ShippedForm& m_shippedForm;
    // Must stand before m_shelf, m_bundleOf and m_isUnchanged: members are initialized in the
    // order of declaration, and these are made from the ones before them.
    std::shared_ptr<const ContentFiles> m_files;
    std::shared_ptr<AssetShelf> m_shelf;
    std::vector<size_t> m_bundleOf; // for each file its bundle's place from 1; 0 for none
    std::vector<bool> m_isUnchanged;
    std::vector<PackedBundle> m_bundles;
    std::vector<std::string> m_newSources; // for each bundle; empty for one that stays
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
    // Nothing is written unless all files passed, so a fault found by Verify leaves the bundles of
    // the last packing as they were. Write also needs m_newSources, which FindChanges fills with
    // one entry for each bundle.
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
    // One bundle takes everything, as Verify passes over files that are in none. All files still
    // count as changed here, so none is skipped.
    packer.Distribute({{"all", {"**"}}});
    return packer.Verify();
}

} // namespace engine
