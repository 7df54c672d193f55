#include "devtools/studio/Preferences.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/content/json/RecordJson.h"

namespace game::Vantor {

CLASS_TABLE(EditorPreferences::PreferencesData, FIELD(serviceType), FIELD(buildOption), FIELD(platform),
            FIELD(cdnVersion))

EditorPreferences::PreferencesData EditorPreferences::Load() {
    const std::string path = "EditorPreferences.json";
    PreferencesData data;
    const engine::FileResult<std::string> text = engine::Files::Read(path);
    if (!text) return data;
    if (const engine::JsonReading reading = engine::FromJsonText(*text, data); !reading)
        throw engine::Error(path + ": " + reading.problem);
    return data;
}

const EditorPreferences::PreferencesData& EditorPreferences::Data() {
    static const PreferencesData data = Load();
    return data;
}

CLASS_TABLE(GamePreferences::SelectServer, FIELD(type))
CLASS_TABLE(GamePreferences::ForumURL, FIELD(KR), FIELD(EN))
CLASS_TABLE(GamePreferences::ChatServerConfiguration, FIELD(minChannel), FIELD(maxChannel), FIELD(ip), FIELD(port))
CLASS_TABLE(GamePreferences::ChatServerConfigurations, FIELD(KR), FIELD(EN))
CLASS_TABLE(GamePreferences::ContentsConfigurations, FIELD(showPromotionView), FIELD(chatEnabled))
CLASS_TABLE(GamePreferences::Preferences, FIELD(type), FIELD(maintenance), FIELD(minVersion), FIELD(recommendVersion),
            FIELD(http), FIELD(https), FIELD(zone), FIELD(iapZone), FIELD(forum), FIELD(chat), FIELD(contents))
CLASS_TABLE(GamePreferences, FIELD(marketURL), FIELD(cdnVersion), FIELD(selectServer), FIELD(servers),
            FIELD(currentPreferences))

const GamePreferences::Preferences& GamePreferences::CurrentPreferences() {
    if (currentPreferences) return *currentPreferences;
    auto chosen = std::ranges::find(servers, selectServer.type, &Preferences::type);
    if (chosen == servers.end()) chosen = servers.begin();
    currentPreferences = std::make_shared<Preferences>(chosen != servers.end() ? *chosen : Preferences());
    servers.clear();
    return *currentPreferences;
}

} // namespace game::Vantor
