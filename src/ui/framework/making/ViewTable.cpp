/*
 * Looks up views and scenes by name or asset path, in one table or in several. OnLoaded builds the
 * indexes that these lookups read, so it has to run before them. ViewTables puts the same
 * questions to its tables in order, and the first answer counts. The items handed out belong to
 * their table and last no longer than it.
 */
#include "ui/framework/making/ViewTable.h"

#include "assets/loader/AssetLoads.h"

namespace game {

using engine::Ref;

CLASS_TABLE_NAMED("ViewTable.Item", ViewTable::Item, FIELD(m_ItemName), FIELD(m_ResourcePath), FIELD(m_AssetDirectory),
                  FIELD(m_AssetName), FIELD(m_AssetPath), FIELD(m_ViewClassName), FIELD(m_IsBuiltIn))
CLASS_TABLE_NAMED("ViewTable.DefaultDeepLinkInScene", ViewTable::DefaultDeepLinkInScene, FIELD(m_SceneName),
                  FIELD(m_DefaultDeepLink))
CLASS_TABLE_NAMED("ViewTable.AssetPath", ViewTable::AssetPath, FIELD(m_AssetPath), FIELD(m_IsBuiltIn))
CLASS_TABLE(ViewTable, FIELD(m_IsBuiltIn), FIELD(m_IncludeBranchResource), FORMER_NAME("includeBranchResource"),
            FIELD(m_DefaultDeepLinkInScene), FORMER_NAME("defaultDeepLinkInScene"), FIELD(m_AssetPathes),
            FIELD(m_Views), FORMER_NAME("m_Items"), READ_ONLY_TABLE_FIELD, FIELD(m_Scenes), READ_ONLY_TABLE_FIELD)

namespace {

constexpr const char* BuiltInPath = "Table/ViewTable";
constexpr const char* AssetBundlePath = "Assets/Resources/ViewTable/ViewTable.asset";

/// A copy that stays when the bundle that the table came from is closed.
Ref<ViewTable> CopyOf(const Ref<ViewTable>& table) {
    return table ? static_cast<ViewTable*>(engine::CopyOf(*table).Get()) : nullptr;
}

// Items without an asset path are indexed under the empty key; refusing that key keeps them from
// being found by it.
const ViewTable::Item* Find(const auto& index, std::string_view key) {
    const auto found = key.empty() ? index.end() : index.find(key);
    return found == index.end() ? nullptr : found->second;
}

} // namespace

Ref<ViewTable> ViewTable::GetForBuild() {
    return CopyOf(engine::Resources::Load<ViewTable>(BuiltInPath));
}

Ref<ViewTable> ViewTable::GetForAssetBundle() {
    return CopyOf(SundriesFunc::LoadAsset<ViewTable>(AssetBundlePath, {.usePool = UsePool::No}));
}

engine::Routine ViewTable::GetForAssetBundleAsync(std::function<void(const Ref<ViewTable>&)> callback) {
    // The callback is held by value across the wait, and gets null when there is no table.
    callback(CopyOf(co_await LoadAssetAsyncOperation<ViewTable>::Start(AssetBundlePath, {.usePool = UsePool::No})));
}

// Keys and values point into m_Views and m_Scenes, so this has to run again whenever those change;
// clearing first drops what pointed to the old items. Of two views called ShopUI the first is
// kept, as try_emplace leaves an existing entry alone.
void ViewTable::OnLoaded() {
    m_viewsByName.clear();
    m_viewsByAssetPath.clear();
    m_scenesByName.clear();
    for (const Item& view : m_Views) {
        m_viewsByName.try_emplace(view.m_ItemName, &view);
        m_viewsByAssetPath.try_emplace(view.m_AssetPath, &view);
    }
    for (const Item& scene : m_Scenes)
        m_scenesByName.try_emplace(scene.m_ItemName, &scene);
}

const ViewTable::Item* ViewTable::GetViewFromName(std::string_view name) const {
    return Find(m_viewsByName, name);
}

const ViewTable::Item* ViewTable::GetViewFromAssetPath(std::string_view assetPath) const {
    return Find(m_viewsByAssetPath, assetPath);
}

// The key is compared with the scene's item name, not with m_AssetDirectory.
const ViewTable::Item* ViewTable::GetSceneFromDirectory(std::string_view name) const {
    return Find(m_scenesByName, name);
}

std::string ViewTable::GetDeepLinkInScene(std::string_view sceneName, std::string_view deepLink) const {
    // A given link is returned as it is, even for a scene that the table doesn't know.
    if (!deepLink.empty()) return std::string(deepLink);
    const auto found = std::ranges::find(m_DefaultDeepLinkInScene, sceneName, &DefaultDeepLinkInScene::m_SceneName);
    return found == m_DefaultDeepLinkInScene.end() ? std::string() : found->m_DefaultDeepLink;
}

// Several tables

namespace {

const ViewTable::Item* FindFirst(const std::vector<engine::AssetRef<ViewTable>>& tables,
                                 const ViewTable::Item* (ViewTable::*get)(std::string_view) const,
                                 std::string_view key) {
    for (const engine::AssetRef<ViewTable>& table : tables)
        if (const ViewTable::Item* item = table ? ((*table).*get)(key) : nullptr) return item;
    return nullptr;
}

} // namespace

const ViewTable::Item* ViewTables::GetViewFromName(std::string_view name) const {
    return FindFirst(m_Tables, &ViewTable::GetViewFromName, name);
}

const ViewTable::Item* ViewTables::GetViewFromAssetPath(std::string_view assetPath) const {
    return FindFirst(m_Tables, &ViewTable::GetViewFromAssetPath, assetPath);
}

const ViewTable::Item* ViewTables::GetSceneFromDirectory(std::string_view name) const {
    return FindFirst(m_Tables, &ViewTable::GetSceneFromDirectory, name);
}

std::string ViewTables::GetDeepLinkInScene(std::string_view sceneName, std::string_view deepLink) const {
    // An empty answer doesn't end the search: if the first table has no link for the scene and the
    // second has shop, the result is shop.
    for (const engine::AssetRef<ViewTable>& table : m_Tables)
        if (std::string link = table ? table->GetDeepLinkInScene(sceneName, deepLink) : ""; !link.empty()) return link;
    return {};
}

} // namespace game
