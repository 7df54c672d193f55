#include "assets/bundles/AssetBundleManager.h"

namespace game {

CLASS_TABLE(AssetBundleManager)

void AssetBundleManager::UnloadAssetBundle(PatchInfo& patchInfo, Assets assets) {
    const engine::Ref<engine::AssetBundle> assetBundle = patchInfo.assetBundle();
    if (!assetBundle) return;
    assetBundle->Unload(assets == Assets::Destroy);
    patchInfo.SetAssetBundle(nullptr);
}

} // namespace game
