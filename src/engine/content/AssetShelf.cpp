/*
 * Finds assets by name in one set of files and makes each when it is first asked for. The
 * constructor indexes the names; a load then goes from FindHolder through LoadFrom to LoadFile,
 * which reuses what m_made holds or has MakeAsset read the file. References inside a file come
 * back through LoadReferred, which also searches other shelves. What a load made is noted in
 * m_made, m_parts and the global LoadedAssets table, so that Close can destroy it and others can
 * recognise it. A shelf must be owned by a shared_ptr, as it hands out pointers to itself.
 */
#include "engine/content/AssetShelf.h"
#include "engine/base/Log.h"
#include "engine/content/AssetLinks.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/ReadAhead.h"
#include "engine/content/ReferenceWalk.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/LiveObjects.h"

#include <tuple>

namespace engine {

namespace {

std::string_view FileNameOf(std::string_view path) {
    return path.substr(path.rfind('/') + 1);
}

char ToLowerAscii(char letter) {
    // Only A to Z change, whatever the locale; bytes of other letters in UTF-8 pass through as
    // they are.
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + ('a' - 'A')) : letter;
}

} // namespace

// Must fold letters exactly as EqualIgnoringCase does, because keys that compare equal have to
// hash alike. The cast to uint8_t keeps bytes above 127 from being sign-extended into the upper
// bits.
size_t AssetShelf::HashIgnoringCase::operator()(std::string_view text) const {
    uint64_t hash = 0xCBF29CE484222325;
    for (const char letter : text)
        hash = (hash ^ static_cast<uint8_t>(ToLowerAscii(letter))) * 0x100000001B3;
    return hash;
}

bool AssetShelf::EqualIgnoringCase::operator()(std::string_view left, std::string_view right) const {
    return std::ranges::equal(left, right, {}, ToLowerAscii, ToLowerAscii);
}

AssetShelf::AssetShelf(std::shared_ptr<const ContentFiles> files, ShelfKind kind)
    : m_files(std::move(files)), m_kind(kind) {
    const std::vector<std::string>& paths = m_files->Paths();
    // Room for the names AddName makes: in a bundle "UI/Coin.png" is entered as "UI/Coin.png",
    // "UI/Coin", "Coin.png" and "Coin"; a built-in shelf has the first two only.
    m_names.reserve(paths.size() * (kind == ShelfKind::Bundle ? 4 : 2));
    for (size_t file = 0; file < paths.size(); ++file) {
        AddName(WithoutAssetRoot(paths[file]), file, false);
        if (kind == ShelfKind::Bundle) AddName(FileNameOf(paths[file]), file, true);
    }
}

void AssetShelf::AddName(std::string_view name, size_t file, bool isFileNameAlone) {
    const Name found{static_cast<uint32_t>(file), isFileNameAlone};
    m_names.emplace(name, found);
    if (const size_t extension = ExtensionOf(name).size())
        m_names.emplace(name.substr(0, name.size() - extension), found);
}

// Several files can share a name, so each candidate is ranked and the lowest rank wins: same case
// before another case, then the extension registered earlier, then the file listed earlier. Asked
// for "UI/Coin", "UI/Coin.json" beats "UI/coin.txt" because its case matches, although ".txt" is
// registered first.
std::optional<size_t> AssetShelf::FindFile(std::string_view path, const ClassTable& assetClass, FindBy by) const {
    const std::vector<std::string> extensions = AssetLoaders::ExtensionsFor(assetClass);
    const std::string_view name = by == FindBy::Path ? WithoutAssetRoot(path) : FileNameOf(path);
    using Rank = std::tuple<bool, size_t, uint32_t>; // another case, extension, order
    std::optional<Rank> best;
    const auto [first, last] = m_names.equal_range(name);
    for (auto entry = first; entry != last; ++entry) {
        const auto& [written, found] = *entry;
        const bool isOtherCase = written != name;
        // The index ignores case, so spelling is checked here: a built-in shelf insists on the
        // exact case, a bundle takes another as second best. Names entered as a bare file name
        // count only in a search by file name.
        if (found.isFileNameAlone != (by == FindBy::FileName) || (isOtherCase && m_kind == ShelfKind::BuiltIn))
            continue;
        // This ties a name to the class: a file whose extension has no loader for it is passed
        // over, even if the name fits.
        const auto extension = std::ranges::find(extensions, ExtensionOf(m_files->Paths()[found.file]));
        if (extension == extensions.end()) continue;
        const Rank rank{isOtherCase, extension - extensions.begin(), found.file};
        if (!best || rank < *best) best = rank;
    }
    return best ? std::optional<size_t>(std::get<2>(*best)) : std::nullopt;
}

