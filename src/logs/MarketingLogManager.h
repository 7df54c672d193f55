/// Tells marketing services what players do.
#pragma once

#include "core/Singleton.h"

namespace game {

class MarketingLogManager : public Singleton<MarketingLogManager> {
    friend Singleton;

public:
    // Start one service each. False where the device hasn't got it.

    bool InitializeAnalyticsTracker() { return false; }
    bool InitializeConversionTracker() { return false; }
    bool InitializeAttributionTracker() { return false; }

private:
    MarketingLogManager() = default;
};

} // namespace game
