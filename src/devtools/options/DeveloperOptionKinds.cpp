// The options of the developer's view. Templates name them with their group: "Main.CDNURL".

#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "devtools/options/SetSelectable.h"
#include "engine/content/Resources.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "tables/localize/LocalizeTable.h"

namespace game::DeveloperOption {

// The kinds with a rule of their own.

class BundleAddressField : public SetInputField {
public:
    void ResetValue() override {
        SetPrefValue(Config::Instance().defaultAssetBundleURL());
        Set();
    }
};

class ZoneChoice : public SetDropDownByString {
    std::vector<std::string> GetOptionNames() const override { return Config::Instance().definedCDNZones(); }
};

class LanguageChoice : public SetDropDownByString {
    std::vector<std::string> GetOptionNames() const override {
        std::vector<std::string> keys;
        if (const auto table = engine::Resources::Load<LocalizeTable>(LocalizeTable::RESOURCE_PATH))
            for (const LocalizeInfo& language : table->data())
                keys.push_back(language.key());
        return keys;
    }
};

class BundleSourceChoice : public SetDropDownByEnum<DownloadAssetBundleFromType> {
    bool NeedsToShowObjects() const override { return chosen() != DownloadAssetBundleFromType::None; }
};

/// Stands first in its view: with the built-in configuration it resets those that follow.
class ConfigurationChoice : public SetDropDownByEnum<SetConfigurationsBy> {
    void SetValue(const std::int32_t& value, engine::ChangeEvent event) override {
        SetDropDownByEnum::SetValue(value, event);
        if (chosen() == SetConfigurationsBy::BuiltIn) Config::Instance().ResetTestConfigValues(false, false);
    }
    bool NeedsToShowObjects() const override { return chosen() == SetConfigurationsBy::CDN; }
};

class ServerTargetChoice : public SetDropDownByString {
    std::vector<std::string> GetOptionNames() const override {
        const engine::Ref<MainFrameSettings> settings = Config::Instance().buildConfig();
        return settings ? settings->definedServerTarget() : std::vector<std::string>();
    }
    bool IsDefaultValue() const override {
        const std::shared_ptr<const CDNConfig>& file = Config::Instance().cdnConfig();
        return file ? prefValue() == file->webServerTarget : SetDropDownByString::IsDefaultValue();
    }
};

class CrashReporterDisplay : public SetDropDownByEnum<CrashReporterType> {
    std::int32_t prefValue() const override {
        return static_cast<std::int32_t>(Config::Instance().crashReporterType());
    }
};

class AddressDisplay : public SetInputField {
    std::string prefValue() const override { return Plugins::utility().GetIPAddress(); }
};

#define OPTION_WITH(Group, Name, Kind, preference)                                                                     \
    namespace Group {                                                                                                  \
    class Name : public Kind {                                                                                         \
        ENGINE_CLASS(Name, Kind)                                                                                       \
        Pref* pref() const override {                                                                                  \
            return preference;                                                                                         \
        }                                                                                                              \
    };                                                                                                                 \
    CLASS_TABLE_NAMED(#Group "." #Name, Name)                                                                          \
    }
#define OPTION(Group, Name, Kind, member) OPTION_WITH(Group, Name, Kind, &Config::Instance().testConfig().member)
#define READ_ONLY_OPTION(Group, Name, Kind) OPTION_WITH(Group, Name, Kind, nullptr)

OPTION(Main, AssetBundleRemoteDirectory, SetInputField, assetBundleRemoteDirectoryPref)
OPTION(Main, AssetBundleRemotePatchInfoFileName, SetInputField, assetBundleRemotePatchInfoFileNamePref)
OPTION(Main, AssetBundleURL, BundleAddressField, assetBundleURLPref)
OPTION(Main, AvatarThumbnailRootURL, SetInputField, avatarThumbnailRootURLPref)
OPTION(Main, CDNURL, SetInputField, cdnURLPref)
OPTION(Main, CDNZone, ZoneChoice, cdnZonePref)
READ_ONLY_OPTION(Main, CrashReporterType, CrashReporterDisplay)
OPTION(Main, CustomLanguage, LanguageChoice, customLanguagePref)
OPTION(Main, CustomUIQuality, SetDropDownByEnum<UIQuality>, customUIQualityPref)
OPTION(Main, DownloadAssetBundleBackground, SetToggle, downloadAssetBundleBackgroundPref)
OPTION(Main, DownloadAssetBundleFrom, BundleSourceChoice, downloadAssetBundleFromPref)
OPTION(Main, LoadActionType, SetDropDownByEnum<LoadTextAssetType>, loadActionTypePref)
OPTION(Main, LoadTableType, SetDropDownByEnum<LoadTextAssetType>, loadTableTypePref)
OPTION(Main, LoadTriggerType, SetDropDownByEnum<LoadTextAssetType>, loadTriggerTypePref)
OPTION(Main, ZanthorSZone, SetDropDownByEnum<game::ZanthorSZone>, zanthorSZonePref)
OPTION(Main, SaveLogFile, SetToggle, saveLogFilePref)
OPTION(Main, SetConfigurationsBy, ConfigurationChoice, setConfigurationsByPref)
OPTION(Main, ShowCompanySplash, SetToggle, showCompanySplashPref)
OPTION(Main, ShowDeveloperButtons, SetToggle, showDeveloperButtonsPref)
OPTION(Main, SkipAllDialogs, SetToggle, skipAllDialogsPref)
OPTION(Main, StartWebLogServer, SetToggle, startWeblogServerPref)
OPTION(Main, UITestMode, SetToggle, uiTestModePref)
OPTION(Main, UseCustomLanguage, SetToggle, useCustomLanguagePref)
OPTION(Main, UseCustomTitle, SetToggle, useCustomTitlePref)
OPTION(Main, UseCustomUIQuality, SetToggle, useCustomUIQualityPref)
OPTION(Main, UseDebugLog, SetToggle, useDebugLogPref)
OPTION(Main, UseLogDeepStack, SetToggle, useLogDeepStackPref)
OPTION(Main, UseZanthorS, SetToggle, useZanthorSPref)
OPTION(Main, WebLogServerPort, SetInputField, weblogServerPortPref)

OPTION(Network, EnableLatency, SetToggle, enableLatencyPref)
READ_ONLY_OPTION(Network, MyIPAddress, AddressDisplay)
OPTION(Network, WebServerTarget, ServerTargetChoice, webServerTargetPref)
OPTION(Network, WebServerURL, SetInputField, webServerURLPref)

#undef READ_ONLY_OPTION
#undef OPTION
#undef OPTION_WITH

} // namespace game::DeveloperOption
