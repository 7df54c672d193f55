// The sample's events. They are held anew each week, so that it has some whenever it is played.

#include "core/time/TimeManager.h"
#include "engine/base/NumberParse.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/Spoken.h"
#include "sample/servers/game/rules/DoubledPurchase.h"
#include "sample/servers/game/rules/Festival.h"
#include "tables/rows/EventRows.h"

namespace standin {

using namespace game;

namespace {

struct WeeklyEvent {
    EventInfo::Type type;
    std::int32_t value;
    std::vector<std::int32_t> stages;
    std::string extraValue;
    Wording titles;
};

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

template <class Request>
void TellEvents(Call& call, const Request&, EventInfoResponseBundle& reply) {
    const Calendar calendar = Calendar::At(call.now);
    reply.events = std::make_shared<AllEventInfo>();
    for (const WeeklyEvent& weekly : WeeklyEvents) {
        if (weekly.type == EventInfo::Type::EventStage && !FestivalRuns(call)) continue;
        EventInfo& event = *reply.events->events.emplace_back(std::make_shared<EventInfo>());
        event.eventNo = NumberOfEvent(call, weekly.type);
        event.eventType = static_cast<std::int32_t>(weekly.type);
        event.eventValue = weekly.value;
        event.extraValue = weekly.extraValue;
        event.startTime = calendar.weekStart;
        event.endTime = calendar.weekEnd - 1;
        event.endHour = 23;
        event.eneMin = 59;
        event.targetStages = weekly.stages;
        event.title = Spoken(call, weekly.titles);
    }
}

/// For the result's badge.
void TellEventsOfStage(Call& call, const FinishStageRequest& request, FinishStageResponse& reply) {
    reply.events = std::make_shared<AllSimpleEventInfo>();
    for (const WeeklyEvent& weekly : WeeklyEvents)
        if (weekly.type != EventInfo::Type::EventStage && std::ranges::count(weekly.stages, request.stageID) > 0)
            reply.events->apEvents.push_back(
                std::make_shared<SimpleEventInfo>(SimpleEventInfo{.eNo = NumberOfEvent(call, weekly.type),
                                                                  .eType = static_cast<std::int32_t>(weekly.type),
                                                                  .title = Spoken(call, weekly.titles)}));
}

/// The times of a row are the first and the last day of the week on which it shows; Monday is 1.
void GetEventBanner(Call& call, const GetEventBannerRequest& request, EventBannerResponse& reply) {
    const std::int64_t weekStart = Calendar::At(call.now).weekStart;
    reply.eventBannerVersion = std::to_string(weekStart);
    if (request.eventBannerVersion == reply.eventBannerVersion) return;

    const auto endOf = [weekStart](std::string_view day) {
        return weekStart + engine::ParseInt32(day).value_or(0) * TimeManager::DaySecond;
    };
    for (const THEventBanner* row : call.tables.All<THEventBanner>())
        reply.bannerList.push_back(std::make_shared<EventBannerInfo>(
            EventBannerInfo{.nKey = row->key,
                            .UILinkType = static_cast<std::int32_t>(row->UILinkType),
                            .name = std::string(row->name),
                            .step = row->step,
                            .startTime = endOf(row->startTime) - TimeManager::DaySecond,
                            .endTime = endOf(row->endTime) - 1,
                            .bannerImg = std::string(row->bannerImg),
                            .directBtn = std::string(row->directBtn),
                            .desc = std::string(row->desc),
                            .questID = row->questID}));
}

} // namespace

void AddEventHandlers(Handlers& handlers) {
    handlers.Add(GetEventBanner);
    handlers.Add(TellEvents<LoginRequest>);
    handlers.Add(TellEvents<RenewTimeRequest>);
    handlers.Add(TellEvents<FinishStageRequest>);
    handlers.Add(TellEventsOfStage);
}

} // namespace standin
