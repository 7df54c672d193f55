/*
 * Counts holds by name and calls the callbacks at once, before returning. Two shows of a name need
 * two hides.
 */
#include "ui/framework/LoadingManager.h"

namespace game {

CLASS_TABLE(LoadingManager)

bool LoadingManager::ShowLoadingIndicator(std::string_view name, const Callback& onViewDidAppear) {
    const bool isFirst = m_counts.empty();
    ++m_counts[std::string(name)];
    if (onViewDidAppear) onViewDidAppear();
    return isFirst;
}

bool LoadingManager::HideLoadingIndicator(std::string_view name, const Callback& onViewDidDisappear) {
    const auto hold = m_counts.find(name);
    // Entries go at zero, because an empty map stands for "nothing is held". An unknown name
    // changes no count.
    if (hold != m_counts.end() && --hold->second == 0) m_counts.erase(hold);
    if (onViewDidDisappear) onViewDidDisappear();
    return m_counts.empty();
}

} // namespace game
