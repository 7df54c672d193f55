#include "sdk/game/Configuration.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

namespace {

struct IConfiguration : KitImplementation {
    std::string VERSION() const override { return "0.0.0"; }
    virtual NativeText GetSDKVersion() { return {}; }
    virtual NativeText GetGameCode() { return {}; }
    virtual void SetGameCode(const NativeText& gameCode) {}
    virtual NativeText GetZone() { return {}; }
    virtual void SetZone(const NativeText& zone) {}
    virtual NativeText GetMarket() { return {}; }
    virtual void SetMarket(const NativeText& market) {}
    virtual bool GetUseLog() { return true; }
    virtual void SetUseLog(bool use) {}
    virtual bool GetUsePush() { return true; }
    virtual void SetUsePush(bool use) {}
    virtual std::int32_t GetHttpTimeOutSec() { return 0; }
    virtual void SetHttpTimeOutSec(std::int32_t sec) {}
    virtual bool GetUseFacebookLoginViewInApp() { return false; }
    virtual void SetUseFacebookLoginViewInApp(bool use) {}
    virtual Language GetLanguage() { return Language::None; }
    virtual void SetLanguage(Language language) {}
    virtual NativeText GetCustomLanguage() { return {}; }
    virtual void SetCustomLanguage(const NativeText& customLanguage) {}
    virtual bool GetUseFixedPlayerId() { return false; }
    virtual void SetUseFixedPlayerId(bool use) {}
    virtual NativeText GetPORTAL2Url() { return {}; }
    virtual void SetPORTAL2Url(const NativeText& url) {}
    virtual NativeText GetLocalizedLevel() { return {}; }
    virtual void SetLocalizedLevel(const NativeText& localizedLevel) {}
    virtual std::int32_t GetOTPLength() { return 0; }
    virtual void SetOTPLength(std::int32_t otpLength) {}
    virtual std::int32_t GetOTPLifeCycle() { return 0; }
    virtual void SetOTPLifeCycle(std::int32_t otpLifeCycle) {}
    virtual std::int32_t GetOTPHistoryPeriod() { return 0; }
    virtual void SetOTPHistoryPeriod(std::int32_t otpHistoryPeriod) {}
    virtual bool GetIsHiddenNoticeTitleBar() { return false; }
    virtual void SetIsHiddenNoticeTitleBar(bool isHidden) {}
    virtual bool GetIsInReview() { return false; }
    virtual void SetIsInReview(bool isInReview) {}
};

struct ConfigurationPlatform final : IConfiguration {};

struct ConfigurationAndroid final : AndroidKit<IConfiguration> {
    ConfigurationAndroid() : AndroidKit("Configuration", NativeVersion::Read) {}

