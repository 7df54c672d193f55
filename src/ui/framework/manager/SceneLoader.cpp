/*
 * Carries out requests for scenes one at a time. The static functions of the manager put requests
 * into the queue of its SceneLoader, where a single routine, LoadAll, takes them in order. LoadOne
 * replaces the scene where that is needed, goes back to the lobby if the new one isn't there, and
 * then opens the views. The loading screen is taken away only when the queue is empty. The names
 * of the last and the previous scene decide whether a scene has to be replaced and under which
 * name its views are remembered.
 */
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
    // Only the names need a manager. The scene is loaded without one too, and GoToTitle relies on
    // that.
    if (const Manager* manager = Find()) {
        manager->m_sceneLoader->prevSceneName = engine::Scenes::Active().Name();
        manager->m_sceneLoader->lastLoadedSceneName = sceneName;
    }
    engine::Scenes::Load("LoadingScene");
    UnloadUnusedAssets();
    engine::Scenes::Load(sceneName);
}

void Manager::LoadSceneAsync(std::string sceneName, SceneOptions options) {
    // Without a manager the request is dropped.
    if (const Manager* manager = Find()) manager->m_sceneLoader->Load({std::move(sceneName), std::move(options)});
}

namespace {

/// Whether the group, or one before it in the list, isn't ready for use yet.
bool NeedsDownload(const std::string& assetBundleGroup) {
    const Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    // With bundles turned off, or without their manager, there is nothing to wait for.
    if (!Config::Instance().useAssetBundle() || !bundles) return false;
    std::vector<std::string> groups;
    // Collects the groups that stand before the wanted one. With "a", "b" and "c" in the list, "b"
    // gives "a" and "b". An unlisted name gives only itself: without the check by Find, the loop
    // would never break and would add the whole list.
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
    // OpenViews prefers view data to a link, so the data must be empty for the link to count.
    options.viewControllerData.clear();
    options.deepLinkTween = Tween::No;
    // The player is sent to "WebToonScene" first, with a link built from the wanted scene, its
    // link and the group. That link has to be made before sceneName is overwritten. With
    // resetManually the scene is replaced even if it was the last one loaded.
    if (NeedsDownload(assetBundleGroup)) {
        options.deepLink =
            PatchInWebToonUI::GetDeepLink(sceneName, options.deepLink, std::span(&assetBundleGroup, 1), false);
        options.resetManually = true;
        sceneName = "WebToonScene";
    }
    LoadSceneAsync(std::move(sceneName), std::move(options));
}

void Manager::GoToLastState() {
    // After a PVP stage the world map opens, whatever the result. After a world day it opens only
    // for a win, and a missing battle holder counts as no win. In all other cases the lobby gets
    // back the views that ResetAll stored when it was left.
    const Ref<BattleRuleTF> battle = FindHolder<BattleRuleTF>();
    const bool hasWon = battle && battle->resultType() == BattleResultType::Success;
    if (StageTF::CurrentStage() && (StageTF::IsPVP(StageTF::CurrentStageType()) || (StageTF::IsWorldDay() && hasWon)))
        LoadSceneAsync("LobbyScene", {.deepLink = "/LobbyUI/WorldMapUI"});
    else
        LoadSceneAsync("LobbyScene",
                       {.viewControllerData = lastViewControllerData().Get("LobbyScene", DeepLink::Main)});
}

std::string Manager::curSceneName() {
    // This is the name noted at the last load, not what the engine has active. It is empty without
    // a manager or loader.
    return Find() && Find()->m_sceneLoader ? Find()->m_sceneLoader->lastLoadedSceneName : std::string();
}

std::string Manager::prevSceneName() {
    return Find() && Find()->m_sceneLoader ? Find()->m_sceneLoader->prevSceneName : std::string();
}

bool Manager::isVisibleLoadingScreen() {
    const Ref<LoadingManager> loading = loadingManager();
    // The flag also covers the time before the screen has come up. The screen itself is asked too,
    // since it is hidden only after LoadOne has ended and lowered the flag.
    return s_doSceneLoading || (loading && loading->loadingScreen() && loading->loadingScreen()->IsActiveAndEnabled());
}

void Manager::UnloadUnusedAssets() {
    engine::Resources::UnloadUnused();
}

// Loading

void SceneLoader::Load(Request request) {
    // Queued before the check, so that LoadAll finds it: a running one takes it in its next round,
    // and otherwise a new one starts.
    m_requests.push_back(std::move(request));
    if (!IsLoading()) m_loading = StartRoutine(LoadAll());
}

bool SceneLoader::IsOnTheWayTo(std::string_view sceneName) {
    const Manager* manager = Manager::Find();
    if (!manager || !manager->m_sceneLoader) return false;
    const SceneLoader& loader = *manager->m_sceneLoader;
    // The request being carried out has left the queue already, so it is known only by
    // m_destination. That stays the scene asked for, even while LoadOne falls back to the lobby.
    return loader.m_destination == sceneName ||
           std::ranges::find(loader.m_requests, sceneName, &Request::sceneName) != loader.m_requests.end();
}

Routine SceneLoader::LoadAll() {
    // Hiding the screen takes a while, and a request that comes in meanwhile starts no routine of
    // its own because this one is still running. The outer loop picks it up.
    while (!m_requests.empty()) {
        while (!m_requests.empty()) {
            // Taken out of the queue before the wait, during which further requests may be added.
            // The name is copied before the request is moved away.
            Request request = std::move(m_requests.front());
            m_requests.pop_front();
            m_destination = request.sceneName;
            // A routine of its own: one scene's fault must not keep the others, or the player behind the screen.
            co_await StartRoutine(LoadOne(std::move(request)));
            m_destination.clear();
        }
        const Ref<LoadingManager> loading = Manager::loadingManager();
        // The last scene that was replaced decides: if the first of two asks for hiding and the
        // second doesn't, the screen stays. The flag is cleared even if there is no loading
        // manager.
        if (std::exchange(m_hidesLoadingScreen, false) && loading) {
            co_await loading->HideLoadingScreenAsync();
            SpriteAtlasCache::Instance().ClearLoadingAtlantes();
        }
    }
    // The other half of ReadyReset. The flag is taken first, so it is cleared even without timers
    // and doesn't stop a later battle.
    if (std::exchange(pauseWhenCompleteLoading, false) && GameTimerTF::Instance())
        GameTimerTF::Instance()->ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
    if (const Ref<ToastManager> toasts = ToastManager::Instance()) toasts->ShowToastUIIfNeeded();
}

namespace {

const char* const Lobby = "LobbyScene";

bool IsBattle(std::string_view sceneName) {
    return sceneName == "BattleScene";
}

/// With the stage of a battle: it may be missing too.
std::string DestinationOf(const std::string& sceneName) {
    // Stage 12 gives "BattleScene 12", so one missing stage doesn't block the others. Other
    // scenes, or a battle without a stage holder, go by their name alone.
    const Ref<StageTF> stages = IsBattle(sceneName) ? FindHolder<StageTF>() : nullptr;
    return stages ? sceneName + " " + std::to_string(stages->StageID()) : sceneName;
}

/// A script covers the screen for the scene that it asks for. Nobody else would uncover it.
void UncoverScreen() {
    constexpr float Seconds = 0.5f;
    if (const Ref<LoadingManager> loading = Manager::loadingManager()) loading->FadeIn(Seconds);
}

// Returns the first frame found among the roots of the active scene, or null. The pointer isn't
// owned, and callers ask anew each time because the scene may change while they wait.
ISceneFrame* FindFrame() {
    for (const Ref<engine::GameObject>& root : engine::Scenes::Active().Roots())
        if (ISceneFrame* frame = root ? root->FindInterface<ISceneFrame>() : nullptr) return frame;
    return nullptr;
}

bool IsThere(std::string_view sceneName) {
    // A scene without a frame has no stage to miss, so its name is enough.
    return engine::Scenes::Active().Name() == sceneName && (!FindFrame() || FindFrame()->hasItsStage());
}

} // namespace

bool SceneLoader::IsMissing(const std::string& sceneName) {
    const Manager* manager = Manager::Find();
    return manager && manager->m_sceneLoader && manager->m_sceneLoader->m_missing.contains(DestinationOf(sceneName));
}

Routine SceneLoader::LoadOne(Request request) {
    prevSceneName = engine::Scenes::Active().Name();
    // Noted before anything is loaded, since the request may be swapped for the lobby below, and
    // m_missing must get the scene that was asked for.
    const std::string destination = DestinationOf(request.sceneName);
    if (m_missing.contains(destination)) {
        engine::Log::Error("the scene \"" + destination + "\" is still missing");
        UncoverScreen();
        // In the lobby there is nowhere to fall back to, so its views stay untouched. From any
        // other scene the request becomes one for the lobby, without the old options.
        if (lastLoadedSceneName == Lobby) co_return;
        request = {Lobby, {}};
    }
    std::optional<RaisedFlag> isLoading; // opening views in the scene that is there already doesn't count
    // A battle is loaded afresh even after another battle. Any other scene is kept if it was the
    // last one loaded and no reset is asked for: from lobby to lobby, only the views are opened.
    if (IsBattle(request.sceneName) || request.options.resetManually || lastLoadedSceneName != request.sceneName) {
        // Stays raised until this routine ends, so the opening of the views counts as loading too.
        isLoading.emplace(Manager::s_doSceneLoading);
        m_hidesLoadingScreen = request.options.hideLoadingScreen;
        co_await ReplaceScene(request.sceneName);
        // Reaching the lobby neither clears nor fills the set. If it did clear it, a script that
        // asks for a missing scene at each arrival in the lobby would send the player round
        // without end.
        if (request.sceneName != Lobby && IsThere(request.sceneName)) {
            m_missing.clear(); // whatever was missing may have been downloaded
        } else if (request.sceneName != Lobby) {
            m_missing.insert(destination);
            // The failed request may have wanted the screen to stay for something of its own,
            // which won't come now.
            m_hidesLoadingScreen = true;
            UncoverScreen();
            // Its link and view data were meant for the scene that failed, so they are dropped and
            // the lobby opens its own view.
            request = {Lobby, {}};
            co_await ReplaceScene(Lobby);
        }
        // Comes after the fallback, so the triggers are loaded for the scene that is really there.
        co_await QZQuestTriggerManager::Instance().ReloadTriggersAsync();
        co_await QZQuestTriggerManager::Instance().LoadReserveTriggerAsync(request.sceneName);
    }
    // Set before the views are opened. In a battle the main stack may be empty.
    if (const auto main = Manager::main()) main->SetNeedsToHaveFirstView(!IsBattle(request.sceneName));
    co_await OpenViews(std::move(request));
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCompleteLoadScene);
    GetComponent<Manager>()->ListenToTaps();
}

