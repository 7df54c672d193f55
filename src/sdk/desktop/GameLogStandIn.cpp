/*
 * Collects what ztg_log_sendGameLog is given in one queue, which GameLogs() shares with its
 * callers.
 */
#include "sdk/desktop/GameLogStandIn.h"

#include "sdk/desktop/StandIns.h"

namespace game::Desktop {

namespace {

constexpr size_t MostGameLogs = 1000;

void KeepGameLog(std::int32_t logId, std::int32_t detailId, const NativeText& pcSeq, const NativeText& data) {
    // Room is made before adding, so log 1001 pushes out the first and the size stays at 1000.
    if (GameLogs().size() == MostGameLogs) GameLogs().pop_front();
    GameLogs().push_back({logId, detailId, pcSeq, data});
}

} // namespace

std::deque<GameLog>& GameLogs() {
    static std::deque<GameLog> logs;
    return logs;
}

void AddGameLog(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("Log")).Static("ztg_log_sendGameLog", &KeepGameLog);
}

} // namespace game::Desktop
