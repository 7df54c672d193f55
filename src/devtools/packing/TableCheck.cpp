#include "devtools/packing/TableCheck.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/AssetLoaders.h"
#include "records/server/StageRecords.h"
#include "tables/TableEnum.h"

#include <pugixml.hpp>

namespace game {

namespace {

/// A column that names rows of one table or another, as a second column says. The first that fits counts.
struct ReferenceByKind {
    std::string_view column;
    std::string_view kindColumn;
    std::string kind; ///< As tables write it; empty for any.
    std::string_view likeColumn;
};

template <class Kind>
std::string CellOf(Kind kind) {
    return std::to_string(static_cast<std::int32_t>(kind));
}

std::vector<ReferenceByKind> MakeReferencesByKind() {
    using namespace TableEnum;
    return {
        {"itemValue", "itemType", CellOf(ItemType::Shop_Bonus), ""}, // a bonus of the server's
        {"itemValue", "itemType", CellOf(ItemType::Char), "charID"},
        {"itemValue", "itemType", CellOf(ItemType::Shop_Ability), "skillAbilityID"},
        {"itemValue", "itemType", CellOf(ItemType::Package), "packID"},
        {"itemValue", "itemType", "", "itemID"},
        {"bonusItemValue", "bonusItemType", CellOf(ItemType::Char), "charID"},
        {"bonusItemValue", "bonusItemType", CellOf(ItemType::Package), "packID"},
        {"bonusItemValue", "bonusItemType", "", "itemID"},
        {"resultValue", "resultType", CellOf(ItemType::Char), "charID"},
        {"resultValue", "resultType", CellOf(ItemType::Package), "packID"},
        {"resultValue", "resultType", "", "itemID"},
        {"itemID", "itemType", CellOf(ItemType::Char), "charID"},
        {"goodsValue", "goodsType", CellOf(ItemType::Shop_Bonus), ""},
        {"goodsValue", "goodsType", CellOf(ItemType::Shop_RandomID), "pickID"},
        {"goodsValue", "goodsType", CellOf(ItemType::Shop_RandomTicket), "pickID"},
        {"goodsValue", "goodsType", CellOf(ItemType::Shop_RandomPickStepUp), "pickID"},
        {"goodsValue", "goodsType", CellOf(ItemType::Char), "charID"},
        {"goodsValue", "goodsType", CellOf(ItemType::Shop_Ability), "skillAbilityID"},
        {"goodsValue", "goodsType", CellOf(ItemType::Seasonpass_Premium), ""}, // the season that runs
        {"goodsValue", "goodsType", CellOf(ItemType::Package), "packID"},
        {"goodsValue", "goodsType", "", "itemID"},
        {"materialID", "materialType", CellOf(ItemType::Char), "charID"},
        {"goalValue1", "goal", CellOf(goalValueType::ChapterID), "chapterID"},
        {"goalValue1", "goal", CellOf(goalValueType::StageID), "stageID"},
        {"goalValue1", "goal", CellOf(goalValueType::CharacterID), "charID"},
        {"goalValue1", "goal", CellOf(goalValueType::ItemID), "itemID"},
        {"goalValue1", "goal", CellOf(goalValueType::AreaID), "area"},
        {"goalValue1", "goal", CellOf(goalValueType::QuestID), "questID"},
        {"contentsID", "rewardType", CellOf(rewardType::REWARD_STAGE), "stageID"},
        {"contentsID", "rewardType", CellOf(rewardType::REWARD_QUEST), "questID"},
        {"unlockValue1", "unlockType", CellOf(unlockType::QUEST), "questID"},
        {"value1", "type", CellOf(dialog_type::QUEST), "questID"},
        {"directValue", "directType", CellOf(directType::Chapter), "chapterTable"},
        {"directValue", "directType", CellOf(directType::Stage), "stageID"},
        {"directValue", "directType", CellOf(directType::EventPop), "stageID"},
        {"directValue", "directType", CellOf(directType::Area), "area"},
        {"openStageValue", "openStageType", CellOf(OpenStage::Chapter), "chapterTable"},
        {"openStageValue", "openStageType", CellOf(OpenStage::Area), "area"},
    };
}

} // namespace

TableCheck::TableCheck(const engine::ContentFiles& sources) {
    const std::string tableFolder = "Assets/Resources/Table";
    const std::vector<std::string>& paths = sources.Paths();
    for (size_t file = 0; file < paths.size(); ++file) {
        if (!paths[file].ends_with(".csv") || paths[file].find("/Variants/") != std::string::npos) continue;
        const std::string folder = paths[file].substr(0, paths[file].rfind('/'));
        const bool isPiece = std::ranges::find(paths, folder + ".csv") != paths.end();
        std::string text = TextOf(sources, file);
        if (isPiece || folder == tableFolder)
            Read(paths[file], engine::AssetNameOf(isPiece ? folder : paths[file]), std::move(text));
        else if (text.starts_with("Key,"))
            engine::Log::Warning(paths[file] + ": nobody reads it. Tables lie in " + tableFolder +
                                 "/, further rows of one in a folder with its name");
    }
}

void TableCheck::Read(const std::string& path, std::string_view table, std::string bytes) {
    File read{path, {{"Key", TableFile::FieldType::Integer}}, {}};
    const auto textOf = [](const VariableType& cell) {
        const auto* number = std::get_if<std::int32_t>(&cell);
        return number ? engine::ToText(*number) : std::string(std::get<std::string_view>(cell));
    };
    try {
        const std::unique_ptr<TableFile> any = TableFile::FromBytes(bytes); // raises an Error for what is no table
        if (!bytes.starts_with("Key,")) { // a packed one, which no hand has written: others may name its rows
            for (std::vector<VariableType> cells; any->ReadRow(cells);)
                m_values[engine::Format("{0}.Key", table)].insert(textOf(cells.front()));
            return;
        }
        bytes.erase(bytes.find_last_not_of("\r\n") + 1); // as packing does
        const std::unique_ptr<TableFile> file = TableFile::FromText(std::move(bytes));
        std::ranges::copy(file->columns(), std::back_inserter(read.columns));
        for (std::vector<VariableType> cells; file->ReadRow(cells);) {
            Row& row = read.rows.emplace_back(Row{file->Place(), {}});
            for (const VariableType& cell : cells)
                row.cells.push_back(textOf(cell));
        }
    } catch (const engine::Error& error) {
        engine::Log::Warning(path + ": " + error.what());
        return;
    }
    for (size_t column = 0; column < read.columns.size(); ++column) {
        Names& values = m_values[engine::Format("{0}.{1}", table, read.columns[column].name)];
        for (const Row& row : read.rows)
            values.insert(row.cells[column]);
        if (table == "GoalTable" && read.columns[column].name == "goalValue1Type")
            for (const Row& row : read.rows)
                m_kindsOfGoals[row.cells.front()] = row.cells[column];
    }
    m_files.push_back(std::move(read));
}

void TableCheck::CheckRows(ContentNames& names) const {
    for (const File& file : m_files) {
        Names keys;
        for (const Row& row : file.rows) {
            if (!keys.insert(row.cells.front()).second)
                engine::Log::Warning(engine::Format("{0}: {1}: the key {2} is in this file already", file.path,
                                                    row.place, row.cells.front()));
            CheckRow(file, row, names);
        }
    }
}

void TableCheck::CheckRow(const File& file, const Row& row, ContentNames& names) const {
    const auto place = [&] { return file.path + ": " + row.place; };
    const auto isKind = [&](const ReferenceByKind& reference) {
        const auto column = std::ranges::find(file.columns, reference.kindColumn, &TableFile::Column::name);
        if (column == file.columns.end()) return false;
        const std::string& kind = row.cells[column - file.columns.begin()];
        if (reference.kindColumn != "goal") return reference.kind.empty() || kind == reference.kind;
        const auto goal = m_kindsOfGoals.find(kind);
        return goal != m_kindsOfGoals.end() && goal->second == reference.kind;
    };
    static const std::vector<ReferenceByKind> references = MakeReferencesByKind();
    const auto likeColumn = [&](std::string_view name) {
        for (const ReferenceByKind& reference : references)
            if (reference.column == name && isKind(reference)) return reference.likeColumn;
        return std::string_view();
    };
    for (size_t column = 1; column < row.cells.size(); ++column) {
        const auto& [name, type] = file.columns[column];
        const std::string& cell = row.cells[column];
        const bool isText = type == TableFile::FieldType::String;
        const std::string slip =
            isText ? names.SlipInText(name, cell) : names.SlipInNumber(name, cell, likeColumn(name));
        if (!slip.empty()) engine::Log::Warning(place() + ": " + slip);
        if (isText) names.NoteNamedPart(name, cell, place);
    }
}

void TableCheck::CheckEntry(const std::string& path, const std::string& text) const {
    pugi::xml_document document;
    document.load_string(text.c_str());
    const std::string_view columns = document.document_element().attribute("InverseSearchField").value();
    for (const std::string_view column : StringExtension::Split(columns, ','))
        if (!column.empty() && !m_values.contains(engine::Format("{0}.{1}", engine::AssetNameOf(path), column)))
            engine::Log::Warning(engine::Format("{0}: the table has no column {1}", path, column));
}

} // namespace game
