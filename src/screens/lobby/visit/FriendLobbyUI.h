/// The screen over a friend's lobby: whose it is, a like to give, and a camera. The way back leads to the player's own.
#pragma once

#include "screens/lobby/LobbyPhoto.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class Button;
class ClipPlayer;
} // namespace engine

namespace game {

namespace Parts {
class Level;
}
class LocalizeText;
class SerialContentsViews;
class UserAvatarThumbnailPrefabParts;

class FriendLobbyUI : public ViewControllerInMain {
    ENGINE_CLASS(FriendLobbyUI, ViewControllerInMain)

public:
    static engine::Routine OpenView();
    void Open(Tween tween = Tween::Yes, ShowNow show = ShowNow::Yes) override;
    bool CanComeBack() const override { return false; }
    void OnBackPressed(bool pressed) override;

    void UpdateLikeInfo();
    /// Leaves the friend's lobby.
    void OnSwitchLobby();
    /// Ends when the screen has turned.
    static engine::Routine ChangeScreenOrientation(bool isLandscape);

    void OnClickLike();
    void OnClickCaptureMode();
    void OnClickChangeOrientation() { m_orientation.Toggle(); }
    void OnClickTakeScreen();
    void OnClickShareScreenShot();
    void OnClickAR();

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    /// However the screen is closed, also by a link, the player comes home.
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;

private:
    void SetChangeLayer(bool isForAR) { LobbyPhoto::ChangeLayer(isForAR); }
    void ShowCameraButtons(bool show);

    engine::Ref<LocalizeText> textTitle;
    engine::Ref<Parts::Level> level;
    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefab;
    engine::Ref<engine::ClipPlayer> animationCamera;
    engine::Ref<LocalizeText> remainGiveCnt;
    engine::Ref<LocalizeText> friendLikePoint;
    engine::Ref<SerialContentsViews> contents;           // the visit, then the camera
    engine::Ref<SerialContentsViews> screenshotContents; // the shutter, then sharing
    engine::Ref<engine::Button> rotateBtn;
    engine::Ref<engine::Button> arBtn;

    LobbyPhoto::Orientation m_orientation;
    std::string capturedPath;
    bool isPlayingAR = false;
};

} // namespace game
