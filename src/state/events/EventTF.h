/// The timed events of stages and of the shop, the player's state in them, and the banners that announce them.
#pragma once

#include "core/ITFBase.h"
#include "engine/base/NullableText.h"
#include "net/http/ListeningComponent.h"
#include "records/server/EventRecords.h"
#include "records/stages/StageData.h"

#include <unordered_set>

namespace game {

struct EventBannerResponse;
struct EventInfoResponseBundle;
struct LoginResponse;
struct UserEventStateResponseBundle;

class EventTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(EventTF, ListeningComponent)

public:
    using EventRef = std::shared_ptr<EventInfo>;
    using Events = std::vector<EventRef>;
    using Stages = std::vector<std::shared_ptr<StageData>>;

    const Events& eventList() const { return m_events; }
    void SetEventList(Events events);
    // Null for none.
    EventRef GetEventInfo(std::int64_t eventNo) const;
    std::shared_ptr<UserEventState> GetUserEventState(std::int64_t eventNo) const;

    // By the events that were running when the list came.

    bool HasDoingStageEvent(std::int32_t stage) const;
    bool HasEventsByArea(std::int32_t areaID) const;
    bool HasEventsByChapter(std::int32_t chapterID) const;

    // By the events that run at this moment.

    Events GetDoingStageEventList(std::int32_t stage) const;
    /// An event that names the stage counts before one for all stages.
    EventRef GetFirstDoingEvent_TicketDiscount(std::int32_t stage) const;
    bool HasDoingOrComingShopEvent(std::int64_t goodsID) const;
    bool HasDoingShopEvent(EventInfo::Type eventType, std::int64_t goodsID) const;
    Events GetDoingShopEventList(std::int64_t goodsID) const;
    /// Whether the player has had all that events offer with the goods now.
    bool HasUsedUpShopEvent(std::int64_t goodsID) const;
    /// False once the player has used up what the event offers.
    bool CheckUserEventState(const EventInfo& eventInfo) const;

    /// The event stages that the player can enter in the chosen world.
    const Stages& GetEventStages();
    bool HasEventStages() { return !GetEventStages().empty(); }

    const std::vector<std::shared_ptr<EventBannerInfo>>& bannerList() const { return m_banners; }
    std::string eventBannerVersion() const { return m_bannerVersionCode.value_or(""); }
    std::int32_t GetEventBannerPromotionCount() const;
    /// With `checkTime` the server is asked once a day; the callback hears of a request that wasn't sent as a failure.
    void RequestEventBanner(bool checkTime, std::function<void(bool succeeded)> callback = nullptr) const;
    /// With `isNewWhenShowPopup` the popup comes by itself, and so once a day at most. `onClose` runs either way: with
    /// false if there was no popup.
    engine::Routine RequestEventBannerAndShowPopup(bool isNewWhenShowPopup,
                                                   std::function<void(bool)> onClose = nullptr);

private:
    bool OffersGoods(const EventInfo& event, std::int64_t goodsID) const;
    bool IsBannerPopupDue(bool isNewWhenShowPopup) const;
    /// Notes the day of a popup that comes by itself. False if it may not open now.
    bool ClaimBannerPopup(bool isNewWhenShowPopup);

    void OnReceiveLogin(const LoginResponse& response);
    void OnReceiveEventList(const EventInfoResponseBundle& response);
    void OnReceiveUserEventState(const UserEventStateResponseBundle& response);
    void OnReceiveGetEventBanner(const EventBannerResponse& response);

    Events m_events;
    std::vector<std::shared_ptr<UserEventState>> m_states;
    /// Found when it is first asked for: the reply that brings the events may bring the day that they run on as well.
    mutable std::optional<std::unordered_set<std::int32_t>> m_stagesWithEvents;
    engine::NullableText m_bannerVersionCode;
    std::vector<std::shared_ptr<EventBannerInfo>> m_banners;
    bool m_hasFreshBanners = false; // until they could be shown: the scene may end meanwhile

    Stages m_eventStages;
    /// The time of the unlock tree and the world group that they were found in; none when the events have changed
    /// since.
    std::optional<std::pair<std::int64_t, std::int32_t>> m_eventStagesOf;
};

} // namespace game