Routine SceneLoader::ShowLoadingScreen(std::string sceneName) {
    const Ref<LoadingManager> loading = Manager::loadingManager();
    if (!loading) co_return;
    const Ref<LoadingScreen> screen = loading->loadingScreen();
    // A screen that is up or on its way isn't started again. The loop below waits until it has
    // fully appeared, whoever started it, and checks the references each frame because they may
    // become empty meanwhile.
    if (!screen || !screen->IsShowingOrShown()) co_await loading->ShowLoadingScreenAsync(sceneName);
    while (loading && loading->loadingScreen() && loading->loadingScreen()->IsShowing())
        co_await engine::EndOfFrame();
}

Routine SceneLoader::ReplaceScene(std::string sceneName) {
    using LoadFrom = AssetLoadOptions::From;
    // The old scene is ended and covered before anything is taken from it. Then comes the empty
    // scene, the clean-up inside it, and only after that the new scene, so that the two aren't
    // held in memory together.
    Manager::EndScene();
    SundriesFunc::ChangeScreenOrientation(false);
    MessageBox::Clear();
    co_await ShowLoadingScreen(sceneName);
    while (!QZQuestTriggerManager::Instance().isLoadingComplete())
        co_await Constants::WaitForLoading;

    co_await LoadSceneAsyncOperation::Start("LoadingScene", LoadFrom::BuiltIn);
    // The views go first, then the atlases and pools that served them, and the unload comes last,
    // since it frees only what nothing refers to any more.
    if (Manager* manager = Manager::Find()) manager->ResetAll();
    SpriteAtlasCache::Instance().ClearAtlantes();
    if (const Ref<ViewPool> pool = ViewPool::Instance()) pool->Clear();
    ObjectPoolMng::Instance().ResetPools();
    ClassPoolCleaner::ClearLeaks();
    Manager::UnloadUnusedAssets();

    const ViewTable::Item* scene = Manager::viewTable().GetSceneFromDirectory(sceneName);
    // A scene that isn't in the table is looked for in the asset bundles.
    const bool isBuiltIn = scene && scene->isBuiltIn();
    co_await LoadSceneAsyncOperation::Start(sceneName, isBuiltIn ? LoadFrom::BuiltIn : LoadFrom::AssetBundles);
    // Only logged here. LoadOne finds out by IsThere and turns back to the lobby.
    if (engine::Scenes::Active().Name() != sceneName)
        engine::Log::Error("the scene \"" + sceneName + "\" can't be loaded");
    // Has to be written before the name is replaced in the next line, as in "[Scene]
    // LobbyScene->BattleScene".
    Plugins::zanthorS().LeaveBreadcrumb("[Scene] " + lastLoadedSceneName + "->" + sceneName);
    lastLoadedSceneName = sceneName;
    co_await WaitForSceneLoadComplete();
}

