#include "screens/lobby/visit/FriendLobbyUI.h"

#include "core/CustomEventManager.h"
#include "core/util/GameConfig.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/NumberFormat.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/draw/device/Screen.h"
#include "logs/ZTLogManager.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/social/OtherPlayers.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/views/SerialContentsViews.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE(FriendLobbyUI, NEEDED_FIELD(textTitle), NEEDED_FIELD(level), NEEDED_FIELD(thumbnailPrefab),
            NEEDED_FIELD(animationCamera), NEEDED_FIELD(remainGiveCnt), NEEDED_FIELD(friendLikePoint),
            NEEDED_FIELD(contents), NEEDED_FIELD(screenshotContents), NEEDED_FIELD(rotateBtn), NEEDED_FIELD(arBtn),
            WRITE_ONLY_PROPERTY(changeLayer, SetChangeLayer), TRIGGER_ACCESS, METHOD(OnClickLike),
            METHOD(OnClickCaptureMode), METHOD(OnClickChangeOrientation), METHOD(OnClickTakeScreen),
            METHOD(OnClickShareScreenShot), METHOD(OnClickAR))

engine::Routine FriendLobbyUI::OpenView() {
    return CreateAndOpenView<FriendLobbyUI>();
}

void FriendLobbyUI::Open(Tween tween, ShowNow show) {
    ViewControllerInMain::Open(tween, show);
    const VisitFriendTF& host = Holder<VisitFriendTF>();
    Parts::SetPlayersText(textTitle, engine::Format(StringMng::Get("FRIENDLOBBY_ROOM"), host.userName()));
    level->Set(host.level());
    if (const auto thumbnail = thumbnailPrefab->PartsComponent())
        thumbnail->Set(host.userPartsData(), host.frameID(), ThumbnailTF::Quality::Low);
    UpdateLikeInfo();
    ZTLogManager::Instance().FriendVisit(host.userNo());
}

void FriendLobbyUI::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    isPlayingAR = false;
    Parts::Show(arBtn, Plugins::utility().IsARSupported());
}

void FriendLobbyUI::OnViewDidAppear(bool first) {
    ViewControllerInMain::OnViewDidAppear(first);
    Holder<StageTF>().onMoveToChapterMap.Add(engine::Callback<>::To<&Self::OnSwitchLobby>(this));
}

void FriendLobbyUI::OnViewWillDisappear(bool last) {
    const engine::Ref<LobbyFrame> lobby = LobbyFrame::Instance();
    if (last && lobby && lobby->IsVisitFriendLobby()) OnSwitchLobby();
    ViewControllerInMain::OnViewWillDisappear(last);
}

void FriendLobbyUI::OnViewDidDisappear(bool last) {
    if (!isPlayingAR && m_orientation.isLandscapeMode()) m_orientation.Toggle();
    if (const engine::Ref<StageTF> stages = FindHolder<StageTF>())
        stages->onMoveToChapterMap.Remove(engine::Callback<>::To<&Self::OnSwitchLobby>(this));
    ViewControllerInMain::OnViewDidDisappear(last);
}

void FriendLobbyUI::OnSwitchLobby() {
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::SwitchLobbyFrame, {{"isVisit", false}});
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::LobbyOnExitFriendLobby);
}

void FriendLobbyUI::OnBackPressed(bool pressed) {
    if (contents->IsFirstStep()) {
        // A screen that is still coming in would stay, over the player's own lobby.
        if (!IsPossibleToClose()) return;
        SundriesFunc::ChangeScreenOrientation(false);
        OnSwitchLobby();
        ViewControllerInMain::OnBackPressed(pressed);
    } else if (!screenshotContents->IsFirstStep()) {
        screenshotContents->OpenBeforeStep();
        ShowCameraButtons(true);
    } else {
        if (m_orientation.isLandscapeMode()) m_orientation.Toggle();
        contents->OpenBeforeStep();
        CustomEventManager::Instance()->Dispatch(CustomEvent::Type::ChangeFriendLobby, {{"isCapture", false}});
    }
}

// Likes

void FriendLobbyUI::UpdateLikeInfo() {
    const std::int32_t most = SundriesFunc::GetGameConfigInt("LOBBY_LIKE_USER");
    remainGiveCnt->SetText(engine::Format("{0}/{1}", most - Holder<UserInfoTF>().likeItCount(), most));
    friendLikePoint->SetText(engine::Format("{0:N0}", Holder<VisitFriendTF>().fromLikeIt()));
}

void FriendLobbyUI::OnClickLike() {
    Holder<VisitFriendTF>().RequestLikeIt([self = engine::Ref<FriendLobbyUI>(this)](bool succeeded) {
        if (!succeeded || !self) return;
        self->UpdateLikeInfo();
        const std::string name = OtherPlayers::NameInSentence(Holder<VisitFriendTF>().userName());
        MessageAlarmUI::ShowAlarmByText(engine::Format(StringMng::Get("LIKE_BTN_CLICK"), name));
    });
}

// The camera

void FriendLobbyUI::OnClickCaptureMode() {
    contents->OpenNextStep();
    screenshotContents->OpenContent(0);
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::ChangeFriendLobby, {{"isCapture", true}});
}

void FriendLobbyUI::OnClickTakeScreen() {
    animationCamera->Play();
    capturedPath.clear();
    LobbyPhoto::Take(*this, [this](const std::string& path) {
        screenshotContents->OpenNextStep();
        ShowCameraButtons(false);
        capturedPath = path;
        if (const auto host = FindHolder<VisitFriendTF>()) ZTLogManager::Instance().FriendScreenshot(host->userNo());
    });
}

void FriendLobbyUI::OnClickShareScreenShot() {
    LobbyPhoto::Share(capturedPath);
    screenshotContents->OpenBeforeStep();
    ShowCameraButtons(true);
}

void FriendLobbyUI::OnClickAR() {
    isPlayingAR = true;
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPlayARSession);
}

void FriendLobbyUI::ShowCameraButtons(bool show) {
    Parts::Show(rotateBtn, show);
    Parts::Show(arBtn, show && Plugins::utility().IsARSupported());
}

engine::Routine FriendLobbyUI::ChangeScreenOrientation(bool isLandscape) {
    using enum engine::ScreenOrientation;
    UI::Manager::ChangeCanvasScalerRefResolution(isLandscape);
    const engine::ScreenOrientation wanted = isLandscape ? LandscapeLeft : Portrait;
    if (engine::Screen::Orientation() == wanted) co_return;
    engine::Screen::SetOrientation(wanted);
    while (engine::Screen::Orientation() != wanted)
        co_await engine::NextFrame();
    UI::Manager::SetDirtyCanvasBounds();
}

} // namespace game
