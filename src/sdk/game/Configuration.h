/// Settings of the platform SDK. The native side keeps them; while no engine runs they read as empty and can't be set.
#pragma once

#include "engine/base/NullableText.h"
#include "sdk/game/Language.h"

namespace game::ZanthorS {

class Configuration {
public:
    /// The version of the game's side of the SDK.
    static constexpr const char* VERSION = "4.4.0.2";

    static std::string GetBridgePluginVersion() { return VERSION; }
    static std::string GetNativePluginVersion();

    static engine::NullableText GetSDKVersion();
    static engine::NullableText GetGameCode();
    static void SetGameCode(const engine::NullableText& gameCode);
    /// "dev" or "real".
    static engine::NullableText GetZone();
    static void SetZone(const engine::NullableText& zone);
    static engine::NullableText GetMarket();
    static void SetMarket(const engine::NullableText& market);
    /// Whether the SDK writes its debug lines and warnings to the log.
    static bool GetUseLog();
    static void SetUseLog(bool use);
    static bool GetUsePush();
    static void SetUsePush(bool use);
    static std::int32_t GetHttpTimeOutSec();
    static void SetHttpTimeOutSec(std::int32_t sec);
    static bool GetUseFacebookLoginViewInApp();
    static void SetUseFacebookLoginViewInApp(bool use);
    static Language GetLanguage();
    static void SetLanguage(Language language);
    static engine::NullableText GetCustomLanguage();
    static void SetCustomLanguage(const engine::NullableText& customLanguage);
    static bool GetUseFixedPlayerID();
    static void SetUseFixedPlayerID(bool use);
    static engine::NullableText GetPORTAL2Url();
    static void SetPORTAL2Url(const engine::NullableText& url);
    static engine::NullableText GetLocalizedLevel();
    static void SetLocalizedLevel(const engine::NullableText& localizedLevel);
    static std::int32_t GetOTPLength();
    static void SetOTPLength(std::int32_t otpLength);
    static std::int32_t GetOTPLifeCycle();
    static void SetOTPLifeCycle(std::int32_t otpLifeCycle);
    static std::int32_t GetOTPHistoryPeriod();
    static void SetOTPHistoryPeriod(std::int32_t otpHistoryPeriod);
    static bool GetIsHiddenNoticeTitleBar();
    static void SetIsHiddenNoticeTitleBar(bool isHidden);
    static bool GetIsInReview();
    static void SetIsInReview(bool isInReview);
};

} // namespace game::ZanthorS
