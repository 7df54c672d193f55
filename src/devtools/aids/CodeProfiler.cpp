#include "devtools/aids/CodeProfiler.h"

#include "core/time/TimeUtility.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/Heap.h"

#include <chrono>

namespace game {

namespace {

std::int64_t TicksNow() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    return std::chrono::duration_cast<Ticks>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

} // namespace

CodeProfiler::profileInfo& CodeProfiler::Start(const std::string& name) {
    profileInfo& info = m_dicProfile[name];
    ++info.callCount;
    info.beginTime = TicksNow();
    return info;
}

void CodeProfiler::StartBlock(const std::string& name) {
    if (enableProfiler) Start(name).isTick = false;
}

void CodeProfiler::EndBlock(const std::string& name) {
    if (!enableProfiler || !m_dicProfile.contains(name)) return;
    profileInfo& info = m_dicProfile[name];
    info.accumulateTime += static_cast<float>(TicksNow() - info.beginTime) / 10000.0f;
}

void CodeProfiler::StartTick(const std::string& name) {
    if (!enableProfiler) return;
    if (!m_dicProfile.contains(name)) m_dicProfile[name].currentMemory = static_cast<std::int64_t>(engine::HeapBytes());
    Start(name).isTick = true;
}

void CodeProfiler::EndTick(const std::string& name) {
    ResetAccum(name);
}

void CodeProfiler::StartAccum(const std::string& name) {
    if (enableProfiler) Start(name).isTick = true;
}

void CodeProfiler::ResetAccum(const std::string& name) {
    if (enableProfiler) m_dicProfile.erase(name);
}

void CodeProfiler::Report() {
    if (!enableProfiler) return;
    const float now = TimeUtility::GetEngineTime();
    if (lastUpdateTime == 0.0f) lastUpdateTime = now;
    if (now - lastUpdateTime < 1.0f) return;
    lastUpdateTime = now;
    if (m_dicProfile.empty()) return;
    m_report.clear();
    for (auto entry = m_dicProfile.begin(); entry != m_dicProfile.end(); ++entry) {
        profileInfo& info = entry.value();
        if (info.isTick) continue;
        const double average = info.callCount == 0 ? 0.0 : info.accumulateTime / info.callCount;
        m_report +=
            engine::Format("Time Profile Function {0} - Call Count : {1}, accumulateTime : {2}ms, Ave Tick : {3}ms\r\n",
                           entry.key(), info.callCount, info.accumulateTime, average);
        info.callCount = 0;
        info.accumulateTime = 0.0;
    }
}

} // namespace game
