/*
 * Writes the SDK's log lines through the engine's log and sends game logs to the native side.
 * Debug and Warning ask Configuration for the switch at each call, so a change takes effect at
 * once. SendGameLog writes its debug line first and then calls the kit's implementation, which
 * does nothing without a native side.
 */
#include "sdk/core/Log.h"

#include "engine/base/Log.h"
#include "sdk/core/Kit.h"
#include "sdk/game/Configuration.h"

namespace game::ZanthorS {

namespace {

struct ILog : KitImplementation {
    virtual void SendGameLog(std::int32_t logId, std::int32_t detailId, const NativeText& pcSeq,
                             const engine::JsonValue& logDataDic) {}
};

struct LogPlatform final : ILog {};

struct LogAndroid final : AndroidKit<ILog> {
    LogAndroid() : AndroidKit("Log") {}

    void SendGameLog(std::int32_t logId, std::int32_t detailId, const NativeText& pcSeq,
                     const engine::JsonValue& logDataDic) override {
        // The map crosses to the native side as one JSON text.
        Call("ztg_log_sendGameLog", logId, detailId, pcSeq, Utils::ToJson(logDataDic));
    }
};

// Has no version, so making the implementation writes no version line.
constinit Kit<ILog, LogAndroid, LogPlatform> logKit("Log");

} // namespace

void Log::Debug(std::string_view message) {
    if (Configuration::GetUseLog()) engine::Log::Info(message);
}

void Log::Warning(std::string_view message) {
    if (Configuration::GetUseLog()) engine::Log::Warning(message);
}

// Ignores the log switch, so errors are written even when the other SDK lines are off.
void Log::Error(std::string_view message) {
    engine::Log::Error(message);
}

void Log::SendGameLog(std::int32_t logId, std::int32_t detailId, const engine::NullableText& pcSeq,
                      const engine::JsonValue& logDataDic) {
    // The map shows by its size alone: its values name the player and the device.
    logKit
        .Logged("SendGameLog logId:{0}, detailId:{1}, pcSeq:{2}, logDataDic:{3} entries", logId, detailId, pcSeq,
                logDataDic.GetMembers().size())
        .SendGameLog(logId, detailId, pcSeq, logDataDic);
}

} // namespace game::ZanthorS
