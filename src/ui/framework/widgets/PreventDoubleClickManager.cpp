/*
 * Remembers for each key the moment when it is free again, and refuses clicks until then.
 */
#include "ui/framework/widgets/PreventDoubleClickManager.h"

#include "engine/objects/Clock.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(PreventDoubleClickManager)

bool PreventDoubleClickManager::MayClick(std::int32_t key, float seconds) {
    const engine::Ref<PreventDoubleClickManager> manager = UI::Manager::preventDoubleClickManager();
    return !manager || manager->Add(key, seconds);
}

bool PreventDoubleClickManager::Add(std::int32_t hashCode, float waitTime) {
    const double now = engine::Clock::UnscaledNow();
    // Lapsed keys must go first, as emplace leaves an existing entry alone: taken at 10.0 for 0.5,
    // a key fails at 10.3 and passes at 10.5.
    std::erase_if(m_hashCodes, [now](const auto& taken) { return taken.second <= now; });
    return m_hashCodes.emplace(hashCode, now + waitTime).second;
}

} // namespace game
