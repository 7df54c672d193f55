// What the client is told of the events, and the banners that announce them.

#include "core/time/TimeManager.h"
#include "engine/base/NumberParse.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/DoubledPurchase.h"
#include "sample/servers/game/rules/Festival.h"
#include "sample/servers/game/rules/WeeklyEvents.h"
#include "tables/rows/EventRows.h"

namespace standin {

using namespace game;

namespace {

constexpr std::string_view FestivalBanner = "BANNER_FESTIVAL";

/// A client may ask again long after the week's end, so what simply goes on then is told with a later one. The doubled
/// purchase of the next week is another.
std::int64_t EndOf(Call& call, EventInfo::Type type) {
    if (type == EventInfo::Type::EventStage) return FestivalEnd(call);
    const std::int64_t weekEnd = Calendar::At(call.now).weekEnd;
    return type == EventInfo::Type::ShopFirstRewardX2 ? weekEnd : weekEnd + TimeManager::WeekSecond;
}

template <class Request>
void TellEvents(Call& call, const Request&, EventInfoResponseBundle& reply) {
    const Calendar calendar = Calendar::At(call.now);
    reply.events = std::make_shared<AllEventInfo>();
    for (const WeeklyEvent* weekly : EventsNow(call)) {
        EventInfo& event = *reply.events->events.emplace_back(std::make_shared<EventInfo>());
        event.eventNo = NumberOfEvent(call, weekly->type);
        event.eventType = static_cast<std::int32_t>(weekly->type);
        event.eventValue = weekly->value;
        event.extraValue = weekly->extraValue;
        event.startTime = calendar.weekStart;
        event.endTime = EndOf(call, weekly->type) - 1;
        event.endHour = 23;
        event.eneMin = 59;
        event.targetStages = weekly->stages;
        event.title = Spoken(call, weekly->titles);
    }
}

/// For the result's badge.
void TellEventsOfStage(Call& call, const FinishStageRequest& request, FinishStageResponse& reply) {
    reply.events = std::make_shared<AllSimpleEventInfo>();
    for (const WeeklyEvent* weekly : EventsNow(call))
        if (weekly->type != EventInfo::Type::EventStage && std::ranges::count(weekly->stages, request.stageID) > 0)
            reply.events->apEvents.push_back(
                std::make_shared<SimpleEventInfo>(SimpleEventInfo{.eNo = NumberOfEvent(call, weekly->type),
                                                                  .eType = static_cast<std::int32_t>(weekly->type),
                                                                  .title = Spoken(call, weekly->titles)}));
}

/// The times of a row are the first and the last day of the week on which it shows; Monday is 1.
void GetEventBanner(Call& call, const GetEventBannerRequest& request, EventBannerResponse& reply) {
    const std::int64_t weekStart = Calendar::At(call.now).weekStart;
    reply.eventBannerVersion = std::to_string(weekStart);
    if (request.eventBannerVersion == reply.eventBannerVersion) return;

    const auto endOf = [weekStart](std::string_view day) {
        return weekStart + engine::ParseInt32(day).value_or(0) * TimeManager::DaySecond;
    };
    for (const THEventBanner* row : call.tables.All<THEventBanner>()) {
        if (row->name == FestivalBanner && !FestivalRuns(call)) continue;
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
