/*
 * Loads the fonts that the language table lists and keeps them in two maps: plain fonts by font
 * name, and looks by material name, each together with its font. FontFile works out where a file
 * lies, IsWanted sorts entries by place, and Add alone fills the maps. LoadAsync first brings the
 * files into memory over several frames and then lets Add pick them up, while Load drops the looks
 * of one LoadType and calls Add directly. Without a table from LocalizationManager nothing is
 * added.
 */
#include "tables/localize/FontData.h"

#include "assets/loader/AssetLoads.h"
#include "engine/content/Resources.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

namespace {

/// Where the font itself lies, or a file beside it.
struct FontFile {
    std::string path;
    std::string languagesOwnPath; // of a built-in one that goes before the one that all share
    AssetLoadOptions options;

    FontFile(const LocalizeTable& table, const EngineFontEntry& font, const std::string& fileName)
        : path(table.GetFontPath(font, fileName, LocalizationManager::Instance().currentLocalizeInfo())),
          options{.from = AssetLoadOptions::From::BuiltIn, .usePool = UsePool::No} {
        if (font.fontLocation() == FontLocation::BuiltIn) {
            const std::string folder = "Variants/" + LocalizationManager::Instance().variant() + "/";
            languagesOwnPath = path;
            // With the variant ja-jp, "Fonts/Main" becomes "Fonts/Variants/ja-jp/Main". Without a
            // slash rfind gives npos, and npos + 1 is 0, the front of the path.
            languagesOwnPath.insert(path.rfind('/') + 1, folder);
            return;
        }
        path = SundriesFunc::GetAssetPathConvertedVariant(std::move(path));
        options.from = AssetLoadOptions::From::AssetBundles;
    }
    template <class T>
    engine::Ref<T> Load() const {
        engine::Ref<T> own;
        // The language's own file goes first; the shared one is loaded only when that gives
        // nothing.
        if (!languagesOwnPath.empty()) own = SundriesFunc::LoadAsset<T>(languagesOwnPath, options);
        return own ? own : SundriesFunc::LoadAsset<T>(path, options);
    }
    template <class T>
    std::shared_ptr<engine::AsyncOperation> LoadOverFrames() const {
        // Starts a single load, without the fallback of Load. If the language's own file is
        // missing, the shared one is loaded only later, directly, when Add calls Load.
        return LoadAssetAsyncOperation<T>::Start(languagesOwnPath.empty() ? path : languagesOwnPath, options);
    }
};

bool IsWanted(const EngineFontEntry& font, FontData::From from) {
    return !font.fontFileName().empty() &&
           (font.fontLocation() == FontLocation::BuiltIn) == (from == FontData::From::Client);
}

} // namespace

// An unknown key gives one shared empty record. A found record lies in the map, so the reference
// dies when RemoveLooks erases it.
const FontRecord& FontData::Find(const Records& records, std::string_view key) {
    static const FontRecord none;
    const auto found = records.find(key);
    return found == records.end() ? none : found->second;
}

engine::Routine FontData::LoadAsync(From from, LoadType loadType) {
    const engine::AssetRef<LocalizeTable> table = LocalizationManager::Instance().localizeTable();
    if (!table) co_return;
    // All together, or each would cost frames of its own. They stay in memory while somebody holds their loads.
    std::vector<std::shared_ptr<engine::AsyncOperation>> loads;
    for (const EngineFontEntry& entry : table->fonts())
        if (IsWanted(entry, from))
            loads.push_back(FontFile(*table, entry, entry.fontFileName()).LoadOverFrames<engine::FontAsset>());
    for (const MeshTextFontInfo& entry : table->meshTextFonts()) {
        if (!IsWanted(entry, from) || entry.loadType() != loadType) continue;
        loads.push_back(FontFile(*table, entry, entry.fontFileName()).LoadOverFrames<engine::FontAsset>());
        for (const MeshTextMaterialInfo& look : entry.materials())
            if (!look.materialFileName().empty())
                loads.push_back(FontFile(*table, entry, look.materialFileName()).LoadOverFrames<TextLook>());
    }
    for (const std::shared_ptr<engine::AsyncOperation>& load : loads)
        co_await load;
    // The loads must still be held here: they keep the assets in memory for the direct loads in
    // Add.
    Add(from, loadType);
}

void FontData::Load(From from, LoadType loadType) {
    RemoveLooks(loadType);
    Add(from, loadType);
}

void FontData::Unload(LoadType loadType) {
    RemoveLooks(loadType);
    // Comes after the removal, since the records hold references to their fonts and looks.
    engine::Resources::UnloadUnused();
}

void FontData::Add(From from, LoadType loadType) {
    const engine::AssetRef<LocalizeTable> table = LocalizationManager::Instance().localizeTable();
    if (!table) return;
    const bool isBuiltIn = from == From::Client;
    for (const EngineFontEntry& entry : table->fonts()) {
        // Plain fonts are loaded whatever the LoadType asked for, and RemoveLooks doesn't touch
        // them, so a repeated call skips those already there.
        if (!IsWanted(entry, from) || m_engineFonts.contains(entry.fontName())) continue;
        const auto font = FontFile(*table, entry, entry.fontFileName()).Load<engine::FontAsset>();
        if (font) m_engineFonts[entry.fontName()] = {.font = font, .isBuiltIn = isBuiltIn};
    }
    for (const MeshTextFontInfo& entry : table->meshTextFonts()) {
        if (!IsWanted(entry, from) || entry.loadType() != loadType) continue;
        FontRecord record{.isBuiltIn = isBuiltIn, .loadType = loadType};
        record.font = FontFile(*table, entry, entry.fontFileName()).Load<engine::FontAsset>();
        if (!record.font) continue;
        for (const MeshTextMaterialInfo& look : entry.materials()) {
            // A name that is taken stays with its first record, even one of another LoadType. The
            // local record is reused: its font stays, and only the look changes from turn to turn.
            if (look.materialFileName().empty() || m_meshTextFonts.contains(look.materialName())) continue;
            record.look = FontFile(*table, entry, look.materialFileName()).Load<TextLook>();
            if (record.look) m_meshTextFonts[look.materialName()] = record;
        }
    }
}

void FontData::RemoveLooks(LoadType loadType) {
    for (auto record = m_meshTextFonts.begin(); record != m_meshTextFonts.end();)
        record = record->second.loadType == loadType ? m_meshTextFonts.erase(record) : std::next(record);
}

} // namespace game
