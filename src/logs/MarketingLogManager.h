/// Tells marketing services what players do.
#pragma once

#include "core/Singleton.h"

namespace game {

class MarketingLogManager : public Singleton<MarketingLogManager> {
    friend Singleton;

public:
    // Start one service each. False where the device hasn't got it.

    // TODO: start the three services; these three bodies start none.
    bool InitializeAnalyticsTracker() { return false; }
    bool InitializeConversionTracker() { return false; }
    bool InitializeAttributionTracker() { return false; }

private:
    MarketingLogManager() = default;
};

} // namespace game
