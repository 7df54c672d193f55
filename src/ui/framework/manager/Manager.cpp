/*
 * Sets up the one manager of the interface and answers static questions about its stacks, cameras,
 * canvas and tables. The getters for the manager's own fields go through Find() and fall back when
 * there is no manager. The canvas group isn't made at the start: Group() instantiates it at first
 * use, so even a plain getter such as canvas() can create it. Searches for open views run over
 * Stacks(), whose order settles which view is found first. OnCreate() installs the view table of
 * the build; the one for asset bundles follows through InitializeViewTablesPost() or its Async
 * form.
 */
#include "ui/framework/manager/Manager.h"

#include "assets/atlases/SpriteAtlasCache.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "devtools/DeveloperButtons.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/draw/device/Screen.h"
#include "net/http/NetworkSignalManager.h"
#include "ui/components/lifecycle/OnApplicationFocusChange.h"
#include "ui/framework/fitting/SetCanvasBounds.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/manager/SceneLoader.h"
#include "ui/framework/views/ViewControllerGroup.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

namespace game::UI {

using engine::GameObject;
using engine::Ref;

ENUM_TABLE(EventSystemLayer, MEMBER(Loading), MEMBER(Indicator), MEMBER(UIIndicator), MEMBER(UI), MEMBER(Trigger),
           MEMBER(Force))
CLASS_TABLE_NAMED("UI.Manager", Manager, FIELD(m_LoadingManager), FIELD(m_NetworkSignalManager),
                  FIELD(m_CheckAssetBundleDownload), FIELD(m_PreventDoubleClickManager),
                  FIELD(m_OnApplicationFocusChange), FIELD(m_RenderCamera), FIELD(m_TouchLoaded),
                  FIELD(m_ShowTouchSeconds), FIELD(m_Top), FIELD(m_AutoHide))

Manager* Manager::Find() {
    return hasInstance() ? Instance().Get() : nullptr;
}

void Manager::OnCreate() {
    ComponentEx::OnCreate();
    m_viewTableForBuild = ViewTable::GetForBuild();
    InstallTables();
    SpriteAtlasCache::Instance().Initialization();
    lastViewControllerData().Clear();
    // Static, so it would keep its value from an earlier manager if it weren't set back here.
    s_doSceneLoading = false;
    m_enableEventSystem.fill(true);
    // Force counts the other way: left on like the rest, it would override each layer that is
    // switched off.
    m_enableEventSystem[static_cast<size_t>(EventSystemLayer::Force)] = false;
    m_sceneLoader = Owner().AddComponent<SceneLoader>();
}

void Manager::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    engine::Screen::SetSleep(engine::ScreenSleep::Never);
    const auto findCamera = [this](std::string_view name) {
        const Ref<GameObject> object = Owner().FindByName(name);
        return object ? object->GetComponent<engine::Camera>() : nullptr;
    };
    m_effectCamera = findCamera("EffectCamera");
    m_preEffectCamera = findCamera("PreEffectCamera");
    m_topLayerCamera = findCamera("Top Layer Camera");
    ListenToTaps();
    if (curSceneName().empty()) m_sceneLoader->lastLoadedSceneName = engine::Scenes::Active().Name();
}

// The canvas

ViewControllerGroup* Manager::Group() {
    // A failed load is remembered. UpdateEnableTouch() calls this each frame, and without the flag
    // it would load and log the same error each time.
    if (m_ViewControllerGroup || m_isGroupMissing) return m_ViewControllerGroup.Get();
    const auto source = engine::Resources::Load<ViewControllerGroup>("ViewControllerGroup");
    m_isGroupMissing = !source;
    if (!source) {
        engine::Log::Error("there is no built-in template \"ViewControllerGroup\": no view can be shown");
        return nullptr;
    }
    m_ViewControllerGroup = engine::Instantiate(source, &Owner());
    ViewControllerGroup& group = *m_ViewControllerGroup;
    if (group.canvas) {
        group.canvas->SetCamera(m_RenderCamera);
        if (const auto scaler = group.canvas->GetComponent<engine::CanvasScaler>())
            m_referenceSize = scaler->ReferenceSize();
    }
    if (const auto bounds = Owner().GetComponentInChildren<SetCanvasBounds>(); bounds && group.root)
        bounds->SetPanel(&engine::CanvasRect::Of(*group.root));
    // Made once and hidden, then reused by ShowTouches(). Without a template or a parent the
    // markers stay empty and no touch is shown.
    for (TouchMarker& marker : m_touchMarkers) {
        if (!m_TouchLoaded || !group.parentOfTouches) break;
        marker.object = engine::Instantiate(m_TouchLoaded, group.parentOfTouches);
        marker.object->SetActive(false);
    }
    return &group;
}

