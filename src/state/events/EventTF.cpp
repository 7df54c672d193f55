#include "state/events/EventTF.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "core/scene/CurrentScene.h"
#include "core/time/TimeManager.h"
#include "core/util/Answer.h"
#include "net/http/ForShow.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/ResponseBundles.h"
#include "screens/events/EventBannerPopup.h"
#include "screens/lobby/LobbyUI.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "ui/framework/manager/ViewInFront.h"

namespace game {

// clang-format off
CLASS_TABLE(EventTF,
            METHOD(OnReceiveLogin), PROTOCOL_METHOD("Login", First),
            METHOD(OnReceiveEventList), FOR_SHOW,
                PROTOCOL_METHOD("BuyGoods", First), PROTOCOL_METHOD("GetGoodsList", First),
                PROTOCOL_METHOD("RenewTime", First), PROTOCOL_METHOD("NonSyncPVPEnterLobby", First),
                PROTOCOL_METHOD("SyncPVPEnterLobby", First), PROTOCOL_METHOD("FinishStage", First),
                PROTOCOL_METHOD("NonSyncPVPFinish", First), PROTOCOL_METHOD("SyncPVPFinish", First),
                PROTOCOL_METHOD("CompleteGeneralPage", First), PROTOCOL_METHOD("CompleteLegendPage", First),
                PROTOCOL_METHOD("MurrowTrainEnterLobby", First), PROTOCOL_METHOD("MurrowTrainFinish", First),
            METHOD(OnReceiveUserEventState), PROTOCOL_METHOD("BuyGoods", Second),
            METHOD(OnReceiveGetEventBanner), PROTOCOL_METHOD("GetEventBanner", First))
// clang-format on

namespace {

constexpr const char* LastBannerTimeKey = "lastEventBannerTime";

template <class Match>
EventTF::EventRef FirstEvent(const EventTF::Events& events, Match match) {
    const auto found = std::ranges::find_if(events, [&](const EventTF::EventRef& event) { return match(*event); });
    return found == events.end() ? nullptr : *found;
}

template <class Match>
EventTF::Events AllEvents(EventTF::Events events, Match match) {
    std::erase_if(events, [&](const EventTF::EventRef& event) { return !match(*event); });
    return events;
}

} // namespace

void EventTF::SetEventList(Events events) {
    m_events = std::move(events);
    m_eventStagesOf.reset();
    m_stagesWithEvents.reset();
}

bool EventTF::HasDoingStageEvent(std::int32_t stage) const {
    if (!m_stagesWithEvents) {
        m_stagesWithEvents.emplace();
        for (const EventRef& event : m_events)
            if (event->IsStageEventType() && event->IsDoingEvent())
                m_stagesWithEvents->insert(event->targetStages.begin(), event->targetStages.end());
    }
    return m_stagesWithEvents->contains(stage);
}

EventTF::EventRef EventTF::GetEventInfo(std::int64_t eventNo) const {
    return FirstEvent(m_events, [=](const EventInfo& event) { return event.eventNo == eventNo; });
}

std::shared_ptr<UserEventState> EventTF::GetUserEventState(std::int64_t eventNo) const {
    const auto found = std::ranges::find(m_states, eventNo, &UserEventState::eventNo);
    return found == m_states.end() ? nullptr : *found;
}

bool EventTF::HasEventsByArea(std::int32_t areaID) const {
    return std::ranges::any_of(StageTF::GetStageListItemsByAreaID(areaID),
                               [this](const THStageList* stage) { return HasDoingStageEvent(stage->key); });
}

bool EventTF::HasEventsByChapter(std::int32_t chapterID) const {
    return std::ranges::any_of(StageTF::GetStageListItemsByChapterID(chapterID),
                               [this](const THStageList* stage) { return HasDoingStageEvent(stage->key); });
}

EventTF::Events EventTF::GetDoingStageEventList(std::int32_t stage) const {
    return AllEvents(m_events, [=](const EventInfo& event) {
        return event.IsStageEventType() && event.IsDoingEvent() && event.HasStage(stage);
    });
}

EventTF::EventRef EventTF::GetFirstDoingEvent_TicketDiscount(std::int32_t stage) const {
    const Events discounts = AllEvents(m_events, [](const EventInfo& event) {
        return event.type() == EventInfo::Type::TicketDiscount && event.IsDoingEvent();
    });
    if (EventRef own = FirstEvent(discounts, [=](const EventInfo& event) { return event.HasStage(stage); })) return own;
    return FirstEvent(discounts, [](const EventInfo& event) { return !event.HasTargetStage(); });
}

bool EventTF::OffersGoods(const EventInfo& event, std::int64_t goodsID) const {
    return event.HasGoods(goodsID) && CheckUserEventState(event);
}

bool EventTF::HasDoingOrComingShopEvent(std::int64_t goodsID) const {
    return std::ranges::any_of(m_events, [&](const EventRef& event) {
        return event->IsShopEventType() && (event->IsDoingEvent() || event->IsComingEvent()) &&
               OffersGoods(*event, goodsID);
    });
}

bool EventTF::HasDoingShopEvent(EventInfo::Type eventType, std::int64_t goodsID) const {
    return std::ranges::any_of(m_events, [&](const EventRef& event) {
        return event->type() == eventType && event->IsDoingEvent() && OffersGoods(*event, goodsID);
    });
}

EventTF::Events EventTF::GetDoingShopEventList(std::int64_t goodsID) const {
    return AllEvents(m_events, [&](const EventInfo& event) {
        return event.IsShopEventType() && event.IsDoingEvent() && OffersGoods(event, goodsID);
    });
}

bool EventTF::HasUsedUpShopEvent(std::int64_t goodsID) const {
    const bool hasHadOne = std::ranges::any_of(m_events, [&](const EventRef& event) {
        return event->IsDoingEvent() && event->HasGoods(goodsID) && !CheckUserEventState(*event);
    });
    return hasHadOne && GetDoingShopEventList(goodsID).empty();
}

bool EventTF::CheckUserEventState(const EventInfo& eventInfo) const {
    if (eventInfo.type() != EventInfo::Type::ShopFirstRewardX2) return true;
    const std::shared_ptr<UserEventState> state = GetUserEventState(eventInfo.eventNo);
    return !state || state->ConvertExValToShopEventStateList().empty();
}

const EventTF::Stages& EventTF::GetEventStages() {
    const engine::Ref<StageTF> stages = FindHolder<StageTF>();
    if (!stages || !stages->unlocked()) return m_eventStages;
    const std::pair source(stages->unlocked()->GetRefreshed().lastUpdatedTime(), stages->worldGroup());
    const auto hasEnded = [](const std::shared_ptr<StageData>& stage) { return stage->endTime < ServerNow(); };
    if (m_eventStagesOf == source && std::ranges::none_of(m_eventStages, hasEnded)) return m_eventStages;

    m_eventStagesOf = source;
    m_eventStages.clear();
    for (const THStageList* row : StageTF::GetStageListItemsByWorldGroup(stages->worldGroup())) {
        if (!stages->IsAreaUnlocked(row->area)) continue;
        const EventRef offer = FirstEvent(m_events, [row](const EventInfo& event) {
            return event.type() == EventInfo::Type::EventStage && event.HasStage(row->key);
        });
        if (!offer || offer->endTime < ServerNow()) continue;
        m_eventStages.emplace_back(std::make_shared<StageData>())->Set(row, offer->endTime);
    }
    return m_eventStages;
}

std::int32_t EventTF::GetEventBannerPromotionCount() const {
    return static_cast<std::int32_t>(std::ranges::count_if(m_banners, &EventBannerInfo::IsPromotion));
}

void EventTF::RequestEventBanner(bool checkTime, std::function<void(bool)> callback) const {
    GetEventBannerRequest request;
    request.eventBannerVersion = eventBannerVersion();
    SessionManager::Instance().RequestHttpPostWithCooltime(
        !checkTime, request, [callback = std::move(callback)](const HttpRequestResult& outcome) {
            if (callback) callback(outcome.result);
        });
}

engine::Routine EventTF::RequestEventBannerAndShowPopup(bool isNewWhenShowPopup, std::function<void(bool)> onClose) {
    const CurrentScene scene;
    const engine::Ref<EventTF> self = this; // the caller runs it, and may outlast a return to the title
    const auto answer = Answer<bool>::Make();
    RequestEventBanner(true, answer->Receiver());
    const bool succeeded = (co_await answer).value_or(false);

    if (self && succeeded) m_hasFreshBanners = true;
    const auto claimTurn = [self, isNewWhenShowPopup] { return self && self->ClaimBannerPopup(isNewWhenShowPopup); };
    if (self && !scene.IsOver() && IsBannerPopupDue(isNewWhenShowPopup))
        co_await EventBannerPopup::OpenView(std::move(onClose), claimTurn);
    else if (onClose)
        onClose(false);
}

bool EventTF::IsBannerPopupDue(bool isNewWhenShowPopup) const {
    if (GetEventBannerPromotionCount() == 0) return false;
    if (!isNewWhenShowPopup) return true;
    return m_hasFreshBanners && !TimeManager::Instance()->IsToday(UserPlayerPrefs::GetLong(LastBannerTimeKey));
}

bool EventTF::ClaimBannerPopup(bool isNewWhenShowPopup) {
    // The day's banners keep their turn if the player has opened something meanwhile.
    if (isNewWhenShowPopup && !UI::FindViewInFront<LobbyUI>()) return false;
    if (!IsBannerPopupDue(isNewWhenShowPopup)) return false;
    m_hasFreshBanners = false;
    if (isNewWhenShowPopup) UserPlayerPrefs::SetLong(LastBannerTimeKey, ServerNow());
    return true;
}

void EventTF::OnReceiveLogin(const LoginResponse& response) {
    if (!response.IsSuccess()) return;
    if (response.events) SetEventList(response.events->events);
    m_states = response.eventSt;
}

void EventTF::OnReceiveEventList(const EventInfoResponseBundle& response) {
    if (response.IsSuccess() && response.events) SetEventList(response.events->events);
}

void EventTF::OnReceiveUserEventState(const UserEventStateResponseBundle& response) {
    if (!response.IsSuccess()) return;
    for (const auto& state : response.eventSt) {
        const auto held = std::ranges::find(m_states, state->eventNo, &UserEventState::eventNo);
        if (held == m_states.end())
            m_states.push_back(state);
        else
            *held = state;
    }
}

void EventTF::OnReceiveGetEventBanner(const EventBannerResponse& response) {
    if (!response.IsSuccess() || m_bannerVersionCode == response.eventBannerVersion) return;
    m_bannerVersionCode = response.eventBannerVersion;
    m_banners = response.bannerList;
}

} // namespace game
