#include "devtools/packing/ActionCheck.h"

#include "battle/actions/files/ActionDataAsset.h"
#include "battle/actions/signals/Signals.h"
#include "devtools/packing/XmlElements.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/text/TextFault.h"
#include "engine/content/text/TextForm.h"

#include <pugixml.hpp>

namespace game {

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

ActionCheck::ActionCheck(const TableValues& values) {
    const auto addFiles = [&](std::string_view column, Names& files) {
        if (const auto paths = values.find(column); paths != values.end())
            for (const std::string& path : paths->second)
                files.insert(FileNameIn(path));
    };
    addFiles("ActorTable.actionName", m_files);
    addFiles("ConditionSkill.actorName", m_lentFiles);
}

bool ActionCheck::MayHoldActions(std::string_view path) const {
    if (!path.ends_with(".bytes") && !path.ends_with(".asset")) return path.ends_with(".xml");
    const std::string name = FileNameIn(path);
    return name.ends_with("_action") || m_files.contains(name) || m_lentFiles.contains(name);
}

void ActionCheck::CheckFile(const std::string& path, const std::string& text, ContentNames& names) const {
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
    const bool isLent = m_lentFiles.contains(FileNameIn(path));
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
            const std::string slip = alarm ? names.SlipInText("stringID", alarm->stringID) : "";
            if (!slip.empty()) engine::Log::Warning(place() + ": " + slip);
        }
        names.AddPart("action", element->name);
        names.NoteNamedPart("LinkAni", element->linkAniName.value_or(""), place);
        if (isLent) names.NoteNamedPart("NextAction", element->nextActionName.value_or(""), place);
    }
    for (const PreloadData& asset : script.ListPreloadData()) {
        const bool isClass = asset.key.ends_with(".cs"); // the client's own, which flies a shot
        const std::string slip = isClass ? "" : names.SlipInText("an action", asset.key);
        if (!slip.empty()) engine::Log::Warning(path + ": " + slip);
    }
}

} // namespace game
