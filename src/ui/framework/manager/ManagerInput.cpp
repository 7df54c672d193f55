// What the player's touches and keys do to the interface as a whole.

#include "camera/dialogs/DialogUI.h"
#include "camera/input/InputHandler.h"
#include "camera/input/TouchReceiver.h"
#include "core/config/Config.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/input/Input.h"
#include "engine/objects/Engine.h"
#include "engine/sound/AudioListener.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/quests/QuestTF.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/SceneLoader.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/views/ViewControllerGroup.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

namespace game::UI {

using engine::GameObject;
using engine::Ref;

namespace {

/// The back key may be pressed before the texts are there, and a client's table may lack these.
std::string BuiltInStringOr(std::string_view id, std::string_view english) {
    // A text that comes back empty or as the id itself counts as missing, and the English words
    // stand in. The result is copied into a string, since the choice is only a view that may point
    // into the local text.
    const std::string text = StringMng::Instance().GetBuiltInString(id);
    return std::string(text.empty() || text == id ? english : text);
}

} // namespace

void Manager::OnFrame() {
    ComponentEx::OnFrame();
    // Comes before the back key, which reads the canvas group: what was switched on since the last
    // frame has to be on it by then.
    UpdateEnableTouch();
    ShowExitViewOrPop();
    ShowTouches();
    if (curSceneName() != m_listenerScene) {
        m_listenerScene = curSceneName();
        const auto listener = m_RenderCamera ? m_RenderCamera->GetComponent<engine::AudioListener>() : nullptr;
        if (listener) listener->SetEnabled(m_listenerScene == "TitleScene");
    }
    TellOfTouches();
}

// Who may touch

void Manager::EnableEventSystem(EventSystemLayer layer, bool enable) {
    Manager* manager = Find();
    if (!manager) return;
    auto& layers = manager->m_enableEventSystem;
    layers[static_cast<size_t>(layer)] = enable;
    // Force is the last entry, so the range up to it is the five ordinary layers. With Loading off
    // the interface takes no touches, even if UI is switched on again; with Force on it takes them
    // all the same.
    const auto force = layers.begin() + static_cast<int>(EventSystemLayer::Force);
    manager->SetEnableTouch(*force || std::all_of(layers.begin(), force, std::identity()));
}

void Manager::SetEnableTouch(bool enable) {
    // Listeners are called only on a change, and before the canvas group follows. The next line
    // reads the field and not the argument, because a listener may have switched touches again.
    if (std::exchange(m_enableTouch, enable) != enable) s_onRefreshEventSystem.Call(enable);
    if (!m_enableTouch) UpdateEnableTouch(); // taking touches again waits for the next frame
}

void Manager::UpdateEnableTouch() {
    const ViewControllerGroup* group = Group();
    if (group && group->canvasGroup) group->canvasGroup->SetBlocksTouches(m_enableTouch);
}

bool Manager::IsEnableTouch() {
    const auto group = viewControllerGroup();
    return group && group->canvasGroup && group->canvasGroup->BlocksTouches();
}

// The back key

void Manager::ShowExitViewOrPop() {
    const bool isLoading =
        m_LoadingManager &&
        ((m_LoadingManager->loadingScreen() && m_LoadingManager->loadingScreen()->IsVisible()) ||
         (m_LoadingManager->loadingIndicator() && m_LoadingManager->loadingIndicator()->IsVisible()));
    if (isLoading || !IsEnableTouch()) return;
    // While disableAllReceiver is set, the back key works only during a tutorial quest. Top is
    // asked first then, and modal only while a dialog is active.
    if (TouchReceiver::disableAllReceiver) {
        if (!QuestTF::HasPlayingTutorialQuestTrigger()) return;
        if (HandOutKeys({top()}) || (DialogUI::activeDialogUI && HandOutKeys({modal()}))) return;
    } else if (HandOutKeys({splash(), alert(), top(), modal(), main()})) {
        return;
    }
    if (engine::Input::WasPressed(engine::Key::Escape)) ShowExitView();
}

/// The first stack with a view that may close gets them.
bool Manager::HandOutKeys(std::initializer_list<StackRef> stacks) {
    for (const StackRef& stack : stacks) {
        // This runs each frame, key pressed or not, so the stack itself has to look at the keys.
        // True means only that a stack was found: while one has a view that may close, Escape
        // doesn't reach the exit question.
        if (!stack || !stack->HasViewsPossibieToPopFromStack()) continue;
        stack->OnKeyPressed();
        return true;
    }
    return false;
}

void Manager::ShowExitView() {
    Manager* manager = Find();
    if (!manager || !PreventDoubleClickManager::MayClick(*manager, 1.0f)) return;
    if (!Config::Instance().useZanthorS() || Config::isEditor()) {
        manager->StartRoutine(AskToQuit());
        return;
    }
    Plugins::zanthorS().ShowExitView([](bool wantsToQuit) {
        if (wantsToQuit) engine::Engine::Quit();
    });
}

engine::Routine Manager::AskToQuit() {
    const Ref<MessageBox> box = co_await MessageBox::CreateBuildViewAsyncOperation::Start();
    if (!box) co_return;
    box->SetTitle(BuiltInStringOr("BUILT_IN_EXIT_TITLE", "Exit"));
    box->SetMessage(BuiltInStringOr("BUILT_IN_EXIT_MSG", "Are you sure you want to quit the game?"));
    box->SetNegativeButton(BuiltInStringOr("BUILT_IN_EXIT_BTN_NO", "No"));
    box->SetPositiveButton(BuiltInStringOr("BUILT_IN_EXIT_BTN_YES", "Yes"), [] { engine::Engine::Quit(); });
    box->Open();
}

// Showing touches, and telling triggers

void Manager::ShowTouches() {
    for (const int button : {0, 1, 2}) {
        if (!engine::Input::WasButtonPressed(button)) continue;
        // The five markers go round: after index 4 comes (4 + 1) % 5 = 0, so a sixth press takes
        // the oldest one, even if it is still showing.
        TouchMarker& marker = m_touchMarkers[m_nextTouchMarker];
        if (!marker.object) continue;
        m_nextTouchMarker = (m_nextTouchMarker + 1) % m_touchMarkers.size();
        // The earlier wait would otherwise hide the marker in the middle of its new showing.
        marker.showing.Stop();
        marker.object->SetActive(false); // its own animation starts anew
        const engine::Vector2 pointer = engine::Input::PointerPosition();
        if (IsRenderModeOverlay() || !m_RenderCamera) {
            marker.object->SetPosition({pointer.x, pointer.y, 0.0f});
        } else {
            // Drawn through a camera, the pointer's pixels have to be placed on the canvas's
            // plane. The local z is then set to 0, so that the marker lies flat in its parent.
            marker.object->SetPosition(
                m_RenderCamera->ScreenToWorld({pointer.x, pointer.y, canvas()->PlaneDistance()}));
            const engine::Vector3 local = marker.object->LocalPosition();
            marker.object->SetLocalPosition({local.x, local.y, 0.0f});
        }
        marker.showing = StartRoutine(ShowTouch(marker.object));
    }
}

engine::Routine Manager::ShowTouch(Ref<GameObject> touch) {
    touch->SetActive(true);
    co_await engine::WaitRealSeconds(m_ShowTouchSeconds);
    // The marker may have been destroyed during the wait, for instance with its canvas.
    if (touch) touch->SetActive(false);
}

void Manager::TellOfTouches() {
    const std::span<const engine::Touch> touches = engine::Input::Touches();
    // Only the first touch in the list is looked at. A touch and a press of button 0 in the same
    // frame are told once.
    const bool hasBegun = !touches.empty() && touches.front().phase == engine::TouchPhase::Began;
    if (!hasBegun && !engine::Input::WasButtonPressed(0)) return;
    TellStageAndQuests(TriggerEvent::EventType::OnScreenTouchAll);
}

void Manager::ListenToTaps() {
    const auto onTouch = InputHandler::ShortTapHandler::To<&Manager::OnTouch>(this);
    // Removed first, so that calling this again doesn't leave the handler registered twice.
    InputHandler::RemoveShortTapEvent(onTouch);
    InputHandler::AddShortTapEvent(onTouch);
}

void Manager::OnTouch(engine::Vector2 position) {
    TellStageAndQuests(TriggerEvent::EventType::OnScreenTouch);
}

} // namespace game::UI
