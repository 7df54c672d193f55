/*
 * Holds two maps from ids to texts, one filled from the client's own table and one from the asset
 * bundles, and answers lookups from them. Initialization or InitializationAsync has to come first,
 * because it resets everything before it loads the built-in part; the Post functions then add the
 * fonts and texts of the bundles. TextsOf copies the strings out of a table, so the maps don't
 * need the table afterwards.
 */
#include "tables/localize/StringMng.h"

#include "assets/loader/AssetLoads.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "assets/loader/LoadTableOperation.h"
#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "engine/content/TextAsset.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/rows/TextRows.h"

namespace game {

namespace {

using From = AssetLoadOptions::From;

/// The column of the built-in texts that the current language reads; null for a language without one.
std::string_view THStringTable::* CurrentColumn() {
    // The name must match exactly, and it is the language's stringVariant, not its key: "Japan"
    // finds a column, "Japanese" finds none.
    constexpr std::pair<std::string_view, std::string_view THStringTable::*> Columns[] = {
        {"Korean", &THStringTable::Korean},
        {"English", &THStringTable::English},
        {"Japan", &THStringTable::Japan},
        {"China", &THStringTable::China}};
    const std::string& name = LocalizationManager::Instance().currentLocalizeInfo().locale().stringVariant();
    for (const auto& [columnName, column] : Columns)
        if (columnName == name) return column;
    return nullptr;
}

std::string WithLineFeeds(std::string_view text) {
    std::string result(text);
    // Tables write a line break as a backslash followed by the letter n; labels need the real
    // character.
    StringExtension::ReplaceAll(result, "\\n", "\n");
    return result;
}

/// The texts of one column. Of rows with the same id the first one counts.
template <TableRow Row>
engine::OrderedMap<std::string, std::string> TextsOf(const GTable& table, std::string_view Row::* column) {
    engine::OrderedMap<std::string, std::string> texts;
    // A table with another row type gives an empty map, as its rows can't be read as Row.
    if (table.headerType() != &Row::Class()) return texts;
    texts.reserve(static_cast<size_t>(table.itemCount()));
    for (int index = 0; index < table.itemCount(); ++index)
        if (const Row* row = table.Index2Item<Row>(index))
            texts.try_emplace(std::string(row->key), WithLineFeeds(row->*column));
    return texts;
}

// Lies outside the singleton, so Finalization doesn't reset it.
bool g_missingTextsAreErrors = false;

std::string InPlaceOfText(std::string_view id) {
    // "SHOP_TITLE" counts as a key. "OK" doesn't, for want of an underscore, nor does
    // "Shop_Title", because of its small letters.
    const bool isKey = id.find('_') != std::string_view::npos &&
                       id.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_") == std::string_view::npos;
    if (isKey && g_missingTextsAreErrors) engine::Log::Error(engine::Format("There is no text for the key {0}", id));
    return std::string(id);
}

std::shared_ptr<LoadTableOperation> LanguageTable() {
    const std::string& path = LocalizationManager::Instance().currentLocalizeInfo().stringTableAssetPath();
    return std::make_shared<LoadTableOperation>(LoadTextAssetType::TextOrBinary, From::AssetBundles, path);
}

} // namespace

// The stages of the start

void StringMng::Initialization() {
    // Makes a repeated start begin from nothing, without fonts or texts of the language before.
    Finalization();
    Singleton::Initialization();
    m_fonts.Load(FontData::From::Client, LoadType::Required);
    SetBuiltInStrings(SundriesFunc::LoadBuiltInResource<engine::TextAsset>(BuiltInPath(), UsePool::No));
}

engine::Routine StringMng::InitializationAsync() {
    Finalization();
    Singleton::Initialization();
    // Has to follow Finalization, which clears the flag. While it is set, GetBuiltInString gives
    // an empty text, so ids don't show up on labels during the wait.
    m_isLoadingBuiltInStrings = true;
    co_await m_fonts.LoadAsync(FontData::From::Client, LoadType::Required);
    SetBuiltInStrings(co_await LoadAssetAsyncOperation<engine::TextAsset>::StartBuiltIn(BuiltInPath(), UsePool::No));
}

void StringMng::InitializationPost() {
    m_fonts.Load(FontData::From::AssetBundles, LoadType::Required);
    const std::shared_ptr<LoadTableOperation> load = LanguageTable();
    load->Load();
    SetStrings(load->table().get());
}

engine::Routine StringMng::InitializationPostFontAsync() {
    return m_fonts.LoadAsync(FontData::From::AssetBundles, LoadType::Required);
}

engine::Routine StringMng::InitializationPostStringAsync() {
    // The routine holds the operation in this pointer across the wait, so its table is still there
    // when SetStrings reads it.
    const std::shared_ptr<LoadTableOperation> load = LanguageTable();
    LoadTableOperation::Start(load);
    co_await load;
    SetStrings(load->table().get());
}

void StringMng::Finalization() {
    Singleton::Finalization();
    m_fonts = {};
    m_builtInStrings.clear();
    m_strings.clear();
    m_isLoadingBuiltInStrings = false;
    m_isInitializedPost = false;
    // The lists of banned and allowed characters go as well, so a screen with an input field has
    // to load them again after a reset.
    UnloadBanAndWhiteStrings();
}

std::string StringMng::BuiltInPath() {
    const engine::Ref<LocalizeTable> table = LocalizationManager::Instance().localizeTable();
    return table ? table->builtInStringTableResourcePath() : "";
}

void StringMng::SetBuiltInStrings(const engine::Ref<engine::TextAsset>& file) {
    const std::shared_ptr<GTable> table = GTableMng::LoadTableBuiltIn(file);
    const auto column = CurrentColumn();
    // Without a table or a column the map stays as it was. The flag below is cleared either way,
    // so from then on a missing text shows as its id.
    if (table && column) m_builtInStrings = TextsOf(*table, column);
    m_isLoadingBuiltInStrings = false;
}

// Takes over the table of the current language. Without a usable one m_strings keeps its content
// and isInitializedPost turns false; that is logged as an error unless the table simply still has
// to be downloaded.
void StringMng::SetStrings(const GTable* table) {
    // A language that the client itself can't speak isn't complete.
    m_isInitializedPost = table && CurrentColumn();
    if (m_isInitializedPost)
        m_strings = TextsOf(*table, &THStringTable_New::text);
    else if (!IsYetToBeDownloaded(LocalizationManager::Instance().currentLocalizeInfo().stringTableAssetPath()))
        engine::Log::Error(engine::Format("There are no texts for the language \"{0}\"",
                                          LocalizationManager::Instance().currentLanguage()));
}

// Texts

void StringMng::SetMissingTextsAreErrors(bool areErrors) {
    g_missingTextsAreErrors = areErrors;
}

const std::string* StringMng::Find(const Texts& texts, std::string_view id) {
    const auto found = texts.find(id);
    return found == texts.end() ? nullptr : &found->second;
}

std::string StringMng::GetString(std::string_view id) const {
    // Only the texts of the language are searched here; an id that exists just among the built-in
    // ones comes back as itself.
    if (!isInitialized()) return {};
    const std::string* text = FindString(id);
    return text ? *text : InPlaceOfText(id);
}

std::string StringMng::GetBuiltInString(std::string_view id) const {
    if (!isInitialized() || m_isLoadingBuiltInStrings) return {};
    const std::string* text = Find(m_builtInStrings, id);
    return text ? *text : InPlaceOfText(id);
}

std::string StringMng::GetFormattedString(std::string_view id,
                                          std::span<const engine::FormatArgument> arguments) const {
    if (!isInitialized()) return {};
    // The text of the language wins over a built-in one with the same id. If neither exists, the
    // id is returned and the arguments are dropped.
    const std::string* text = FindString(id);
    if (!text) text = Find(m_builtInStrings, id);
    return text ? engine::Format(*text, arguments) : InPlaceOfText(id);
}

// Fonts

void StringMng::LoadFontByLoadType(LoadType loadType, FontData::From from) {
    // Before the initialization this does nothing, and the request isn't remembered: the caller
    // has to ask again later.
    if (isInitialized()) m_fonts.Load(from, loadType);
}

void StringMng::UnloadFontByLoadType(LoadType loadType) {
    if (isInitialized()) m_fonts.Unload(loadType);
}

} // namespace game