/// A part of a file that the whole path leads to comes before a file elsewhere that only has the same name.
std::optional<AssetShelf::Holder> AssetShelf::FindAsked(std::string_view path, const ClassTable& assetClass) const {
    const std::optional<Holder> holder = FindHolder(path, assetClass, FindBy::Path);
    return holder || m_kind == ShelfKind::BuiltIn ? holder : FindHolder(path, assetClass, FindBy::FileName);
}

std::optional<AssetShelf::Holder> AssetShelf::FindHolder(std::string_view path, const ClassTable& assetClass,
                                                         FindBy by) const {
    // A component has no file of its own; it sits on the template's GameObject. The holder's
    // fileClass then differs from the class asked for, which tells LoadFrom to take the component
    // out.
    const bool isComponent = assetClass.Is(Component::Class());
    const ClassTable& fileClass = isComponent ? GameObject::Class() : assetClass;
    if (const std::optional<size_t> file = FindFile(path, fileClass, by)) return Holder{*file, &fileClass};

    const AssetLoaders::Parts* parts = AssetLoaders::PartsFor(assetClass);
    // No file has the whole path, so the last piece may name a part: "UI/Icons/Coin" looks for the
    // file "UI/Icons". Without a slash there is no whole to look for.
    const size_t slash = path.rfind('/');
    if (!parts || slash == std::string_view::npos) return std::nullopt;
    const std::optional<size_t> file = FindFile(path.substr(0, slash), *parts->wholeClass, by);
    return file ? std::optional<Holder>({*file, parts->wholeClass}) : std::nullopt;
}

Ref<Object> AssetShelf::Load(std::string_view path, const ClassTable& assetClass) {
    const std::optional<Holder> holder = FindAsked(path, assetClass);
    return holder ? LoadFrom(*holder, path, assetClass) : nullptr;
}

Ref<Object> AssetShelf::LoadFrom(const Holder& holder, std::string_view path, const ClassTable& assetClass) {
    if (m_closed) return nullptr;
    Ref<Object> asset;
    // The batch makes the file's references complete before a component or part is taken from it,
    // unless an outer batch is still open.
    AssetLinks::InBatch([&] { asset = LoadFile(holder.file, *holder.fileClass); });
    if (!asset || holder.fileClass == &assetClass) return asset;
    // LoadFile returns only objects of the holder's fileClass, so the cast holds. Below, PartsFor
    // isn't null, because FindHolder picks a whole only for a class that has parts.
    if (assetClass.Is(Component::Class())) return static_cast<GameObject&>(*asset).FindComponent(assetClass);
    return AssetLoaders::PartsFor(assetClass)->find(*asset, FileNameOf(path));
}

// An asset is kept per file and loader class, so one file may be made once by each of several
// loaders.
Ref<Object> AssetShelf::LoadFile(size_t file, const ClassTable& assetClass) {
    const ClassTable* loaderClass = AssetLoaders::LoaderClassFor(ExtensionOf(m_files->Paths()[file]), assetClass);
    const auto hasClass = [&](const Ref<Object>& asset) { return asset && asset->GetClass().Is(assetClass); };
    for (const Made& made : m_made[file])
        if (made.asset && (made.loaderClass == loaderClass || hasClass(made.asset)))
            return hasClass(made.asset) ? made.asset : nullptr;
    // Only a template that copies itself comes by here again.
    const std::pair making(file, loaderClass);
    if (std::ranges::find(m_beingMade, making) != m_beingMade.end()) return nullptr;

    // Instance ids above this one belong to objects made during this load, which is how NoteLoaded
    // tells new objects from older ones.
    const int32_t latestBefore = LatestInstanceId();
    m_beingMade.push_back(making);
    const Ref<Object> asset = MakeAsset(file, *loaderClass);
    std::erase(m_beingMade, making);
    if (!asset) return nullptr;

    // Fetched after MakeAsset, whose nested loads may change m_made. Entries whose asset has been
    // destroyed go, so repeated loads don't pile them up.
    std::vector<Made>& ofFile = m_made[file];
    std::erase_if(ofFile, [](const Made& made) { return !made.asset; });
    ofFile.push_back({loaderClass, asset});
    NoteLoaded(*asset, m_files->Paths()[file], latestBefore);
    // The asset stays noted even when its class doesn't fit, so the next request ends at the loop
    // above instead of reading the file again.
    return hasClass(asset) ? asset : nullptr;
}

