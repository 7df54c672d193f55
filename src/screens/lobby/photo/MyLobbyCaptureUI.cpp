#include "screens/lobby/photo/MyLobbyCaptureUI.h"

#include "engine/animation/ClipPlayer.h"
#include "logs/ZTLogManager.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/views/SerialContentsViews.h"

namespace game {

CLASS_TABLE(MyLobbyCaptureUI, NEEDED_FIELD(animationCamera), NEEDED_FIELD(screenshotContents), NEEDED_FIELD(rotateBtn),
            NEEDED_FIELD(arBtn), WRITE_ONLY_PROPERTY(changeLayer, SetChangeLayer), TRIGGER_ACCESS,
            METHOD(OnClickChangeOrientation), METHOD(OnClickTakeScreen), METHOD(OnClickShareScreenShot),
            METHOD(OnClickAR))

void MyLobbyCaptureUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    isPlayingAR = false;
    arBtn->SetActive(Plugins::utility().IsARSupported());
}

void MyLobbyCaptureUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (!isPlayingAR && m_orientation.isLandscapeMode()) m_orientation.Toggle();
}

void MyLobbyCaptureUI::OnViewOverlayed() {
    Base::OnViewOverlayed();
    if (m_orientation.isLandscapeMode()) m_orientation.Toggle();
}

void MyLobbyCaptureUI::OnBackPressed(bool pressed) {
    if (!screenshotContents->IsFirstStep()) return ReturnToCamera();
    SundriesFunc::ChangeScreenOrientation(false);
    Base::OnBackPressed(pressed);
}

void MyLobbyCaptureUI::OnClickTakeScreen() {
    animationCamera->Play();
    capturedPath.clear();
    LobbyPhoto::Take(*this, [this](const std::string& path) {
        ZTLogManager::Instance().LobbyScreenshot();
        screenshotContents->OpenNextStep();
        ShowCameraButtons(false);
        capturedPath = path;
    });
}

void MyLobbyCaptureUI::OnClickShareScreenShot() {
    LobbyPhoto::Share(capturedPath);
    ReturnToCamera();
}

void MyLobbyCaptureUI::OnClickAR() {
    isPlayingAR = true;
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPlayARSession);
}

void MyLobbyCaptureUI::ReturnToCamera() {
    screenshotContents->OpenBeforeStep();
    ShowCameraButtons(true);
}

void MyLobbyCaptureUI::ShowCameraButtons(bool show) {
    rotateBtn->SetActive(show);
    arBtn->SetActive(show && Plugins::utility().IsARSupported());
}

} // namespace game
