#include "ui/framework/making/OpenViewController.h"

#include "core/util/RaisedFlag.h"
#include "engine/canvas/widgets/Button.h"
#include "screens/lobby/LobbyFrame.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/BlockOpenViewController.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"

namespace game {

using engine::GameObject;
using engine::Ref;
using engine::Routine;

CLASS_TABLE(OpenViewController, FIELD(guid), FIELD(viewName), FIELD(skipWhenCreateAnythingUI),
            FIELD(waitLobbyActorJobComplete), FIELD(withTween), METHOD(Open), METHOD(OnTouch))
CLASS_TABLE_NAMED("OpenViewControllerWithParameters.Parameter", OpenViewControllerWithParameters::Parameter, FIELD(key),
                  FIELD(value))
CLASS_TABLE(OpenViewControllerWithParameters, FIELD(parameters))

// Opening

void OpenViewController::Open() {
    engine::AsyncStepExecutor::Start(OpenCurrentViewAsync()); // goes on when the button's own view is closed
}

void OpenViewController::OnClick() {
    const auto parentView = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (!parentView || parentView->IsShown()) Open();
}

void OpenViewController::OnTouch() {
    if (IsEnabled()) Open();
}

Routine OpenViewController::OpenCurrentViewAsync() {
    if (skipWhenCreateAnythingUI && !UI::Manager::IsEnableTouch()) co_return;
    if (const Ref<LobbyFrame> lobby = waitLobbyActorJobComplete ? LobbyFrame::Instance() : nullptr)
        co_await lobby->WaitCreateQueueAll();
    if (m_processing || IsInFront()) co_return;
    const RaisedFlag processing(m_processing);
    const Ref<ViewController> view = co_await CreateUIViewAsyncOperation<ViewController>::Start(viewName);
    if (!view) co_return;
    if (IsInFront()) co_return view->Destroy(); // another button has opened it meanwhile
    OpenView(*view);
    if (view) OnOpenViewController(*view);
}

bool OpenViewController::IsInFront() const {
    const engine::ClassTable* viewClass = engine::Classes::Find(viewName);
    return viewClass && UI::FindViewInFront(*viewClass);
}

void OpenViewController::OpenView(ViewController& view) {
    view.Open(withTween ? Tween::Yes : Tween::No);
}

Routine OpenViewController::OpenViewStatic(Ref<GameObject> object, std::string viewName,
                                           std::function<void(const Ref<ViewController>&)> callback) {
    if (object && IsBlocked(*object, viewName)) co_return;
    const auto creating = CreateUIViewAsyncOperation<ViewController>::Start(viewName);
    co_await creating;
    const Ref<ViewController> view = creating->View();
    if (callback && !creating->IsError()) callback(view);
    if (view) view->Open();
}

// The buttons that open the view

void OpenViewController::OnCreate() {
    ButtonListener::OnCreate();
    if (IsBlocked(Owner(), viewName)) ForgetButtons();
}

/// While the view around them appears for the first time, the buttons can't be pressed. They look as ever.
void OpenViewController::OnFrame() {
    if (m_hasAppeared) return;
    const auto parentView = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (!parentView) return;
    if (parentView->IsShowing() && m_blockedButtons.empty()) {
        std::ranges::copy_if(Buttons(), std::back_inserter(m_blockedButtons),
                             [](const Ref<engine::Button>& button) { return button && button->IsInteractableSelf(); });
        for (const Ref<engine::Button>& button : m_blockedButtons)
            SundriesFunc::SetButtonInteractable(button, false, BlockedLook::Unchanged);
    }
    if (!parentView->IsShown()) return;
    m_hasAppeared = true;
    for (const Ref<engine::Button>& button : std::exchange(m_blockedButtons, {}))
        SundriesFunc::SetButtonInteractable(button, true, BlockedLook::Unchanged);
}

// With parameters

ViewParameters OpenViewControllerWithParameters::GetParameters() const {
    ViewParameters table;
    for (const Parameter& parameter : parameters)
        table.try_emplace(parameter.key, parameter.value);
    return table;
}

void OpenViewControllerWithParameters::OpenView(ViewController& view) {
    view.SetParameters(GetParameters());
    OpenViewController::OpenView(view);
}

} // namespace game
