/*
 * Turns the rows of the event table into event objects and fires those that match when a login, a
 * completed quest or a purchase is reported. Initialization builds the list and the listener
 * through which the replies to "Login" and "CompleteQuest" arrive; CallEvent then picks events by
 * type and CheckEvent by goal. The trackers are started by separate calls. The conversion tracker
 * needs several answers from the channels, so it starts in a routine that sets its flag first,
 * because the profile requests do nothing without that flag.
 */
#include "logs/MarketingLogManager.h"

#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/util/Answer.h"
#include "engine/platform/Settings.h"
#include "logs/marketing/MarketingEventData.h"
#include "logs/marketing/MarketingSettings.h"
#include "net/packets/QuestPackets.h"
#include "records/server/ShopRecords.h"
#include "sdk/channels/Facebook.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"
#include "sdk/marketing/Trackers.h"
#include "tables/GTableMng.h"
#include "tables/rows/EventRows.h"

namespace game {

/// The manager is no component, so this one hears for it that the player is back.
class MarketingVisitCounter : public ComponentEx {
    ENGINE_CLASS(MarketingVisitCounter, ComponentEx)

protected:
    void OnFocus(bool gained) override {
        // Only the gain of focus counts, so leaving and coming back is one visit and not two.
        if (gained && MarketingLogManager::UseConversionTracker()) ConversionTracker::MeasureVisit();
    }
};

CLASS_TABLE(MarketingVisitCounter)
CLASS_TABLE(MarketingLogManager, METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", ZTLogPost), METHOD(OnRecvCompleteQuest),
            PROTOCOL_METHOD("CompleteQuest", ZTLogPost))

namespace {

// Shared by the getter and the setter below. With another text, the choice already stored on a
// device would no longer be found.
constexpr std::string_view DeepLinkKey = "USE_CONVERSION_TRACKER_DEEP_LINK";

// Hangs the new object under the manager's root. The name matters to callers whose tracker finds
// its listener by it.
engine::Ref<engine::GameObject> MakeTrackerObject(std::string name) {
    const engine::Ref<engine::GameObject> object = engine::GameObject::Make(std::move(name));
    object->SetParent(MarketingLogManager::rootHierarchy());
    return object;
}

// Asks one channel for the player's profile and waits until it has answered. idOfProfile is a
// pointer to the member that holds the id, so one body serves all three channels. The parameters
// are taken by value and copied into the callback, which therefore doesn't depend on the caller's
// variables.
template <class ChannelKit>
engine::Routine RequestAndSetProfile(std::string channel, auto idOfProfile) {
    if (!MarketingLogManager::UseConversionTracker()) co_return;
    const auto answer = Answer<bool>::Make();
    ChannelKit::RequestMyProfile([=, end = answer->Is(true)](const ZanthorS::Result& result, const auto& profile) {
        end();
        const bool isKnown = result.IsSuccess() && profile;
        // The tracker is told in either case: a failed request to Google, or a success without a
        // profile, sets the id of "Google" to the empty text.
        ConversionTracker::SetChannelUserID(channel,
                                            isKnown ? engine::TextOrEmpty(std::invoke(idOfProfile, *profile)) : "");
    });
    co_await answer;
}

} // namespace

// Both are defined here and not in the header, because the list's unique_ptr needs the complete
// MarketingEventData, which the header only declares.
MarketingLogManager::MarketingLogManager() = default;
MarketingLogManager::~MarketingLogManager() = default;

void MarketingLogManager::Initialization() {
    Singleton::Initialization();
    m_listener.reset(); // an owner has one listener at a time
    m_listener = std::make_unique<MessageListener>(*this);
    // A repeated Initialization would otherwise leave the old events in the list, and each would
    // fire twice.
    m_eventList.clear();
    for (const THEventLog* row : GTableMng::Instance().FindItems<THEventLog>([](const THEventLog&) { return true; })) {
        m_eventList.push_back(MarketingEventData::Create(row->eventType));
        // The table holds the comparison as a plain number, so its values must agree with those of
        // QuestData::CompareType.
        m_eventList.back()->SetData(row->eventType, row->goalValueType, row->goalValue,
                                    static_cast<QuestData::CompareType>(row->CompareType), row->itemType, row->ItemQty);
    }
}

void MarketingLogManager::Finalization() {
    // The listener goes before the base is finalized, so that no reply reaches a manager that is
    // half taken down.
    m_listener.reset();
    Singleton::Finalization();
}

// The services

bool MarketingLogManager::InitializeAnalyticsTracker() {
    // Also keeps a second call from sending app_open_event again.
    if (AnalyticsTracker::IsInitialized()) return false;
    AnalyticsTracker::Initialize(MarketingSettings::Get()->analyticsApplicationID, AnalyticsTracker::LogLevel::Info);
    AnalyticsTracker::SendEvent("app_open_event");
    return true;
}

bool MarketingLogManager::InitializeConversionTracker() {
    // The result says only that the routine was handed over, not that the profiles have been
    // answered.
    engine::AsyncStepExecutor::Start(StartConversionTracker());
    return true;
}

engine::Routine MarketingLogManager::StartConversionTracker() {
    // Must come before the profile requests, which return at once while this is false.
    m_useConversionTracker = true;
    const engine::AssetRef<MarketingSettings> settings = MarketingSettings::Get();
    ConversionTracker::Initialize(settings->advertiserID, settings->conversionKey, settings->packageName);
    ConversionTracker::SetAppAdTracking(true);
    // Takes both conditions: a debug build that talks to another server than "dev" leaves it off.
    ConversionTracker::SetDebugMode(Config::Instance().webServerTarget() == "dev" && Debug::isDebugBuild());
    rootHierarchy()->AddComponent<MarketingVisitCounter>();
    // One after the other, each awaited, so that the ids are set before the visit at the end is
    // measured.
    co_await RequestAndSetFacebookProfile();
    co_await RequestAndSetGoogleProfile();
    co_await RequestAndSetTwitterProfile();
    if (useConversionTrackerDeepLink()) {
        // The tracker is given this name for its callbacks, so the object must bear the same one
        // and exist before they are enabled.
        constexpr const char* ListenerName = "ConversionTrackerListener";
        MakeTrackerObject(ListenerName)->AddComponent<ConversionTrackerListener>();
        ConversionTracker::EnableCallbacks(ListenerName);
        ConversionTracker::RegisterDeepLinkScheme(settings->deepLinkScheme);
        ConversionTracker::CheckForDeferredDeepLink();
    }
    ConversionTracker::MeasureVisit();
}

bool MarketingLogManager::InitializeAttributionTracker() {
    const engine::AssetRef<MarketingSettings> settings = MarketingSettings::Get();
    const engine::Ref<engine::GameObject> object = MakeTrackerObject("AttributionTracker");
    // The component is added and given its keys while the object is inactive and
    // initializeOnCreation is off, so the tracker starts with the explicit Initialize below, when
    // the keys are in place.
    object->SetActive(false);
    const engine::Ref<AttributionTracker> tracker = object->AddComponent<AttributionTracker>();
    tracker->apiKey = settings->attributionKey;
    tracker->apiSecret = settings->attributionSecret;
    tracker->socialApplicationID = settings->socialApplicationID;
    tracker->initializeOnCreation = false;
    object->SetActive(true);
    tracker->Initialize();
    m_useAttributionTracker = true;
    return true;
}

bool MarketingLogManager::useConversionTrackerDeepLink() const {
    // A stored number other than 1 counts as off.
    return engine::Settings::GetInt(DeepLinkKey) == 1;
}

void MarketingLogManager::SetUseConversionTrackerDeepLink(bool isOn) {
    engine::Settings::SetInt(DeepLinkKey, isOn ? 1 : 0);
}

engine::Routine MarketingLogManager::RequestAndSetFacebookProfile() {
    return RequestAndSetProfile<ZanthorS::Facebook>("Facebook", &ZanthorS::FacebookProfile::FacebookID);
}

engine::Routine MarketingLogManager::RequestAndSetGoogleProfile() {
    return RequestAndSetProfile<ZanthorS::Google>("Google", &ZanthorS::GoogleProfile::GoogleID);
}

engine::Routine MarketingLogManager::RequestAndSetTwitterProfile() {
    return RequestAndSetProfile<ZanthorS::Twitter>("Twitter", &ZanthorS::TwitterProfile::TwitterID);
}

// The events

void MarketingLogManager::CallEvent(TableEnum::eventLog type) {
    // The goal isn't looked at here: a matching type is enough.
    for (const auto& event : m_eventList)
        if (event->eventType() == type) event->CallEvent();
}

void MarketingLogManager::CheckEvent(TableEnum::goalValueType goalType, const std::vector<std::int32_t>& value) {
    for (const auto& event : m_eventList)
        if (event->goalValue().condition == goalType && event->IsValid(value)) event->CallEvent();
}

// Gathers the bought item and the rewards into one list, without characters. Goods 1001 with the
// rewards 2002 and a character give 1001 and 2002. As the list is checked once, an event fires at
// most once for a purchase, even if both items meet its goal.
void MarketingLogManager::OnBuyShopItem(const ShopGoodsInfo& goodsInfo, const RecordList<RewardInfo>& rewards) {
    std::vector<std::int32_t> itemIDs;
    if (goodsInfo.goodsTypeAsEnum() != TableEnum::ItemType::Char) itemIDs.push_back(goodsInfo.goodsValue);
    for (const auto& reward : rewards)
        if (reward->itemType != TableEnum::ItemType::Char) itemIDs.push_back(reward->itemID);
    CheckEvent(TableEnum::goalValueType::ItemID, itemIDs);
}

void MarketingLogManager::OnRecvLogin(const HttpResponsePacket& reply) {
    if (reply.IsSuccess()) CallEvent(TableEnum::eventLog::login);
}

void MarketingLogManager::OnRecvCompleteQuest(const CompleteQuestResponse& reply) {
    // One reply can name several quests; they are checked together, so an event fires at most once
    // for it.
    if (reply.IsSuccess()) CheckEvent(TableEnum::goalValueType::QuestID, reply.qID);
}

} // namespace game
