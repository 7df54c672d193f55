#include "ui/framework/loading/LoadingIndicatorHold.h"

#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;

LoadingIndicatorHold::~LoadingIndicatorHold() {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (m_hasAppeared && manager) manager->HideLoadingIndicatorOrScreen(m_objectType, m_name);
}

void LoadingIndicatorHold::Begin() {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (m_name.empty() || m_hasAppeared || !manager) return;
    m_hasAppeared = std::make_shared<bool>(false);
    manager->ShowLoadingIndicatorOrScreen(m_objectType, m_name, [flag = m_hasAppeared] { *flag = true; });
}

void LoadingIndicatorHold::BeginAt(const Ref<engine::GameObject>& target) {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (m_name.empty() || m_hasAppeared || !manager) return;
    m_objectType = Object::Indicator;
    m_hasAppeared = std::make_shared<bool>(false);
    manager->ShowLoadingIndicator(m_name, target, [flag = m_hasAppeared] { *flag = true; });
}

engine::Routine LoadingIndicatorHold::Show() {
    Begin();
    if (m_hasAppeared) co_await WaitFor(m_hasAppeared);
}

engine::Routine LoadingIndicatorHold::Hide() {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (!std::exchange(m_hasAppeared, nullptr) || !manager) co_return;
    const Flag hasGone = std::make_shared<bool>(false);
    manager->HideLoadingIndicatorOrScreen(m_objectType, m_name, [hasGone] { *hasGone = true; });
    co_await WaitFor(hasGone);
}

engine::Routine LoadingIndicatorHold::WaitFor(Flag isDone) {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    while (!*isDone && manager)
        co_await engine::NextFrame();
}

} // namespace game
