/// The sample's tables without its bundles, for tests and benchmarks of what reads them.
#pragma once

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "tables/GTableMng.h"
#include "tests/JoinedSample.h"

#include <filesystem>

namespace game {

// One table as the loader wants it, with the text of its csv file beside it. The path in the entry
// starts with Table/ and has no extension, so whoever writes the rows to disk must add one.
struct SampleTable {
    GTableMng::TableEntry entry;
    std::string rows;
};

// Takes the csv files that lie directly in the folder of GTableMng::AssetPath, not in folders
// below it.
inline std::vector<SampleTable> ReadSampleTables() {
    const JoinedContent& content = *JoinedSample(JoinedContent::Half::Downloaded);
    const std::filesystem::path folder = std::filesystem::path(GTableMng::AssetPath).parent_path();
    std::vector<SampleTable> tables;
    for (std::size_t index = 0; index < content.Paths().size(); ++index) {
        const std::filesystem::path path = content.Paths()[index];
        if (path.parent_path() != folder || path.extension() != ".csv") continue;
        const std::string name = path.stem();
        std::string searched;
        constexpr std::string_view Attribute = "InverseSearchField=\"";
        const auto entry = engine::Files::Read("sample/content/" + (folder / name).string() + ".xml");
        // The xml is searched as plain text: after InverseSearchField="Name" /> the copy starts at
        // Name and is cut at the next quote, which leaves Name. Without the file or the attribute
        // the field stays empty.
        if (const std::size_t start = entry ? entry->find(Attribute) : std::string::npos; start != std::string::npos) {
            searched = entry->substr(start + Attribute.size());
            searched.erase(searched.find('"'));
        }
        tables.push_back({{.path = "Table/" + name, .name = name, .inverseSearchField = searched, .isBuiltIn = true},
                          *content.Read(index)});
    }
    return tables;
}

/// Copies them into the folder, which becomes the first of the built-in content, and loads them all. An engine must
/// exist.
inline void UseSampleTables(const std::string& folder, std::vector<std::string> builtInFolders = {}) {
    // The sample is read once in a process, and later calls write the same rows into their own
    // folder.
    static const std::vector<SampleTable> tables = ReadSampleTables();
    std::filesystem::create_directories(folder + "/Table");
    for (const auto& [entry, rows] : tables)
        if (!engine::Files::Write(folder + "/" + entry.path + ".csv", rows))
            throw engine::Error("can't copy " + entry.name);
    builtInFolders.insert(builtInFolders.begin(), folder);
    engine::Resources::SetFolders(std::move(builtInFolders));
    // Loading waits until the files are written and the folders are set.
    for (const auto& [entry, rows] : tables)
        if (!GTableMng::Instance().LoadAndAddTable(entry)) throw engine::Error("can't load " + entry.name);
}

} // namespace game
