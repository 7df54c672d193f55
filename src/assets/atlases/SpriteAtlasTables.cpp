/*
 * Answers where a sprite atlas or a folder of single pictures lies. OnLoaded builds indexes by tag
 * and by folder over the lists of one table, and the lookups of SpriteAtlasTable read only those.
 * SpriteAtlasTables asks its tables in order and, where variants matter, lets
 * SpriteAtlasItem::TryGet choose the file. The answers are pointers into the tables, so they are
 * valid only while the table lives and its lists stay unchanged.
 */
#include "assets/atlases/SpriteAtlasTables.h"

#include "assets/loader/AssetLoads.h"

namespace game {

// The three indexes of SpriteAtlasTable are left out of these lists; OnLoaded derives them from
// the fields.
CLASS_TABLE(VariantAndItem, FIELD(m_Variant), FIELD(m_Variants), FIELD(m_ResourcePath), FIELD(m_AssetPath),
            FIELD(m_AssetDirectory), FIELD(m_AssetName))
CLASS_TABLE(SpriteAtlasItem, FIELD(m_ItemName), FIELD(m_Variants), FIELD(m_SpriteAssetDirectories), FIELD(m_IsBuiltIn))
CLASS_TABLE(SpriteAtlasTable::AssetPath, FIELD(m_AssetPath), FIELD(m_IsBuiltIn))
CLASS_TABLE(SpriteAtlasTable, FIELD(m_IsBuiltIn), FIELD(m_IncludeBranchResource), FORMER_NAME("includeBranchResource"),
            FIELD(m_DefinedVariants), FIELD(m_AssetPathes), FIELD(m_SpriteAtlantes), FIELD(m_SingleSprites))

bool VariantAndItem::Contains(std::string_view variant) const {
    return std::ranges::find(m_Variants, variant) != m_Variants.end();
}

// With entries {high, en}, {high, ko} and {low, en}, a wish for {high, ko} gives the second. With
// only {high} and {low}, ko is unknown to the atlas and is ignored, so the first is chosen. With
// {high, en} and {low, ko}, both wishes are known but no entry has both, so the result is null. If
// every wish is unknown, or none is given, the first entry wins; an item without entries gives
// null.
const VariantAndItem* SpriteAtlasItem::TryGet(std::span<const std::string> wantedVariants) const {
    const auto isUnknown = [this](const std::string& wanted) {
        return std::ranges::none_of(m_Variants, [&](const VariantAndItem& entry) { return entry.Contains(wanted); });
    };
    const auto suits = [&](const VariantAndItem& entry) {
        return std::ranges::all_of(
            wantedVariants, [&](const std::string& wanted) { return entry.Contains(wanted) || isUnknown(wanted); });
    };
    const auto found = std::ranges::find_if(m_Variants, suits);
    return found == m_Variants.end() ? nullptr : &*found;
}

// One table

namespace {

/// What is loaded goes with its bundle; a copy stays.
engine::Ref<SpriteAtlasTable> Copy(const engine::Ref<SpriteAtlasTable>& loaded) {
    // The copy has no owner here: SpriteAtlasCache::SetTables destroys it when another takes its
    // place.
    return loaded ? static_cast<SpriteAtlasTable*>(engine::CopyOf(*loaded).Get()) : nullptr;
}

constexpr AssetLoadOptions TableOptions{.usePool = UsePool::No};

template <class Index>
const SpriteAtlasItem* Look(const Index& index, std::string_view key) {
    const auto found = index.find(key);
    return found == index.end() ? nullptr : found->second;
}

} // namespace

engine::Ref<SpriteAtlasTable> SpriteAtlasTable::GetForBuild() {
    return Copy(SundriesFunc::LoadBuiltInResource<SpriteAtlasTable>(RESOURCE_PATH_FOR_BUILD, UsePool::No));
}

engine::Ref<SpriteAtlasTable> SpriteAtlasTable::GetForAssetBundle() {
    return Copy(SundriesFunc::LoadAsset<SpriteAtlasTable>(ASSET_PATH_FOR_ASSETBUNDLE, TableOptions));
}

engine::Routine
SpriteAtlasTable::GetForAssetBundleAsync(std::function<void(const engine::Ref<SpriteAtlasTable>& table)> callback) {
    // The callback also runs when nothing could be loaded, and then receives null.
    callback(Copy(co_await LoadAssetAsyncOperation<SpriteAtlasTable>::Start(ASSET_PATH_FOR_ASSETBUNDLE, TableOptions)));
}

// The keys are views of the strings in the lists and the values point to their elements. Any
// change to the lists makes them dangle, so this has to run again after one. Clearing first
// matters for the same reason: try_emplace would keep stale entries.
void SpriteAtlasTable::OnLoaded() {
    m_atlantesByTag.clear();
    m_atlantesByDirectory.clear();
    m_singleSpritesByDirectory.clear();
    // Taken by reference, since the address of a loop copy would be stored in the indexes.
    for (const SpriteAtlasItem& atlas : m_SpriteAtlantes) {
        m_atlantesByTag.try_emplace(atlas.m_ItemName, &atlas);
        for (const std::string& directory : atlas.m_SpriteAssetDirectories)
            m_atlantesByDirectory.try_emplace(directory, &atlas);
    }
    // Single pictures have an index of their own, so a folder can be listed both here and for an
    // atlas without one hiding the other.
    for (const SpriteAtlasItem& group : m_SingleSprites)
        for (const std::string& directory : group.m_SpriteAssetDirectories)
            m_singleSpritesByDirectory.try_emplace(directory, &group);
}

const SpriteAtlasItem* SpriteAtlasTable::GetSpriteAtlasFromTag(std::string_view tag) const {
    return Look(m_atlantesByTag, tag);
}

const SpriteAtlasItem* SpriteAtlasTable::GetSpriteAtlasFromSpriteDirectory(std::string_view directory) const {
    return Look(m_atlantesByDirectory, directory);
}

const SpriteAtlasItem* SpriteAtlasTable::GetSingleSpriteFromDirectory(std::string_view directory) const {
    return Look(m_singleSpritesByDirectory, directory);
}

// All tables

SpriteAtlasTables::Found SpriteAtlasTables::Find(Search search, std::string_view key,
                                                 std::span<const std::string> variants) const {
    // A table that knows the key but has no file for the variants doesn't end the search. If the
    // first table has the atlas only in {low} and {high, en} is wanted, both wishes are unknown
    // there and it still answers; only wishes that it has apart from each other lead on to the
    // next table.
    for (const engine::Ref<SpriteAtlasTable> table : m_Tables) {
        const SpriteAtlasItem* item = table ? ((*table).*search)(key) : nullptr;
        if (const VariantAndItem* variant = item ? item->TryGet(variants) : nullptr) return {item, variant};
    }
    return {};
}

SpriteAtlasTables::Found SpriteAtlasTables::GetSpriteAtlasFromTag(std::string_view tag,
                                                                  std::span<const std::string> variants) const {
    return Find(&SpriteAtlasTable::GetSpriteAtlasFromTag, tag, variants);
}

// Unlike Find, this takes the first table that knows the folder, whether or not it has a file for
// the wanted variants.
const SpriteAtlasItem* SpriteAtlasTables::GetSpriteAtlasFromSpriteDirectory(std::string_view directory) const {
    for (const engine::Ref<SpriteAtlasTable> table : m_Tables)
        if (const SpriteAtlasItem* item = table ? table->GetSpriteAtlasFromSpriteDirectory(directory) : nullptr)
            return item;
    return nullptr;
}

std::optional<std::string> SpriteAtlasTables::GetSingleSpriteDirectory(std::string_view directory,
                                                                       std::span<const std::string> variants) const {
    const Found found = Find(&SpriteAtlasTable::GetSingleSpriteFromDirectory, directory, variants);
    // The path is copied into the result, so it stays valid when the tables are replaced.
    return found.variant ? std::optional(found.variant->m_AssetPath) : std::nullopt;
}

} // namespace game
