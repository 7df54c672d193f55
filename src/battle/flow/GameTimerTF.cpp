#include "battle/flow/GameTimerTF.h"

namespace game {

CLASS_TABLE(GameTimerTF)

void GameTimerTF::OnCreate() {
    ComponentEx::OnCreate();
    s_instance = this;
}

float GameTimerTF::GetRootTimeScale(TimerType timer) const {
    return m_rootTimeScales.contains(timer) ? m_rootTimeScales.at(timer) : 1.0f;
}

void GameTimerTF::ChangeRootTimeScale(TimerType timer, float scale, float duration) {
    // TODO: slide there over the duration, and let the engine's time follow the stage's.
    if (s_instance) s_instance->m_rootTimeScales[timer] = scale;
}

void GameTimerTF::Reset() {
    if (s_instance) s_instance->m_rootTimeScales.clear();
}

} // namespace game
