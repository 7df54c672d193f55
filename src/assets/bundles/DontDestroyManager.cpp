/*
 * Registers assets that survive a scene change and counts for each bundle how many of its assets
 * are registered. Add raises the count and Free lowers it, after telling the holder of that pool
 * type to let the asset go; a bundle stays loaded as long as it has an entry in the counts.
 * AssetBundleManager asks NeedDontUnload before it unloads all bundles.
 */
#include "assets/bundles/DontDestroyManager.h"

#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/ActionCoreMng.h"
#include "engine/content/AssetLoaders.h"
#include "engine/platform/LowMemory.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "triggers/ai/QZAITriggerContainer.h"

namespace game {

void DontDestroyManager::Initialization() {
    Singleton::Initialization();
    engine::LowMemory::SetHandler([this] { OnLowMemory(); });
}

void DontDestroyManager::OnLowMemory() {
    // Only the first warning leaves a breadcrumb; the flag is never cleared.
    if (!std::exchange(m_lowMemoryWarning, true)) Plugins::zanthorS().LeaveBreadcrumb("[Warning] LowMemory");
}

void DontDestroyManager::Finalization() {
    // The handler captures this object and must be gone before the object is torn down.
    engine::LowMemory::SetHandler(nullptr);
    Reset();
    Singleton::Finalization();
}

void DontDestroyManager::Add(PoolType poolType, const std::string& filePath, const std::string& patchInfoName) {
    std::vector<ResourceInfo>& resources = m_resources[poolType];
    // A path counts once per pool type, however often it is added. Under two pool types it counts
    // twice, and each Free then takes back its own share.
    if (std::ranges::find(resources, filePath, &ResourceInfo::filePath) != resources.end()) return;
    resources.push_back({filePath, std::string(engine::AssetNameOf(filePath)), patchInfoName});
    ++m_keptInBundle[patchInfoName];
}

bool DontDestroyManager::NeedDontDestroy(PoolType poolType, std::string_view fileName) const {
    const auto found = m_resources.find(poolType);
    return found != m_resources.end() &&
           std::ranges::find(found->second, fileName, &ResourceInfo::fileName) != found->second.end();
}

bool DontDestroyManager::NeedDontUnload(const std::string& patchInfoName) const {
    return m_keptInBundle.contains(patchInfoName);
}

void DontDestroyManager::Free(PoolType poolType) {
    const auto found = m_resources.find(poolType);
    if (found == m_resources.end()) return;
    // They stay registered meanwhile: their holders ask.
    for (const ResourceInfo& resource : found->second) {
        if (poolType == PoolType::None) break; // nobody holds these, and their bundles stay until the reset
        if (poolType == PoolType::SceneObject) ObjectPoolMng::Instance().Deallocation(resource.fileName);
        if (poolType == PoolType::Action) ActionCoreMng::Instance().RemoveAction(resource.filePath);
        if (poolType == PoolType::AITrigger) QZAITriggerContainer::Instance().Free(resource.fileName);
        // The entry goes when its count reaches zero, because NeedDontUnload only asks whether
        // there is one. With two scene objects and one action from a bundle the count is 3;
        // freeing the scene objects leaves 1, and the bundle stays until the action is freed.
        const auto kept = m_keptInBundle.find(resource.patchInfoName);
        if (kept != m_keptInBundle.end() && --kept->second < 1) m_keptInBundle.erase(kept);
    }
    m_resources[poolType].clear();
}

void DontDestroyManager::Reset() {
    // The pools are freed before the tables are cleared, since Free finds the assets through them.
    // Assets under None have no holder to tell and simply go with the clearing.
    for (const PoolType poolType : {PoolType::SceneObject, PoolType::Action, PoolType::AITrigger})
        Free(poolType);
    m_resources.clear();
    m_keptInBundle.clear();
}

} // namespace game
