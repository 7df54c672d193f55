/// Puts a packed bundle into the patch catalogue, as if the client had downloaded it.
#pragma once

#include "assets/bundles/AssetBundleManager.h"
#include "engine/content/PackBundles.h"

#include <filesystem>

namespace game {

/// All of the bundle lies below `directory`, "Assets/Resources/Table".
inline void ServeBundle(const std::string& folder, const engine::PackedBundle& packed, const std::string& directory) {
    const auto bundle = std::make_shared<PatchInfo>();
    bundle->fullName = bundle->name = packed.name;
    bundle->fileInfo = {packed.file, static_cast<std::int32_t>(std::filesystem::file_size(folder + "/" + packed.file)),
                        ""};
    bundle->downloadFileInfo = bundle->fileInfo;
    bundle->directories = {directory};
    const auto catalogue = std::make_shared<AllPatchInfo>();
    catalogue->allPatchInfo = {bundle};
    catalogue->InitializeInPlayer("", folder);
    AssetBundleManager::Instance()->SetAllPatchInfo(catalogue);
}

} // namespace game
