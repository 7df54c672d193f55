#include "devtools/DeveloperOptions.h"

#include "core/config/Config.h"
#include "engine/objects/Scenes.h"

namespace game {

bool DeveloperOptions::isDevelopment() {
    const engine::Ref<MainFrameSettings> settings = Config::Instance().buildConfig();
    return settings && settings->useDeveloperOptions();
}

void DeveloperOptions::DoSequence() {
    // TODO: show or hide the developer buttons first, and load the scene through the UI manager.
    engine::Scenes::Load("TitleScene");
}

} // namespace game
