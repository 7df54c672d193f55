#include "ui/framework/manager/SceneLoader.h"

#include "assets/atlases/SpriteAtlasCache.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/GameTimerTF.h"
#include "core/ClassPool.h"
#include "core/ISceneFrame.h"
#include "core/config/Config.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Log.h"
#include "screens/title/PatchInWebToonUI.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/Constants.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToastManager.h"

namespace game::UI {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(SceneLoader)

// Asking for scenes

void Manager::LoadScene(const std::string& sceneName) {
    if (const Manager* manager = Find()) {
        manager->m_sceneLoader->prevSceneName = engine::Scenes::Active().Name();
        manager->m_sceneLoader->lastLoadedSceneName = sceneName;
    }
    engine::Scenes::Load("LoadingScene");
    UnloadUnusedAssets();
    engine::Scenes::Load(sceneName);
}

void Manager::LoadSceneAsync(std::string sceneName, SceneOptions options) {
    if (const Manager* manager = Find()) manager->m_sceneLoader->Load({std::move(sceneName), std::move(options)});
}

namespace {

/// Whether the group, or one before it in the list, isn't ready for use yet.
bool NeedsDownload(const std::string& assetBundleGroup) {
    const Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    if (!Config::Instance().useAssetBundle() || !bundles) return false;
    std::vector<std::string> groups;
    if (bundles->assetBundleGroups() && bundles->assetBundleGroups()->Find(assetBundleGroup))
        for (const AssetBundleGroup& group : bundles->assetBundleGroups()->assetBundleGroups()) {
            if (group.groupName() == assetBundleGroup) break;
            groups.push_back(group.groupName());
        }
    groups.push_back(assetBundleGroup);
    return AssetBundleManager::NeedsToWait(bundles->GetPatchInfo(groups, AssetBundleManager::AlsoAddOthers::No),
                                           AssetBundleManager::State::Decompressed);
}

} // namespace

void Manager::LoadSceneAsyncWithAssetBundleGroup(std::string assetBundleGroup, std::string sceneName,
                                                 SceneOptions options) {
    options.viewControllerData.clear();
    options.deepLinkTween = Tween::No;
    if (NeedsDownload(assetBundleGroup)) {
        options.deepLink =
            PatchInWebToonUI::GetDeepLink(sceneName, options.deepLink, std::span(&assetBundleGroup, 1), false);
        options.resetManually = true;
        sceneName = "WebToonScene";
    }
    LoadSceneAsync(std::move(sceneName), std::move(options));
}

void Manager::GoToLastState() {
    const Ref<BattleRuleTF> battle = FindHolder<BattleRuleTF>();
    const bool hasWon = battle && battle->resultType() == BattleResultType::Success;
    if (StageTF::CurrentStage() && (StageTF::IsPVP(StageTF::CurrentStageType()) || (StageTF::IsWorldDay() && hasWon)))
        LoadSceneAsync("LobbyScene", {.deepLink = "/LobbyUI/WorldMapUI"});
    else
        LoadSceneAsync("LobbyScene",
                       {.viewControllerData = lastViewControllerData().Get("LobbyScene", DeepLink::Main)});
}

std::string Manager::curSceneName() {
    return Find() && Find()->m_sceneLoader ? Find()->m_sceneLoader->lastLoadedSceneName : std::string();
}

std::string Manager::prevSceneName() {
    return Find() && Find()->m_sceneLoader ? Find()->m_sceneLoader->prevSceneName : std::string();
}

bool Manager::isVisibleLoadingScreen() {
    const Ref<LoadingManager> loading = loadingManager();
    return s_doSceneLoading || (loading && loading->loadingScreen() && loading->loadingScreen()->IsActiveAndEnabled());
}

void Manager::UnloadUnusedAssets() {
    engine::Resources::UnloadUnused();
}

// Loading

void SceneLoader::Load(Request request) {
    m_requests.push_back(std::move(request));
    if (!IsLoading()) m_loading = StartRoutine(LoadAll());
}

bool SceneLoader::IsOnTheWayTo(std::string_view sceneName) {
    const Manager* manager = Manager::Find();
    if (!manager || !manager->m_sceneLoader) return false;
    const SceneLoader& loader = *manager->m_sceneLoader;
    return loader.m_destination == sceneName ||
           std::ranges::find(loader.m_requests, sceneName, &Request::sceneName) != loader.m_requests.end();
}

Routine SceneLoader::LoadAll() {
    while (!m_requests.empty()) {
        while (!m_requests.empty()) {
            Request request = std::move(m_requests.front());
            m_requests.pop_front();
            m_destination = request.sceneName;
            // A routine of its own: one scene's fault must not keep the others, or the player behind the screen.
            co_await StartRoutine(LoadOne(std::move(request)));
            m_destination.clear();
        }
        const Ref<LoadingManager> loading = Manager::loadingManager();
        if (std::exchange(m_hidesLoadingScreen, false) && loading) {
            co_await loading->HideLoadingScreenAsync();
            SpriteAtlasCache::Instance().ClearLoadingAtlantes();
        }
    }
    if (std::exchange(pauseWhenCompleteLoading, false) && GameTimerTF::Instance())
        GameTimerTF::Instance()->ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
    if (const Ref<ToastManager> toasts = ToastManager::Instance()) toasts->ShowToastUIIfNeeded();
}

Routine SceneLoader::LoadOne(Request request) {
    prevSceneName = engine::Scenes::Active().Name();
    const bool isBattle = request.sceneName == "BattleScene";
    std::optional<RaisedFlag> isLoading; // opening views in the scene that is there already doesn't count
    if (isBattle || request.options.resetManually || lastLoadedSceneName != request.sceneName) {
        isLoading.emplace(Manager::s_doSceneLoading);
        m_hidesLoadingScreen = request.options.hideLoadingScreen;
        co_await ReplaceScene(request.sceneName);
    }
    if (const auto main = Manager::main()) main->SetNeedsToHaveFirstView(!isBattle);
    co_await OpenViews(std::move(request));
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCompleteLoadScene);
    GetComponent<Manager>()->ListenToTaps();
}

