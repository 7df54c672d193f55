/// The developer's own choices: in a development build they go before the configuration, in any other they keep their
/// defaults and count for nothing.
#pragma once

#include "core/config/AbstractPref.h"
#include "core/config/ConfigTypes.h"
#include "core/config/DefaultAddresses.h"

namespace game {

class TestConfig {
public:
    TestConfig() = default;
    TestConfig(const TestConfig&) = delete;
    TestConfig& operator=(const TestConfig&) = delete;

    /// Whether this is a development build.
    static bool IsEditable();
    /// Whether a developer's value also goes before one that the downloaded configuration carries.
    bool IsEditableCDNValue() const;
    bool IsConfigurationsByCDN() const;

    /// Sets the defaults until the next start; the stored values stay.
    void ResetValues(bool alsoResetConfigurationsBy, bool alsoResetCDN);

    static std::string DefaultBundleDirectory();
    static std::string DefaultPatchInfoFileName();

private:
    const BoolPref::IsEditable m_build = &TestConfig::IsEditable;
    const BoolPref::IsEditable m_buildNotCDN = [this] { return IsEditableCDNValue(); };

    template <class Enumeration>
    static constexpr std::int32_t Number(Enumeration value) {
        return static_cast<std::int32_t>(value);
    }

public:
    // In this order: the later ones ask the second whether the configuration is downloaded. Enumerations are stored as
    // numbers.

    BoolPref enableLatencyPref{"EnableLatency", false, m_build};
    IntPref setConfigurationsByPref{"SetConfigurationsBy", Number(SetConfigurationsBy::CDN), m_build};
    StringPref cdnURLPref{"CDNURL", DefaultAddresses::CDN, m_build};
    StringPref cdnZonePref{"CDNZone", "dev", m_build};
    IntPref loadTableTypePref{"LoadTableType", Number(LoadTextAssetType::Auto), m_build};
    IntPref loadActionTypePref{"LoadActionType", Number(LoadTextAssetType::Auto), m_build};
    IntPref loadTriggerTypePref{"LoadTriggerType", Number(LoadTextAssetType::Auto), m_build};
    IntPref downloadAssetBundleFromPref{"UseAssetBundle", Number(DownloadAssetBundleFromType::Remote), m_build};
    StringPref assetBundleRemoteDirectoryPref{"AssetBundleRemoteDirectory", DefaultBundleDirectory(), m_build};
    StringPref assetBundleRemotePatchInfoFileNamePref{"AssetBundleRemotePatchInfo", DefaultPatchInfoFileName(),
                                                      m_build};
    BoolPref downloadAssetBundleBackgroundPref{"DownloadAssetBundleBackground", false, m_build};
    BoolPref useCustomLanguagePref{"UseCustomLanguage", true, m_build};
    StringPref customLanguagePref{"CustomLanguage", "Korean", m_build};
    BoolPref useCustomUIQualityPref{"UseCustomUIQuality", false, m_build};
    IntPref customUIQualityPref{"CustomUIQuality", Number(UIQuality::Normal), m_build};
    BoolPref startWeblogServerPref{"StartWeblogServer", false, m_build};
    StringPref weblogServerPortPref{"WeblogServerPort", "", m_build};
    BoolPref skipAllDialogsPref{"SkipAllDialogs", false, m_build};
    BoolPref useZanthorSPref{"UseZanthorS", false, m_build};
    BoolPref uiTestModePref{"uiTestMode", false, m_build};
    BoolPref useCustomTitlePref{"UseCustomTitle", false, m_build};

    StringPref webServerURLPref{"CustomWebServerURL", DefaultAddresses::GameServer, m_buildNotCDN};
    IntPref zanthorSZonePref{"ZanthorSZone", Number(ZanthorSZone::Dev), m_buildNotCDN};
    StringPref assetBundleURLPref{"AssetBundleURL", DefaultAddresses::AssetBundles, m_buildNotCDN};
    BoolPref useDebugLogPref{"UseDebugLog", true, m_buildNotCDN};
    BoolPref useLogDeepStackPref{"UseLogDeepStack", true, m_buildNotCDN};
    BoolPref saveLogFilePref{"SaveLogFile", false, m_buildNotCDN};
    BoolPref showDeveloperButtonsPref{"ShowDeveloperButtons", false, m_buildNotCDN};
    BoolPref showCompanySplashPref{"ShowCompanySplash", false, m_buildNotCDN};
    StringPref avatarThumbnailRootURLPref{"AvatarThumbnailRootURL", DefaultAddresses::AvatarThumbnails, m_buildNotCDN};
    BoolPref useThumbnailCache{"UseThumbnailCache", true, m_buildNotCDN};
    BoolPref useVariableFrameRatePref{"UseVariableFrameRate", true, m_buildNotCDN};

    StringPref webServerTargetPref{"WebServerTargetPref", "dev", m_build};
};

} // namespace game
