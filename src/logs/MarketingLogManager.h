/// Starts the three marketing services, and tells two of them what players do. Each row of `THEventLog` is an event,
/// which is fired by its type or when its goal is met, as often as that happens.
#pragma once

#include "core/Singleton.h"
#include "engine/objects/Routine.h"
#include "net/http/MessageListener.h"
#include "records/server/ServerRecord.h"
#include "tables/TableEnum.h"

#include <vector>

namespace game {

class MarketingEventData;
struct CompleteQuestResponse;
struct RewardInfo;
struct ShopGoodsInfo;

class MarketingLogManager : public Singleton<MarketingLogManager>, public IMessageListener {
    ENGINE_RECORD(MarketingLogManager)

public:
    ~MarketingLogManager() override;

    /// The tables must be loaded.
    void Initialization() override;
    void Finalization() override;

    // Each starts one service for the rest of the process.

    /// False when it runs already.
    bool InitializeAnalyticsTracker();
    bool InitializeConversionTracker();
    bool InitializeAttributionTracker();
    static bool UseConversionTracker() { return Instance().m_useConversionTracker; }
    static bool UseAttributionTracker() { return Instance().m_useAttributionTracker; }

    /// Stored for the device: the conversion tracker's next start asks for the link that led to the installation.
    bool useConversionTrackerDeepLink() const;
    void SetUseConversionTrackerDeepLink(bool isOn);

    // Give the conversion tracker the player's id on that channel, or the empty text.

    engine::Routine RequestAndSetFacebookProfile();
    engine::Routine RequestAndSetGoogleProfile();
    engine::Routine RequestAndSetTwitterProfile();

    /// Fires every event of that type.
    void CallEvent(TableEnum::eventLog type);
    /// Fires every event with a goal of that type that one of the values meets.
    void CheckEvent(TableEnum::goalValueType goalType, const std::vector<std::int32_t>& value);
    /// Checks the goals that name an item against what was bought.
    void OnBuyShopItem(const ShopGoodsInfo& goodsInfo, const RecordList<RewardInfo>& rewards);

    const engine::ClassTable& GetClass() const override { return Class(); }
    MessageListener* Listener() override { return m_listener.get(); }

private:
    friend Singleton;
    MarketingLogManager();

    engine::Routine StartConversionTracker();
    void OnRecvLogin(const HttpResponsePacket& reply);
    void OnRecvCompleteQuest(const CompleteQuestResponse& reply);

    std::unique_ptr<MessageListener> m_listener;
    std::vector<std::unique_ptr<MarketingEventData>> m_eventList;
    bool m_useConversionTracker = false;
    bool m_useAttributionTracker = false;
};

} // namespace game
