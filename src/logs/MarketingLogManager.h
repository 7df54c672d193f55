/// Tells marketing services what players do.
#pragma once

#include "core/Singleton.h"
#include "engine/objects/Routine.h"
#include "records/server/ShopRecords.h"
#include "records/server/WealthRecords.h"
#include "tables/TableEnum.h"

#include <vector>

namespace game {

class MarketingLogManager : public Singleton<MarketingLogManager> {
    friend Singleton;

public:
    // Start one service each. False where the device hasn't got it.

    // TODO: start the three services; these three bodies start none.
    bool InitializeAnalyticsTracker() { return false; }
    bool InitializeConversionTracker() { return false; }
    bool InitializeAttributionTracker() { return false; }

    // TODO: fire the events whose goal is one of these values.
    void CheckEvent(TableEnum::goalValueType goalType, const std::vector<std::int32_t>& value) {}

    // TODO: fire the events of that type.
    void CallEvent(TableEnum::eventLog eventLog) {}
    // TODO: tell the services.
    void OnBuyShopItem(const ShopGoodsInfo& goodsInfo, const RecordList<RewardInfo>& rewards) {}

    // Give the conversion tracker the player's id on that channel.

    // TODO: ask the channels.
    engine::Routine RequestAndSetFacebookProfile() { co_return; }
    engine::Routine RequestAndSetGoogleProfile() { co_return; }
    engine::Routine RequestAndSetTwitterProfile() { co_return; }

    // TODO: store it.
    bool useConversionTrackerDeepLink() const { return false; }
    void SetUseConversionTrackerDeepLink(bool isOn) {}

private:
    MarketingLogManager() = default;
};

} // namespace game
