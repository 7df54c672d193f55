#include "assets/catalogue/PatchInfo.h"
#include "engine/base/TextCase.h"

namespace game {

namespace {

bool IsSame(std::string_view left, std::string_view right) {
    return left == right;
}

/// Empty for what stands in no folder.
std::string_view FolderOf(std::string_view path) {
    const size_t end = path.rfind('/');
    return end == std::string_view::npos ? std::string_view() : path.substr(0, end);
}

} // namespace

std::shared_ptr<PatchInfo> AllPatchInfo::GetPatchInfoByAssetPath(std::string_view assetPath) const {
    for (const auto isEqual : {&IsSame, &engine::EqualsIgnoreCase})
        for (std::string_view path = assetPath; !path.empty(); path = FolderOf(path))
            for (const std::shared_ptr<PatchInfo>& patchInfo : allPatchInfo)
                for (const std::string& directory : patchInfo->directories)
                    if (isEqual(directory, path)) return patchInfo;
    return nullptr;
}

std::shared_ptr<PatchInfo> AllPatchInfo::GetPatchInfoByName(std::string_view name) const {
    const auto found = std::ranges::find(allPatchInfo, name, [](const auto& patchInfo) { return patchInfo->name; });
    return found == allPatchInfo.end() ? nullptr : *found;
}

const SceneInfo* AllPatchInfo::GetSceneAssetBundle(std::string_view sceneName) const {
    const auto found = std::ranges::find(allSceneInfo, sceneName, &SceneInfo::sceneName);
    return found == allSceneInfo.end() ? nullptr : &*found;
}

std::vector<std::shared_ptr<PatchInfo>> AllPatchInfo::GetDependencies(const PatchInfo& patchInfo) const {
    std::vector<std::shared_ptr<PatchInfo>> found;
    for (const std::string& name : patchInfo.dependencies)
        if (std::shared_ptr<PatchInfo> dependency = GetPatchInfoByName(name)) found.push_back(std::move(dependency));
    return found;
}

} // namespace game
