/// The clocks of a battle: how fast time runs for the stage, the units and the effects.
#pragma once

#include "core/ComponentEx.h"

#include <map>

namespace game {

class GameTimerTF : public ComponentEx {
    ENGINE_CLASS(GameTimerTF, ComponentEx)

public:
    enum class TimerType { Application = 0, Stage = 1, Replay = 2, Stage_Realtime = 3 };

    /// Absent while there is none.
    // TODO: make it with the other holders.
    static engine::Ref<GameTimerTF> Instance() { return s_instance; }

    float GetRootTimeScale(TimerType timer) const;
    /// Over that many real seconds. Nothing happens without a holder.
    static void ChangeRootTimeScale(TimerType timer, float scale, float duration);
    /// All clocks run as they do at the start.
    static void Reset();

protected:
    void OnCreate() override;

private:
    static inline engine::Ref<GameTimerTF> s_instance;

    std::map<TimerType, float> m_rootTimeScales;
};

} // namespace game
