// The sample's events. They are held anew each week, so that it has some whenever it is played.

#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/ResponseBundles.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Festival.h"
#include "sample/servers/game/Handlers.h"

namespace standin {

using namespace game;

namespace {

constexpr std::array<std::string_view, 4> Languages = {"en", "ko", "ja", "zh"};

struct WeeklyEvent {
    EventInfo::Type type;
    std::int32_t value;
    std::vector<std::int32_t> stages;
    std::array<const char*, Languages.size()> titles;
};

const WeeklyEvent WeeklyEvents[] = {
    {EventInfo::Type::TicketDiscount, 3, {1010102}, {"Light Steps", "가벼운 발걸음", "かろやかな足どり", "轻快的脚步"}},
    {EventInfo::Type::EventStage, 0, {1010301, 1010302}, {"Blossom Festival", "꽃 축제", "花まつり", "繁花庆典"}},
};

template <class Request>
void TellEvents(Call& call, const Request&, EventInfoResponseBundle& reply) {
    const Calendar calendar = Calendar::At(call.now);
    const auto spoken = std::ranges::find(Languages, call.account().language);
    const auto language = static_cast<std::size_t>(spoken == Languages.end() ? 0 : spoken - Languages.begin());

    reply.events = std::make_shared<AllEventInfo>();
    for (const WeeklyEvent& weekly : WeeklyEvents) {
        if (weekly.type == EventInfo::Type::EventStage && !FestivalRuns(call)) continue;
        EventInfo& event = *reply.events->events.emplace_back(std::make_shared<EventInfo>());
        event.eventNo = std::ssize(reply.events->events);
        event.eventType = static_cast<std::int32_t>(weekly.type);
        event.eventValue = weekly.value;
        event.startTime = calendar.weekStart;
        event.endTime = calendar.weekEnd - 1;
        event.endHour = 23;
        event.eneMin = 59;
        event.targetStages = weekly.stages;
        event.title = Base64String::FromText(weekly.titles[language]);
    }
}

// TODO: the banners of the events.
void GetEventBanner(Call&, const GetEventBannerRequest&, EventBannerResponse&) {}

} // namespace

void AddEventHandlers(Handlers& handlers) {
    handlers.Add(GetEventBanner);
    handlers.Add(TellEvents<LoginRequest>);
    handlers.Add(TellEvents<RenewTimeRequest>);
}

} // namespace standin
