/*
 * Hands out sprite atlases by tag and loads each on its first request. A tag goes through Find,
 * which asks the tables for the file that suits the current quality and language; GetOrAdd then
 * loads that file and keeps the result. The engine's own requests arrive through the handler that
 * Initialization sets, and those that can't be answered wait until SetTables puts new tables in
 * place. Initialization has to run before InitializationPost, since SetTables puts the built-in
 * table that it loads behind the new one.
 */
#include "assets/atlases/SpriteAtlasCache.h"

#include "assets/loader/AssetLoads.h"
#include "core/config/Config.h"
#include "engine/content/AssetLoaders.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

namespace {

AssetLoadOptions OptionsFor(const SpriteAtlasItem& item) {
    using From = AssetLoadOptions::From;
    return {.from = item.isBuiltIn() ? From::BuiltIn : From::AssetBundles, .usePool = UsePool::No};
}

// Must choose by the same flag as OptionsFor, or a resource path would be looked up in the
// bundles.
const std::string& PathOf(const SpriteAtlasTables::Found& found) {
    return found.item->isBuiltIn() ? found.variant->resourcePath() : found.variant->assetPath();
}

} // namespace

void SpriteAtlasCache::Initialization() {
    Singleton::Initialization();
    m_atlantes.clear();
    m_tableForBuild = SpriteAtlasTable::GetForBuild();
    SetTables(nullptr);
    engine::SpriteAtlas::SetRequestHandler([](const std::string& tag, engine::SpriteAtlas::Answer answer) {
        Instance().RequestAtlas(tag, std::move(answer));
    });
}

void SpriteAtlasCache::InitializationPost() {
    SetTables(SpriteAtlasTable::GetForAssetBundle());
}

engine::Routine SpriteAtlasCache::InitializationPostAsync() {
    co_await SpriteAtlasTable::GetForAssetBundleAsync(
        [](const engine::Ref<SpriteAtlasTable>& table) { Instance().SetTables(table); });
}

void SpriteAtlasCache::SetTables(const engine::Ref<SpriteAtlasTable>& tableForAssetBundle) {
    // The old list is kept until the new one is set, so no table is destroyed while m_tables still
    // refers to it. Pointers from an earlier Find don't outlive this call.
    const std::vector<engine::AssetRef<SpriteAtlasTable>> before = m_tables.tables();
    m_tables.SetTables({tableForAssetBundle, m_tableForBuild});
    // They are copies, which nobody else would destroy.
    for (const auto& table : before)
        if (table && table != tableForAssetBundle && table != m_tableForBuild) engine::DestroyNow(table);
    ReloadAllNextCallbacks();
}

SpriteAtlasTables::Found SpriteAtlasCache::Find(std::string_view tag) const {
    const std::string variants[] = {engine::EnumText(Config::Instance().customUIQuality()),
                                    LocalizationManager::Instance().variant()};
    return m_tables.GetSpriteAtlasFromTag(tag, variants);
}

// An unknown tag isn't stored, so it is looked up again once other tables are set. A failed load
// is stored as null and isn't tried again until its entry is removed.
engine::Ref<engine::SpriteAtlas> SpriteAtlasCache::GetOrAdd(const std::string& tag) {
    if (const auto known = m_atlantes.find(tag); known != m_atlantes.end()) return known->second;
    const SpriteAtlasTables::Found found = Find(tag);
    if (!found.item) return nullptr;
    return m_atlantes[tag] = SundriesFunc::LoadAsset<engine::SpriteAtlas>(PathOf(found), OptionsFor(*found.item));
}

engine::Ref<engine::Sprite> SpriteAtlasCache::FindSprite(std::string_view assetPath) {
    // For "Assets/Icons/sword.png" the key is "Assets/Icons"; a path without a slash is its own
    // key. Only the tag is taken from this item: GetOrAdd searches the tables again, now with the
    // variants.
    const SpriteAtlasItem* item = m_tables.GetSpriteAtlasFromSpriteDirectory(assetPath.substr(0, assetPath.rfind('/')));
    const engine::Ref<engine::SpriteAtlas> atlas = item ? GetOrAdd(item->name()) : nullptr;
    return atlas ? atlas->GetSprite(std::string(engine::AssetNameOf(assetPath))) : nullptr;
}

// The tag is taken by value because it is still needed after the wait, while `found` may by then
// point into a replaced table.
engine::Routine SpriteAtlasCache::AddAsync(std::string tag) {
    const SpriteAtlasTables::Found found = Find(tag);
    if (!found.item || m_atlantes.contains(tag)) co_return;
    const auto atlas =
        co_await LoadAssetAsyncOperation<engine::SpriteAtlas>::Start(PathOf(found), OptionsFor(*found.item));
    // Who needed it in the meantime has loaded it at once.
    m_atlantes.try_emplace(tag, atlas);
}

void SpriteAtlasCache::RequestAtlas(const std::string& tag, engine::SpriteAtlas::Answer callback) {
    const engine::Ref<engine::SpriteAtlas> atlas = GetOrAdd(tag);
    if (!atlas) {
        m_nextCallbacks[tag] = std::move(callback);
        return;
    }
    callback(atlas);
    // A request that was still waiting for this tag is dropped, as the newer one has been
    // answered.
    m_nextCallbacks.erase(tag);
}

void SpriteAtlasCache::ReloadAllNextCallbacks() {
    // The list is emptied first, because RequestAtlas puts unanswered requests back into it and
    // erases others during the loop.
    for (const auto& [tag, callback] : std::exchange(m_nextCallbacks, {}))
        RequestAtlas(tag, callback);
}

void SpriteAtlasCache::ClearAtlantes() {
    std::erase_if(m_atlantes, [](const auto& entry) { return entry.first != LoadingAtlas; });
}

void SpriteAtlasCache::ClearLoadingAtlantes() {
    m_atlantes.erase(LoadingAtlas);
}

} // namespace game
