/*
 * Links each SDK setting to a pair of native functions that read and write one shared SdkSettings
 * object, so a value set through them is seen at once by whoever asks SdkSettings::Current().
 */
#include "sdk/desktop/ConfigurationStandIn.h"

#include "sdk/desktop/StandIns.h"

namespace game::Desktop {

SdkSettings& SdkSettings::Current() {
    // Never destroyed, so the references that the registered functions hold stay valid to the end
    // of the run.
    static SdkSettings& settings = *new SdkSettings;
    return settings;
}

void AddConfiguration(NativeRegistry& natives) {
    NativeRegistry::Members& kit = natives.Class(NativeNames::Kit("Configuration"));
    kit.Field("VERSION", Version)
        .Static("ztg_configuration_getSDKVersion", [] { return Version; })
        .Static("ztg_configuration_getUseChannelConnectionModified", [] { return false; });

    // The setting's own type becomes the getter's result and the setter's parameter, so changing a
    // field's type in SdkSettings changes both signatures. "Zone" gives ztg_configuration_getZone
    // and ztg_configuration_setZone.
    const auto add = [&kit]<class Value>(const std::string& name, Value& setting) {
        kit.Static("ztg_configuration_get" + name, [&setting] { return setting; })
            .Static("ztg_configuration_set" + name, [&setting](Value value) { setting = std::move(value); });
    };
    SdkSettings& settings = SdkSettings::Current();
    add("GameCode", settings.gameCode);
    add("Zone", settings.zone);
    add("Market", settings.market);
    add("UseLog", settings.useLog);
    add("UsePush", settings.usePush);
    add("HttpTimeOutSec", settings.httpTimeOutSec);
    add("Language", settings.language);
    add("CustomLanguage", settings.customLanguage);
    add("UseFixedPlayerId", settings.useFixedPlayerId);
    add("PORTAL2Url", settings.portal2Url);
    add("LocalizedLevel", settings.localizedLevel);
    add("OTPLength", settings.otpLength);
    add("OTPLifeCycle", settings.otpLifeCycle);
    add("OTPHistoryPeriod", settings.otpHistoryPeriod);
    add("IsHiddenNoticeTitleBar", settings.isHiddenNoticeTitleBar);
}

} // namespace game::Desktop