// Makes the canvas group if there is none yet, so this and the getters built on it are more than a
// look-up.
Ref<ViewControllerGroup> Manager::viewControllerGroup() {
    Manager* manager = Find();
    return manager ? manager->Group() : nullptr;
}

Ref<engine::Canvas> Manager::canvas() {
    const auto group = viewControllerGroup();
    return group ? group->canvas : nullptr;
}

Ref<engine::CanvasScaler> Manager::canvasScaler() {
    const auto drawnOn = canvas();
    return drawnOn ? drawnOn->GetComponent<engine::CanvasScaler>() : nullptr;
}

Ref<GameObject> Manager::transformOfCanvas() {
    const auto drawnOn = canvas();
    return drawnOn ? Ref<GameObject>(&drawnOn->Owner()) : nullptr;
}

Ref<GameObject> Manager::childTransformOfCanvas() {
    const auto object = transformOfCanvas();
    return object && object->ChildCount() > 0 ? object->Child(0) : nullptr;
}

Ref<GameObject> Manager::drag() {
    const auto group = viewControllerGroup();
    return group ? group->drag : nullptr;
}

Ref<DeveloperButtons> Manager::developerButtons() {
    const auto group = viewControllerGroup();
    return group ? group->developerButtons : nullptr;
}

bool Manager::IsRenderModeOverlay() {
    const auto drawnOn = canvas();
    return drawnOn && drawnOn->Mode() == engine::CanvasMode::Overlay;
}

void Manager::SetRenderModeOverlay() {
    if (const auto drawnOn = canvas()) drawnOn->SetMode(engine::CanvasMode::Overlay);
}

void Manager::SetRenderModeCamera() {
    const auto drawnOn = canvas();
    if (!drawnOn) return;
    drawnOn->SetMode(engine::CanvasMode::Camera);
    drawnOn->SetCamera(renderCamera());
}

void Manager::ChangeCanvasScalerRefResolution(bool isLandscape) {
    Manager* manager = Find();
    // The size is zero until Group() has read it from a scaler; before that there is nothing to
    // turn.
    if (!manager || manager->m_referenceSize == engine::Vector2()) return;
    const engine::Vector2 upright = manager->m_referenceSize;
    // Each call starts from the stored upright size, so repeating it doesn't turn the canvas back:
    // 1080 by 1920 gives 1920 by 1080 for landscape, however often it is called. Inactive scalers
    // are included, or they would keep the old size when they are switched on.
    for (const auto& scaler :
         manager->Owner().GetComponentsInChildren<engine::CanvasScaler>(engine::Search::WithInactive))
        scaler->SetReferenceSize(isLandscape ? engine::Vector2{upright.y, upright.x} : upright);
}

void Manager::SetDirtyCanvasBounds() {
    Manager* manager = Find();
    if (!manager) return;
    if (const auto bounds = manager->Owner().GetComponentInChildren<SetCanvasBounds>()) bounds->SetDirty();
}

// The stacks and their views

namespace {

// Takes a pointer to the group's member, so that the six getters below share one check for an
// absent group. The stack itself may be absent too.
Manager::StackRef StackOf(Ref<ViewControllerStack> ViewControllerGroup::* stack) {
    const auto group = Manager::viewControllerGroup();
    return group ? (*group).*stack : nullptr;
}

} // namespace