    NativeText GetSDKVersion() override { return Call<NativeText>("ztg_configuration_getSDKVersion"); }
    NativeText GetGameCode() override { return Call<NativeText>("ztg_configuration_getGameCode"); }
    void SetGameCode(const NativeText& gameCode) override { Call("ztg_configuration_setGameCode", gameCode); }
    NativeText GetZone() override { return Call<NativeText>("ztg_configuration_getZone"); }
    void SetZone(const NativeText& zone) override { Call("ztg_configuration_setZone", zone); }
    NativeText GetMarket() override { return Call<NativeText>("ztg_configuration_getMarket"); }
    void SetMarket(const NativeText& market) override { Call("ztg_configuration_setMarket", market); }
    bool GetUseLog() override { return Call<bool>("ztg_configuration_getUseLog"); }
    void SetUseLog(bool use) override { Call("ztg_configuration_setUseLog", use); }
    bool GetUsePush() override { return Call<bool>("ztg_configuration_getUsePush"); }
    void SetUsePush(bool use) override { Call("ztg_configuration_setUsePush", use); }
    std::int32_t GetHttpTimeOutSec() override { return Call<std::int32_t>("ztg_configuration_getHttpTimeOutSec"); }
    void SetHttpTimeOutSec(std::int32_t sec) override { Call("ztg_configuration_setHttpTimeOutSec", sec); }
    bool GetUseFacebookLoginViewInApp() override {
        NotSupported();
        return true;
    }
    void SetUseFacebookLoginViewInApp(bool use) override { NotSupported(); }
    Language GetLanguage() override { return Call<Language>("ztg_configuration_getLanguage"); }
    void SetLanguage(Language language) override { Call("ztg_configuration_setLanguage", language); }
    NativeText GetCustomLanguage() override { return Call<NativeText>("ztg_configuration_getCustomLanguage"); }
    void SetCustomLanguage(const NativeText& customLanguage) override {
        Call("ztg_configuration_setCustomLanguage", customLanguage);
    }
    bool GetUseFixedPlayerId() override { return Call<bool>("ztg_configuration_getUseFixedPlayerId"); }
    void SetUseFixedPlayerId(bool use) override { Call("ztg_configuration_setUseFixedPlayerId", use); }
    NativeText GetPORTAL2Url() override { return Call<NativeText>("ztg_configuration_getPORTAL2Url"); }
    void SetPORTAL2Url(const NativeText& url) override { Call("ztg_configuration_setPORTAL2Url", url); }
    NativeText GetLocalizedLevel() override { return Call<NativeText>("ztg_configuration_getLocalizedLevel"); }
    void SetLocalizedLevel(const NativeText& localizedLevel) override {
        Call("ztg_configuration_setLocalizedLevel", localizedLevel);
    }
    std::int32_t GetOTPLength() override { return Call<std::int32_t>("ztg_configuration_getOTPLength"); }
    void SetOTPLength(std::int32_t otpLength) override { Call("ztg_configuration_setOTPLength", otpLength); }
    std::int32_t GetOTPLifeCycle() override { return Call<std::int32_t>("ztg_configuration_getOTPLifeCycle"); }
    void SetOTPLifeCycle(std::int32_t otpLifeCycle) override {
        Call("ztg_configuration_setOTPLifeCycle", otpLifeCycle);
    }
    std::int32_t GetOTPHistoryPeriod() override { return Call<std::int32_t>("ztg_configuration_getOTPHistoryPeriod"); }
    void SetOTPHistoryPeriod(std::int32_t otpHistoryPeriod) override {
        Call("ztg_configuration_setOTPHistoryPeriod", otpHistoryPeriod);
    }
    bool GetIsHiddenNoticeTitleBar() override { return Call<bool>("ztg_configuration_getIsHiddenNoticeTitleBar"); }
    void SetIsHiddenNoticeTitleBar(bool isHidden) override {
        Call("ztg_configuration_setIsHiddenNoticeTitleBar", isHidden);
    }
    bool GetIsInReview() override {
        NotSupported();
        return false;
    }
    void SetIsInReview(bool isInReview) override { NotSupported(); }
    bool GetUseChannelConnectionModified() { return Call<bool>("ztg_configuration_getUseChannelConnectionModified"); }

    static void NotSupported() { Log::Debug("[ConfigurationAndroid] not supported API"); }
};

constinit Kit<IConfiguration, ConfigurationAndroid, ConfigurationPlatform> configurationKit("Configuration");

} // namespace

std::string Configuration::GetNativePluginVersion() {
    return configurationKit->VERSION();
}

NativeText Configuration::GetSDKVersion() {
    return configurationKit.Guarded(&IConfiguration::GetSDKVersion);
}

NativeText Configuration::GetGameCode() {
    return configurationKit.Guarded(&IConfiguration::GetGameCode);
}

void Configuration::SetGameCode(const NativeText& gameCode) {
    configurationKit.Guarded(&IConfiguration::SetGameCode, gameCode);
}

NativeText Configuration::GetZone() {
    return configurationKit.Guarded(&IConfiguration::GetZone);
}

void Configuration::SetZone(const NativeText& zone) {
    configurationKit.Guarded(&IConfiguration::SetZone, zone);
}

NativeText Configuration::GetMarket() {
    return configurationKit.Guarded(&IConfiguration::GetMarket);
}

void Configuration::SetMarket(const NativeText& market) {
    configurationKit.Guarded(&IConfiguration::SetMarket, market);
}

bool Configuration::GetUseLog() {
    return configurationKit.Guarded(&IConfiguration::GetUseLog);
}

void Configuration::SetUseLog(bool use) {
    configurationKit.Guarded(&IConfiguration::SetUseLog, use);
}

