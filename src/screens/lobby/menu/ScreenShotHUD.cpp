#include "screens/lobby/menu/ScreenShotHUD.h"

#include "logs/ZTLogManager.h"
#include "screens/lobby/LobbyPhoto.h"
#include "ui/framework/views/SerialContentsViews.h"

namespace game {

CLASS_TABLE(ScreenShotHUD, NEEDED_FIELD(screenshotContents), METHOD(OnClickScreenShot), METHOD(OnClickShareScreenShot))

void ScreenShotHUD::OnViewWillAppear(bool first) {
    ViewControllerInCommon::OnViewWillAppear(first);
    screenshotContents->OpenContent(0);
}

void ScreenShotHUD::OnClickScreenShot() {
    capturedPath.clear();
    LobbyPhoto::Take(*this, [this](const std::string& path) {
        ZTLogManager::Instance().LobbyScreenshot();
        screenshotContents->OpenNextStep();
        capturedPath = path;
    });
}

void ScreenShotHUD::OnClickShareScreenShot() {
    LobbyPhoto::Share(capturedPath);
    screenshotContents->OpenBeforeStep();
}

} // namespace game
