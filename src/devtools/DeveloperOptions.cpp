#include "devtools/DeveloperOptions.h"

#include "core/config/Config.h"
#include "engine/objects/Scenes.h"

namespace game {

bool DeveloperOptions::isDevelopment() {
    const engine::Ref<MainFrameSettings> settings = Config::Instance().buildConfig();
    return settings && settings->useDeveloperOptions();
}

void DeveloperOptions::DoSequence() {
    engine::Scenes::Load("TitleScene");
}

} // namespace game
