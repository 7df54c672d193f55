/// The game's tables as the server holds them: the client's files and row classes, apart from the client's own copy.
#pragma once

#include "tables/GTable.h"

#include <map>
#include <memory>

namespace standin {

class Tables {
public:
    /// Reads all tables of the content. An engine must exist.
    explicit Tables(const std::string& contentFolder);

    /// Null without the table or the row.
    template <game::TableRow Row>
    const Row* Find(typename Row::Key key) const {
        return Of(Row::Class()).template Key2Item<Row>(key);
    }
    /// In the order of the table.
    template <game::TableRow Row, std::predicate<const Row&> Match>
    std::vector<const Row*> Where(Match&& match) const {
        return Of(Row::Class()).template FindItems<Row>(match);
    }
    template <game::TableRow Row>
    std::vector<const Row*> All() const {
        return Where<Row>([](const Row&) { return true; });
    }
    /// A whole number of THGameConfig.
    std::int32_t Setting(std::string_view key, std::int32_t byDefault = 0) const;
    /// By the lists of all languages: a name is shown to everybody.
    bool HoldsBannedWord(std::string_view text) const;

private:
    const game::GTable& Of(const engine::ClassTable& rowClass) const;

    std::map<const engine::ClassTable*, std::unique_ptr<game::GTable>> m_tables;
    game::GTable m_none;
    std::vector<std::string> m_bannedWords; // in upper case
};

} // namespace standin
