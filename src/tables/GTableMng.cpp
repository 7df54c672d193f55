#include "tables/GTableMng.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "assets/loader/LoadTableOperation.h"
#include "core/config/Config.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "ui/framework/notices/MessageBox.h"

#include <pugixml.hpp>

namespace game {

namespace {

bool IsTrue(const pugi::xml_attribute& attribute) {
    return engine::ParseBool(attribute.value()).value_or(false);
}

/// The tables to be loaded; none without a readable catalogue.
std::optional<std::vector<GTableMng::TableEntry>> ReadCatalogue(const engine::Ref<engine::TextAsset>& file) {
    if (!file) {
        if (!IsYetToBeDownloaded(GTableMng::AssetPath))
            engine::Log::Error(engine::Format("There is no table catalogue at {0}", GTableMng::AssetPath));
        return std::nullopt;
    }
    pugi::xml_document document;
    const pugi::xml_parse_result parsed = document.load_buffer(file->Bytes().data(), file->Bytes().size());
    const pugi::xml_node root = document.document_element();
    if (!parsed || std::string_view(root.name()) != "TableList") {
        engine::Log::Error(engine::Format("The table catalogue can't be read, at byte {0}: {1}", parsed.offset,
                                          parsed ? "its root isn't TableList" : parsed.description()));
        return std::nullopt;
    }

    std::vector<GTableMng::TableEntry> entries;
    for (const pugi::xpath_node& found : root.select_nodes(".//Table")) {
        const pugi::xml_node table = found.node();
        if (IsTrue(table.attribute("UseDevOnly"))) continue;
        GTableMng::TableEntry entry{.path = table.attribute("FileName").value(),
                                    .name = table.attribute("Name").value(),
                                    .inverseSearchField = table.attribute("InverseSearchField").value(),
                                    .form = Config::Instance().loadTableType()};
        if (IsTrue(table.attribute("UseVariant")))
            entry.path = SundriesFunc::GetAssetPathConvertedVariant(std::move(entry.path));
        entries.push_back(std::move(entry));
    }
    return entries;
}

std::shared_ptr<LoadTableOperation> OperationFor(const GTableMng::TableEntry& entry) {
    using From = AssetLoadOptions::From;
    return std::make_shared<LoadTableOperation>(entry.form, entry.isBuiltIn ? From::BuiltIn : From::AssetBundles,
                                                entry.path, entry.inverseSearchField);
}

/// Names the tables that couldn't be loaded: in the log, and to developers on the screen.
class FailureReport {
public:
    void Add(const GTableMng::TableEntry& entry) {
        if (IsYetToBeDownloaded(entry.path)) {
            engine::Log::Info(engine::Format("The table {0} has yet to be downloaded", entry.name));
            m_areSomeYetToCome = true;
            return;
        }
        engine::Log::Error(engine::Format("The table {0} wasn't loaded from {1}", entry.name, entry.path));
        m_names += (m_names.empty() ? "" : ", ") + entry.name;
    }

    /// Empty unless a developer is to see them.
    std::string NamesToShow() const {
        const engine::Ref<MainFrameSettings> settings = Config::Instance().buildConfig();
        return settings && settings->useDeveloperOptions() ? m_names : "";
    }

    /// True while the patch has yet to bring some tables. All are loaded again then.
    bool areSomeYetToCome() const { return m_areSomeYetToCome; }

private:
    std::string m_names;
    bool m_areSomeYetToCome = false;
};

} // namespace

void GTableMng::Initialization() {
    const auto entries = ReadCatalogue(SundriesFunc::LoadAsset<engine::TextAsset>(AssetPath, {.usePool = UsePool::No}));
    if (!entries) return;
    m_replaced.clear();
    FailureReport failures;
    for (const TableEntry& entry : *entries)
        if (!LoadAndAddTable(entry)) failures.Add(entry);
    if (const std::string names = failures.NamesToShow(); !names.empty())
        MessageBox::ShowBuiltIn("", "Failed to load table : \n" + names, "");
    m_loadProgress = 1.0f;
    if (!failures.areSomeYetToCome()) Singleton::Initialization();
}

engine::Routine GTableMng::InitializationAsync() {
    m_loadProgress = 0.0f;
    const auto entries =
        ReadCatalogue(co_await LoadAssetAsyncOperation<engine::TextAsset>::Start(AssetPath, {.usePool = UsePool::No}));
    if (!entries) co_return;

    m_replaced.clear();
    FailureReport failures;
    // Some are read ahead, or each table would cost a frame.
    std::vector<std::shared_ptr<LoadTableOperation>> loads;
    for (size_t index = 0; index < entries->size(); ++index) {
        for (; loads.size() < std::min(index + TablesReadAhead, entries->size());) {
            loads.push_back(OperationFor((*entries)[loads.size()]));
            LoadTableOperation::Start(loads.back());
        }
        co_await loads[index];
        const TableEntry& entry = (*entries)[index];
        if (const std::shared_ptr<GTable>& table = loads[index]->table())
            Add(table, entry.name);
        else
            failures.Add(entry);
        loads[index] = nullptr;
        m_loadProgress = static_cast<float>(index + 1) / static_cast<float>(entries->size());
    }
    if (const std::string names = failures.NamesToShow(); !names.empty())
        MessageBox::ShowBuiltIn("Failed to load table", names, "");
    m_loadProgress = 1.0f;
    if (!failures.areSomeYetToCome()) Singleton::Initialization();
}

void GTableMng::Finalization() {
    Singleton::Finalization();
    for (const auto& [rowClass, table] : m_tables)
        m_replaced.push_back(table);
    for (const auto& [name, table] : m_tablesByName)
        m_replaced.push_back(table);
    m_tables.clear();
    m_tablesByName.clear();
    m_loadProgress = 0.0f;
}

std::shared_ptr<GTable> GTableMng::LoadAndAddTable(const TableEntry& entry) {
    const std::shared_ptr<LoadTableOperation> operation = OperationFor(entry);
    operation->Load();
    if (operation->table()) Add(operation->table(), entry.name);
    return operation->table();
}

engine::Routine GTableMng::LoadAndAddTableAsync(TableEntry entry, TableLoaded onLoad) {
    const std::shared_ptr<LoadTableOperation> operation = OperationFor(entry);
    LoadTableOperation::Start(operation);
    co_await operation;
    if (operation->table()) Add(operation->table(), entry.name);
    if (onLoad) onLoad(operation->table());
}

std::shared_ptr<GTable> GTableMng::LoadTableBuiltIn(const engine::Ref<engine::TextAsset>& textAsset) {
    if (!textAsset) return nullptr;
    auto table = std::make_shared<GTable>();
    table->LoadCSV(textAsset);
    return table;
}

void GTableMng::Add(const std::shared_ptr<GTable>& table, const std::string& name) {
    const auto replace = [this, &table](std::shared_ptr<GTable>& place) {
        if (place) m_replaced.push_back(place);
        place = table;
    };
    if (table->headerType()) replace(m_tables[table->headerType()]);
    if (!name.empty()) replace(m_tablesByName[name]);
}

const GTable* GTableMng::GetTable(std::string_view tableName) const {
    const auto found = m_tablesByName.find(std::string(tableName));
    return found == m_tablesByName.end() ? nullptr : found->second.get();
}

GTable::FieldType GTableMng::GetFieldType(std::string_view tableName, std::string_view fieldName) const {
    const GTable* table = GetTable(tableName);
    return table ? table->GetFieldType(fieldName) : GTable::FieldType::None;
}

} // namespace game
