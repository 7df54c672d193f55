#include "screens/title/Title.h"

#include "assets/loader/AssetLoads.h"
#include "client/MainFrame.h"
#include "client/startup/InitializeResourcesPostSequence.h"
#include "client/startup/StartUpSequences.h"
#include "core/VariableFrameRateControl.h"
#include "core/config/Config.h"
#include "engine/canvas/Image.h"
#include "engine/draw/assets/Texture.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "screens/settings/ChannelOperations.h"
#include "screens/settings/SettingUI.h"
#include "screens/title/CompanySplash.h"
#include "screens/title/LoginSequence.h"
#include "screens/title/TermsOfServicePopup.h"
#include "screens/title/TitleSequences.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "ui/framework/Constants.h"
#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(Title, FIELD(firstLoginButtons), FIELD(bottomButtons), FIELD(connectChannelButton), FIELD(backgroundImage),
            FIELD(pathOfCustomBackgroundTexture), FIELD(defaultBackgroundTexture), FIELD(parentOfBackgroundAnimation),
            FIELD(pathOfCustomBackgroundAnimation), FIELD(defaultBackgroundAnimation), FIELD(parentOfGameLogo),
            FIELD(pathOfCustomGameLogo), FIELD(defaultGameLogo), METHOD(OnClickTouchToPlay),
            METHOD(OnClickConnectToChannel), METHOD(OnClickSetting))
CLASS_TABLE(TitleScene)
CLASS_TABLE(WebToonScene)

namespace {

/// Most steps of the start wait for the next frame and not for the player: they get it at once. One that isn't over
/// soon does wait for the player or the network, as the patch does, and gets no more frames than any other.
class HurriedFrames {
public:
    HurriedFrames() {
        if (s_count++ == 0) s_usual = engine::Engine::TargetFrameRate();
        LetControlRun(false);
        engine::Engine::SetTargetFrameRate(1000);
        m_limit = engine::AsyncStepExecutor::Start(EndSoon());
    }
    ~HurriedFrames() {
        m_limit.Stop();
        End();
    }
    HurriedFrames(const HurriedFrames&) = delete;
    HurriedFrames& operator=(const HurriedFrames&) = delete;

private:
    engine::Routine EndSoon() {
        co_await engine::WaitRealSeconds(3);
        End();
    }
    void End() {
        if (!std::exchange(m_isHurrying, false) || --s_count > 0) return;
        engine::Engine::SetTargetFrameRate(s_usual);
        LetControlRun(true);
    }

    /// Stops or starts the control that slows the frames down while the player does nothing.
    static void LetControlRun(bool run) {
        const Ref<MainFrame> mainFrame = MainFrame::Instance();
        const auto control = mainFrame ? mainFrame->Owner().GetComponent<VariableFrameRateControl>() : nullptr;
        if (control) control->SetEnabled(run);
    }

    bool m_isHurrying = true;
    engine::RoutineHandle m_limit;

    static inline int s_count = 0;
    static inline int s_usual = 0;
};

Routine OpenTitle() {
    const HurriedFrames hurried;
    co_await UI::Manager::ShowCompanySplashAndTitle();
}

} // namespace

void TitleScene::OnFirstFrame() {
    UI::Manager::Instance()->StartRoutine(OpenTitle());
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnStartScene,
                                   {QZQuestTriggerSystem::SceneType::Title});
}

void Title::SetParameters(const ViewParameters& parameters) {
    ViewControllerInMain::SetParameters(parameters);
    m_initializeAssetBundles = GetBoolParameter(parameters, "initializeAssetBundles").value_or(true);
}

void Title::OnBackPressed(bool) {
    UI::Manager::ShowExitView();
}

bool Title::useZanthorS() {
    return Config::Instance().useZanthorS();
}

void Title::OnViewCreate() {
    ViewControllerInMain::OnViewCreate();
    SundriesFunc::SetActive(connectChannelButton, Config::Instance().useConnectToChannel());
}

void Title::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    if (!first) return;
    DoSequence();
    ResMng::Instance().SetPostponementDecompressing(false);
}

// The chain

void Title::DoSequence() {
    m_doSequence.Stop();
    m_doSequence = StartRoutine(DoSequenceByCoroutine());
}

Routine Title::DoSequenceByCoroutine() {
    ShowTouchToPlay(false);
    if (m_initializeAssetBundles) co_await InitializeResources();
    co_await ShowArt();
    if (m_initializeAssetBundles) co_await TitlePreSequence::Start();
    while (UI::Manager::IsPlaying(CompanySplash::Class()))
        co_await UI::Constants::WaitForLoading;
    while (UI::Manager::IsPlaying(TermsOfServicePopup::Class()))
        co_await UI::Constants::WaitForLoading;
    co_await PlayEntryAnimations();
    co_await PatchAndSignIn();
    if (!useZanthorS()) co_return co_await DoLoginSequenceByCoroutine();
    // The buttons fade in from nothing: the next two frames make them seen.
    const HurriedFrames hurried;
    ShowTouchToPlay(true);
    co_await engine::NextFrame();
    co_await engine::NextFrame();
}

