/// The photo mode of the player's own lobby: frame it, upright or on its side, take a picture and share it; or see the
/// lobby stand in the room, on a device that can.
#pragma once

#include "screens/lobby/LobbyPhoto.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class SerialContentsViews;

class MyLobbyCaptureUI : public ViewControllerInMain {
    ENGINE_CLASS(MyLobbyCaptureUI, ViewControllerInMain)

public:
    void OnBackPressed(bool pressed) override;
    void OnViewOverlayed() override;

    void OnClickChangeOrientation() { m_orientation.Toggle(); }
    void OnClickTakeScreen();
    void OnClickShareScreenShot();
    /// The lobby's trigger file does the rest.
    void OnClickAR();

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    void SetChangeLayer(bool isForAR) { LobbyPhoto::ChangeLayer(isForAR); }
    void ReturnToCamera();
    void ShowCameraButtons(bool show);

    engine::Ref<engine::ClipPlayer> animationCamera;
    engine::Ref<SerialContentsViews> screenshotContents; // the camera, then sharing
    engine::Ref<engine::GameObject> rotateBtn;
    engine::Ref<engine::GameObject> arBtn;

    std::string capturedPath;
    LobbyPhoto::Orientation m_orientation;
    bool isPlayingAR = false;
};

} // namespace game
