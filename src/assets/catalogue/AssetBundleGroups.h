/// Bundles that are fetched or loaded together, by the name of their group.
#pragma once

#include "engine/classes/ClassTable.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct AssetBundleGroup {
    ENGINE_RECORD(AssetBundleGroup)
    std::string m_GroupName;
    std::vector<std::string> m_AssetBundleNames; ///< without variants

    const std::string& groupName() const { return m_GroupName; }
    const std::vector<std::string>& assetBundleNames() const { return m_AssetBundleNames; }
};

struct AssetBundleGroups {
    ENGINE_RECORD(AssetBundleGroups)
    static constexpr const char* FileName = "assetBundleGroups.json";

    std::vector<AssetBundleGroup> m_AssetBundleGroups;

    const std::vector<AssetBundleGroup>& assetBundleGroups() const { return m_AssetBundleGroups; }
    /// The first of that name, or null.
    const AssetBundleGroup* Find(std::string_view groupName) const;

    /// Null for a text that can't be read; the log says why.
    static std::shared_ptr<AssetBundleGroups> ImportFromJson(std::string_view json);
    std::string ToJson() const;
};

} // namespace game
