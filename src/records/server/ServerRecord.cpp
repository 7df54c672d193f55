/*
 * Gives the records the current server time, or 0 without a TimeManager.
 */
#include "records/server/ServerRecord.h"

#include "core/time/TimeManager.h"

namespace game {

std::int64_t ServerNow() {
    const engine::Ref<TimeManager> clock = TimeManager::Instance();
    return clock ? clock->now() : 0;
}

} // namespace game
