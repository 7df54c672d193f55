#include "sample/servers/game/rules/Festival.h"

#include "sample/servers/game/Calendar.h"

namespace standin {

namespace {

struct FirstWeek {
    ENGINE_RECORD(FirstWeek)
    std::int64_t start = 0;
};
CLASS_TABLE(FirstWeek, FIELD(start))

} // namespace

bool FestivalRuns(Call& call) {
    const Calendar calendar = Calendar::At(call.now);
    std::int64_t& first = call.Own<FirstWeek>().start;
    if (first == 0) first = calendar.weekStart;
    return (calendar.weekStart - first) / (calendar.weekEnd - calendar.weekStart) % 4 != 3;
}

bool IsOfFestival(const game::THStageList& stage) {
    return stage.stageType == game::TableEnum::StageType::Event ||
           stage.stageType == game::TableEnum::StageType::EventRental;
}

} // namespace standin
