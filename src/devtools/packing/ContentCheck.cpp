#include "devtools/packing/ContentCheck.h"

#include "devtools/packing/ActionCheck.h"
#include "devtools/packing/JoinedContent.h"
#include "devtools/packing/TableCheck.h"
#include "devtools/packing/TemplateCheck.h"
#include "devtools/packing/TriggerCheck.h"
#include "devtools/packing/XmlElements.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/TextCase.h"
#include "engine/content/AssetLoaders.h"
#include "triggers/engine/files/TriggerXml.h"

namespace game {

namespace {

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

/// Whoever reads a kind of file knows it by an ending in small letters.
void CheckEnding(const std::string& path) {
    const std::string_view ending = engine::ExtensionOf(path);
    const std::string read = engine::ToLower(ending);
    if (ending == read) return;
    const std::vector<std::string> kinds = engine::AssetLoaders::ExtensionsFor(engine::Object::Class());
    if (read == ".texts" || std::ranges::find(kinds, read) != kinds.end())
        engine::Log::Warning(path + ": nobody reads it, for its ending isn't " + read);
}

bool IsPicture(std::string_view path) {
    return path.ends_with(".png") || path.ends_with(".jpg") || path.ends_with(".jpeg");
}

/// A picture that was copied in part still tells its size, and takes the whole atlas along that it joins.
void CheckPicture(const std::string& path, const std::string& bytes) {
    const std::string_view end = bytes.starts_with("\x89PNG") ? "IEND" : "\xFF\xD9";
    if (bytes.rfind(end) == std::string::npos) engine::Log::Warning(path + ": the picture is cut off");
}

} // namespace

void CheckContent(const std::string& contentFolder, const JoinedContent& downloaded, const JoinedContent& builtIn) {
    const engine::FolderFiles sources({contentFolder + "/Assets"}, "Assets/");
    const TableCheck tables(sources);
    const ActionCheck actions(tables.values());
    ContentNames names({&downloaded, &builtIn}, tables.values());
    tables.CheckRows(names);
    const auto isScript = [&](std::string_view path) { return actions.MayHoldActions(path); };
    ForEachFile(sources, isScript, [&](const std::string& path, const std::string& text) {
        if (path.starts_with("Assets/Resources/Table/")) return tables.CheckEntry(path, text);
        const bool isTrigger =
            path.starts_with("Assets/Resources/Trigger/") || text.find("<TriggerSystem") != std::string::npos;
        if (isTrigger) (void)TriggerXml(text); // raises an Error for what is none
        if (path.ends_with(".xml")) CheckElements(path, text);
        isTrigger ? CheckTriggerFile(path, text, names) : actions.CheckFile(path, text, names);
    });
    const auto isTemplate = [&](std::string_view path) {
        return path.ends_with(".prefab") || path.ends_with(".scene") || (path.ends_with(".asset") && !isScript(path));
    };
    for (const JoinedContent* content : {&downloaded, &builtIn}) {
        ForEachFile(*content, isTemplate,
                    [&](const std::string& path, const std::string& text) { CheckTemplate(path, text, names); });
        ForEachFile(*content, IsPicture, CheckPicture);
        for (const std::string& path : content->Paths())
            CheckEnding(path);
    }
    names.TellMissingParts();
}

} // namespace game
