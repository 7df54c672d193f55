/// The owner of the interface: its stacks of views, its cameras, who may touch it, its loading of scenes, and the way
/// back to the title.
///
///     UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = "/LobbyUI/ShopUI"});
#pragma once

#include "core/TemplateSingleton.h"
#include "core/util/Action.h"
#include "engine/objects/BoundEvent.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/manager/EventSystemLayer.h"
#include "ui/framework/views/ViewControllerStack.h"

#include <array>
#include <initializer_list>

namespace engine {
class Camera;
class Canvas;
class CanvasScaler;
} // namespace engine

namespace game {
class CheckAssetBundleDownload;
class DeveloperButtons;
class LastViewControllerData;
class LoadingManager;
class NetworkSignalManager;
class OnApplicationFocusChange;
class PreventDoubleClickManager;
class SetCanvasBounds;
class SpriteAtlasTables;
class ViewControllerGroup;
} // namespace game

namespace game::UI {

class SceneLoader;

enum class ResetType : std::int32_t {
    None = 0,
    Normal = 1,
    AlsoSession = 2, ///< The platform's session starts anew too.
};

/// What a scene load does beside loading. The scene's views are made from the data if there is any, else from the deep
/// link, else from the scene's own link in the view table.
struct SceneOptions {
    std::string deepLink = {};
    ViewControllerDataList viewControllerData = {};
    bool hideLoadingScreen = true;
    bool resetManually = false; ///< Loads the scene anew if it is the current one.
    Tween deepLinkTween = Tween::No;
};

class ManagerSetting : public TemplateSingletonSetting {
public:
    std::string ResourcePath() const override { return "UIManager"; }
    bool DontDestroyOnLoad() const override { return true; }
};

/// Everything static answers without a manager too, as at the client's end: with absent references, false or 0.
class Manager : public ComponentEx, public TemplateSingleton<Manager, ManagerSetting> {
    ENGINE_CLASS(Manager, ComponentEx)

public:
    using StackRef = engine::Ref<ViewControllerStack>;

    // The stacks. Never keep one across a scene change.

    static StackRef main();
    static StackRef inGame();
    static StackRef common();
    static StackRef modal();
    static StackRef alert();
    static StackRef splash();
    static StackRef top();
    static StackRef autoHide();

    // Open views, by exact class, of all stacks but the one for notices that go by themselves.

    static bool IsPlaying(const engine::ClassTable& viewClass, ViewSearch search = ViewSearch::OnTop);
    /// False for a name that no class has.
    static bool IsPlaying(std::string_view viewClass, ViewSearch search = ViewSearch::OnTop);
    /// Whether one stack holds such a view, on top or behind others.
    static bool IsPlayingHash(const engine::ClassTable& viewClass, ViewStackType stack);
    static engine::Ref<ViewController> GetPlaying(const engine::ClassTable& viewClass);
    template <class T>
    static engine::Ref<T> GetPlaying() {
        return static_cast<T*>(GetPlaying(T::Class()).Get());
    }
    static std::vector<engine::Ref<ViewController>> GetAllPlaying(const engine::ClassTable& viewClass);
    /// The stack that the view stands on; absent for none.
    static StackRef FindStack(const engine::Ref<ViewController>& view);
    /// Whether the current view of a stack was made under that name.
    static bool IsCurrentView(ViewStackType stack, std::string_view viewName);
    /// Whether some view hides the 3D lobby.
    static bool IsInvisibleLobbyCamera();
    /// Ends all popups and notices.
    static void ClearPopupViewStack();
    /// Ends popups from the top down to one of exactly that class.
    static void PopModalViewStackWithoutTarget(const engine::ClassTable& viewClass);

    // Touches.

    static void EnableEventSystem(EventSystemLayer layer, bool enable);
    /// Whether the interface takes touches at this moment.
    static bool IsEnableTouch();
    /// Called when that changes.
    static engine::BoundEvent<bool>& onRefreshEventSystem() { return s_onRefreshEventSystem; }

    // Scenes. One is loaded after the other, in the order in which they were asked for.

    static void LoadSceneAsync(std::string sceneName, SceneOptions options = {});
    /// Lets the player read while a group of asset bundles that the scene needs is still being downloaded.
    static void LoadSceneAsyncWithAssetBundleGroup(std::string assetBundleGroup, std::string sceneName,
                                                   SceneOptions options = {});
    /// Changes the scene at this frame's end, past the queue: no loading screen, and the interface stays as it is.
    static void LoadScene(const std::string& sceneName);
    /// Another scene is on its way: what was asked for in the present one doesn't open any more.
    static void EndScene();
    /// Leads back to the lobby as it was left.
    static void GoToLastState();
    /// The scene that was loaded last; empty before the first.
    static std::string curSceneName();
    /// The one before.
    static std::string prevSceneName();
    static bool isBattleScene() { return curSceneName() == "BattleScene"; }
    static bool doSceneLoading() { return s_doSceneLoading; }
    static bool isVisibleLoadingScreen();

    /// Goes back to the title at the end of the frame. Everything of the game is made anew.
    static void ResetAndShowFirstSplash(ResetType resetType = ResetType::Normal) { s_resetType = resetType; }
    /// The reset that is due at the end of the frame.
    static ResetType resetType() { return s_resetType; }
    /// A reset is to come: the battle stands still until then.
    static void ReadyReset();
    static bool readyReset();
    /// Frees what nothing refers to any more.
    static void UnloadUnusedAssets();

