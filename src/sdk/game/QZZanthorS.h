/// The game's view of the platform SDK. Reached through `Plugins::zanthorS()`.
#pragma once

#include "engine/base/NullableText.h"
#include "sdk/game/Language.h"

#include <functional>
#include <string>
#include <string_view>

namespace game {

class QZZanthorS {
public:
    /// The game's name among the maker's services; empty without the SDK.
    // TODO: ask the SDK.
    std::string GetGameCode() const { return {}; }

    /// The player's id; without the SDK the one that is stored on the device.
    std::string clientID() const;
    void SetClientID(std::string_view id);

    // TODO: ask the SDK where it is in use. These are the answers without it.
    std::string GetZTDeviceKey(std::string defaultValue = {}) const { return defaultValue; }
    std::string GetGameToken(std::string defaultValue) const { return defaultValue; }
    std::string GetCountryCode() const { return "KR"; }
    engine::NullableText GetRegion() const { return std::nullopt; }
    bool IsConnectedAnyChannel() const { return false; }
    bool IsAnyChannelConnected(int& channelCode, engine::NullableText& channelID) const {
        channelCode = 0;
        channelID.reset();
        return false;
    }

    // TODO: open the SDK's view in which a guest connects the account.
    void ShowChannelConnectView_Guest(const std::function<void()>& callback = nullptr) {
        if (callback) callback();
    }
    // TODO: open these views of the SDK too, and call back when they close.
    void ShowChannelConnectView_Default(const std::function<void()>& onViewClose) { onViewClose(); }
    void ShowChannelConnectView_Link(const std::function<void()>& onViewClose) { onViewClose(); }
    void ShowNoticeView_Intro(const std::function<void()>& onViewClose) { onViewClose(); }
    void ShowPromotionView(const std::function<void()>& onViewClose) { onViewClose(); }

    // TODO: open the two pages with the terms of sale.
    void ShowJpShopPolicyURL1() {}
    void ShowJpShopPolicyURL2() {}

    // Triggers show each of these once while the client runs.
    bool seenIntroNoticeView = false;
    bool seenPromotionView = false;

    /// Leaves a note for the crash reporter, if the configuration wants both.
    // TODO: open the SDK's page for coupons.
    void ShowCouponKit(const std::function<void()>& onViewClose) { onViewClose(); }

    // TODO: pass it to the crash reporter.
    void LeaveBreadcrumb(std::string_view breadcrumb) {}
    // TODO: pass it to the crash reporter.
    void LogHandledException(const std::exception& error) {}

    // TODO: open the guide's pages, and know when they show.
    void ShowGuideView(const std::function<void()>& closeCallback) { closeCallback(); }
    // TODO: show the page in the SDK's web view.
    bool ShowCommonWebView(const std::string& url, const std::function<void()>& onViewClose = nullptr) {
        if (onViewClose) onViewClose();
        return true;
    }
    bool webViewOpened() const { return false; }
    // TODO: tell the SDK.
    void SetLanguage(ZanthorS::Language language) {}
};

} // namespace game