bool Configuration::GetUsePush() {
    return configurationKit.Guarded(&IConfiguration::GetUsePush);
}

void Configuration::SetUsePush(bool use) {
    configurationKit.Guarded(&IConfiguration::SetUsePush, use);
}

std::int32_t Configuration::GetHttpTimeOutSec() {
    return configurationKit.Guarded(&IConfiguration::GetHttpTimeOutSec);
}

void Configuration::SetHttpTimeOutSec(std::int32_t sec) {
    configurationKit.Guarded(&IConfiguration::SetHttpTimeOutSec, sec);
}

bool Configuration::GetUseFacebookLoginViewInApp() {
    return configurationKit.Guarded(&IConfiguration::GetUseFacebookLoginViewInApp);
}

void Configuration::SetUseFacebookLoginViewInApp(bool use) {
    configurationKit.Guarded(&IConfiguration::SetUseFacebookLoginViewInApp, use);
}

Language Configuration::GetLanguage() {
    return configurationKit.Guarded(&IConfiguration::GetLanguage);
}

void Configuration::SetLanguage(Language language) {
    configurationKit.Guarded(&IConfiguration::SetLanguage, language);
}

NativeText Configuration::GetCustomLanguage() {
    return configurationKit.Guarded(&IConfiguration::GetCustomLanguage);
}

void Configuration::SetCustomLanguage(const NativeText& customLanguage) {
    configurationKit.Guarded(&IConfiguration::SetCustomLanguage, customLanguage);
}

bool Configuration::GetUseFixedPlayerID() {
    return configurationKit.Guarded(&IConfiguration::GetUseFixedPlayerId);
}

void Configuration::SetUseFixedPlayerID(bool use) {
    configurationKit.Guarded(&IConfiguration::SetUseFixedPlayerId, use);
}

NativeText Configuration::GetPORTAL2Url() {
    return configurationKit.Guarded(&IConfiguration::GetPORTAL2Url);
}

void Configuration::SetPORTAL2Url(const NativeText& url) {
    configurationKit.Guarded(&IConfiguration::SetPORTAL2Url, url);
}

NativeText Configuration::GetLocalizedLevel() {
    return configurationKit.Guarded(&IConfiguration::GetLocalizedLevel);
}

void Configuration::SetLocalizedLevel(const NativeText& localizedLevel) {
    configurationKit.Guarded(&IConfiguration::SetLocalizedLevel, localizedLevel);
}

std::int32_t Configuration::GetOTPLength() {
    return configurationKit.Guarded(&IConfiguration::GetOTPLength);
}

void Configuration::SetOTPLength(std::int32_t otpLength) {
    configurationKit.Guarded(&IConfiguration::SetOTPLength, otpLength);
}

std::int32_t Configuration::GetOTPLifeCycle() {
    return configurationKit.Guarded(&IConfiguration::GetOTPLifeCycle);
}

void Configuration::SetOTPLifeCycle(std::int32_t otpLifeCycle) {
    configurationKit.Guarded(&IConfiguration::SetOTPLifeCycle, otpLifeCycle);
}

std::int32_t Configuration::GetOTPHistoryPeriod() {
    return configurationKit.Guarded(&IConfiguration::GetOTPHistoryPeriod);
}

void Configuration::SetOTPHistoryPeriod(std::int32_t otpHistoryPeriod) {
    configurationKit.Guarded(&IConfiguration::SetOTPHistoryPeriod, otpHistoryPeriod);
}

bool Configuration::GetIsHiddenNoticeTitleBar() {
    return configurationKit.Guarded(&IConfiguration::GetIsHiddenNoticeTitleBar);
}

void Configuration::SetIsHiddenNoticeTitleBar(bool isHidden) {
    configurationKit.Guarded(&IConfiguration::SetIsHiddenNoticeTitleBar, isHidden);
}

bool Configuration::GetIsInReview() {
    return configurationKit.Guarded(&IConfiguration::GetIsInReview);
}

void Configuration::SetIsInReview(bool isInReview) {
    configurationKit.Guarded(&IConfiguration::SetIsInReview, isInReview);
}

} // namespace game::ZanthorS
