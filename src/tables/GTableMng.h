/// Loads the data tables that the catalogue lists, and finds their rows.
///
///     const THItemList* item = GTableMng::Instance().Key2Item<THItemList>(itemID);
///     for (const THCharSkill* skill : GTableMng::Instance().Value2Items<THCharSkill>("skillGroupID", group)) ...
///
/// Without the table or the row the answer is null, 0 or an empty list. Rows stay valid until the tables are loaded
/// anew.
#pragma once

#include "core/Singleton.h"
#include "core/config/ConfigTypes.h"
#include "engine/objects/Routine.h"
#include "tables/GTable.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

class GTableMng : public Singleton<GTableMng> {
    friend Singleton;

public:
    static constexpr const char* AssetPath = "Assets/Resources/Table/TableList.xml";

    /// A line of the catalogue.
    struct TableEntry {
        std::string path;
        /// May be empty: the table is then found by its row class only.
        std::string name;
        /// The columns that rows are found by, separated by commas.
        std::string inverseSearchField;
        LoadTextAssetType form = LoadTextAssetType::Auto;
        bool isBuiltIn = false;
    };

    /// Loads all tables. While files are missing that the patch brings, the manager isn't initialised: try again then.
    void Initialization() override;
    engine::Routine InitializationAsync();
    void Finalization() override;
    /// How much of the tables is loaded, from 0 to 1.
    float loadProgress() const { return m_loadProgress; }

    /// Adds a table, or replaces the one of the same class or name. Null when it can't be read.
    std::shared_ptr<GTable> LoadAndAddTable(const TableEntry& entry);
    using TableLoaded = std::function<void(const std::shared_ptr<GTable>& table)>;
    engine::Routine LoadAndAddTableAsync(TableEntry entry, TableLoaded onLoad = {});

    /// A table in text form that isn't kept here; with the rows before the damage if there is one. Null for no file.
    static std::shared_ptr<GTable> LoadTableBuiltIn(const engine::Ref<engine::TextAsset>& textAsset);

    template <TableRow Row>
    const GTable* GetTable() const {
        const auto found = m_tables.find(&Row::Class());
        return found == m_tables.end() ? nullptr : found->second.get();
    }
    const GTable* GetTable(std::string_view tableName) const;
    /// Frees the rows of a table that isn't needed any more.
    template <TableRow Row>
    void UnloadTable() {
        if (const auto found = m_tables.find(&Row::Class()); found != m_tables.end()) found->second->Free();
    }

    template <TableRow Row>
    bool ExistField(std::string_view fieldName) const {
        const GTable* table = GetTable<Row>();
        return table && table->ExistField(fieldName);
    }
    template <TableRow Row>
    GTable::FieldType GetFieldType(std::string_view fieldName) const {
        const GTable* table = GetTable<Row>();
        return table ? table->GetFieldType(fieldName) : GTable::FieldType::None;
    }
    GTable::FieldType GetFieldType(std::string_view tableName, std::string_view fieldName) const;

    template <TableRow Row>
    const Row* Key2Item(typename Row::Key key) const {
        const GTable* table = GetTable<Row>();
        return table ? table->Key2Item<Row>(key) : nullptr;
    }
    template <TableRow Row>
    bool ExistKey(typename Row::Key key) const {
        return Key2Item<Row>(key) != nullptr;
    }
    template <TableRow Row>
    const Row* Index2Item(int index) const {
        const GTable* table = GetTable<Row>();
        return table ? table->Index2Item<Row>(index) : nullptr;
    }

    // By the value of a column that the catalogue names for this.

    template <TableRow Row, class Value>
    const Row* Value2Item(std::string_view fieldName, const Value& value) const {
        const GTable* table = GetTable<Row>();
        return table ? table->Value2Item<Row>(fieldName, value) : nullptr;
    }
    template <TableRow Row, class Value>
    std::vector<const Row*> Value2Items(std::string_view fieldName, const Value& value) const {
        const GTable* table = GetTable<Row>();
        return table ? table->Value2Items<Row>(fieldName, value) : std::vector<const Row*>();
    }

    // By a test, in the order of the table.

    template <TableRow Row, std::predicate<const Row&> Match>
    const Row* FindItem(Match&& match) const {
        const GTable* table = GetTable<Row>();
        return table ? table->FindItem<Row>(match) : nullptr;
    }
    template <TableRow Row, std::predicate<const Row&> Match>
    std::vector<const Row*> FindItems(Match&& match) const {
        const GTable* table = GetTable<Row>();
        return table ? table->FindItems<Row>(match) : std::vector<const Row*>();
    }
    template <TableRow Row, std::predicate<const Row&> Match>
    bool ExistsItem(Match&& match) const {
        return FindItem<Row>(match) != nullptr;
    }

    /// One column of a row by its name, as triggers ask for it: an int32_t, float or std::string_view. 0 or no text
    /// when the column is declared as anything else, an enumeration for instance. As a VariableType it is read whatever
    /// it is.
    template <class Value, class Key>
    Value Key2ItemValue(std::string_view tableName, const Key& key, std::string_view fieldName) const {
        return ReadField<Value>(GetTable(tableName), key, fieldName);
    }
    template <TableRow Row, class Value>
    Value Key2ItemValue(typename Row::Key key, std::string_view fieldName) const {
        return ReadField<Value>(GetTable<Row>(), key, fieldName);
    }

private:
    /// Loads over frames that go on at the same time.
    static constexpr size_t TablesReadAhead = 64;

    GTableMng() = default;

    void Add(const std::shared_ptr<GTable>& table, const std::string& name);

    template <class Value, class Key>
    static Value ReadField(const GTable* table, const Key& key, std::string_view fieldName) {
        const void* row = table ? table->FindRow(key) : nullptr;
        const engine::Member* field = row ? table->headerType()->FindField(fieldName) : nullptr;
        if (!field) return {};
        if constexpr (std::is_same_v<Value, VariableType>)
            return ReadColumn(row, RowLayout::ColumnOf(*field));
        else if (field->type != engine::TypeOf<Value>())
            return {};
        else
            return *static_cast<const Value*>(field->In(row));
    }

    std::unordered_map<const engine::ClassTable*, std::shared_ptr<GTable>> m_tables;
    std::unordered_map<std::string, std::shared_ptr<GTable>> m_tablesByName;
    /// Tables that others have taken the place of. Somebody may still hold their rows, so they go with the next load.
    std::vector<std::shared_ptr<GTable>> m_replaced;
    float m_loadProgress = 0.0f;
};

} // namespace game
