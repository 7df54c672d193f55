/*
 * Answers which bundles belong to a group, lets coroutines wait until those bundles reach a state,
 * and unloads bundles except the kept ones. Queries turn a group name into bundle names and then
 * look these up in the catalogue, so a result holds only bundles of the current variants. Both the
 * catalogue and the groups are set from outside and may be null, in which case queries come back
 * empty or false. The waits only read the state that others, such as BundleTransfer, write into
 * the shared PatchInfo objects.
 */
#include "assets/bundles/AssetBundleManager.h"

#include "assets/bundles/AssetBundleChecker.h"
#include "assets/bundles/AssetBundleDecompressor.h"
#include "assets/bundles/AssetBundleDownloader.h"
#include "assets/bundles/DontDestroyManager.h"

#include <unordered_set>

namespace game {

CLASS_TABLE(AssetBundleManager)

void AssetBundleManager::OnCreate() {
    m_checker = Owner().AddComponent<AssetBundleChecker>();
    m_downloader = Owner().AddComponent<AssetBundleDownloader>();
    m_decompressor = Owner().AddComponent<AssetBundleDecompressor>();
}

std::vector<std::string> AssetBundleManager::GetAssetBundleNames(std::string_view groupName) const {
    // "All" is answered from the catalogue, so it works before the groups are set, and a real
    // group of that name would never be looked up.
    if (groupName == "All") {
        std::vector<std::string> names;
        if (m_allPatchInfo)
            for (const auto& [name, patchInfo] : m_allPatchInfo->currentPatchInfo())
                names.push_back(name);
        return names;
    }
    const AssetBundleGroup* group = m_assetBundleGroups ? m_assetBundleGroups->Find(groupName) : nullptr;
    return group ? group->assetBundleNames() : std::vector<std::string>();
}

AssetBundleManager::Bundles AssetBundleManager::GetPatchInfo(std::string_view groupName) const {
    Bundles bundles;
    if (!m_allPatchInfo) return bundles;
    // A name that a group lists but the catalogue doesn't hold is left out silently, so the result
    // can be shorter than the group.
    for (const std::string& name : GetAssetBundleNames(groupName))
        if (std::shared_ptr<PatchInfo> bundle = m_allPatchInfo->TryGetPatchInfoByName(name))
            bundles.push_back(std::move(bundle));
    return bundles;
}

AssetBundleManager::Bundles AssetBundleManager::GetPatchInfo(std::span<const std::string> groupNames,
                                                             AlsoAddOthers alsoAddOthers) const {
    Bundles bundles;
    // Bundles are told apart by their address. For groups {x, y} and {y, z} the result is x, y, z:
    // the first mention decides the place, and with Yes the rest of the catalogue follows.
    std::unordered_set<const PatchInfo*> added;
    const auto add = [&](const Bundles& found) {
        for (const std::shared_ptr<PatchInfo>& bundle : found)
            if (added.insert(bundle.get()).second) bundles.push_back(bundle);
    };
    for (const std::string& groupName : groupNames)
        add(GetPatchInfo(groupName));
    if (alsoAddOthers == AlsoAddOthers::Yes) add(GetPatchInfo("All"));
    return bundles;
}

bool AssetBundleManager::CheckEssentialAssetBundle(const PatchInfo& patchInfo) const {
    if (!m_assetBundleGroups) return false;
    return std::ranges::any_of(Essential_Group_Name, [&](const char* groupName) {
        const AssetBundleGroup* group = m_assetBundleGroups->Find(groupName);
        if (!group) return false;
        const std::vector<std::string>& names = group->assetBundleNames();
        return std::ranges::find(names, patchInfo.name) != names.end();
    });
}

bool AssetBundleManager::NeedsToWait(const Bundles& bundles, State state) {
    // This relies on the order of the states in the enum. An empty list needs no waiting.
    return std::ranges::any_of(bundles, [state](const auto& bundle) { return bundle->downloadAndLoadState < state; });
}

engine::Routine AssetBundleManager::WaitDownload(std::vector<std::string> groupNames) const {
    return WaitFor(std::move(groupNames), State::Downloaded);
}

engine::Routine AssetBundleManager::WaitDecompress(std::vector<std::string> groupNames) const {
    return WaitFor(std::move(groupNames), State::Decompressed);
}

// The names are taken by value because the coroutine goes on after its caller's arguments are
// gone.
engine::Routine AssetBundleManager::WaitFor(std::vector<std::string> groupNames, State state) const {
    for (const std::string& groupName : groupNames) {
        // The list is made when the turn of this group comes, and it keeps its bundles alive even
        // if the catalogue is replaced meanwhile. A group whose wait is over isn't looked at
        // again.
        const Bundles bundles = GetPatchInfo(groupName);
        while (NeedsToWait(bundles, state))
            co_await engine::EndOfFrame();
    }
}

bool AssetBundleManager::UnloadAllAssetBundles(Assets assets, Manually manually) {
    if (!m_allPatchInfo) return false;
    for (const auto& [name, patchInfo] : m_allPatchInfo->currentPatchInfo())
        if (!DontDestroyManager::Instance().NeedDontUnload(name)) patchInfo->Unload(assets, manually);
    return true;
}

} // namespace game
