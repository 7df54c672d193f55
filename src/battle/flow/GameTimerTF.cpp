#include "battle/flow/GameTimerTF.h"

#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(GameTimerTF)

namespace {

constexpr float FixedStepAtFullSpeed = 0.02f;

} // namespace

void GameTimerTF::OnCreate() {
    ListeningComponent::OnCreate();
    s_instance = this;
}

void GameTimerTF::OnFirstFrame() {
    ListeningComponent::OnFirstFrame();
    ResetTimer(TimerType::Application, Enable::Yes);
}

void GameTimerTF::OnDestroy() {
    ListeningComponent::OnDestroy();
    s_instance = nullptr;
}

void GameTimerTF::OnFrame() {
    for (TimerInfo& timer : listTimers) {
        const bool unscaled = &timer == &Timer(TimerType::Stage_Realtime);
        if (timer.enable) timer.time += unscaled ? engine::Clock::UnscaledDelta() : engine::Clock::Delta();
        if (timer.rootDelta.isActive()) timer.rootTimeScale.SetOwn(timer.rootDelta.Update());
    }
    EvaluateTimeScale();
}

void GameTimerTF::ResetTimer(TimerType timer, Enable enable) {
    Timer(timer).time = 0.0f;
    Timer(timer).enable = enable == Enable::Yes;
    if (enable == Enable::No) ClearTimeRecord(timer);
}

void GameTimerTF::Reset() {
    listTimers.fill({});
    EvaluateTimeScale();
}

void GameTimerTF::OnBattleEnded() {
    for (const TimerType timer : {TimerType::Stage, TimerType::Stage_Realtime, TimerType::Replay}) {
        ResetTimer(timer, Enable::No);
        for (TimeScaleInfo& change : Timer(timer).listTimeScale)
            change.endTime = 0.0; // it runs out as it would by itself, and its listener hears of that
        Timer(timer).rootTimeScale.EndAll();
        ChangeRootTimeScale(timer, 1.0f, 0.0f);
    }
}

std::int32_t GameTimerTF::ChangeTimeScale(TimerType timer, float scale, float duration, std::int32_t order,
                                          ModifyScaleAction modifyScaleAction) {
    const std::int32_t uniqueID = Timer(timer).timeScaleUniqueCount++;
    Timer(timer).listTimeScale.push_back(
        {engine::Clock::UnscaledNow() + duration, scale, uniqueID, order, std::move(modifyScaleAction)});
    EvaluateTimeScale();
    return uniqueID;
}

void GameTimerTF::RestorTimeScale(TimerType timer, std::int32_t uniqueID) {
    std::erase_if(Timer(timer).listTimeScale, [=](const TimeScaleInfo& change) { return change.uniqueID == uniqueID; });
    EvaluateTimeScale();
}

void GameTimerTF::ChangeRootTimeScale(TimerType timer, float scale, float duration) {
    TimerInfo& info = Timer(timer);
    info.rootDelta.Reset(info.rootTimeScale.own(), scale, std::max(duration, 0.0f), VariationType::Decrease, true);
    if (!info.rootDelta.isActive()) info.rootTimeScale.SetOwn(scale);
    EvaluateTimeScale();
}

float GameTimerTF::GetRootTimeScale(TimerType timer) const {
    const TimerInfo& info = Timer(timer);
    const bool isMoving = info.rootDelta.isActive() && !info.rootTimeScale.IsChanged();
    return isMoving ? info.rootDelta.offsetValue() : info.rootTimeScale.value();
}

void GameTimerTF::BeginPause(TimerType timer, const void* owner) {
    Timer(timer).rootTimeScale.Change(owner, 0.0f);
    EvaluateTimeScale();
}

void GameTimerTF::EndPause(TimerType timer, const void* owner) {
    Timer(timer).rootTimeScale.End(owner);
    EvaluateTimeScale();
}

void GameTimerTF::EvaluateTimeScale() {
    // The queue is this call's own: a listener may change the scale again.
    std::vector<ModifyScaleAction> listModifyScaleActionQueue;
    const double now = engine::Clock::UnscaledNow();
    float result = 1.0f;
    std::int32_t bestOrder = -1;
    for (TimerInfo& timer : listTimers) {
        const float root = timer.rootTimeScale.value();
        if (root != 1.0f) result = root;
        for (const TimeScaleInfo& change : timer.listTimeScale) {
            if (change.modifyScaleAction) listModifyScaleActionQueue.push_back(change.modifyScaleAction);
            if (now >= change.endTime || change.order <= bestOrder) continue;
            bestOrder = change.order;
            result = change.scale * root;
        }
        std::erase_if(timer.listTimeScale, [=](const TimeScaleInfo& change) { return now >= change.endTime; });
    }
    if (engine::Clock::TimeScale() == result) return;

    engine::Clock::SetTimeScale(result);
    if (result > 0.0f) engine::Clock::SetFixedStep(result * FixedStepAtFullSpeed);
    for (const ModifyScaleAction& action : listModifyScaleActionQueue)
        action(bestOrder, result);
}

void GameTimerTF::AddTimeRecord(TimerType timer, std::string recordName) {
    timeRecords[timer].push_back({std::move(recordName), GetTime(timer)});
}

float GameTimerTF::GetTimeRecord(TimerType timer, std::string_view recordName) const {
    const std::vector<TimeRecordData>* records = GetTimeRecordList(timer);
    if (!records) return 0.0f;
    const auto found = std::ranges::find(*records, recordName, &TimeRecordData::recordName);
    return found == records->end() ? 0.0f : found->time;
}

const std::vector<TimeRecordData>* GameTimerTF::GetTimeRecordList(TimerType timer) const {
    return timeRecords.contains(timer) ? &timeRecords.at(timer) : nullptr;
}

void GameTimerTF::ClearTimeRecord(TimerType timer) {
    if (timeRecords.contains(timer)) timeRecords.at(timer).clear();
}

} // namespace game
