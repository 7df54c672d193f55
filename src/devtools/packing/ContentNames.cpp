#include "devtools/packing/ContentNames.h"

#include "camera/movies/VideoPlayerComponent.h"
#include "core/text/StringExtension.h"
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/TextCase.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/text/TextFault.h"
#include "engine/content/text/TextForm.h"
#include "tables/TableFile.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/making/ViewTable.h"

namespace game {

namespace {

/// A column that names rows of another table, in whichever table it stands, or a parameter of trigger files that does
/// so. A number at its end doesn't count, nor does the letter case.
struct RowReference {
    std::string_view column;
    std::string_view table;
    std::string_view tableColumn = "Key";
};
constexpr RowReference RowReferences[] = {
    {"abilityID", "AbilityList"},
    {"actorTableID", "ActorTable"},
    {"area", "AreaTable"},
    {"baseCharID", "CharList"},
    {"chapterID", "ChapterTable"},
    {"chapterTable", "ChapterTable"},
    {"charID", "CharList"},
    {"charListTableID", "CharList"},
    {"coinItemID", "ItemList"},
    {"conditionSkillId", "ConditionSkill"},
    {"dialogGroup", "DialogGroup"},
    {"fixedTermAbilityID", "FixedTermAbility"},
    {"fusionCharID", "CharList"},
    {"goal", "GoalTable"},
    {"goldStageID", "StageList"},
    {"itemID", "ItemList"},
    {"nRewardGroup", "RewardGroup"},
    {"optionGroup", "RandomOption", "optionGroup"},
    {"overloadItemID", "ItemList"},
    {"packID", "Package", "packID"},
    {"pickID", "RandomPick", "pickID"},
    {"playerCharID", "PlayerCharList"},
    {"pRewardGroup", "RewardGroup"},
    {"questID", "QuestList"},
    {"refPartsID", "PartsTable"},
    {"requireID", "QuestList"},
    {"rewardListID", "RewardList", "rewardListID"},
    {"rewardQuest", "QuestList"},
    {"skillAbilityID", "SkillAbility"},
    {"skillGroupID", "CharSkill", "skillGroupID"},
    {"stage", "StageList"},
    {"stageGroup", "StageRepeat", "stageGroup"},
    {"stageID", "StageList"},
    {"stageListTableID", "StageList"},
    {"stageTableID", "StageTable"},
    {"statusID", "Status", "statusID"},
    {"transActor", "CharList"},
    {"worldTable", "WorldTable"},
};

/// A column or parameter that names neither a row nor a file, but a part of some file.
struct PartReference {
    std::string_view column;
    std::string_view kind;
};
constexpr PartReference PartReferences[] = {
    {"actionName", "action"},        {"mixedAction", "action"}, {"mixedActionName", "action"},
    {"NextAction", "action"},        {"LinkAni", "clip"},       {"preset", "preset"},
    {"presetName", "preset"},        {"CameraName", "object"},  {"ChildName", "object"},
    {"FromChildName", "object"},     {"ToChildName", "object"}, {"ParentChildName", "object"},
    {"BlockRootChildName", "object"}};

/// What holds the ids of texts, whatever these look like.
constexpr std::string_view TextColumns[] = {"name", "title", "desc"};
/// What holds them beside other words. Capitals in any other column are names that nobody reads.
constexpr std::string_view MixedColumns[] = {
    "abilityDesc", "bannerDesc",    "bannerName", "bgmTitle", "chapterName",      "descSkillLevel",
    "dialog",      "mailMsg",       "mailTitle",  "npc",      "obtainString",     "story",
    "stringID",    "StringTableID", "tagBonus",   "tagName",  "skillAbilityDesc", "text",
    "trainDesc",   "trainName",     "waitingMent"};
/// Names that others give, or that the player reads as they are.
constexpr std::string_view FreeColumns[] = {"billingAOS", "billingIOS", "boardAOS", "boardID",
                                            "boardIOS",   "nickName",   "pid"};
constexpr std::string_view LinkColumns[] = {"deepLink", "DeepLink", "deeplink", "directBtn", "m_DefaultDeepLink"};
constexpr std::string_view SceneColumns[] = {"enterSceneName", "m_SceneName", "scene", "sceneName", "SceneName"};

bool IsAmong(std::span<const std::string_view> columns, std::string_view column) {
    return std::ranges::find(columns, column) != columns.end();
}

const RowReference* ReferenceOf(std::string_view column) {
    const std::string_view name = column.substr(0, column.find_last_not_of("0123456789") + 1);
    const auto found = std::ranges::find_if(
        RowReferences, [&](const RowReference& reference) { return engine::EqualsIgnoreCase(reference.column, name); });
    return found == std::end(RowReferences) ? nullptr : found;
}

/// A web address is none of the content's.
bool IsMovie(std::string_view text) {
    return text.ends_with(VideoPlayerComponent::MOVIE_FILE_EXTENSION) && text.find(':') == std::string_view::npos;
}

bool IsPath(std::string_view cell) {
    return cell.find('/') != std::string_view::npos && cell.find_first_of(" :") == std::string_view::npos &&
           std::isalpha(static_cast<unsigned char>(cell.front()));
}

/// Most texts have keys like ITEM_GOLD.
bool IsTextKey(std::string_view cell) {
    const auto fits = [](char letter) {
        return letter == '_' || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9');
    };
    return cell.find('_') != std::string_view::npos && cell.front() > '9' && std::ranges::all_of(cell, fits);
}

bool IsTextTable(const std::string& path) {
    return path == "Table/StringTable.csv" || path.ends_with("/StringTable_New.csv");
}

void TellLackingTexts(const std::string& path, const Names& texts, const Names& allTexts) {
    std::vector<std::string> lacking;
    std::ranges::set_difference(allTexts, texts, std::back_inserter(lacking));
    if (!lacking.empty())
        engine::Log::Warning(engine::Format("{0}: {1} texts of other languages aren't here, such as {2}", path,
                                            lacking.size(), lacking.front()));
}

} // namespace

std::string TextOf(const engine::ContentFiles& files, size_t file) {
    engine::FileResult<std::string> bytes = files.Read(file);
    return bytes ? std::move(*bytes) : "";
}

std::string FileNameIn(std::string_view path) {
    const std::string_view name = engine::WithoutAssetRoot(path);
    return engine::ToLower(name.substr(0, name.size() - engine::ExtensionOf(name).size()));
}

// What there is

ContentNames::ContentNames(std::initializer_list<const engine::ContentFiles*> halves, const TableValues& values)
    : m_values(values), m_scenes{"Common"} { // a loading tip's word for all of them
    for (const engine::ContentFiles* half : halves) {
        AddFiles(*half);
        AddTexts(*half);
    }
}

void ContentNames::AddFiles(const engine::ContentFiles& half) {
    for (size_t file = 0; file < half.Paths().size(); ++file) {
        const std::string& path = half.Paths()[file];
        const std::string name = *m_files.insert(FileNameIn(path)).first;
        const std::string_view assetName = engine::AssetNameOf(path);
        if (path.find("/MovieFile/") != std::string::npos)
            m_movies.insert(std::string(assetName) + VideoPlayerComponent::MOVIE_FILE_EXTENSION);
        if (path.ends_with(".scene")) m_scenes.emplace(assetName);
        if (path.ends_with(".anim")) {
            AddPart("clip", assetName);
            m_clipsInLowerCase.insert(engine::ToLower(assetName));
        }
        if (path.ends_with(".atlas"))
            engine::ForEachLine(TextOf(half, file), [&](engine::LineWords& words) {
                if (words.Take("sprite")) m_files.insert(name + "/" + engine::ToLower(words.Word("the sprite's name")));
                return true;
            });
        if (path.ends_with("/ViewTable.asset")) AddViews(path, TextOf(half, file));
        if (path.ends_with(".glb")) AddModel(assetName, TextOf(half, file));
    }
}

void ContentNames::AddViews(const std::string& path, const std::string& text) {
    const engine::Ref<engine::DataAsset> asset = engine::TextForm::ReadDataAsset({path, text, {}, {}});
    if (const ViewTable* table = asset ? asset->As<ViewTable>() : nullptr)
        for (const ViewTable::Item& view : table->views()) {
            m_views.insert(view.name());
            m_viewPaths.insert(view.assetPath());
            AddPart("object", view.viewClassName()); // by which scripts may mean the view itself
        }
    engine::DestroyNow(asset);
}

/// Its nodes become objects.
void ContentNames::AddModel(std::string_view name, const std::string& bytes) {
    constexpr std::string_view Key = "\"name\"";
    AddPart("object", name);
    for (size_t key = bytes.find(Key); key != std::string::npos; key = bytes.find(Key, key + 1)) {
        const size_t start = bytes.find('"', key + Key.size()) + 1;
        AddPart("object", std::string_view(bytes).substr(start, bytes.find('"', start) - start));
    }
}

/// A text that some language lacks counts as there: else each file that names it would seem to be wrong.
void ContentNames::AddTexts(const engine::ContentFiles& half) {
    std::map<std::string, Names> tables;
    Names all;
    for (size_t file = 0; file < half.Paths().size(); ++file) {
        const std::string& path = half.Paths()[file];
        if (!IsTextTable(path)) continue;
        try {
            const std::unique_ptr<TableFile> table = TableFile::FromBytes(ShippedTable(path, TextOf(half, file)));
            Names& texts = tables[path];
            for (std::vector<VariableType> cells; table->ReadRow(cells);)
                if (const auto* id = std::get_if<std::string_view>(&cells.front())) texts.emplace(*id);
            all.insert(texts.begin(), texts.end());
        } catch (const engine::Error& error) {
            engine::Log::Warning(path + ": " + error.what());
        }
    }
    for (const auto& [path, texts] : tables)
        TellLackingTexts(path, texts, all);
    m_texts.merge(all);
}

// What is wrong with a name

/// Each search looks at every name, and there may be thousands of slips.
std::string ContentNames::NearestIn(const Names& names, std::string_view written) const {
    if (++m_searches > engine::MostNotedFaults) return {};
    return engine::NearestOf(written, std::vector<std::string_view>(names.begin(), names.end()));
}

std::string ContentNames::SlipInNumber(std::string_view column, const std::string& number,
                                       std::string_view likeColumn) const {
    const RowReference* const reference = ReferenceOf(likeColumn.empty() ? column : likeColumn);
    if (!reference || !engine::ParseInt32(number) || number == "0" || number == "-1") return {};
    const auto named = m_values.find(engine::Format("{0}.{1}", reference->table, reference->tableColumn));
    if (named == m_values.end() || named->second.contains(number)) return {};
    return engine::Format("there is no {0} {1}, which {2} names", reference->table, number, column);
}

bool ContentNames::NamesPlace(std::string_view field) {
    return IsAmong(LinkColumns, field) || IsAmong(SceneColumns, field);
}

std::string ContentNames::SlipInText(std::string_view column, const std::string& text) const {
    if (text.empty() || IsAmong(FreeColumns, column)) return {};
    if (IsMovie(text)) return SlipInMovie(text);
    if (IsAmong(LinkColumns, column)) return SlipInLink(column, text);
    const auto slipIn = [&](const Names& names, std::string_view wanted, const char* kind = "") {
        if (names.contains(wanted)) return std::string();
        return engine::Format("there is no {0}{1}, which {2} names{3}", kind, text, column, NearestIn(names, wanted));
    };
    if (IsAmong(SceneColumns, column)) return slipIn(m_scenes, text, "scene ");
    if (IsPath(text)) return slipIn(m_files, FileNameIn(text));
    const bool isText = IsAmong(TextColumns, column) || (IsAmong(MixedColumns, column) && IsTextKey(text));
    return isText ? slipIn(m_texts, text) : "";
}

std::string ContentNames::SlipInMovie(const std::string& name) const {
    if (!IsMovie(name) || m_files.contains("moviefile/" + engine::ToLower(engine::AssetNameOf(name)))) return {};
    return engine::Format("there is no movie {0}{1}", name, NearestIn(m_movies, name));
}

/// Fields name settings too, which look like the keys of texts.
std::string ContentNames::SlipInTextKey(const std::string& key) const {
    const auto settings = m_values.find("GameConfig.Key");
    const bool isSetting = settings != m_values.end() && settings->second.contains(key);
    if (!IsTextKey(key) || m_texts.contains(key) || isSetting) return {};
    return engine::Format("there is no text {0}{1}", key, NearestIn(m_texts, key));
}

std::string ContentNames::SlipInViewPath(const std::string& path) const {
    if (path.empty() || path == "None" || m_viewPaths.contains(path)) return {};
    return engine::Format("there is no view {0}{1}", path, NearestIn(m_viewPaths, path));
}

/// It may begin with a scene. One into a battle may be a stage's number, and a banner's may be a page of the web.
std::string ContentNames::SlipInLink(std::string_view column, const std::string& link) const {
    if (engine::ParseInt32(link)) return SlipInNumber("stageID", link);
    const std::string_view path = std::string_view(link).substr(0, link.find('?'));
    if (path.find_first_of(".:{") != std::string_view::npos) return {};
    for (const std::string_view view : StringExtension::Split(path, '/')) {
        const bool isFirst = view.data() == link.data();
        if (view.empty() || m_views.contains(view) || (isFirst && m_scenes.contains(view))) continue;
        const bool isScene = isFirst && view.ends_with("Scene");
        return engine::Format("there is no {0} {1}, which {2} names{3}", isScene ? "scene" : "view", view, column,
                              NearestIn(isScene ? m_scenes : m_views, view));
    }
    return {};
}

// Parts of files

void ContentNames::NoteNamedPart(std::string_view column, const std::string& part, const Place& place) {
    const auto reference = std::ranges::find_if(
        PartReferences, [&](const PartReference& each) { return engine::EqualsIgnoreCase(each.column, column); });
    if (reference == std::end(PartReferences)) return;
    if (reference->kind == "object") return NoteNamedObjects(column, part, place);
    if (part.empty() || part == "None" || IsPath(part)) return;
    m_namedParts.push_back({place(), reference->kind, std::string(column), part});
}

void ContentNames::NoteNamedObjects(std::string_view column, std::string_view path, const Place& place) {
    if (path == "None") return;
    for (const std::string_view object : StringExtension::Split(path, '/'))
        if (!object.empty()) m_namedParts.push_back({place(), "object", std::string(column), std::string(object)});
}

void ContentNames::TellMissingParts() const {
    for (const auto& [place, kind, column, part] : m_namedParts) {
        const bool isClip = kind == "clip" && m_clipsInLowerCase.contains(engine::ToLower(part));
        const auto known = m_parts.find(kind);
        if (isClip || (known != m_parts.end() && known->second.contains(part))) continue;
        const std::string nearest = known == m_parts.end() ? "" : NearestIn(known->second, part);
        engine::Log::Warning(
            engine::Format("{0}: there is no {1} {2}, which {3} names{4}", place, kind, part, column, nearest));
    }
}

} // namespace game
