/// Which object template a view's name stands for, and where scenes come from. A view exists for the code exactly when
/// a table names it. For a plain screen its name, its class and its template are called the same.
#pragma once

#include "engine/objects/Asset.h"
#include "engine/objects/Routine.h"

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// After a FIELD of a table that a tool fills: editors show it, but don't change it.
#define READ_ONLY_TABLE_FIELD MARK("ReadOnlyTableField", nullptr, 0, 0)

namespace game {

class ViewTable : public engine::DataAsset {
    ENGINE_CLASS(ViewTable, engine::DataAsset)

public:
    /// A view, or a scene.
    struct Item {
        ENGINE_RECORD(Item)

        const std::string& name() const { return m_ItemName; }
        const std::string& resourcePath() const { return m_ResourcePath; }
        const std::string& assetPath() const { return m_AssetPath; }
        const std::string& viewClassName() const { return m_ViewClassName; }
        bool isBuiltIn() const { return m_IsBuiltIn; }

        std::string m_ItemName;
        std::string m_ResourcePath; ///< The path of built-in content.
        std::string m_AssetDirectory;
        std::string m_AssetName;
        std::string m_AssetPath; ///< In the asset bundles.
        std::string m_ViewClassName;
        bool m_IsBuiltIn = false;
    };

    struct DefaultDeepLinkInScene {
        ENGINE_RECORD(DefaultDeepLinkInScene)

        std::string m_SceneName;
        std::string m_DefaultDeepLink;
    };

    struct AssetPath {
        ENGINE_RECORD(AssetPath)

        std::string m_AssetPath;
        bool m_IsBuiltIn = false;
    };

    /// Copies of the two tables, absent when there is none: the one that ships with the client, and the one that is
    /// downloaded.
    static engine::Ref<ViewTable> GetForBuild();
    static engine::Ref<ViewTable> GetForAssetBundle();
    static engine::Routine GetForAssetBundleAsync(std::function<void(const engine::Ref<ViewTable>&)> callback);

    // Null for what the table doesn't know.

    const Item* GetViewFromName(std::string_view name) const;
    const Item* GetViewFromAssetPath(std::string_view assetPath) const;
    const Item* GetSceneFromDirectory(std::string_view name) const;
    /// The link itself, or the scene's own for an empty one.
    std::string GetDeepLinkInScene(std::string_view sceneName, std::string_view deepLink = {}) const;

    const std::vector<Item>& views() const { return m_Views; }
    const std::vector<Item>& scenes() const { return m_Scenes; }

    void OnLoaded() override;

private:
    bool m_IsBuiltIn = false;
    bool m_IncludeBranchResource = true;
    std::vector<DefaultDeepLinkInScene> m_DefaultDeepLinkInScene;
    std::vector<AssetPath> m_AssetPathes;
    std::vector<Item> m_Views;
    std::vector<Item> m_Scenes;

    using Index = std::unordered_map<std::string_view, const Item*>;
    Index m_viewsByName;
    Index m_viewsByAssetPath;
    Index m_scenesByName;
};

/// The tables that are there, the first that knows a name answers. Reached through `UI::Manager::viewTable()`.
class ViewTables {
public:
    /// Absent ones are passed over.
    void SetTables(std::vector<engine::AssetRef<ViewTable>> tables) { m_Tables = std::move(tables); }

    const ViewTable::Item* GetViewFromName(std::string_view name) const;
    const ViewTable::Item* GetViewFromAssetPath(std::string_view assetPath) const;
    const ViewTable::Item* GetSceneFromDirectory(std::string_view name) const;
    std::string GetDeepLinkInScene(std::string_view sceneName, std::string_view deepLink = {}) const;

private:
    std::vector<engine::AssetRef<ViewTable>> m_Tables;
};

} // namespace game
