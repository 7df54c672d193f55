#include "sample/servers/game/Tables.h"

#include "devtools/packing/JoinedContent.h"
#include "engine/base/TextCase.h"
#include "engine/content/TextAsset.h"
#include "tables/GTableMng.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "tables/rows/TextRows.h"

#include <algorithm>
#include <filesystem>

namespace standin {

Tables::Tables(const std::string& contentFolder) {
    engine::Classes::RegisterListed();
    using game::JoinedContent;
    const JoinedContent content(contentFolder, JoinedContent::Half::Downloaded, JoinedContent::Extent::Rows);
    const std::filesystem::path folder = std::filesystem::path(game::GTableMng::AssetPath).parent_path();
    for (std::size_t index = 0; index < content.Paths().size(); ++index) {
        const std::filesystem::path path = content.Paths()[index];
        const bool isBanList = path.filename() == "BanWords.csv"; // one in each language's folder
        if (!isBanList && (path.parent_path() != folder || path.extension() != ".csv")) continue;
        const engine::FileResult<std::string> bytes = content.Read(index);
        auto table = std::make_unique<game::GTable>();
        if (!bytes || !table->LoadCSV(engine::TextAsset::Make(path.stem(), *bytes)))
            throw engine::Error("the game server can't read " + path.string());
        if (isBanList) {
            for (int row = 0; row < table->itemCount(); ++row)
                if (const auto* word = table->Index2Item<game::THBanWords>(row))
                    m_bannedWords.push_back(engine::ToUpper(word->Text));
            continue;
        }
        const engine::ClassTable* rowClass = table->headerType();
        m_tables[rowClass] = std::move(table);
    }
}

const game::GTable& Tables::Of(const engine::ClassTable& rowClass) const {
    const auto found = m_tables.find(&rowClass);
    return found == m_tables.end() ? m_none : *found->second;
}

std::int32_t Tables::Setting(std::string_view key, std::int32_t byDefault) const {
    const auto* row = Find<game::THGameConfig>(key);
    return row ? row->valueInt : byDefault;
}

bool Tables::HoldsBannedWord(std::string_view text) const {
    const std::string upper = engine::ToUpper(text);
    return std::ranges::any_of(m_bannedWords,
                               [&](const std::string& word) { return upper.find(word) != std::string::npos; });
}

} // namespace standin
