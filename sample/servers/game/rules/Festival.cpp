#include "sample/servers/game/rules/Festival.h"

#include "core/time/TimeManager.h"
#include "sample/servers/game/Calendar.h"

namespace standin {

namespace {

struct FirstWeek {
    ENGINE_RECORD(FirstWeek)
    std::int64_t start = 0;
};
CLASS_TABLE(FirstWeek, FIELD(start))

} // namespace

std::int64_t FestivalEnd(Call& call) {
    constexpr std::int64_t Week = game::TimeManager::WeekSecond;
    const std::int64_t weekStart = Calendar::At(call.now).weekStart;
    std::int64_t& first = call.Own<FirstWeek>().start;
    if (first == 0) first = weekStart;
    return weekStart - (weekStart - first) % (4 * Week) + 3 * Week;
}

bool FestivalRuns(Call& call) {
    return call.now < FestivalEnd(call);
}

bool IsOfFestival(const game::THStageList& stage) {
    return stage.stageType == game::TableEnum::StageType::Event ||
           stage.stageType == game::TableEnum::StageType::EventRental;
}

} // namespace standin
