#include "sdk/marketing/Trackers.h"

#include "engine/base/Log.h"
#include "sdk/native/Native.h"

namespace game {

CLASS_TABLE(ConversionTrackerListener, METHOD(OnDeepLinkReceived), METHOD(OnDeepLinkFailed))
CLASS_TABLE(AttributionTracker, FIELD(apiKey), FIELD(apiSecret), FIELD(socialApplicationID),
            FIELD(initializeOnCreation))

namespace {

template <class Answer = void>
Answer CallTracker(const char* tracker, std::string_view method, const auto&... arguments) {
    try {
        return NativeClass(tracker).Call<Answer>(method, arguments...);
    } catch (const NativeError& error) {
        engine::Log::Exception(error, tracker);
        return Answer();
    }
}

} // namespace

// Analytics

bool AnalyticsTracker::IsInitialized() {
    return CallTracker<bool>(NativeNames::AnalyticsTracker, "isInitialized");
}

void AnalyticsTracker::Initialize(const std::string& applicationID, LogLevel logLevel) {
    CallTracker(NativeNames::AnalyticsTracker, "initialize", applicationID, logLevel);
}

void AnalyticsTracker::SendEvent(const std::string& name) {
    CallTracker(NativeNames::AnalyticsTracker, "sendEvent", name);
}

// Conversions

void ConversionTracker::Initialize(const std::string& advertiserID, const std::string& conversionKey,
                                   const std::string& packageName) {
    CallTracker(NativeNames::ConversionTracker, "initialize", advertiserID, conversionKey, packageName);
}

void ConversionTracker::SetAppAdTracking(bool isOn) {
    CallTracker(NativeNames::ConversionTracker, "setAppAdTracking", isOn);
}

void ConversionTracker::SetDebugMode(bool isOn) {
    CallTracker(NativeNames::ConversionTracker, "setDebugMode", isOn);
}

void ConversionTracker::SetUser(const std::string& userID, const std::string& userName) {
    CallTracker(NativeNames::ConversionTracker, "setUser", userID, userName);
}

void ConversionTracker::SetChannelUserID(const std::string& channel, const std::string& userID) {
    CallTracker(NativeNames::ConversionTracker, "setChannelUserId", channel, userID);
}

void ConversionTracker::MeasureVisit() {
    CallTracker(NativeNames::ConversionTracker, "measureVisit");
}

void ConversionTracker::MeasureEvent(const std::string& name, std::optional<std::int32_t> level) {
    if (level) return CallTracker(NativeNames::ConversionTracker, "measureEvent", name, *level);
    CallTracker(NativeNames::ConversionTracker, "measureEvent", name);
}

void ConversionTracker::EnableCallbacks(const std::string& objectName) {
    CallTracker(NativeNames::ConversionTracker, "enableCallbacks", objectName);
}

void ConversionTracker::RegisterDeepLinkScheme(const std::string& scheme) {
    CallTracker(NativeNames::ConversionTracker, "registerDeepLinkScheme", scheme);
}

void ConversionTracker::CheckForDeferredDeepLink() {
    CallTracker(NativeNames::ConversionTracker, "checkForDeferredDeepLink");
}

void ConversionTrackerListener::OnDeepLinkReceived(const std::string& link) {
    // What follows a link's path may hold a code.
    engine::Log::Info("[ConversionTracker] deferred deep link: " + link.substr(0, link.find_first_of("?#")));
}

void ConversionTrackerListener::OnDeepLinkFailed(const std::string& reason) {
    engine::Log::Info("[ConversionTracker] no deferred deep link: " + reason);
}

// Attribution

void AttributionTracker::OnCreate() {
    ComponentEx::OnCreate();
    if (initializeOnCreation) Initialize();
}

void AttributionTracker::Initialize() const {
    CallTracker(NativeNames::AttributionTracker, "initialize", apiKey, apiSecret, socialApplicationID);
}

void AttributionTracker::SendEvent(const std::string& name, const std::string& argumentName,
                                   const std::string& argumentValue) {
    CallTracker(NativeNames::AttributionTracker, "sendEvent", name, argumentName, argumentValue);
}

} // namespace game