void AssetShelf::NoteLoaded(Object& asset, const std::string& path, int32_t latestBefore) {
    // Entered before the walk, so parts that refer back to each other end the recursion at the
    // IsLoadedAsset check.
    LoadedAssets()[&asset] = {&asset, path};
    VisitReferences(asset, [&](ValueKind kind, AnyRef& reference) {
        Object* part = kind == ValueKind::AssetReference ? reference.GetObject() : nullptr;
        // Made by the same loader, and by no load of its own.
        if (part && part->InstanceId() > latestBefore && !IsLoadedAsset(*part)) {
            m_parts.push_back(part);
            NoteLoaded(*part, path, latestBefore);
        }
        return false;
    });
}

/// Two loaders may want the same file at once, as a sprite that needs the picture's texture.
std::shared_ptr<FileContent> AssetShelf::Read(size_t file) {
    // Held weakly: loaders that overlap share one read, and the bytes are freed when the last user
    // lets go. A later call reads the file again.
    std::weak_ptr<FileContent>& known = m_readAhead[file];
    std::shared_ptr<FileContent> read = known.lock();
    if (read) return read;
    read = ReadAndPrepare(*m_files, file, PreparationOf(*m_files, file));
    known = read;
    return read;
}

Ref<Object> AssetShelf::MakeAsset(size_t file, const ClassTable& loaderClass) {
    const std::string& path = m_files->Paths()[file];
    // Has to stay alive until Load returns, because the source passes the bytes on as a view.
    const std::shared_ptr<FileContent> read = Read(file);
    if (!read->bytes) {
        Log::Error(path + ": " + read->bytes.error().message);
        return nullptr;
    }
    // A loader may keep this function in a promise that is resolved after this call. The weak
    // pointer then finds nothing if the shelf is gone, and doesn't keep the shelf alive.
    const auto find = [shelf = weak_from_this()](std::string_view referred, const ClassTable& assetClass) {
        const std::shared_ptr<AssetShelf> from = shelf.lock();
        return from ? from->LoadReferred(referred, assetClass) : nullptr;
    };
    return AssetLoaders::Load({path, *read->bytes, find, read->prepared, m_kind == ShelfKind::BuiltIn}, loaderClass);
}

// Nullopt means that the file couldn't be read. Unlike LoadFile, this keeps nothing in m_made, so
// each call builds the scene's objects anew.
std::optional<std::vector<Ref<GameObject>>> AssetShelf::ReadScene(size_t file) {
    const std::string& path = m_files->Paths()[file];
    const std::shared_ptr<FileContent> read = Read(file);
    if (!read->bytes) {
        Log::Error(path + ": " + read->bytes.error().message);
        return std::nullopt;
    }
    const auto find = [this](std::string_view referred, const ClassTable& assetClass) {
        return LoadReferred(referred, assetClass);
    };
    return TextForm::ReadScene({path, *read->bytes, find, read->prepared, m_kind == ShelfKind::BuiltIn});
}

// References

std::vector<std::shared_ptr<AssetShelf>>& AssetShelf::OfBundles() {
    static std::vector<std::shared_ptr<AssetShelf>> bundles;
    return bundles;
}

std::vector<std::shared_ptr<AssetShelf>> AssetShelf::SearchedByReferences() {
    // The shelf's own files come first, then the other bundles in their list order, then the
    // built-in shelf, which itself never looks into bundles. The pointers are copied, so a bundle
    // that opens or closes during a load doesn't disturb a caller's loop.
    std::vector<std::shared_ptr<AssetShelf>> shelves{shared_from_this()};
    if (m_kind == ShelfKind::Bundle)
        for (const std::shared_ptr<AssetShelf>& bundle : OfBundles())
            if (bundle.get() != this) shelves.push_back(bundle);
    std::shared_ptr<AssetShelf> builtIn = BuiltInShelf();
    if (builtIn && builtIn.get() != this) shelves.push_back(std::move(builtIn));
    return shelves;
}