Routine SceneLoader::ShowLoadingScreen(std::string sceneName) {
    const Ref<LoadingManager> loading = Manager::loadingManager();
    if (!loading) co_return;
    const Ref<LoadingScreen> screen = loading->loadingScreen();
    if (!screen || !screen->IsShowingOrShown()) co_await loading->ShowLoadingScreenAsync(sceneName);
    while (loading && loading->loadingScreen() && loading->loadingScreen()->IsShowing())
        co_await engine::EndOfFrame();
}

Routine SceneLoader::ReplaceScene(std::string sceneName) {
    using LoadFrom = AssetLoadOptions::From;
    Manager::EndScene();
    SundriesFunc::ChangeScreenOrientation(false);
    MessageBox::Clear();
    co_await ShowLoadingScreen(sceneName);
    while (!QZQuestTriggerManager::Instance().isLoadingComplete())
        co_await Constants::WaitForLoading;

    co_await LoadSceneAsyncOperation::Start("LoadingScene", LoadFrom::BuiltIn);
    if (Manager* manager = Manager::Find()) manager->ResetAll();
    SpriteAtlasCache::Instance().ClearAtlantes();
    if (const Ref<ViewPool> pool = ViewPool::Instance()) pool->Clear();
    ObjectPoolMng::Instance().ResetPools();
    ClassPoolCleaner::ClearLeaks();
    Manager::UnloadUnusedAssets();

    const ViewTable::Item* scene = Manager::viewTable().GetSceneFromDirectory(sceneName);
    const bool isBuiltIn = scene && scene->isBuiltIn();
    co_await LoadSceneAsyncOperation::Start(sceneName, isBuiltIn ? LoadFrom::BuiltIn : LoadFrom::AssetBundles);
    if (engine::Scenes::Active().Name() != sceneName)
        engine::Log::Error("the scene \"" + sceneName + "\" can't be loaded");
    Plugins::zanthorS().LeaveBreadcrumb("[Scene] " + lastLoadedSceneName + "->" + sceneName);
    lastLoadedSceneName = sceneName;

    co_await WaitForSceneLoadComplete();
    co_await QZQuestTriggerManager::Instance().ReloadTriggersAsync();
    co_await QZQuestTriggerManager::Instance().LoadReserveTriggerAsync(sceneName);
}

Routine SceneLoader::WaitForSceneLoadComplete() {
    for (const Ref<engine::GameObject>& root : engine::Scenes::Active().Roots()) {
        if (!root || !root->FindInterface<ISceneFrame>()) continue;
        while (root && root->FindInterface<ISceneFrame>() && !root->FindInterface<ISceneFrame>()->isLoadingComplete())
            co_await Constants::WaitForLoading;
        co_return;
    }
}

Routine SceneLoader::OpenViews(Request request) {
    SceneOptions& options = request.options;
    if (!options.viewControllerData.empty()) {
        if (const Ref<ViewControllerMaker> maker = ViewControllerMaker::Instance())
            co_await maker->CreateUIViewsAsync(std::move(options.viewControllerData), {}, options.deepLinkTween,
                                               PushPlace::First, LoadingManager::Object::Indicator);
        co_return;
    }
    const std::string link = Manager::viewTable().GetDeepLinkInScene(request.sceneName, options.deepLink);
    const std::string& opened = link.empty() ? options.deepLink : link;
    if (!opened.empty()) co_await DeepLinkManager::MoveWithDeepLinkByCoroutine(opened, options.deepLinkTween);
}

// The start

void Manager::ShowFirstSplash() {
    if (const Ref<ViewController> view = CreateUIView<ViewController>("DeveloperOptions")) view->OpenAsFirst();
}

Routine Manager::ShowCompanySplashAndTitle() {
    const bool hasSplash = viewTable().GetViewFromName("CompanySplash"); // a build may be without
    if (hasSplash && Config::Instance().showCompanySplash())
        if (const Ref<ViewController> view = CreateUIView<ViewController>("CompanySplash")) view->OpenAsFirst();
    co_await DeepLinkManager::MoveWithDeepLinkByCoroutine("Title");
    if (Find()) Find()->m_sceneLoader->lastLoadedSceneName = engine::Scenes::Active().Name();
}

} // namespace game::UI
