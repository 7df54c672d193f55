// Clearing the interface, between scenes and on the way back to the title.

#include "assets/bundles/AssetBundleManager.h"
#include "assets/bundles/DontDestroyManager.h"
#include "assets/pools/ObjectPoolMng.h"
#include "assets/thumbnails/ThumbnailTF.h"
#include "battle/actors/QZActor.h"
#include "battle/flow/GameTimerTF.h"
#include "camera/input/TouchReceiver.h"
#include "camera/movies/MoviePlayerMng.h"
#include "client/MainFrame.h"
#include "core/scene/CurrentScene.h"
#include "core/sound/SoundMng.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Scenes.h"
#include "logs/ZTLogManager.h"
#include "net/login/NetworkFrame.h"
#include "screens/lobby/LobbyUI.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "screens/quest/QuestListPreLoad.h"
#include "screens/story/DialogReplayUI.h"
#include "sdk/core/Session.h"
#include "state/Holder.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/framework/manager/SceneLoader.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/notices/ToolTipWithUnlock.h"
#include "ui/framework/views/ViewControllerGroup.h"

namespace game::UI {

// Runs twice for an ordinary change of scene: first from ReplaceScene while the old scene is still
// there, then through ResetAll. The maker is reached only if it exists already, so ending a scene
// doesn't ask for a new one.
void Manager::EndScene() {
    CurrentScene::End();
    if (ViewControllerMaker::IsCreated()) ViewControllerMaker::Instance()->DestroyUnopened();
}

// ReplaceScene calls this between the old scene and the new, and the manager lives on, so its own
// state has to go back to the start here. GoToTitle calls it just before it destroys the manager,
// whose stacks are still needed for it.
void Manager::ResetAll() {
    EndScene(); // also for what has begun since the next scene was asked for
    SoundMng::Instance().StopBGM();
    MessageAlarmUI::Clear();
    ToolTip::CloseToolTip();
    MessageBox::Clear();
    ToolTipWithUnlock::CloseToolTip();
    DialogReplayUI::StopReplay();
    if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->ClearCache();

    const std::pair<StackRef, DeepLink> stacks[] = {{main(), DeepLink::Main},     {inGame(), DeepLink::InGame},
                                                    {common(), DeepLink::Common}, {modal(), DeepLink::Modal},
                                                    {alert(), DeepLink::Alert},   {top(), DeepLink::Top}};
    for (const auto& [stack, layer] : stacks) {
        // A stack may be absent, and then nothing is stored for its layer.
        if (!stack) continue;
        // The views are removed first, since the stack is asked afterwards for what it held
        // before. The record is filed under the scene being left: from "LobbyScene" to
        // "BattleScene", the main stack's views go under "LobbyScene" and DeepLink::Main, where
        // GoToLastState looks for them.
        stack->RemoveAllViews();
        lastViewControllerData().Store(prevSceneName(), layer, stack->lastViewControllerDataBeforeRemoveAll());
    }
    lastViewControllerData().ClearOther(prevSceneName());

    // Each marker is replaced by an empty one before its showing is stopped, so the array keeps
    // nothing of the old scene.
    for (TouchMarker& marker : m_touchMarkers)
        std::exchange(marker, {}).showing.Stop();
    if (m_ViewControllerGroup) engine::DestroyNow(&m_ViewControllerGroup->Owner());
    m_isGroupMissing = false;

    // The order counts: the fill sets every entry, so the call for Force has to follow it to have
    // the last word.
    m_enableEventSystem.fill(true);
    EnableEventSystem(EventSystemLayer::Force, false);
    TouchReceiver::disableAllReceiver = TouchReceiver::isHeldByScript = false;
}

// Without a manager this does nothing. Otherwise it marks the manager and brings the time of the
// stage to a stop.
void Manager::ReadyReset() {
    Manager* manager = Find();
    if (!manager) return;
    manager->m_readyReset = true;
    // During a load the stop is left to LoadAll, which sets the same time scale of zero once its
    // requests are done. With no load running it is set here at once.
    if (manager->m_sceneLoader->IsLoading())
        manager->m_sceneLoader->pauseWhenCompleteLoading = true;
    else if (const auto timers = GameTimerTF::Instance())
        timers->ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
}

bool Manager::readyReset() {
    return Find() && Find()->m_readyReset;
}

// The request is taken and cleared before GoToTitle runs, so one request leads to the title once.
void Manager::OnLateFrame() {
    if (const ResetType type = std::exchange(s_resetType, ResetType::None); type != ResetType::None) GoToTitle(type);
}

// The order is from users to what they use: services and loading screen first, then ResetAll while
// the manager is whole, then the manager, the pools and the remaining singletons, then the asset
// bundles, and the title at the end.
void Manager::GoToTitle(ResetType type) {
    ZTLogManager::Instance().AppRestart();
    LobbyUI::LobbyEntered = false;
    LobbyUI::DoingEntryAction = false;
    QuestUIPreLoad::lastLoadedTime = SeasonUIPreLoad::lastLoadedTime = 0;
    DialogReplayUI::Reset();
    MoviePlayerMng::Instance().Stop(MoviePlayerMng::When::Immediate); // one that is being prepared has no view yet
    UpgradeUI::upgradeType = UpgradeType::RankUp;
    if (const auto timers = GameTimerTF::Instance()) timers->Reset();
    if (const auto account = FindHolder<UserInfoTF>()) account->ResetAccount();
    // Any other kind of reset leaves the session as it is.
    if (ZanthorS::Session* session = ZanthorS::Session::GetInstance(); session && type == ResetType::AlsoSession)
        session->ResetSession();

    if (m_LoadingManager) {
        m_LoadingManager->ResetLoadingIndicator();
        m_LoadingManager->HideLoadingScreen(Tween::No);
    }
    ResetAll();

    // The manager's memory stays until the frame is over, so this may go on.
    engine::DestroyNow(&Owner());
    DontDestroyManager::Instance().Reset();
    ObjectPoolMng::Instance().Finalization();
    TFMng::Instance().Finalization();
    Association<QZMedal>::Reset();
    Association<QZActor>::Reset();
    Association<QZItem>::Reset();
    if (ViewPool::IsCreated()) engine::DestroyNow(&ViewPool::Instance()->Owner());
    // A view that is still being made would open over the title.
    if (ViewControllerMaker::IsCreated()) engine::DestroyNow(&ViewControllerMaker::Instance()->Owner());
    if (MainFrame::Instance()) engine::DestroyNow(&MainFrame::Instance()->Owner());
    if (NetworkFrame::Instance()) engine::DestroyNow(&NetworkFrame::Instance()->Owner());
    // The bundles go after the objects destroyed above, which may still have been using assets
    // from them.
    if (AssetBundleManager::IsCreated())
        AssetBundleManager::Instance()->UnloadAllAssetBundles(AssetBundleManager::Assets::Destroy,
                                                              AssetBundleManager::Manually::Yes);
    UnloadUnusedAssets();
    // What is left of the scene would be seen for a frame. The last picture stays instead.
    for (const engine::Ref<engine::Camera>& camera : engine::Camera::All())
        if (camera) camera->SetEnabled(false);
    // A scene that is still loading has lost its bundles, and would come without its managers.
    engine::Scenes::DropLoads();
    // Has to follow DropLoads, which would drop these loads too. LoadScene goes on when there is
    // no manager, whereas LoadSceneAsync would then do nothing.
    LoadScene("TitleScene");
}

} // namespace game::UI