Routine SceneLoader::WaitForSceneLoadComplete() {
    // A scene without a frame counts as complete at once.
    while (FindFrame() && !FindFrame()->isLoadingComplete())
        co_await Constants::WaitForLoading;
}

Routine SceneLoader::OpenViews(Request request) {
    SceneOptions& options = request.options;
    // Stored view data comes first, then the link of the request, then the scene's own link.
    // Without a maker the data can't be used, and the links get their turn.
    const std::string ownLink = Manager::viewTable().GetDeepLinkInScene(request.sceneName);
    const std::string& link = options.deepLink.empty() ? ownLink : options.deepLink;
    const Ref<ViewControllerMaker> maker = ViewControllerMaker::Instance();
    if (!options.viewControllerData.empty() && maker)
        co_await maker->CreateUIViewsAsync(std::move(options.viewControllerData), {}, options.deepLinkTween,
                                           PushPlace::First, LoadingManager::Object::Indicator);
    else if (!link.empty())
        co_await DeepLinkManager::MoveWithDeepLinkByCoroutine(link, options.deepLinkTween);
    // What names no screen would leave the player without a button.
    const auto main = Manager::main();
    // A scene without a link of its own, or one whose main stack has a view by now, is left as it
    // is.
    if (!ownLink.empty() && main && !main->HasViewsInStack())
        co_await DeepLinkManager::MoveWithDeepLinkByCoroutine(ownLink, options.deepLinkTween);
}

// The start

void Manager::ShowFirstSplash() {
    if (const Ref<ViewController> view = CreateUIView<ViewController>("DeveloperOptions")) view->OpenAsFirst();
}

Routine Manager::ShowCompanySplashAndTitle() {
    const bool hasSplash = viewTable().GetViewFromName("CompanySplash"); // a build may be without
    // Shown only if the build has the view and the configuration wants it.
    if (hasSplash && Config::Instance().showCompanySplash())
        if (const Ref<ViewController> view = CreateUIView<ViewController>("CompanySplash")) view->OpenAsFirst();
    co_await DeepLinkManager::MoveWithDeepLinkByCoroutine("Title");
    // This start doesn't go through the loader, so the name is noted by hand for LoadOne to
    // compare with. The manager is looked up again because it may be gone after the wait.
    if (Find()) Find()->m_sceneLoader->lastLoadedSceneName = engine::Scenes::Active().Name();
}

} // namespace game::UI