    // The start.

    /// For the title scene.
    static engine::Routine ShowCompanySplashAndTitle();
    /// For development builds.
    static void ShowFirstSplash();
    /// Once asset bundles can be read.
    static void InitializeViewTablesPost();
    static engine::Routine InitializeViewTablesPostAsync();
    /// Whether the tables of views and of sprite atlases are both there.
    static bool isInitializedViewTableForAssetBundle();

    // What belongs to the interface.

    static engine::Ref<LoadingManager> loadingManager();
    static engine::Ref<NetworkSignalManager> networkSignalManager();
    static engine::Ref<PreventDoubleClickManager> preventDoubleClickManager();
    static engine::Ref<CheckAssetBundleDownload> checkAssetBundleDownload();
    static const ViewTables& viewTable();
    static const SpriteAtlasTables& spriteAtlasTable();
    /// What the views of the last scene can be made again from.
    static LastViewControllerData& lastViewControllerData();
    static bool applicationFocus();

    // Canvas and cameras.

    static engine::Ref<ViewControllerGroup> viewControllerGroup();
    static engine::Ref<engine::Canvas> canvas();
    static engine::Ref<engine::CanvasScaler> canvasScaler();
    static engine::Ref<engine::GameObject> transformOfCanvas();
    /// The area on the canvas that views fill: the screen without notches.
    static engine::Ref<engine::GameObject> childTransformOfCanvas();
    static engine::Ref<engine::GameObject> drag();
    static engine::Ref<DeveloperButtons> developerButtons();
    static engine::Ref<engine::Camera> renderCamera();
    static engine::Ref<engine::Camera> effectCamera();
    static engine::Ref<engine::Camera> preEffectCamera();
    static engine::Ref<engine::Camera> topLayerCamera();
    /// Over everything, or in front of the render camera.
    static bool IsRenderModeOverlay();
    static void SetRenderModeOverlay();
    static void SetRenderModeCamera();
    /// Fits the canvas to a screen that was turned.
    static void ChangeCanvasScalerRefResolution(bool isLandscape);
    static void SetDirtyCanvasBounds();

    /// Asks whether the player wants to leave the client.
    static void ShowExitView();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    friend class SceneLoader;

    /// Null without a manager.
    static Manager* Find();
    /// All stacks in the order in which they are asked for views.
    static std::vector<StackRef> Stacks();
    /// Makes the group if there is none; null when that fails.
    ViewControllerGroup* Group();
    void InstallTables();
    void SetViewTableForAssetBundle(const engine::Ref<ViewTable>& table);
    /// Ends all views, and makes the canvas anew at its next use.
    void ResetAll();
    void GoToTitle(ResetType type);

    void SetEnableTouch(bool enable);
    void UpdateEnableTouch();
    void ShowExitViewOrPop();
    static bool HandOutKeys(std::initializer_list<StackRef> stacks);
    static engine::Routine AskToQuit();
    void ShowTouches();
    engine::Routine ShowTouch(engine::Ref<engine::GameObject> touch);
    void TellOfTouches();
    /// Each scene has an input handler of its own.
    void ListenToTaps();
    void OnTouch(engine::Vector2 position);

    engine::Ref<LoadingManager> m_LoadingManager;
    engine::Ref<NetworkSignalManager> m_NetworkSignalManager;
    engine::Ref<CheckAssetBundleDownload> m_CheckAssetBundleDownload;
    engine::Ref<PreventDoubleClickManager> m_PreventDoubleClickManager;
    engine::Ref<OnApplicationFocusChange> m_OnApplicationFocusChange;
    engine::Ref<engine::Camera> m_RenderCamera;
    engine::AssetRef<engine::GameObject> m_TouchLoaded;
    float m_ShowTouchSeconds = 1.0f;
    StackRef m_Top;
    StackRef m_AutoHide;

    engine::Ref<ViewControllerGroup> m_ViewControllerGroup;
    bool m_isGroupMissing = false;
    engine::Vector2 m_referenceSize; // of the canvas, upright
    engine::Ref<engine::Camera> m_effectCamera;
    engine::Ref<engine::Camera> m_preEffectCamera;
    engine::Ref<engine::Camera> m_topLayerCamera;
    engine::Ref<SceneLoader> m_sceneLoader;
    bool m_readyReset = false;
    std::string m_listenerScene; // whose need of the listener was last looked at

    std::array<bool, 6> m_enableEventSystem{};
    bool m_enableTouch = true;

    struct TouchMarker {
        engine::Ref<engine::GameObject> object;
        engine::RoutineHandle showing;
    };
    std::array<TouchMarker, 5> m_touchMarkers;
    size_t m_nextTouchMarker = 0;

    ViewTables m_viewTables;
    engine::AssetRef<ViewTable> m_viewTableForBuild;
    engine::AssetRef<ViewTable> m_viewTableForAssetBundle;

    static inline engine::BoundEvent<bool> s_onRefreshEventSystem;
    static inline bool s_doSceneLoading = false;
    static inline ResetType s_resetType = ResetType::None;
};

} // namespace game::UI
