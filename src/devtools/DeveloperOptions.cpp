#include "devtools/DeveloperOptions.h"

#include "core/config/Config.h"
#include "ui/framework/manager/Manager.h"

namespace game {

bool DeveloperOptions::isDevelopment() {
    const engine::Ref<MainFrameSettings> settings = Config::Instance().buildConfig();
    return settings && settings->useDeveloperOptions();
}

void DeveloperOptions::DoSequence() {
    // TODO: show or hide the developer buttons first.
    UI::Manager::LoadScene("TitleScene");
}

} // namespace game
