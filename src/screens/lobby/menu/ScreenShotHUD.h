/// A bar that saves the screen to the gallery, and then offers to share the picture.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class SerialContentsViews;

class ScreenShotHUD : public ViewControllerInCommon {
    ENGINE_CLASS(ScreenShotHUD, ViewControllerInCommon)

public:
    void OnClickScreenShot();
    void OnClickShareScreenShot();

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<SerialContentsViews> screenshotContents; // the shutter, then sharing
    std::string capturedPath;
};

} // namespace game
