#include "assets/loader/ResMng.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/loader/AssetLoads.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"
#include "assets/patch/InitializeAsyncOperation.h"
#include "core/config/Config.h"
#include "effects/objects/EffectTable.h"
#include "engine/base/Files.h"
#include "engine/base/TextCase.h"
#include "engine/content/Resources.h"
#include "tables/localize/LocalizationManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

engine::Routine ResMng::InitializationAsync() {
    Singleton::Initialization();
    co_await InitializeAsyncOperation::Start();
    m_completeResourceAccess = true;
}

void ResMng::Initialization() {
    Singleton::Initialization();
    m_completeResourceAccess = true;
    const std::string folder = LocalDownloadDirectory();
    const auto catalogue = engine::Files::Read(folder + "/" + Config::Instance().assetBundleRemotePatchInfoFileName());
    const auto allPatchInfo = catalogue ? AllPatchInfo::ImportFromJson(*catalogue) : nullptr;
    if (!allPatchInfo) return;
    allPatchInfo->InitializeInPlayer({}, folder); // downloads are the title's business
    AssetBundleManager::Instance()->SetAllPatchInfo(allPatchInfo);
    if (const auto groups = engine::Files::Read(folder + "/" + AssetBundleGroups::FileName))
        AssetBundleManager::Instance()->SetAssetBundleGroups(AssetBundleGroups::ImportFromJson(*groups));
}

void ResMng::Finalization() {
    Flush(PatchInfo::Assets::Keep, PatchInfo::Manually::No);
    Singleton::Finalization();
}

void ResMng::Flush(PatchInfo::Assets assets, PatchInfo::Manually manually) {
    if (AssetBundleManager::IsCreated()) AssetBundleManager::Instance()->UnloadAllAssetBundles(assets, manually);
    engine::Resources::UnloadUnused();
}

void ResMng::SetAssetBundleVariants() {
    const auto& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    if (!catalogue) return;
    const std::string language = LocalizationManager::Instance().variant();
    catalogue->SetCurrentVariants(
        {{"variants", language},
         {"language", language},
         {"quality", engine::ToLower(engine::EnumText(Config::Instance().customUIQuality()))}});
}

void ResMng::SetDownloadAssetOperation(std::shared_ptr<DownloadAndDecompressAssetBundlesAsyncOperation> operation) {
    m_downloadAssetOperation = std::move(operation);
}

void ResMng::StopDownloadAssetOperation() {
    if (!m_downloadAssetOperation) return;
    m_downloadAssetOperation->StopSomethingAndWait();
    if (const auto progress = UI::Manager::checkAssetBundleDownload()) progress->Refresh();
}

bool ResMng::PostponementDecompressing() const {
    return m_downloadAssetOperation && m_downloadAssetOperation->postponement();
}

void ResMng::SetPostponementDecompressing(bool isPostponement) {
    if (m_downloadAssetOperation) m_downloadAssetOperation->SetPostponementDecompressing(isPostponement);
}

engine::Ref<engine::Object> ResMng::LoadAssetFromAssetBundle(const std::string& assetPath,
                                                             const engine::ClassTable& assetClass,
                                                             DontDestroyManager::PoolType poolType, Keep keep) {
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    if (!bundles || !bundles->allPatchInfo()) return nullptr;
    const std::shared_ptr<PatchInfo> patchInfo = bundles->allPatchInfo()->TryGetPatchInfoByAssetPath(assetPath);
    if (!patchInfo) return nullptr;

    if (!patchInfo->assetBundle()) LoadRelatedAssetBundlesSyncOperation(patchInfo).DoSomethingAndWait();
    const engine::Ref<engine::AssetBundle> bundle = patchInfo->assetBundle();
    if (!bundle) return nullptr;

    const engine::Ref<engine::Object> asset = bundle->Load(assetPath, assetClass);
    if (m_enableUnloadImmediate) bundles->UnloadAssetBundle(*patchInfo, AssetBundleManager::Assets::Keep);
    if (keep == Keep::Yes) DontDestroyManager::Instance().Add(poolType, assetPath, patchInfo->name);
    return asset;
}

void ResMng::LoadEffectTable() {
    m_effectTable = EffectTable::GetForAssetBundle();
}

engine::Routine ResMng::LoadEffectTableAsync() {
    return EffectTable::GetForAssetBundleAsync(
        [this](const engine::Ref<EffectTable>& table) { m_effectTable = table; });
}

} // namespace game
