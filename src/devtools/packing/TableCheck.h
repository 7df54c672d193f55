/// The tables as people have written them, file by file, and the slips in them that the client passes over.
#pragma once

#include "devtools/packing/ContentNames.h"
#include "tables/TableFile.h"

namespace game {

class TableCheck {
public:
    /// Tells of what is no table, and of what nobody reads.
    explicit TableCheck(const engine::ContentFiles& sources);

    const TableValues& values() const { return m_values; }

    /// The keys and the names in the rows.
    void CheckRows(ContentNames& names) const;
    /// The other attributes of a table's entry in the list, "Table/ShopList.xml".
    void CheckEntry(const std::string& path, const std::string& text) const;

private:
    struct Row {
        std::string place;
        std::vector<std::string> cells;
    };
    struct File {
        std::string path;
        std::vector<TableFile::Column> columns;
        std::vector<Row> rows;
    };

    void Read(const std::string& path, std::string_view table, std::string bytes);
    void CheckRow(const File& file, const Row& row, ContentNames& names) const;

    std::vector<File> m_files;
    TableValues m_values;
    std::map<std::string, std::string> m_kindsOfGoals; // what the value of a quest with that goal names
};

} // namespace game
