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
    m_hasAppeared = Answer<bool>::Make();
    manager->ShowLoadingIndicatorOrScreen(m_objectType, m_name, m_hasAppeared->Is(true));
}

void LoadingIndicatorHold::BeginAt(const Ref<engine::GameObject>& target) {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (m_name.empty() || m_hasAppeared || !manager) return;
    m_objectType = Object::Indicator;
    m_hasAppeared = Answer<bool>::Make();
    manager->ShowLoadingIndicator(m_name, target, m_hasAppeared->Is(true));
}

engine::Routine LoadingIndicatorHold::Show() {
    Begin();
    if (m_hasAppeared) co_await m_hasAppeared;
}

engine::Routine LoadingIndicatorHold::Hide() {
    const Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (!std::exchange(m_hasAppeared, nullptr) || !manager) co_return;
    const auto hasGone = Answer<bool>::Make();
    manager->HideLoadingIndicatorOrScreen(m_objectType, m_name, hasGone->Is(true));
    co_await hasGone;
}

} // namespace game
