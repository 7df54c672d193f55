#include "devtools/packing/ContentCheck.h"

#include "battle/actions/files/ActionDataAsset.h"
#include "battle/actions/signals/Signals.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "core/text/StringExtension.h"
#include "devtools/packing/JoinedContent.h"
#include "devtools/packing/TriggerNames.h"
#include "engine/base/Error.h"
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/text/TextDocument.h"
#include "engine/content/text/TextFault.h"
#include "engine/content/text/TextForm.h"
#include "tables/TableFile.h"
#include "triggers/engine/core/TriggerAssets.h"
#include "triggers/engine/files/TriggerXml.h"
#include "ui/framework/views/View.h"

#include <set>

#include <pugixml.hpp>

namespace game {

namespace {

using Names = std::set<std::string, std::less<>>;

constexpr std::string_view TableFolder = "Assets/Resources/Table/";
constexpr std::string_view TriggerFolder = "Assets/Resources/Trigger/";

/// Empty for a damaged file: packing tells what is wrong with it.
std::string TextOf(const engine::ContentFiles& files, size_t file) {
    engine::FileResult<std::string> bytes = files.Read(file);
    return bytes ? std::move(*bytes) : "";
}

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
    {"chapterTable", "ChapterTable"},
    {"charID", "CharList"},
    {"charListTableID", "CharList"},
    {"conditionSkillId", "ConditionSkill"},
    {"dialogGroup", "DialogGroup"},
    {"goal", "GoalTable"},
    {"optionGroup", "RandomOption", "optionGroup"},
    {"playerCharID", "PlayerCharList"},
    {"questID", "QuestList"},
    {"refPartsID", "PartsTable"},
    {"rewardListID", "RewardList", "rewardListID"},
    {"skillAbilityID", "SkillAbility"},
    {"skillGroupID", "CharSkill", "skillGroupID"},
    {"stageGroup", "StageRepeat", "stageGroup"},
    {"stageID", "StageList"},
    {"stageListTableID", "StageList"},
    {"stageTableID", "StageTable"},
    {"statusID", "Status", "statusID"},
    {"transActor", "CharList"},
    {"worldTable", "WorldTable"},
};

/// Columns that hold the ids of texts, whatever these look like.
constexpr std::string_view TextColumns[] = {"name", "title", "desc"};
/// Columns with names that others give, or the player reads as they are.
constexpr std::string_view FreeColumns[] = {"billingAOS", "billingIOS", "boardAOS", "boardID", "boardIOS",
                                            "deepLink",   "directBtn",  "nickName", "pid"};
/// The fields of data assets that name texts. What looks like a key in others is a server, a clip, an app's key.
constexpr std::string_view AssetTextFields[] = {"m_Message", "m_DefaultMessage"};
/// The parameters of triggers that name a text and a movie's captions.
constexpr std::string_view NamingParameters[] = {"StringTableID", "CaptionName"};

/// A column or parameter that names neither a row nor a file, but a part of some file.
struct PartReference {
    std::string_view column;
    std::string_view kind;
};
constexpr PartReference PartReferences[] = {
    {"actionName", "action"}, {"mixedAction", "action"}, {"mixedActionName", "action"}, {"NextAction", "action"},
    {"LinkAni", "clip"},      {"preset", "preset"},      {"presetName", "preset"}};

bool IsAmong(std::span<const std::string_view> columns, std::string_view column) {
    return std::ranges::find(columns, column) != columns.end();
}

const RowReference* ReferenceOf(std::string_view column) {
    const std::string name = engine::ToLower(column.substr(0, column.find_last_not_of("0123456789") + 1));
    const auto found = std::ranges::find_if(
        RowReferences, [&](const RowReference& reference) { return engine::ToLower(reference.column) == name; });
    return found == std::end(RowReferences) ? nullptr : found;
}

/// A web address is none of the content's.
bool IsMovie(std::string_view text) {
    return text.ends_with(VideoPlayerComponent::MOVIE_FILE_EXTENSION) && text.find(':') == std::string_view::npos;
}

/// Paths in tables may have the root and an extension or not, in any letter case.
std::string FileNameIn(std::string_view path) {
    const std::string_view name = engine::WithoutAssetRoot(path);
    return engine::ToLower(name.substr(0, name.size() - engine::ExtensionOf(name).size()));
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

std::string NearestIn(const Names& names, std::string_view written) {
    return engine::NearestOf(written, std::vector<std::string_view>(names.begin(), names.end()));
}

std::string PlaceOf(const pugi::xml_node& node, std::string_view text) {
    const std::string_view before = text.substr(0, static_cast<size_t>(node.offset_debug()));
    return engine::Format("line {0}", 1 + std::ranges::count(before, '\n'));
}

struct Row {
    std::string place;
    std::vector<std::string> cells;
};
struct TableText {
    std::string path;
    std::string table; ///< the one that its rows belong to
    std::vector<TableFile::Column> columns;
    std::vector<Row> rows;
};

class NameCheck {
public:
    NameCheck(const engine::ContentFiles& sources, const Names& files, const Names& texts)
        : m_files(files), m_texts(texts) {
        const std::vector<std::string>& paths = sources.Paths();
        for (size_t file = 0; file < paths.size(); ++file) {
            if (paths[file].ends_with(".anim")) m_parts["clip"].emplace(engine::AssetNameOf(paths[file]));
            if (paths[file].find("/MovieFile/") != std::string::npos)
                m_movies.insert(std::string(engine::AssetNameOf(paths[file])) +
                                VideoPlayerComponent::MOVIE_FILE_EXTENSION);
            if (!paths[file].ends_with(".csv") || paths[file].find("/Variants/") != std::string::npos) continue;
            const std::string folder = paths[file].substr(0, paths[file].rfind('/'));
            const bool isPiece = std::ranges::find(paths, folder + ".csv") != paths.end();
            std::string text = TextOf(sources, file);
            if (isPiece || folder + "/" == TableFolder)
                Read(paths[file], std::string(engine::AssetNameOf(isPiece ? folder : paths[file])), std::move(text));
            else if (text.starts_with("Key,"))
                engine::Log::Warning(paths[file] + ": nobody reads it. Tables lie in " + std::string(TableFolder) +
                                     ", further rows of one in a folder with its name");
        }
        for (const std::string& clip : m_parts["clip"])
            m_clipsInLowerCase.insert(engine::ToLower(clip));
        for (const std::string& file : m_values["ActorTable.actionName"])
            m_actionFiles.insert(FileNameIn(file));
        for (const std::string& file : m_values["ConditionSkill.actorName"])
            m_lentActionFiles.insert(FileNameIn(file));
    }

    /// Whether a file may hold actions. Only some that aren't XML do.
    bool MayHoldActions(std::string_view path) const {
        if (!path.ends_with(".bytes") && !path.ends_with(".asset")) return path.ends_with(".xml");
        const std::string name = FileNameIn(path);
        return name.ends_with("_action") || m_actionFiles.contains(name) || m_lentActionFiles.contains(name);
    }

    void CheckTables() {
        for (const TableText& text : m_tables) {
            Names keys;
            for (const Row& row : text.rows) {
                const auto tell = [&](const std::string& slip) {
                    if (!slip.empty()) engine::Log::Warning(text.path + ": " + row.place + ": " + slip);
                };
                if (!keys.insert(row.cells.front()).second)
                    tell(engine::Format("the key {0} is in this file already", row.cells.front()));
                for (size_t column = 1; column < row.cells.size(); ++column) {
                    const auto& [name, type] = text.columns[column];
                    if (type != TableFile::FieldType::String) {
                        tell(SlipInNumber(name, row.cells[column]));
                        continue;
                    }
                    tell(SlipInText(name, row.cells[column]));
                    NoteNamedPart(name, row.cells[column], [&] { return text.path + ": " + row.place; });
                }
            }
        }
    }

    /// The other attributes of a table's entry in the list.
    void CheckTableEntry(const std::string& path, const std::string& text) const {
        pugi::xml_document document;
        document.load_string(text.c_str());
        const std::string_view columns = document.document_element().attribute("InverseSearchField").value();
        for (const std::string_view column : StringExtension::Split(columns, ','))
            if (!column.empty() && !m_values.contains(engine::Format("{0}.{1}", engine::AssetNameOf(path), column)))
                engine::Log::Warning(engine::Format("{0}: the table has no column {1}", path, column));
    }

    void CheckTriggerFile(const std::string& path, const std::string& text) {
        pugi::xml_document document;
        document.load_string(text.c_str());
        const TriggerNames names(document.document_element());
        document.find_node([&](const pugi::xml_node& node) {
            const auto tell = [&](const std::string& slip) {
                if (!slip.empty()) engine::Log::Warning(path + ": " + PlaceOf(node, text) + ": " + slip);
            };
            tell(names.SlipInType(node));
            for (const pugi::xml_attribute parameter : node.attributes()) {
                tell(names.SlipInParameter(node, parameter));
                const std::string value = names.ValueOf(parameter);
                tell(SlipInNumber(parameter.name(), value));
                NoteNamedPart(parameter.name(), value, [&] { return path + ": " + PlaceOf(node, text); });
                if (IsAmong(NamingParameters, parameter.name()) || IsMovie(value) || TriggerAssets::NamesAnAsset(value))
                    tell(SlipInText(parameter.name(), value));
            }
            return false;
        });
    }

    void CheckActionFile(const std::string& path, const std::string& text) {
        if (path.ends_with(".xml") && !text.starts_with("<?xml")) {
            // The client takes it for a binary one.
            if (text.find("<Action") != std::string::npos) engine::Log::Warning(path + ": it doesn't begin with <?xml");
            return;
        }
        const std::unique_ptr<ActionReader> reader = OpenActionFile(path, text);
        if (!reader) return;
        const ActionScript script(*reader);
        pugi::xml_document document; // stays empty for a binary file
        if (path.ends_with(".xml")) document.load_string(text.c_str());
        // An action that is lent to other creatures may go on to one of theirs.
        const bool isLent = m_lentActionFiles.contains(FileNameIn(path));
        if (!isLent) CheckNextActions(path, text, script);
        for (const std::shared_ptr<ActionElement>& element : script.elements()) {
            const auto place = [&] {
                const pugi::xml_node node = document.find_node([&](const pugi::xml_node& each) {
                    return each.attribute("LinkAni") && each.attribute("Name").value() == element->name;
                });
                return path + ": " + (node ? PlaceOf(node, text) : "action " + element->name);
            };
            for (const ActionSignal* signal : ActionScript::SignalsOf(*element)) {
                const auto* const alarm = signal->As<AbilityAlarmSignal>();
                const std::string slip = alarm ? SlipInText("stringID", alarm->stringID) : "";
                if (!slip.empty()) engine::Log::Warning(place() + ": " + slip);
            }
            m_parts["action"].insert(element->name);
            NoteNamedPart("LinkAni", element->linkAniName.value_or(""), place);
            if (isLent) NoteNamedPart("NextAction", element->nextActionName.value_or(""), place);
        }
        for (const PreloadData& asset : script.ListPreloadData()) {
            const bool isClass = asset.key.ends_with(".cs"); // the client's own, which flies a shot
            const std::string slip = isClass ? "" : SlipInText("an action", asset.key);
            if (!slip.empty()) engine::Log::Warning(path + ": " + slip);
        }
    }

    void CheckTemplate(const std::string& path, const std::string& text) {
        const engine::TextDocument document(text);
        if (document.FirstFault()) return;
        CheckFieldTexts(path, document, document.First());
        const std::vector<const engine::ClassTable*> root = RootComponentsIn(document);
        const auto has = [&](const engine::ClassTable& wanted) {
            return std::ranges::any_of(root,
                                       [&](const engine::ClassTable* component) { return component->Is(wanted); });
        };
        const bool isCopy = document.First() && document.Source(*document.First()) == "copy";
        if (has(View::Class()) && !isCopy && !has(engine::CanvasRect::Class()) && !has(engine::Graphic::Class()))
            engine::Log::Warning(path + ": nobody sees the view, for it has no CanvasRect");
    }

    /// Once all files have been looked through.
    void TellMissingParts() const {
        for (const auto& [place, reference, part] : m_namedParts) {
            const bool isClip = reference.kind == "clip" && m_clipsInLowerCase.contains(engine::ToLower(part));
            const auto kind = m_parts.find(reference.kind);
            if (isClip || (kind != m_parts.end() && kind->second.contains(part))) continue;
            const std::string nearest = kind == m_parts.end() ? "" : NearestIn(kind->second, part);
            engine::Log::Warning(engine::Format("{0}: there is no {1} {2}, which {3} names{4}", place, reference.kind,
                                                part, reference.column, nearest));
        }
    }

private:
    struct NamedPart {
        std::string place;
        PartReference reference;
        std::string part;
    };

    void CheckFieldTexts(const std::string& path, const engine::TextDocument& document,
                         const engine::TextDocument::Node* node) {
        using Kind = engine::TextDocument::Kind;
        bool isValue = false; // other texts in quotes are names, and so are those in lists
        for (std::string field; node; node = document.Next(*node)) {
            if (const auto* const inner = document.First(*node)) CheckFieldTexts(path, document, inner);
            if (node->kind == Kind::Equals) {
                isValue = true;
                continue;
            }
            const std::string text = node->kind == Kind::Text ? document.TextOf(*node) : "";
            const auto tell = [&](std::string_view what, const Names& names) {
                engine::Log::Warning(engine::Format("{0}:{1}: there is no {2} {3}{4}", path,
                                                    document.PlaceOf(node->start), what, text, NearestIn(names, text)));
            };
            const bool mayNameText = isValue && (!path.ends_with(".asset") || IsAmong(AssetTextFields, field));
            if (mayNameText && IsTextKey(text) && !m_texts.contains(text) && !IsSetting(text)) tell("text", m_texts);
            if (IsMovie(text) && !HasMovie(text)) tell("movie", m_movies);
            if (field == "presetName") m_parts["preset"].insert(text);
            field = node->kind == Kind::Word ? document.Source(*node) : "";
            isValue = false;
        }
    }

    void Read(const std::string& path, std::string table, std::string bytes) {
        TableText text{path, std::move(table), {{"Key", TableFile::FieldType::Integer}}, {}};
        try {
            (void)TableFile::FromBytes(bytes);               // raises an Error for what is no table at all
            if (!bytes.starts_with("Key,")) return;          // a packed one, which no hand has written
            bytes.erase(bytes.find_last_not_of("\r\n") + 1); // as packing does
            const std::unique_ptr<TableFile> file = TableFile::FromText(std::move(bytes));
            std::ranges::copy(file->columns(), std::back_inserter(text.columns));
            for (std::vector<VariableType> cells; file->ReadRow(cells);) {
                Row& row = text.rows.emplace_back(Row{file->Place(), {}});
                for (const VariableType& cell : cells) {
                    const auto* number = std::get_if<std::int32_t>(&cell);
                    row.cells.push_back(number ? engine::ToText(*number)
                                               : std::string(std::get<std::string_view>(cell)));
                }
            }
        } catch (const engine::Error& error) {
            engine::Log::Warning(path + ": " + error.what());
            return;
        }
        for (size_t column = 0; column < text.columns.size(); ++column) {
            Names& values = m_values[text.table + "." + text.columns[column].name];
            for (const Row& row : text.rows)
                values.insert(row.cells[column]);
        }
        m_tables.push_back(std::move(text));
    }

    template <class Place>
    void NoteNamedPart(std::string_view name, const std::string& part, const Place& place) {
        const auto reference = std::ranges::find_if(
            PartReferences, [&](const PartReference& each) { return engine::EqualsIgnoreCase(each.column, name); });
        if (reference == std::end(PartReferences) || part.empty() || part == "None" || IsPath(part)) return;
        m_namedParts.push_back({place(), *reference, part});
    }

    bool HasMovie(std::string_view name) const {
        return m_files.contains("moviefile/" + engine::ToLower(engine::AssetNameOf(name)));
    }

    /// Fields name settings too, which look like the keys of texts.
    bool IsSetting(const std::string& key) const {
        const auto settings = m_values.find("GameConfig.Key");
        return settings != m_values.end() && settings->second.contains(key);
    }

    // Empty where there is none.

    std::string SlipInNumber(std::string_view name, const std::string& number) const {
        const RowReference* const reference = ReferenceOf(name);
        if (!reference || !engine::ParseInt32(number) || number == "0" || number == "-1") return {};
        const auto named = m_values.find(engine::Format("{0}.{1}", reference->table, reference->tableColumn));
        if (named == m_values.end() || named->second.contains(number)) return {};
        return engine::Format("there is no {0} {1}, which {2} names", reference->table, number, name);
    }

    std::string SlipInText(std::string_view name, const std::string& text) const {
        if (text.empty() || IsAmong(FreeColumns, name)) return {};
        if (IsMovie(text))
            return HasMovie(text) ? "" : engine::Format("there is no movie {0}{1}", text, NearestIn(m_movies, text));
        const bool isText = IsTextKey(text) || IsAmong(TextColumns, name);
        if (!IsPath(text) && !isText) return {};
        const Names& names = IsPath(text) ? m_files : m_texts;
        const std::string wanted = IsPath(text) ? FileNameIn(text) : text;
        if (names.contains(wanted)) return {};
        return engine::Format("there is no {0}, which {1} names{2}", text, name, NearestIn(names, wanted));
    }

    const Names& m_files;
    const Names& m_texts;
    std::vector<TableText> m_tables;
    std::map<std::string, Names> m_values;     // by "table.column"
    std::map<std::string_view, Names> m_parts; // by kind
    Names m_movies;
    Names m_clipsInLowerCase;
    Names m_actionFiles;     // of creatures
    Names m_lentActionFiles; // with actions that creatures borrow
    std::vector<NamedPart> m_namedParts;
};

/// Every file, and every sprite of an atlas.
Names NamesIn(std::initializer_list<const JoinedContent*> halves) {
    Names names;
    for (const JoinedContent* content : halves)
        for (size_t file = 0; file < content->Paths().size(); ++file) {
            const std::string& path = content->Paths()[file];
            const std::string name = *names.insert(FileNameIn(path)).first;
            if (!path.ends_with(".atlas")) continue;
            engine::ForEachLine(TextOf(*content, file), [&](engine::LineWords& words) {
                if (words.Take("sprite")) names.insert(name + "/" + engine::ToLower(words.Word("the sprite's name")));
                return true;
            });
        }
    return names;
}

/// An Error that it lets out is told with the file.
void ForEachFile(const engine::ContentFiles& files, const std::function<bool(std::string_view path)>& isChosen,
                 const std::function<void(const std::string& path, const std::string& text)>& check) {
    for (size_t file = 0; file < files.Paths().size(); ++file) {
        const std::string& path = files.Paths()[file];
        if (!isChosen(path)) continue;
        try {
            check(path, TextOf(files, file));
        } catch (const engine::Error& error) {
            engine::Log::Warning(path + ": " + error.what());
        }
    }
}

/// Of the texts that no language lacks.
void AddTextKeys(const JoinedContent& content, Names& keys) {
    std::map<std::string, size_t, std::less<>> languages;
    size_t tables = 0;
    for (size_t file = 0; file < content.Paths().size(); ++file) {
        const std::string& path = content.Paths()[file];
        if (path != "Table/StringTable.csv" && !path.ends_with("/StringTable_New.csv")) continue;
        ++tables;
        const std::string texts = TextOf(content, file);
        for (const std::string_view line : StringExtension::Split(texts, '\n'))
            if (!line.ends_with(',') && line.find(",,") == line.npos)
                ++languages[std::string(line.substr(0, line.find(',')))];
    }
    for (const auto& [key, count] : languages)
        if (count >= tables) keys.insert(key);
}

} // namespace

void CheckElements(const std::string& path, const std::string& text) {
    using Elements = std::vector<std::string_view>;
    static const Elements Kinds[] = {
        {"TriggerSystem", "CustomValue", "EventArea", "PreloadData", "Trigger", "Event", "Condition", "Action"},
        {"Actions", "ActionList", "PreloadData", "Action", "Signal", "Value", "SharedValue", "SharedExValue"}};
    pugi::xml_document document;
    document.load_string(text.c_str());
    const auto knows = [](std::string_view name) {
        return [name](const Elements& elements) { return std::ranges::find(elements, name) != elements.end(); };
    };
    const auto kind = std::ranges::find_if(Kinds, knows(document.document_element().name()));
    if (kind == std::end(Kinds)) return;
    document.find_node([&](const pugi::xml_node& node) {
        if (!node.first_attribute() || knows(node.name())(*kind)) return false;
        engine::Log::Warning(engine::Format("{0}: {1}: there is no element {2}{3}", path, PlaceOf(node, text),
                                            node.name(), engine::NearestOf(node.name(), *kind)));
        return false;
    });
}

std::unique_ptr<ActionReader> OpenActionFile(const std::string& path, const std::string& text) {
    if (!path.ends_with(".asset")) return ActionReader::Open(engine::TextAsset::Make(path, text));
    const engine::Ref<engine::DataAsset> asset = engine::TextForm::ReadDataAsset({path, text, {}, {}});
    return asset && asset->As<ActionDataAsset>() ? asset->As<ActionDataAsset>()->Open() : nullptr;
}

void CheckNextActions(const std::string& path, const std::string& text, const ActionScript& whole) {
    std::vector<std::string_view> names;
    for (const std::shared_ptr<ActionElement>& element : whole.elements())
        names.push_back(element->name);
    const auto check = [&](std::string_view next, const auto& place) {
        if (next.empty() || next == ActionReader::NoneWord || std::ranges::count(names, next) > 0) return;
        engine::Log::Warning(engine::Format("{0}: {1}: there is no action {2}, which NextAction names{3}", path,
                                            place(), next, engine::NearestOf(next, names)));
    };
    if (!path.ends_with(".xml")) {
        for (const std::shared_ptr<ActionElement>& element : whole.elements())
            check(element->nextActionName.value_or(""), [&] { return "action " + element->name; });
        return;
    }
    pugi::xml_document document;
    document.load_string(text.c_str());
    document.find_node([&](const pugi::xml_node& node) {
        check(node.attribute("NextAction").value(), [&] { return PlaceOf(node, text); });
        return false;
    });
}

void CheckContent(const std::string& contentFolder, const JoinedContent& downloaded, const JoinedContent& builtIn) {
    const engine::FolderFiles sources({contentFolder + "/Assets"}, "Assets/");
    const Names files = NamesIn({&downloaded, &builtIn});
    Names texts;
    AddTextKeys(downloaded, texts);
    AddTextKeys(builtIn, texts);
    NameCheck names(sources, files, texts);
    names.CheckTables();
    const auto isScript = [&](std::string_view path) { return names.MayHoldActions(path); };
    ForEachFile(sources, isScript, [&](const std::string& path, const std::string& text) {
        if (path.starts_with(TableFolder)) return names.CheckTableEntry(path, text);
        const bool isTrigger = path.starts_with(TriggerFolder) || text.find("<TriggerSystem") != std::string::npos;
        if (isTrigger) (void)TriggerXml(text); // raises an Error for what is none
        if (path.ends_with(".xml")) CheckElements(path, text);
        isTrigger ? names.CheckTriggerFile(path, text) : names.CheckActionFile(path, text);
    });
    const auto isTemplate = [&](std::string_view path) {
        return path.ends_with(".prefab") || path.ends_with(".scene") ||
               (path.ends_with(".asset") && !names.MayHoldActions(path));
    };
    for (const JoinedContent* content : {&downloaded, &builtIn})
        ForEachFile(*content, isTemplate,
                    [&](const std::string& path, const std::string& text) { names.CheckTemplate(path, text); });
    names.TellMissingParts();
}

} // namespace game
