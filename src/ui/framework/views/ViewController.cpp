#include "ui/framework/views/ViewController.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/Button.h"
#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ViewController, FIELD(transparent), FIELD(blockBackground), FIELD(siblingIndex), METHOD(OnBackPressed))
CLASS_TABLE(ViewControllerIn, FIELD(viewStackType))
CLASS_TABLE(ViewControllerInMain)
CLASS_TABLE(ViewControllerInGame)
CLASS_TABLE(ViewControllerInCommon)
CLASS_TABLE(ViewControllerInModal)
CLASS_TABLE(ViewControllerInSplash)
CLASS_TABLE(ViewControllerInAutoHide)
CLASS_TABLE(ViewControllerInAlert)

void ViewController::OnCreate() {
    View::OnCreate();
    m_listActiveButtons = SundriesFunc::GetComponentsInChildren<engine::Button>(Owner());
    std::erase_if(m_listActiveButtons, [](const auto& button) { return !button->Owner().IsActive(); });
}

Ref<ViewControllerStack> ViewController::CurrentStack() {
    const Ref<ViewControllerStack> own = ViewStack();
    if (own && own->HasViewInStack(this)) return own;
    const Ref<ViewControllerStack> other = UI::Manager::FindStack(this);
    return other ? other : own;
}

void ViewController::Open(Tween tween, ShowNow show) {
    if (const Ref<ViewControllerStack> stack = CurrentStack()) stack->PushView(this, tween, show);
}

void ViewController::OpenAsFirst() {
    if (const Ref<ViewControllerStack> stack = ViewStack()) stack->SetViewInViewStackFirst(this);
}

void ViewController::Close(Tween tween) {
    const Ref<ViewControllerStack> stack = CurrentStack();
    if (!stack) return;
    const Action onCloseView = m_onCloseView;
    if (stack->PopView(this, tween) && DestroyWhenClose()) EnableAllInteractable(false);
    onCloseView();
}

bool ViewController::CloseIfPossible(Tween tween) {
    const Ref<ViewControllerStack> stack = CurrentStack();
    if (!stack || !IsPossibleToClose()) return false;
    stack->PopView(this, tween);
    return true;
}

bool ViewController::GoesWithScene() const {
    const Ref<ViewControllerStack> stack = ViewStack();
    return stack && (stack == UI::Manager::main() || stack == UI::Manager::inGame() || stack == UI::Manager::common() ||
                     stack == UI::Manager::modal());
}

void ViewController::OnCloseAbandoned() {
    View::OnCloseAbandoned();
    EnableAllInteractable(true);
}

void ViewController::OnBackPressed(bool pressed) {
    if (!m_blockBackPressed && IsShown()) Close();
}

void ViewController::SetParameters(const ViewParameters& parameters) {
    for (const Ref<AbstractSetParameters>& hook : Owner().GetComponents<AbstractSetParameters>())
        if (hook) hook->Call(parameters);
}

void ViewController::EnableAllInteractable(bool enable) {
    for (const Ref<engine::Button>& button : std::vector(m_listActiveButtons))
        if (button) button->SetEnabled(enable);
}

Ref<ViewControllerStack> ViewControllerIn::ViewStack() const {
    return ViewControllerStackGetter::Get(viewStackType);
}

Ref<ViewControllerStack> ViewControllerInMain::ViewStack() const {
    return UI::Manager::main();
}

Ref<ViewControllerStack> ViewControllerInGame::ViewStack() const {
    return UI::Manager::inGame();
}

Ref<ViewControllerStack> ViewControllerInCommon::ViewStack() const {
    return UI::Manager::common();
}

Ref<ViewControllerStack> ViewControllerInModal::ViewStack() const {
    return UI::Manager::modal();
}

Ref<ViewControllerStack> ViewControllerInSplash::ViewStack() const {
    return UI::Manager::splash();
}

Ref<ViewControllerStack> ViewControllerInAutoHide::ViewStack() const {
    return UI::Manager::autoHide();
}

Ref<ViewControllerStack> ViewControllerInAlert::ViewStack() const {
    return UI::Manager::top();
}

} // namespace game
