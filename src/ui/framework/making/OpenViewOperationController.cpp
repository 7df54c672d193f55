#include "ui/framework/making/OpenViewOperationController.h"

#include "engine/canvas/widgets/Button.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/widgets/PreventDoubleClickManager.h"

namespace game {

using engine::Button;

CLASS_TABLE(OpenViewOperationController, FIELD(guid), FIELD(viewName), METHOD(OnClick))

void OpenViewOperationController::OnEnable() {
    if (const auto button = GetComponent<Button>()) button->Clicked().Add<&OpenViewOperationController::OnClick>(this);
}

void OpenViewOperationController::OnDisable() {
    if (const auto button = GetComponent<Button>())
        button->Clicked().Remove<&OpenViewOperationController::OnClick>(this);
}

void OpenViewOperationController::AddOperationListener(const engine::AnyRef& owner, OperationAction handler) {
    m_listeners.emplace_back(owner, std::move(handler));
}

void OpenViewOperationController::RemoveOperationListener(const engine::AnyRef& owner) {
    std::erase_if(m_listeners, [&](const auto& listener) { return listener.first == owner; });
}

void OpenViewOperationController::OnClick() {
    if (PreventDoubleClickManager::MayClick(*this) && !m_onClickRoutine.IsRunning())
        m_onClickRoutine = StartRoutine(AskAndOpen());
}

engine::Routine OpenViewOperationController::AskAndOpen() {
    const auto openView = std::make_shared<bool>(true);
    for (const auto& [owner, handler] : std::vector(m_listeners))
        if (owner && *openView) co_await handler(openView);
    if (*openView) DeepLinkManager::MoveWithDeepLinkAsync(viewName, Tween::Yes);
}

} // namespace game
