#include "core/config/TestConfig.h"

#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/SystemFacts.h"

namespace game {

bool TestConfig::IsEditable() {
    return Debug::isDebugBuild();
}

bool TestConfig::IsEditableCDNValue() const {
    return IsEditable() && !IsConfigurationsByCDN();
}

bool TestConfig::IsConfigurationsByCDN() const {
    return setConfigurationsByPref.value() == static_cast<int>(SetConfigurationsBy::CDN);
}

std::string TestConfig::DefaultBundleDirectory() {
    return engine::Format("{0}/{1}", engine::SystemFacts::Current().applicationVersion, Config::platformCode());
}

std::string TestConfig::DefaultPatchInfoFileName() {
    return engine::Format("patch_{0}.json", Config::platformCode());
}

void TestConfig::ResetValues(bool alsoResetConfigurationsBy, bool alsoResetCDN) {
    if (alsoResetConfigurationsBy) setConfigurationsByPref.SetAsDefaultValue();
    if (alsoResetCDN) {
        cdnURLPref.SetAsDefaultValue();
        cdnZonePref.SetAsDefaultValue();
    }
    const auto reset = [](auto&... preferences) { (preferences.SetAsDefaultValue(), ...); };
    reset(loadTableTypePref, loadActionTypePref, loadTriggerTypePref, downloadAssetBundleFromPref,
          assetBundleRemoteDirectoryPref, assetBundleRemotePatchInfoFileNamePref, downloadAssetBundleBackgroundPref,
          useCustomLanguagePref, customLanguagePref, useCustomUIQualityPref, customUIQualityPref, startWeblogServerPref,
          weblogServerPortPref, skipAllDialogsPref, useZanthorSPref, uiTestModePref, useCustomTitlePref,
          webServerURLPref, zanthorSZonePref, assetBundleURLPref, useDebugLogPref, useLogDeepStackPref, saveLogFilePref,
          showDeveloperButtonsPref, showCompanySplashPref, avatarThumbnailRootURLPref, useThumbnailCache,
          useVariableFrameRatePref, webServerTargetPref);
}

} // namespace game
