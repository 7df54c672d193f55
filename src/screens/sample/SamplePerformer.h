/// Has a character of the sample play its actions, one after the other and round and round, where no actor does.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class ActionSignal;
class MBActionBase;

struct SampleCue {
    ENGINE_RECORD(SampleCue)

    float time = 0.0f; ///< in seconds from the round's beginning
    std::string action;
    bool isMixed = false;
};

/// It moves a figure, not an actor: nobody on the meadow is to be hit, pushed or to think.
class SamplePerformer : public ComponentEx {
    ENGINE_CLASS(SamplePerformer, ComponentEx)

protected:
    void OnFirstFrame() override;

private:
    engine::Routine Perform();
    void OnSignal(ActionSignal& signal, double, double, int, bool);
    void OnOutRangeSignal(ActionSignal& signal, int);

    static inline std::weak_ptr<int> s_loading; // held by all that are loading

    std::int32_t m_actorID = 0; // its row of the actor table
    float m_roundSeconds = 10.0f;
    std::vector<SampleCue> m_cues; // by time
};

} // namespace game