Manager::StackRef Manager::main() {
    return StackOf(&ViewControllerGroup::main);
}

Manager::StackRef Manager::inGame() {
    return StackOf(&ViewControllerGroup::inGame);
}

Manager::StackRef Manager::common() {
    return StackOf(&ViewControllerGroup::common);
}

Manager::StackRef Manager::modal() {
    return StackOf(&ViewControllerGroup::modal);
}

Manager::StackRef Manager::alert() {
    return StackOf(&ViewControllerGroup::alert);
}

Manager::StackRef Manager::splash() {
    return StackOf(&ViewControllerGroup::splash);
}

Manager::StackRef Manager::top() {
    // This stack and autoHide() are the manager's own fields, not the group's, so asking for them
    // doesn't make the canvas.
    return Find() ? Find()->m_Top : nullptr;
}

Manager::StackRef Manager::autoHide() {
    return Find() ? Find()->m_AutoHide : nullptr;
}

std::vector<Manager::StackRef> Manager::Stacks() {
    // The order decides whose view GetPlaying() returns when several stacks have one: main comes
    // before the popups, splash last. autoHide() is left out, so these searches never find its
    // notices.
    std::vector<StackRef> stacks = {main(), inGame(), common(), modal(), alert(), top(), splash()};
    // Callers use the stacks without a check, so absent ones have to go.
    std::erase_if(stacks, [](const StackRef& stack) { return !stack; });
    return stacks;
}

bool Manager::IsPlaying(const engine::ClassTable& viewClass, ViewSearch search) {
    return std::ranges::any_of(Stacks(), [&](const StackRef& stack) { return stack->IsPlaying(viewClass, search); });
}

bool Manager::IsPlaying(std::string_view viewClass, ViewSearch search) {
    const engine::ClassTable* found = engine::Classes::Find(viewClass);
    return found && IsPlaying(*found, search);
}

bool Manager::IsPlayingHash(const engine::ClassTable& viewClass, ViewStackType type) {
    // AutoHide is answered with false without looking, in line with Stacks().
    const StackRef stack = type == ViewStackType::AutoHide ? nullptr : ViewControllerStackGetter::Get(type);
    return stack && stack->IsPlayingHash(viewClass);
}

Ref<ViewController> Manager::GetPlaying(const engine::ClassTable& viewClass) {
    for (const StackRef& stack : Stacks())
        if (const auto view = stack->GetPlaying(viewClass)) return view;
    return nullptr;
}

std::vector<Ref<ViewController>> Manager::GetAllPlaying(const engine::ClassTable& viewClass) {
    // Stops at the first stack that has any and doesn't join stacks: with one such view in main
    // and two in modal, only the one in main is returned.
    for (const StackRef& stack : Stacks())
        if (auto views = stack->GetAllPlaying(viewClass); !views.empty()) return views;
    return {};
}

Manager::StackRef Manager::FindStack(const Ref<ViewController>& view) {
    for (const StackRef& stack : Stacks())
        if (stack->HasViewInStack(view)) return stack;
    return nullptr;
}

bool Manager::IsCurrentView(ViewStackType type, std::string_view viewName) {
    const StackRef stack = ViewControllerStackGetter::Get(type);
    return stack && stack->CurrentView() && stack->CurrentView()->viewName() == viewName;
}

bool Manager::IsInvisibleLobbyCamera() {
    return std::ranges::any_of(Stacks(), [](const StackRef& stack) { return stack->invisibleCount() > 0; });
}

void Manager::ClearPopupViewStack() {
    // main, inGame, splash and autoHide keep their views, which is why this doesn't go through
    // Stacks().
    for (const StackRef& stack : {common(), modal(), alert(), top()})
        if (stack) stack->ClearViewStack();
}

void Manager::PopModalViewStackWithoutTarget(const engine::ClassTable& viewClass) {
    if (const StackRef stack = modal()) stack->PopViewStackWithoutTarget(viewClass);
}

