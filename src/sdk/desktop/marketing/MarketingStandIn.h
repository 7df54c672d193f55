/// Where the marketing events end on a desktop: three lists in memory. The services' keys aren't kept.
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>

namespace game::Desktop {

struct MarketingEvent {
    std::string name;
    /// What the service had been told when the event came, and the event's own values.
    std::map<std::string, std::string> values;
};

struct MarketingService {
    bool isInitialized = false; ///< it takes no events and no visits before
    std::map<std::string, std::string> told;
    std::int32_t visits = 0;
    std::deque<MarketingEvent> events; ///< the last thousand, the oldest first
};

MarketingService& AnalyticsService();
MarketingService& AttributionService();
MarketingService& ConversionService();

} // namespace game::Desktop
