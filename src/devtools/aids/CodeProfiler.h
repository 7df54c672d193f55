/// Times stretches of code by name, for a developer who puts the calls in while looking for what is slow.
#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

class CodeProfiler : public Singleton<CodeProfiler> {
public:
    struct profileInfo {
        std::int64_t beginTime = 0; ///< When it was last started, in ticks of 100 ns.
        std::int32_t callCount = 0;
        double accumulateTime = 0.0;    ///< In milliseconds.
        bool isTick = false;            ///< Such a one isn't reported.
        std::int64_t currentMemory = 0; ///< Bytes in use when a tick was first started.
    };

    // Blocks add up until the next report. An end without a start does nothing.
    void StartBlock(const std::string& name);
    void EndBlock(const std::string& name);
    // A tick is forgotten at its end.
    void StartTick(const std::string& name);
    void EndTick(const std::string& name);
    // These add up until they are reset.
    void StartAccum(const std::string& name);
    void EndAccum(const std::string& name) { EndBlock(name); }
    void ResetAccum(const std::string& name);

    /// Writes a line for each block to `sb`, once a second at most.
    void Report();

    const engine::OrderedMap<std::string, profileInfo>& dicProfile() const { return m_dicProfile; }
    const std::string& sb() const { return m_report; }

    /// While it is off, no call does anything.
    bool enableProfiler = true;

private:
    friend Singleton;
    CodeProfiler() = default;

    profileInfo& Start(const std::string& name);

    engine::OrderedMap<std::string, profileInfo> m_dicProfile;
    float lastUpdateTime = 0.0f;
    std::string m_report;
};

} // namespace game
