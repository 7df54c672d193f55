/*
 * Holds a named loading indicator from Show to Hide, or to the destructor if Hide never ran.
 * m_isHeld is a flag while the manager counts, so each Show needs its own Hide before the next.
 */
#include "ui/framework/LoadingIndicatorHold.h"

#include "ui/framework/LoadingManager.h"
#include "ui/framework/Manager.h"

namespace game {

LoadingIndicatorHold::~LoadingIndicatorHold() {
    if (!m_isHeld) return;
    if (const engine::Ref<LoadingManager> manager = UI::Manager::loadingManager())
        manager->HideLoadingIndicator(m_name);
}

engine::Routine LoadingIndicatorHold::Show() {
    const engine::Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (m_name.empty() || !manager) co_return;
    // Shared with the callback, which may outlive this routine.
    const auto hasAppeared = std::make_shared<bool>(false);
    m_isHeld = true;
    manager->ShowLoadingIndicator(m_name, [hasAppeared] { *hasAppeared = true; });
    while (!*hasAppeared && manager)
        co_await engine::NextFrame();
}

engine::Routine LoadingIndicatorHold::Hide() {
    const engine::Ref<LoadingManager> manager = UI::Manager::loadingManager();
    if (!m_isHeld || !manager) co_return;
    const auto hasGone = std::make_shared<bool>(false);
    // Cleared before the call, so that the destructor doesn't release the same hold again.
    m_isHeld = false;
    manager->HideLoadingIndicator(m_name, [hasGone] { *hasGone = true; });
    while (!*hasGone && manager)
        co_await engine::NextFrame();
}

} // namespace game
