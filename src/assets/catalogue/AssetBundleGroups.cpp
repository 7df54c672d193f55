/*
 * Reads the bundle groups from JSON, writes them back, and finds one by name. Both directions pass
 * the same naming option; with different ones, text from `ToJson` would not fit `ImportFromJson`.
 */
#include "assets/catalogue/AssetBundleGroups.h"

#include "engine/base/Log.h"
#include "engine/content/json/RecordJson.h"

namespace game {

CLASS_TABLE(AssetBundleGroup, FIELD(m_GroupName), FIELD(m_AssetBundleNames))
CLASS_TABLE(AssetBundleGroups, FIELD(m_AssetBundleGroups))

const AssetBundleGroup* AssetBundleGroups::Find(std::string_view groupName) const {
    // The names are compared exactly, letter case included. The result points into the vector, so
    // it holds only while that list is unchanged.
    const auto found = std::ranges::find(m_AssetBundleGroups, groupName, &AssetBundleGroup::m_GroupName);
    return found == m_AssetBundleGroups.end() ? nullptr : &*found;
}

std::shared_ptr<AssetBundleGroups> AssetBundleGroups::ImportFromJson(std::string_view json) {
    auto groups = std::make_shared<AssetBundleGroups>();
    // A failed reading may have filled some groups already; returning null drops them all.
    const engine::JsonReading reading = engine::FromJsonText(json, *groups, {.names = engine::JsonNames::OfProperties});
    if (reading) return groups;
    engine::Log::Warning("The groups of bundles can't be read: " + reading.problem);
    return nullptr;
}

std::string AssetBundleGroups::ToJson() const {
    return engine::ToJsonText(*this, {.names = engine::JsonNames::OfProperties});
}

} // namespace game