Routine Title::DoLoginSequenceByCoroutine() {
    ShowTouchToPlay(false);
    const auto login = LoginSequence::Start(m_getAccountInfo, m_loginTryCount++ == 0);
    co_await login;
    if (login->isSuccess())
        MoveToNextScene();
    else
        ShowTouchToPlay(true);
}

Routine Title::InitializeResources() {
    const HurriedFrames hurried;
    co_await InitializeResourcesSequence();
    if (!s_initializedOnce) {
        co_await InitializeOnceSequence();
        s_initializedOnce = HasInitializedOnce();
    }
    InitializeSequence();
    co_await InitializeResourcesPostSequence::Start();
}

Routine Title::PatchAndSignIn() {
    const HurriedFrames hurried;
    if (m_initializeAssetBundles) co_await TitleSequence::Start();
    const auto postSequence = TitlePostSequence::Start();
    co_await postSequence;
    m_getAccountInfo = postSequence->getAccountInfo();
}

void Title::ShowTouchToPlay(bool show) {
    SundriesFunc::SetActive(bottomButtons, show);
    SundriesFunc::SetActive(firstLoginButtons, show);
}

void Title::OnClickTouchToPlay() {
    StartRoutine(DoLoginSequenceByCoroutine());
}

void Title::MoveToNextScene() {
    // The tutorial's scene hides the loading screen itself, unless a script goes straight on from there.
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    const bool isTutorial = quests && quests->HasMoveToTutorialQuest();
    const char* scene = isTutorial ? "TutorialScene" : "LobbyScene";
    if (Config::Instance().useAssetBundle())
        UI::Manager::LoadSceneAsyncWithAssetBundleGroup(isTutorial ? "Character" : "All", scene,
                                                        {.hideLoadingScreen = !isTutorial});
    else
        UI::Manager::LoadSceneAsync(scene, {.hideLoadingScreen = !isTutorial, .resetManually = true});
}

// Channels and settings

void Title::OnClickConnectToChannel() {
    StartRoutine(ConnectToChannel());
}

void Title::OnClickSetting() {
    StartRoutine(OpenSettingPopupAsync());
}

Routine Title::ConnectToChannel() {
    const std::string lastClientID = Plugins::zanthorS().clientID();
    const auto connecting = std::make_shared<OpenAndWaitConnectToChannel>();
    connecting->DoSomethingAndWait();
    co_await connecting;
    SetChangedPlayerID(lastClientID);
}

Routine Title::OpenSettingPopupAsync() {
    const std::string lastClientID = Plugins::zanthorS().clientID();
    co_await OpenAndWaitViewControllerAsyncOperation<SettingUI>::Start();
    SetChangedPlayerID(lastClientID);
}

bool Title::SetChangedPlayerID(const std::string& lastClientID) {
    if (Plugins::zanthorS().clientID() == lastClientID) return false;
    if (const auto account = FindHolder<UserInfoTF>()) account->ResetAccount();
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
    return true;
}

// The art

Routine Title::ShowArt() {
    StartRoutine(ShowBackgroundTexture());
    StartRoutine(ShowBackgroundAnimation());
    StartRoutine(ShowGameLogo());
    while (!m_loadedBackgroundTexture || !m_loadedBackgroundAnimation || !m_loadedGameLogo)
        co_await engine::EndOfFrame();
}

Routine Title::ShowBackgroundTexture() {
    engine::AssetRef<engine::Texture> texture;
    if (Config::Instance().useCustomTitle() && !pathOfCustomBackgroundTexture.empty())
        texture = co_await LoadAssetAsyncOperation<engine::Texture>::Start(pathOfCustomBackgroundTexture);
    if (backgroundImage) backgroundImage->SetTexture(texture ? texture : defaultBackgroundTexture);
    m_loadedBackgroundTexture = true;
}

Routine Title::ShowBackgroundAnimation() {
    co_await ShowAnimationObject(pathOfCustomBackgroundAnimation, defaultBackgroundAnimation,
                                 parentOfBackgroundAnimation);
    m_loadedBackgroundAnimation = true;
}

Routine Title::ShowGameLogo() {
    co_await ShowAnimationObject(pathOfCustomGameLogo, defaultGameLogo, parentOfGameLogo);
    m_loadedGameLogo = true;
}

Routine Title::ShowAnimationObject(std::string pathOfCustom, engine::AssetRef<engine::GameObject> byDefault,
                                   Ref<engine::GameObject> parent) {
    engine::AssetRef<engine::GameObject> source = byDefault;
    if (Config::Instance().useCustomTitle() && !pathOfCustom.empty()) {
        const auto custom = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(pathOfCustom);
        if (custom) source = custom;
    }
    if (!source || !parent) co_return;
    const Ref<engine::GameObject> shown = engine::Instantiate(source, parent);
    const auto animation = shown->GetComponent<AnimationPlayerReverseByForward>();
    if (!animation) co_return;
    animation->SetPlayedReverse();
    m_entryAnimations.push_back(animation);
}

Routine Title::PlayEntryAnimations() {
    for (const auto& animation : m_entryAnimations)
        if (animation) animation->PlayForward();
    for (const auto& animation : m_entryAnimations)
        if (animation) co_await animation->IsForwardPlaying();
}

} // namespace game
