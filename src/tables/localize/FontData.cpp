#include "tables/localize/FontData.h"

#include "core/util/AssetLoads.h"
#include "engine/content/Resources.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

namespace {

/// The font itself or a file beside it; absent if it can't be loaded.
template <class T>
engine::Routine LoadFile(const EngineFontEntry& font, const std::string& fileName, bool overFrames,
                         engine::AssetRef<T>& file) {
    const LocalizationManager& localization = LocalizationManager::Instance();
    const engine::Ref<LocalizeTable> table = localization.localizeTable();
    if (!table) co_return;
    std::string path = table->GetFontPath(font, fileName, localization.currentLocalizeInfo());
    AssetLoadOptions options{.from = AssetLoadOptions::From::BuiltIn, .usePool = UsePool::No};
    if (font.fontLocation() != FontLocation::BuiltIn) {
        path = SundriesFunc::GetAssetPathConvertedVariant(std::move(path));
        options.from = AssetLoadOptions::From::AssetBundles;
    }
    if (!overFrames) {
        file = SundriesFunc::LoadAsset<T>(path, options);
        co_return;
    }
    const auto load = LoadAssetAsyncOperation<T>::Start(std::move(path), options);
    co_await load;
    file = load->Asset();
}

} // namespace

const FontRecord& FontData::Find(const Records& records, std::string_view key) {
    static const FontRecord none;
    const auto found = records.find(key);
    return found == records.end() ? none : found->second;
}

void FontData::Load(From from, LoadType loadType) {
    RemoveLooks(loadType);
    engine::AsyncStepExecutor::Start(LoadFonts(from, loadType, When::AtOnce));
}

engine::Routine FontData::LoadAsync(From from, LoadType loadType) {
    return LoadFonts(from, loadType, When::OverFrames);
}

void FontData::Unload(LoadType loadType) {
    RemoveLooks(loadType);
    engine::Resources::UnloadUnused();
}

engine::Routine FontData::LoadFonts(From from, LoadType loadType, When when) {
    const engine::AssetRef<LocalizeTable> table = LocalizationManager::Instance().localizeTable();
    if (!table) co_return;
    const bool isBuiltIn = from == From::Client;
    const bool overFrames = when == When::OverFrames;
    const auto isWanted = [isBuiltIn](const EngineFontEntry& font) {
        return !font.fontFileName().empty() && (font.fontLocation() == FontLocation::BuiltIn) == isBuiltIn;
    };

    for (const EngineFontEntry& entry : table->fonts()) {
        if (!isWanted(entry) || m_engineFonts.contains(entry.fontName())) continue;
        FontRecord record{.isBuiltIn = isBuiltIn};
        co_await LoadFile(entry, entry.fontFileName(), overFrames, record.font);
        if (record.font) m_engineFonts[entry.fontName()] = record;
    }
    for (const MeshTextFontInfo& entry : table->meshTextFonts()) {
        if (!isWanted(entry) || entry.loadType() != loadType) continue;
        FontRecord record{.isBuiltIn = isBuiltIn, .loadType = loadType};
        co_await LoadFile(entry, entry.fontFileName(), overFrames, record.font);
        if (!record.font) continue;
        for (const MeshTextMaterialInfo& look : entry.materials()) {
            if (look.materialFileName().empty() || m_meshTextFonts.contains(look.materialName())) continue;
            co_await LoadFile(entry, look.materialFileName(), overFrames, record.look);
            if (record.look) m_meshTextFonts[look.materialName()] = record;
        }
    }
}

void FontData::RemoveLooks(LoadType loadType) {
    for (auto record = m_meshTextFonts.begin(); record != m_meshTextFonts.end();)
        record = record->second.loadType == loadType ? m_meshTextFonts.erase(record) : std::next(record);
}

} // namespace game
