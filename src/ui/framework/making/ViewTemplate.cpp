/*
 * Loads the object template of a table's item, at once or over frames: built-in items by their
 * resource path, others by their asset path.
 */
#include "ui/framework/making/ViewTemplate.h"

namespace game {

using engine::GameObject;

engine::Ref<GameObject> LoadViewTemplate(const ViewTable::Item& view) {
    return view.isBuiltIn() ? SundriesFunc::LoadBuiltInResource<GameObject>(view.resourcePath())
                            : SundriesFunc::LoadAsset<GameObject>(view.assetPath());
}

std::shared_ptr<LoadAssetAsyncOperation<GameObject>> LoadViewTemplateAsync(const ViewTable::Item& view) {
    using From = AssetLoadOptions::From;
    // Path and source hang on the same flag, since each path is valid in its own source only.
    return LoadAssetAsyncOperation<GameObject>::Start(
        view.isBuiltIn() ? view.resourcePath() : view.assetPath(),
        {.from = view.isBuiltIn() ? From::BuiltIn : From::AssetBundles, .usePool = UsePool::No});
}

} // namespace game
