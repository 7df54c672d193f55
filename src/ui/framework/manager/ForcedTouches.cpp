/*
 * Counts the holds in one static number: a second Take() on the same object adds nothing, and only
 * the last GiveBack() switches Force off.
 */
#include "ui/framework/manager/ForcedTouches.h"

#include "ui/framework/manager/Manager.h"

namespace game::UI {

void ForcedTouches::Take() {
    if (!std::exchange(m_isTaken, true)) ++s_takenCount;
    Manager::EnableEventSystem(EventSystemLayer::Force, true);
}

void ForcedTouches::GiveBack() {
    if (std::exchange(m_isTaken, false) && --s_takenCount == 0)
        Manager::EnableEventSystem(EventSystemLayer::Force, false);
}

} // namespace game::UI
