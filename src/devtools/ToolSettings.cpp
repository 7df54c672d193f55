#include "devtools/ToolSettings.h"

#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/content/TextAsset.h"
#include "engine/content/json/RecordJson.h"

namespace game {

CLASS_TABLE(ToolSettings, FIELD(logUploadURL), FIELD(logUploadKey), FIELD(testFileName), FIELD(ftpTestAddress),
            FIELD(ftpTestUser), FIELD(ftpTestPassword), FIELD(sftpTestHost), FIELD(sftpTestUser),
            FIELD(sftpTestPassword), FIELD(knownHostsFile), FIELD(purgeProgram), FIELD(purgeURL),
            FIELD(purgeClientToken), FIELD(purgeAccessToken), FIELD(purgeSecret), FIELD(cdnHost), FIELD(cdnUser),
            FIELD(cdnPassword), FIELD(bugTrackingURL), FIELD(translationURL), FIELD(bugTestAccessToken),
            FIELD(bugTestGameCode))

ToolSettings ToolSettings::Load() {
    ToolSettings settings;
    const engine::Ref<engine::TextAsset> file = engine::Resources::Load<engine::TextAsset>("Developer/ToolSettings");
    // What the reader says about a fault may quote a secret.
    if (file && !engine::FromJsonText(file->Text(), settings)) throw engine::Error("ToolSettings.json is damaged");
    return settings;
}

bool ToolSettings::AreSet(std::string_view tool, std::initializer_list<std::string_view> settings) {
    if (std::ranges::none_of(settings, &std::string_view::empty)) return true;
    engine::Log::Warning(std::string(tool) + " is off: its address or its account isn't set.");
    return false;
}

} // namespace game
