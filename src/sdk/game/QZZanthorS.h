/// The game's view of the platform SDK. Reached through `Plugins::zanthorS()`.
///
/// With `Config::useZanthorS` off, the questions get fixed answers and nothing is reported. The views don't ask the
/// switch.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/objects/Ref.h"
#include "sdk/game/Language.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace game {

class ZanthorSRuleTable;

namespace ZanthorS {
class ChannelConnectOption;
class ChannelConnectViewConfiguration;
class CouponViewConfiguration;
enum class UIViewState : std::int32_t;
} // namespace ZanthorS

class QZZanthorS {
public:
    /// True for a view that closed, false for one that failed. May be empty.
    using CloseWebViewCallback = std::function<void(bool)>;

    static constexpr const char* KEY_CLIENT_ID = "ClientID";
    static constexpr const char* NONE = "none";
    static constexpr const char* EMPTY = "";
    static constexpr std::int32_t FakeADLocation = 100;

    /// Loaded at its first use, not with the facade: the log's own hook leaves breadcrumbs here.
    const ZanthorSRuleTable& ruleTable();
    void SetRuleTable(const engine::Ref<ZanthorSRuleTable>& table);

    /// The player's id; without the SDK the one that is stored on the device.
    std::string clientID() const;
    void SetClientID(std::string_view id);

    bool IsConnected(std::int32_t channelCode) const;
    bool IsConnected(std::int32_t channelCode, engine::NullableText& channelID) const;
    bool IsGoogleConnected() const;
    bool IsGameCenterConnected() const;
    bool IsFacebookConnected() const;
    bool IsTwitterConnected() const;
    bool IsConnectedAnyChannel() const;
    /// Gives the first connected channel of those that the device's platform has; otherwise 0 and none.
    bool IsAnyChannelConnected(std::int32_t& channelCode, engine::NullableText& channelID) const;
    bool HasCancelOption(std::span<const ZanthorS::ChannelConnectOption> channelConnectOptions) const;

    std::string GetZTDeviceKey(std::string defaultValue = EMPTY) const;
    /// The game's name among the maker's services.
    std::string GetGameCode() const;
    std::string GetCountryCode() const;
    std::string GetGameToken(std::string defaultValue) const;
    engine::NullableText GetRegion() const;
    void SetLanguage(ZanthorS::Language language);

    // For the crash reporter.

    void LogHandledException(const std::exception& exception);
    /// Needs `Config::leaveBreadcrumb` too.
    void LeaveBreadcrumb(std::string_view breadcrumb);
    void ReportCustomLog(std::string_view logName, std::string_view logDescription);

    // The SDK's own views. One callback is held at a time: a view that is asked for drops that of the one before.

    bool ShowUIView(std::int32_t location, CloseWebViewCallback onViewClose = nullptr);
    void ShowCustomerSupportView(CloseWebViewCallback onViewClose = nullptr);
    void ShowReviewView(CloseWebViewCallback onViewClose = nullptr);
    void ShowPromotionView(CloseWebViewCallback onViewClose = nullptr);
    void ShowNoticeView_Intro(CloseWebViewCallback onViewClose = nullptr);
    void ShowNoticeView_InGame(CloseWebViewCallback onViewClose = nullptr);
    void ShowGuideView(CloseWebViewCallback onViewClose = nullptr);
    void ShowGuideView(const std::string& menuID, CloseWebViewCallback onViewClose);
    /// The callback gets true if the player wants to quit.
    void ShowExitView(CloseWebViewCallback onViewClose = nullptr);
    void ShowChannelConnectView(std::int32_t location, CloseWebViewCallback onViewClose = nullptr);
    void ShowChannelConnectView_Default(CloseWebViewCallback onViewClose = nullptr);
    void ShowChannelConnectView_Guest(CloseWebViewCallback onViewClose = nullptr);
    void ShowChannelConnectView_Link(CloseWebViewCallback onViewClose = nullptr);
    void ShowCouponKit(CloseWebViewCallback onViewClose = nullptr);
    bool ShowCommonWebView(const std::string& url, CloseWebViewCallback onViewClose = nullptr);
    void ShowTermsOfServiceWebView();
    void ShowIntroTermsOfServiceWebView();
    void ShowPrivacyPolicyWebView();
    void ShowCommunity();
    void ShowJpShopPolicyURL1();
    void ShowJpShopPolicyURL2();

    /// What every view reports to.
    void OnViewCallback(ZanthorS::UIViewState viewState);
    /// From asking for a view until it has closed or failed.
    bool webViewOpened() const { return m_webViewOpened; }

    // Triggers show each of these once while the client runs.
    bool seenPromotionView = false;
    bool seenIntroNoticeView = false;

private:
    /// Takes the callback. False where no view can be shown: it has then been reported as closed.
    bool BeginView(CloseWebViewCallback onViewClose);
    void SetLoadingIndicatorShown(bool isShown);

    CloseWebViewCallback m_onViewClose;
    bool m_webViewOpened = false;
    bool m_showsLoadingIndicator = false;
    engine::Ref<ZanthorSRuleTable> m_ruleTable;
    std::shared_ptr<ZanthorS::ChannelConnectViewConfiguration> m_channelConnectViewConfiguration;
    std::shared_ptr<ZanthorS::CouponViewConfiguration> m_couponViewConfiguration;
};

} // namespace game
