/*
 * Holds a fixed table of events, from which EventsNow picks those that run and EntryCost takes a
 * stage's price.
 */
#include "sample/servers/game/rules/WeeklyEvents.h"

#include "sample/servers/game/rules/DoubledPurchase.h"
#include "sample/servers/game/rules/Festival.h"

namespace standin {

using namespace game;

namespace {

const WeeklyEvent WeeklyEvents[] = {
    {EventInfo::Type::TicketDiscount,
     3,
     {1010102},
     "",
     {"Light Steps: less energy", "가벼운 발걸음: 에너지 할인", "軽い足どり：エネルギー割引",
      "轻快的脚步：体力消耗减少"}},
    {EventInfo::Type::EventStage, 0, {1010301, 1010302}, "", {"Blossom Festival", "꽃 축제", "花まつり", "繁花庆典"}},
    {EventInfo::Type::ShopFirstRewardX2,
     0,
     {},
     GoodsOfDoubling(),
     {"Twice the Sparkle", "두 배로 반짝", "きらめき2倍", "双倍闪耀"}},
};

} // namespace

std::vector<const WeeklyEvent*> EventsNow(Call& call) {
    std::vector<const WeeklyEvent*> events;
    // The pointers lead into the static table, so they stay valid. Event stages depend on the
    // festival; the other types run at any time.
    for (const WeeklyEvent& event : WeeklyEvents)
        if (event.type != EventInfo::Type::EventStage || FestivalRuns(call)) events.push_back(&event);
    return events;
}

std::int32_t EntryCost(Call& call, const THStageList& stage) {
    // A discount's value is the new price itself, not what comes off: stage 1010102 costs 3,
    // whatever its row says.
    for (const WeeklyEvent* event : EventsNow(call))
        if (event->type == EventInfo::Type::TicketDiscount && std::ranges::count(event->stages, stage.key) > 0)
            return event->value;
    return stage.requireTicketCount;
}

} // namespace standin
