/// The sample's tables without its bundles, for tests and benchmarks of what reads them.
#pragma once

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "tables/GTableMng.h"
#include "tests/JoinedSample.h"

#include <filesystem>

namespace game {

/// Copies them into the folder, which becomes the first of the built-in content, and loads them all. An engine must
/// exist.
inline void UseSampleTables(const std::string& folder, std::vector<std::string> builtInFolders = {}) {
    const JoinedContent& content = *JoinedSample(JoinedContent::Half::Downloaded);
    const std::filesystem::path tables = std::filesystem::path(GTableMng::AssetPath).parent_path();
    std::vector<GTableMng::TableEntry> entries;
    std::filesystem::create_directories(folder + "/Table");
    for (std::size_t index = 0; index < content.Paths().size(); ++index) {
        const std::filesystem::path path = content.Paths()[index];
        if (path.parent_path() != tables || path.extension() != ".csv") continue;
        const std::string name = path.stem();
        const std::string rows = *content.Read(index);
        if (!engine::Files::Write(folder + "/Table/" + name + ".csv", rows)) throw engine::Error("can't copy " + name);

        std::string searched;
        constexpr std::string_view Attribute = "InverseSearchField=\"";
        const auto entry = engine::Files::Read("sample/content/" + (tables / name).string() + ".xml");
        if (const std::size_t start = entry ? entry->find(Attribute) : std::string::npos; start != std::string::npos) {
            searched = entry->substr(start + Attribute.size());
            searched.erase(searched.find('"'));
        }
        entries.push_back({.path = "Table/" + name, .name = name, .inverseSearchField = searched, .isBuiltIn = true});
    }
    builtInFolders.insert(builtInFolders.begin(), folder);
    engine::Resources::SetFolders(std::move(builtInFolders));
    for (const GTableMng::TableEntry& entry : entries)
        if (!GTableMng::Instance().LoadAndAddTable(entry)) throw engine::Error("can't load " + entry.name);
}

} // namespace game
