/// Loads sprite atlases when they are asked for, in the player's quality and language, and keeps them until the scene
/// changes. Also holds the tables that say where they lie.
#pragma once

#include "assets/atlases/SpriteAtlasTables.h"
#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/assets/SpriteAtlas.h"

#include <unordered_map>

namespace game {

class SpriteAtlasCache : public Singleton<SpriteAtlasCache> {
    friend Singleton;

public:
    /// The tag of the atlas that the loading screen shows.
    static constexpr const char* LoadingAtlas = "ui_loading_atlas";

    /// Begins anew, with the table that ships with the client.
    void Initialization() override;
    /// Adds the table of the asset bundles, which goes first, once they can be read.
    void InitializationPost();
    engine::Routine InitializationPostAsync();
    bool hasTableForAssetBundle() const { return !m_tables.tables().empty() && m_tables.tables().front(); }

    const SpriteAtlasTables& tables() const { return m_tables; }

    /// Absent for a tag that no table knows, and when its file can't be loaded.
    engine::Ref<engine::SpriteAtlas> GetOrAdd(const std::string& tag);
    /// The picture of that path, from the atlas that holds its folder.
    engine::Ref<engine::Sprite> FindSprite(std::string_view assetPath);
    /// Loads it ahead of its use.
    engine::Routine AddAsync(std::string tag);
    /// Answers the sprites of templates, which are bound late. Of the requests for an atlas that can't be had yet, the
    /// latest is kept for ReloadAllNextCallbacks.
    void RequestAtlas(const std::string& tag, engine::SpriteAtlas::Answer callback);
    void ReloadAllNextCallbacks();

    /// For the change of a scene: forgets all atlases but the loading screen's, which is still seen then.
    void ClearAtlantes();
    /// Once the loading screen has gone.
    void ClearLoadingAtlantes();

private:
    SpriteAtlasCache() = default;
    void SetTables(const engine::Ref<SpriteAtlasTable>& tableForAssetBundle);
    SpriteAtlasTables::Found Find(std::string_view tag) const;

    engine::AssetRef<SpriteAtlasTable> m_tableForBuild;
    SpriteAtlasTables m_tables;
    std::unordered_map<std::string, engine::AssetRef<engine::SpriteAtlas>> m_atlantes; // also those that failed
    engine::OrderedMap<std::string, engine::SpriteAtlas::Answer> m_nextCallbacks;
};

} // namespace game
