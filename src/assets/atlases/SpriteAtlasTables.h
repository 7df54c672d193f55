/// Where the sprites of the interface are packed: each atlas by its tag, with the folders whose pictures it holds and
/// the place of its file for each quality and language.
#pragma once

#include "engine/objects/Asset.h"
#include "engine/objects/Routine.h"

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

/// One file of an atlas, or one folder of single pictures, and the quality and language that it is made for.
struct VariantAndItem {
    ENGINE_RECORD(VariantAndItem)

    const std::vector<std::string>& variants() const { return m_Variants; }
    const std::string& resourcePath() const { return m_ResourcePath; }
    const std::string& assetPath() const { return m_AssetPath; }
    bool Contains(std::string_view variant) const;

    std::string m_Variant; ///< All of them in one text, for people.
    std::vector<std::string> m_Variants;
    std::string m_ResourcePath;
    std::string m_AssetPath; ///< For single pictures the folder that takes the place of their own.
    std::string m_AssetDirectory;
    std::string m_AssetName;
};

struct SpriteAtlasItem {
    ENGINE_RECORD(SpriteAtlasItem)

    const std::string& name() const { return m_ItemName; }
    const std::vector<VariantAndItem>& variants() const { return m_Variants; }
    const std::vector<std::string>& spriteAssetDirectories() const { return m_SpriteAssetDirectories; }
    bool isBuiltIn() const { return m_IsBuiltIn; }

    /// The first that is made for all of the wanted variants. What none is made for doesn't count: an atlas without
    /// languages suits every language. Null when they are only there apart from each other.
    const VariantAndItem* TryGet(std::span<const std::string> wantedVariants) const;

    std::string m_ItemName;
    std::vector<VariantAndItem> m_Variants;
    std::vector<std::string> m_SpriteAssetDirectories;
    bool m_IsBuiltIn = false; ///< The atlas lies in the client's own content, at the resource path.
};

class SpriteAtlasTable : public engine::DataAsset {
    ENGINE_CLASS(SpriteAtlasTable, engine::DataAsset)

public:
    struct AssetPath {
        ENGINE_RECORD(AssetPath)

        std::string m_AssetPath;
        bool m_IsBuiltIn = false;
    };

    static constexpr const char* RESOURCE_PATH_FOR_BUILD = "Table/SpriteAtlasTable";
    static constexpr const char* ASSET_PATH_FOR_ASSETBUNDLE = "Assets/Resources/ViewTable/SpriteAtlasTable.asset";

    /// Copies of the two tables, absent when there is none: the one that ships with the client, and the one that is
    /// downloaded.
    static engine::Ref<SpriteAtlasTable> GetForBuild();
    static engine::Ref<SpriteAtlasTable> GetForAssetBundle();
    static engine::Routine
    GetForAssetBundleAsync(std::function<void(const engine::Ref<SpriteAtlasTable>& table)> callback);

    // Null for what the table doesn't know. Of two entries for the same, the first counts.

    const SpriteAtlasItem* GetSpriteAtlasFromTag(std::string_view tag) const;
    const SpriteAtlasItem* GetSpriteAtlasFromSpriteDirectory(std::string_view directory) const;
    const SpriteAtlasItem* GetSingleSpriteFromDirectory(std::string_view directory) const;

    const std::vector<SpriteAtlasItem>& spriteAtlantes() const { return m_SpriteAtlantes; }
    const std::vector<SpriteAtlasItem>& singleSprites() const { return m_SingleSprites; }

    void OnLoaded() override;

private:
    bool m_IsBuiltIn = false;
    bool m_IncludeBranchResource = true;
    std::vector<std::string> m_DefinedVariants;
    std::vector<AssetPath> m_AssetPathes;
    std::vector<SpriteAtlasItem> m_SpriteAtlantes;
    std::vector<SpriteAtlasItem> m_SingleSprites;

    using Index = std::unordered_map<std::string_view, const SpriteAtlasItem*>;
    Index m_atlantesByTag;
    Index m_atlantesByDirectory;
    Index m_singleSpritesByDirectory;
};

/// The tables that are there; the first that has an answer gives it. Reached through `UI::Manager::spriteAtlasTable()`.
class SpriteAtlasTables {
public:
    /// Absent ones are passed over.
    void SetTables(std::vector<engine::AssetRef<SpriteAtlasTable>> tables) { m_Tables = std::move(tables); }
    const std::vector<engine::AssetRef<SpriteAtlasTable>>& tables() const { return m_Tables; }

    /// An atlas and its file for the wanted variants; both null where there is none.
    struct Found {
        const SpriteAtlasItem* item = nullptr;
        const VariantAndItem* variant = nullptr;
    };
    Found GetSpriteAtlasFromTag(std::string_view tag, std::span<const std::string> variants) const;
    /// The atlas with the pictures of that folder, or null.
    const SpriteAtlasItem* GetSpriteAtlasFromSpriteDirectory(std::string_view directory) const;
    /// The folder with the single pictures of `directory` for the wanted variants; none for a folder without any.
    std::optional<std::string> GetSingleSpriteDirectory(std::string_view directory,
                                                        std::span<const std::string> variants) const;

private:
    using Search = const SpriteAtlasItem* (SpriteAtlasTable::*)(std::string_view) const;
    Found Find(Search search, std::string_view key, std::span<const std::string> variants) const;

    std::vector<engine::AssetRef<SpriteAtlasTable>> m_Tables;
};

} // namespace game
