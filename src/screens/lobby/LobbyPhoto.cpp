/*
 * Takes and shares pictures of the lobby, and sets the lobby up for them. Take saves the screen
 * and hands the path to its caller, who can pass it on to Share; ChangeLayer and Orientation
 * change the stage's camera masks, the camera's turning limits and the screen's orientation.
 * Orientation keeps the limits between two toggles, so the same object has to make both.
 */
#include "screens/lobby/LobbyPhoto.h"

#include "camera/rig/LobbyCameras.h"
#include "core/log/TakeScreenShot.h"
#include "logs/MarketingLogManager.h"
#include "screens/lobby/QZLobbyStage.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game::LobbyPhoto {

void Take(engine::Component& screen, std::function<void(const std::string& path)> saved) {
    // `saved` must hold a function, since calling an empty std::function throws.
    const auto succeed = [saved = std::move(saved)](const std::string& path) {
        MessageAlarmUI::ShowAlarm("FRIENDLOBBY_CAPTURE_OK");
        saved(path);
    };
    const auto fail = [] { MessageAlarmUI::Refuse("FRIENDLOBBY_GALLERY_ERR"); };
    TakeScreenShot::Instance()->Capture("QZ", nullptr, {&screen, succeed}, {&screen, fail});
}

void Share(const std::string& path) {
    if (path.empty()) return;
    if (Plugins::utility().ShareMediaFile(path, StringMng::Get("LOBBY_QZ_CAM_SHARE")))
        MarketingLogManager::Instance().CallEvent(TableEnum::eventLog::share);
    else
        MessageAlarmUI::Refuse("LOBBY_CAM_SNS_NOTHING");
}

void ChangeLayer(bool isForAR) {
    const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current();
    if (!stage) return;
    if (isForAR) return stage->ChangeCameraCullingMaskForAR();
    stage->RevertCameraCullingMaskForAR();
    stage->SetEnvDayNight(StageTF::GetWorldType());
}

void Orientation::Toggle() {
    constexpr float Narrowing = 20.0f;
    m_isLandscapeMode = !m_isLandscapeMode;
    if (const engine::Ref<GCamera> rig = GCamera::main(); rig && rig->IsActive<GLobbyRootCamera>()) {
        GLobbyRootCamera& camera = *rig->FindCamera<GLobbyRootCamera>();
        if (m_isLandscapeMode) {
            // Kept before they are narrowed, and read again by the next toggle: limits of -60 and
            // 60 become -40 and 40 on the side, then return to -60 and 60.
            storeLeftAngle = camera.leftRotationAngle;
            storeRightAngle = camera.rightRotationAngle;
        }
        const float inwards = m_isLandscapeMode ? Narrowing : 0.0f;
        camera.SetRotationAngle({storeLeftAngle + inwards, storeRightAngle - inwards});
    }
    SundriesFunc::ChangeScreenOrientation(m_isLandscapeMode);
}

} // namespace game::LobbyPhoto