// What belongs to it

Ref<LoadingManager> Manager::loadingManager() {
    return Find() ? Find()->m_LoadingManager : nullptr;
}

Ref<NetworkSignalManager> Manager::networkSignalManager() {
    return Find() ? Find()->m_NetworkSignalManager : nullptr;
}

Ref<PreventDoubleClickManager> Manager::preventDoubleClickManager() {
    return Find() ? Find()->m_PreventDoubleClickManager : nullptr;
}

Ref<CheckAssetBundleDownload> Manager::checkAssetBundleDownload() {
    return Find() ? Find()->m_CheckAssetBundleDownload : nullptr;
}

bool Manager::applicationFocus() {
    const Manager* manager = Find();
    // Without a manager the client counts as focused; with a manager that has no focus watcher it
    // doesn't.
    if (!manager) return true;
    return manager->m_OnApplicationFocusChange && manager->m_OnApplicationFocusChange->lastApplicationFocus();
}

Ref<engine::Camera> Manager::renderCamera() {
    return Find() ? Find()->m_RenderCamera : nullptr;
}

Ref<engine::Camera> Manager::effectCamera() {
    return Find() ? Find()->m_effectCamera : nullptr;
}

Ref<engine::Camera> Manager::preEffectCamera() {
    return Find() ? Find()->m_preEffectCamera : nullptr;
}

Ref<engine::Camera> Manager::topLayerCamera() {
    return Find() ? Find()->m_topLayerCamera : nullptr;
}

LastViewControllerData& Manager::lastViewControllerData() {
    // Lives in the function and not in the manager, so it outlasts one; OnCreate() clears it for
    // the next.
    static LastViewControllerData data;
    return data;
}

// Tables

const ViewTables& Manager::viewTable() {
    // An empty set to refer to when there is no manager. The other set is a member of the manager
    // and ends with it, so don't keep the reference.
    static const ViewTables none;
    return Find() ? Find()->m_viewTables : none;
}

const SpriteAtlasTables& Manager::spriteAtlasTable() {
    return SpriteAtlasCache::Instance().tables();
}

/// The tables are copies, which nobody else would destroy.
void Manager::OnDestroy() {
    engine::DestroyNow(m_viewTableForBuild);
    engine::DestroyNow(m_viewTableForAssetBundle);
    ComponentEx::OnDestroy();
}

void Manager::InstallTables() {
    // Has to follow each change of either table, or m_viewTables goes on with the old one. The
    // asset bundles' table is handed over before the build's, and is still absent when OnCreate()
    // calls this.
    m_viewTables.SetTables({m_viewTableForAssetBundle, m_viewTableForBuild});
}

void Manager::SetViewTableForAssetBundle(const Ref<ViewTable>& table) {
    // The old copy is destroyed before the only field that owns it is overwritten. m_viewTables
    // isn't told until InstallTables() runs, so nothing may look up a view in between.
    engine::DestroyNow(m_viewTableForAssetBundle);
    m_viewTableForAssetBundle = table;
    InstallTables();
}

void Manager::InitializeViewTablesPost() {
    Manager* manager = Find();
    if (!manager) return;
    manager->SetViewTableForAssetBundle(ViewTable::GetForAssetBundle());
    SpriteAtlasCache::Instance().InitializationPost();
}

engine::Routine Manager::InitializeViewTablesPostAsync() {
    // The manager may go while the table loads, so it is looked up when the table arrives and not
    // held across the wait.
    co_await ViewTable::GetForAssetBundleAsync([](const Ref<ViewTable>& table) {
        if (Manager* manager = Find()) manager->SetViewTableForAssetBundle(table);
    });
    co_await SpriteAtlasCache::Instance().InitializationPostAsync();
}

bool Manager::isInitializedViewTableForAssetBundle() {
    return Find() && Find()->m_viewTableForAssetBundle && SpriteAtlasCache::Instance().hasTableForAssetBundle();
}

} // namespace game::UI