Ref<Object> AssetShelf::LoadReferred(std::string_view path, const ClassTable& assetClass) {
    // A shelf that has the file but can't make the asset doesn't end the search; the next shelf
    // gets its turn.
    for (const std::shared_ptr<AssetShelf>& shelf : SearchedByReferences())
        if (const std::optional<Holder> holder = shelf->FindHolder(path, assetClass))
            if (const Ref<Object> found = shelf->LoadFrom(*holder, path, assetClass)) return found;
    return nullptr;
}

std::optional<AssetShelf::Place> AssetShelf::FindUnloaded(std::string_view path, const ClassTable& assetClass) {
    const std::optional<Holder> holder = FindAsked(path, assetClass);
    return holder ? PlaceUnlessMade(*holder) : std::nullopt;
}

std::optional<AssetShelf::Place> AssetShelf::FindUnloadedReferred(std::string_view path, const ClassTable& assetClass) {
    // Here the first shelf with a holder decides. Nullopt therefore means either that nothing was
    // found or that the file's asset is already made.
    for (const std::shared_ptr<AssetShelf>& shelf : SearchedByReferences())
        if (const std::optional<Holder> holder = shelf->FindHolder(path, assetClass))
            return shelf->PlaceUnlessMade(*holder);
    return std::nullopt;
}

std::optional<AssetShelf::Place> AssetShelf::PlaceUnlessMade(const Holder& holder) {
    // Checked against the file's class, not the class asked for: a part or component counts as
    // made once its whole file is.
    const bool isMade = std::ranges::any_of(m_made[holder.file], [&](const Made& made) {
        return made.asset && made.asset->GetClass().Is(*holder.fileClass);
    });
    return isMade ? std::nullopt : std::optional<Place>({shared_from_this(), holder.file});
}

std::shared_ptr<AssetLoad> AssetShelf::LoadOverFrames(std::string_view path, const ClassTable& assetClass) {
    // The path is copied, as the view may end before a load that runs over frames does.
    return StartAssetLoad(shared_from_this(), std::string(path), assetClass);
}

void AssetShelf::Close(bool withAssets) {
    // From here on LoadFrom returns none, also to find functions that loaders still hold.
    m_closed = true;
    // Without this the assets live on, and the shelf merely forgets them.
    if (withAssets)
        for (const auto& [file, assets] : m_made)
            for (const Made& made : assets)
                DestroyNow(made.asset);
    if (withAssets)
        for (const Ref<Object>& part : m_parts)
            DestroyNow(part);
    m_made.clear();
    m_parts.clear();
    // Kept last: the list may hold the last lasting pointer to this shelf, and only the temporary
    // from shared_from_this keeps it alive through the erase.
    std::erase(OfBundles(), shared_from_this());
}

std::unordered_map<const Object*, LoadedAsset>& LoadedAssets() {
    static std::unordered_map<const Object*, LoadedAsset> assets;
    return assets;
}

bool IsLoadedAsset(const Object& object) {
    const auto found = LoadedAssets().find(&object);
    // When an address is reused, the old entry's reference reads as gone, so the new object
    // doesn't pass for a loaded one. Noting the new object overwrites the entry.
    return found != LoadedAssets().end() && found->second.asset; // its memory may belong to another object by now
}

PrepareFile PreparationOf(const ContentFiles& files, size_t file) {
    const AssetLoaders::Preparation* preparation = AssetLoaders::PreparationFor(ExtensionOf(files.Paths()[file]));
    // An empty function stands for an extension without a preparation; ReadAndPrepare tests for
    // it.
    return preparation ? preparation->prepare : nullptr;
}

std::shared_ptr<FileContent> ReadAndPrepare(const ContentFiles& files, size_t file, const PrepareFile& prepare) {
    auto read = std::make_shared<FileContent>();
    read->bytes = files.Read(file);
    // A failed read stays in `bytes` as an error for the caller to log, with the path that isn't
    // known here.
    if (!read->bytes || !prepare) return read;
    try {
        // If this throws, `prepared` stays empty, and AssetLoaders::Load runs the preparation once
        // more, where the error is logged with its path.
        read->prepared = prepare(*read->bytes);
    } catch (...) {
        // The loader meets the same fault, and its error is logged.
    }
    return read;
}

} // namespace engine
