/// Puts packed bundles into the patch catalogue, as if the client had downloaded them.
#pragma once

#include "assets/bundles/AssetBundleManager.h"
#include "engine/content/bundles/PackBundles.h"

#include <filesystem>

namespace game {

/// `folder` is the one with their files.
inline void ServeBundles(const std::string& folder, const std::vector<engine::PackedBundle>& packed) {
    const auto catalogue = std::make_shared<AllPatchInfo>();
    for (const engine::PackedBundle& bundle : packed) {
        const auto record = std::make_shared<PatchInfo>();
        record->fullName = record->name = bundle.name;
        record->fileInfo = {bundle.file,
                            static_cast<std::int32_t>(std::filesystem::file_size(folder + "/" + bundle.file)), ""};
        record->downloadFileInfo = record->fileInfo;
        record->directories = bundle.paths;
        record->dependencies = bundle.dependencies;
        for (const std::filesystem::path path : bundle.paths)
            if (path.extension() == ".scene") {
                record->isScene = true;
                catalogue->allSceneInfo.push_back({path.stem(), bundle.name});
            }
        catalogue->allPatchInfo.push_back(record);
    }
    catalogue->InitializeInPlayer("", folder);
    AssetBundleManager::Instance()->SetAllPatchInfo(catalogue);
}

/// One that holds all below `directory`, "Assets/Resources/Table".
inline void ServeBundle(const std::string& folder, engine::PackedBundle packed, const std::string& directory) {
    packed.paths = {directory};
    ServeBundles(folder, {std::move(packed)});
}

} // namespace game
