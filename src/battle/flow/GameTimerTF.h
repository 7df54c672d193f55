/// The game's clocks, and the one place that decides the engine's time scale: slow motion, game speed and pauses all
/// ask here.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "core/ITFBase.h"
#include "core/util/Overrides.h"
#include "core/util/VarianceDeltaImp.h"
#include "engine/base/Saturate.h"
#include "net/http/ListeningComponent.h"

#include <array>
#include <functional>
#include <map>

namespace game {

struct TimeRecordData {
    std::string recordName;
    float time = 0.0f;

    std::int32_t timeAsSeconds() const { return engine::ToInt32(time); }
};

class GameTimerTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(GameTimerTF, ListeningComponent)

public:
    /// Hears the order of the change that has won, -1 for none, and the engine's new time scale.
    using ModifyScaleAction = std::function<void(std::int32_t order, float scale)>;
    enum class Enable { No, Yes };

    /// Absent while there is none.
    static engine::Ref<GameTimerTF> Instance() { return s_instance; }

    /// Puts the timer at 0. One that is stopped loses its records.
    void ResetTimer(TimerType timer, Enable enable);
    float GetTime(TimerType timer) const { return Timer(timer).time; }
    /// All timers stop at 0, and time runs as it does at the start. The records stay.
    void Reset();
    void OnBattleEnded() override;

    /// Asks for a scale for `duration` real seconds. The highest order wins, and of equal ones the first. Gives the id
    /// by which the change can be ended early.
    std::int32_t ChangeTimeScale(TimerType timer, float scale, float duration, std::int32_t order,
                                 ModifyScaleAction modifyScaleAction = nullptr);
    void RestorTimeScale(TimerType timer, std::int32_t uniqueID);
    /// The root scale multiplies the timer's changes, and 0 is a pause. It moves over `duration` real seconds.
    void ChangeRootTimeScale(TimerType timer, float scale, float duration);
    /// While it moves: where it is going. 0 during a pause.
    float GetRootTimeScale(TimerType timer) const;
    /// Lays a 0 over the root scale, until its owner or the battle ends it. What the root scale is changed to meanwhile
    /// holds from then on.
    void BeginPause(TimerType timer, const void* owner);
    void EndPause(TimerType timer, const void* owner);

    void AddTimeRecord(TimerType timer, std::string recordName);
    /// The time of the first record of that name; 0 for none.
    float GetTimeRecord(TimerType timer, std::string_view recordName) const;
    /// Null for a timer that never had a record.
    const std::vector<TimeRecordData>* GetTimeRecordList(TimerType timer) const;
    void ClearTimeRecord(TimerType timer);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    struct TimeScaleInfo {
        double endTime = 0.0; // in real time since the start
        float scale = 1.0f;
        std::int32_t uniqueID = 0;
        std::int32_t order = 0;
        ModifyScaleAction modifyScaleAction;
    };

    struct TimerInfo {
        float time = 0.0f;
        bool enable = false;
        Overrides<float> rootTimeScale{1.0f};
        std::int32_t timeScaleUniqueCount = 0;
        VarianceDeltaImp rootDelta = VarianceDeltaImp::zero();
        std::vector<TimeScaleInfo> listTimeScale;
    };

    TimerInfo& Timer(TimerType timer) { return listTimers.at(static_cast<std::size_t>(timer)); }
    const TimerInfo& Timer(TimerType timer) const { return listTimers.at(static_cast<std::size_t>(timer)); }
    void EvaluateTimeScale();

    static inline engine::Ref<GameTimerTF> s_instance;

    std::array<TimerInfo, 4> listTimers;
    std::map<TimerType, std::vector<TimeRecordData>> timeRecords;
};

} // namespace game
