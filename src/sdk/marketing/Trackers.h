/// The three marketing services of a phone. They answer nothing that the game depends on, so an error of their native
/// side is logged and goes no further.
#pragma once

#include "core/ComponentEx.h"

#include <optional>

namespace game {

namespace NativeNames {
inline constexpr const char* AnalyticsTracker = "marketing.AnalyticsTracker";
inline constexpr const char* AttributionTracker = "marketing.AttributionTracker";
inline constexpr const char* ConversionTracker = "marketing.ConversionTracker";
} // namespace NativeNames

/// Counts how often the application is opened.
class AnalyticsTracker {
public:
    enum class LogLevel : std::int32_t { None, Error, Warning, Info, Debug, Trace };

    static bool IsInitialized();
    static void Initialize(const std::string& applicationID, LogLevel logLevel);
    static void SendEvent(const std::string& name);
};

/// Learns what the players do whom an advertisement has brought.
class ConversionTracker {
public:
    static void Initialize(const std::string& advertiserID, const std::string& conversionKey,
                           const std::string& packageName);
    static void SetAppAdTracking(bool isOn);
    static void SetDebugMode(bool isOn);
    static void SetUser(const std::string& userID, const std::string& userName);
    /// `channel` is "Facebook", "Google" or "Twitter"; the empty id says that the player has none there.
    static void SetChannelUserID(const std::string& channel, const std::string& userID);
    static void MeasureVisit();
    static void MeasureEvent(const std::string& name, std::optional<std::int32_t> level = {});

    /// The callbacks go to the ConversionTrackerListener on the object of that name.
    static void EnableCallbacks(const std::string& objectName);
    static void RegisterDeepLinkScheme(const std::string& scheme);
    /// Asks for the link that led to the installation.
    static void CheckForDeferredDeepLink();
};

/// Hears the conversion tracker's answers, and writes them to the log.
class ConversionTrackerListener : public ComponentEx {
    ENGINE_CLASS(ConversionTrackerListener, ComponentEx)

private:
    void OnDeepLinkReceived(const std::string& link);
    void OnDeepLinkFailed(const std::string& reason);
};

/// Learns which advertisement has brought a player. Its fields are set before its object becomes active.
class AttributionTracker : public ComponentEx {
    ENGINE_CLASS(AttributionTracker, ComponentEx)

public:
    void Initialize() const;
    static void SendEvent(const std::string& name, const std::string& argumentName, const std::string& argumentValue);

    std::string apiKey;
    std::string apiSecret;
    std::string socialApplicationID;
    bool initializeOnCreation = true;

protected:
    void OnCreate() override;
};

} // namespace game
