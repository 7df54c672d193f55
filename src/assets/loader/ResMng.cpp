#include "assets/loader/ResMng.h"
#include "assets/bundles/AssetBundleManager.h"
#include "core/util/AssetLoads.h"

namespace game {

std::shared_ptr<LoadRelatedAssetBundleAsyncOperation>
LoadRelatedAssetBundleAsyncOperation::Start(std::shared_ptr<PatchInfo> patchInfo, WhenFailed whenFailed) {
    auto operation = std::make_shared<LoadRelatedAssetBundleAsyncOperation>();
    std::vector<std::shared_ptr<PatchInfo>> wanted;
    if (const auto& catalogue = AssetBundleManager::Instance()->allPatchInfo())
        wanted = catalogue->GetDependencies(*patchInfo);
    wanted.push_back(patchInfo);
    for (std::shared_ptr<PatchInfo>& bundle : wanted)
        if (!bundle->assetBundle())
            operation->m_loads.push_back({bundle, engine::AssetBundle::LoadFromFileOverFrames(bundle->filePath)});
    operation->m_patchInfo = std::move(patchInfo);
    return operation;
}

bool LoadRelatedAssetBundleAsyncOperation::keepWaiting() {
    std::erase_if(m_loads, [](const Load& entry) {
        if (!entry.load->IsDone()) return false;
        entry.patchInfo->SetAssetBundle(entry.load->GetBundle());
        return true;
    });
    return !m_loads.empty();
}

engine::Routine ResMng::InitializationAsync() {
    Initialization();
    co_return;
}

engine::Ref<engine::Object> ResMng::LoadAssetFromAssetBundle(const std::string& assetPath,
                                                             const engine::ClassTable& assetClass,
                                                             DontDestroyManager::PoolType poolType, Keep keep) {
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    if (!bundles || !bundles->allPatchInfo()) return nullptr;
    const std::shared_ptr<PatchInfo> patchInfo = bundles->allPatchInfo()->GetPatchInfoByAssetPath(assetPath);
    if (!patchInfo) return nullptr;

    std::vector<std::shared_ptr<PatchInfo>> wanted = bundles->allPatchInfo()->GetDependencies(*patchInfo);
    wanted.push_back(patchInfo);
    for (const std::shared_ptr<PatchInfo>& bundle : wanted)
        if (!bundle->assetBundle()) bundle->SetAssetBundle(engine::AssetBundle::LoadFromFile(bundle->filePath));
    if (!patchInfo->assetBundle()) return nullptr;

    const engine::Ref<engine::Object> asset = patchInfo->assetBundle()->Load(assetPath, assetClass);
    if (m_enableUnloadImmediate) bundles->UnloadAssetBundle(*patchInfo, AssetBundleManager::Assets::Keep);
    if (keep == Keep::Yes) DontDestroyManager::Instance().Add(poolType, assetPath, patchInfo->name);
    return asset;
}

void ResMng::LoadEffectTable() {
    m_effectTable = SundriesFunc::LoadAsset<EffectTable>(EffectTable::AssetPath);
}

engine::Routine ResMng::LoadEffectTableAsync() {
    const auto load = LoadAssetAsyncOperation<EffectTable>::Start(EffectTable::AssetPath);
    co_await load;
    m_effectTable = load->Asset();
}

} // namespace game
