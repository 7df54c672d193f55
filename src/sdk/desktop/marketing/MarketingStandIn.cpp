/*
 * Collects marketing events in memory for three services, each a MarketingService that lives as
 * long as the process. A service has to be initialized first; until then KeepEvent drops what
 * comes. Settings go into `told`, and each event takes a copy of them along, so later changes
 * don't alter events already kept. Of the three, only the conversion tracker has natives that fill
 * `told`.
 */
#include "sdk/desktop/marketing/MarketingStandIn.h"

#include "sdk/desktop/StandIns.h"
#include "sdk/marketing/Trackers.h"

namespace game::Desktop {

namespace {

constexpr std::size_t MostMarketingEvents = 1000;

void KeepEvent(MarketingService& service, const std::string& name, std::map<std::string, std::string> values = {}) {
    if (!service.isInitialized) return;
    // Making room before adding keeps the list from growing past the limit: with 1000 events held,
    // the oldest goes and the new one becomes the thousandth.
    if (service.events.size() == MostMarketingEvents) service.events.pop_front();
    // insert never replaces a key that exists, so the event's own value wins over what the service
    // was told. An event with "level" 3 and a told "userId" ends up with both.
    values.insert(service.told.begin(), service.told.end());
    service.events.push_back({name, std::move(values)});
}

void AddConversionTracker(NativeRegistry& natives) {
    using Text = const std::string&;
    // Being static, the reference can be used in the lambdas below without a capture. It also
    // stays valid, as the service it belongs to is never destroyed before the process ends.
    static auto& told = ConversionService().told;
    natives.Class(NativeNames::ConversionTracker)
        .Static("initialize", [](Text, Text, Text) { ConversionService().isInitialized = true; })
        .Static("setAppAdTracking", [](bool isOn) { told["appAdTracking"] = isOn ? "on" : "off"; })
        .Static("setDebugMode", [](bool isOn) { told["debugMode"] = isOn ? "on" : "off"; })
        .Static("setUser",
                [](Text userID, Text userName) {
                    // Ids and names are overwritten, so events carry the user who was set last
                    // before them.
                    told["userId"] = userID;
                    told["userName"] = userName;
                })
        .Static("setChannelUserId", [](Text channel, Text userID) { told[channel] = userID; })
        .Static("measureVisit", [] { ConversionService().visits += ConversionService().isInitialized; })
        .Static("measureEvent", [](Text name) { KeepEvent(ConversionService(), name); })
        .Static("measureEvent",
                [](Text name, std::int32_t level) {
                    // This second form shares its name with the one above and differs in its
                    // arguments. The level is stored as text like every other value.
                    KeepEvent(ConversionService(), name, {{"level", std::to_string(level)}});
                })
        .Static("enableCallbacks", [](Text objectName) { told["listener"] = objectName; })
        .Static("registerDeepLinkScheme", [](Text scheme) { told["scheme"] = scheme; })
        .Static("checkForDeferredDeepLink",
                [] { PostEngineMessage(told["listener"], "OnDeepLinkFailed", "no link has led to a desktop"); });
}

} // namespace

MarketingService& AnalyticsService() {
    static MarketingService service;
    return service;
}

MarketingService& AttributionService() {
    static MarketingService service;
    return service;
}

MarketingService& ConversionService() {
    static MarketingService service;
    return service;
}

void AddMarketing(NativeRegistry& natives) {
    using Text = const std::string&;
    natives.Class(NativeNames::AnalyticsTracker)
        .Static("isInitialized", [] { return AnalyticsService().isInitialized; })
        .Static("initialize", [](Text, std::int32_t) { AnalyticsService().isInitialized = true; })
        .Static("sendEvent", [](Text name) { KeepEvent(AnalyticsService(), name); });
    natives.Class(NativeNames::AttributionTracker)
        .Static("initialize", [](Text, Text, Text) { AttributionService().isInitialized = true; })
        .Static("sendEvent",
                [](Text name, Text key, Text value) { KeepEvent(AttributionService(), name, {{key, value}}); });
    AddConversionTracker(natives);
}

} // namespace game::Desktop
