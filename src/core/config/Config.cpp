#include "core/config/Config.h"

#include "assets/catalogue/LocalDownloadDirectory.h"
#include "core/config/CDNFiles.h"
#include "core/config/TestConfig.h"
#include "core/text/CompressUtil.h"
#include "core/text/TextFunctions.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/TextCase.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/SystemFacts.h"
#include "net/http/PacketCodec.h"

namespace game {

namespace {

/// A downloaded file's value, or the constant while there is no file.
template <class File, class T>
T ValueOf(const std::shared_ptr<const File>& file, T File::* field, const std::type_identity_t<T>& byDefault) {
    return file ? (*file).*field : byDefault;
}

/// Like `ValueOf`, but what makes no sense counts as missing.
int PositiveOf(const std::shared_ptr<const CDNConfig>& file, std::int32_t CDNConfig::* field, int byDefault) {
    const int value = ValueOf(file, field, byDefault);
    return value >= 1 ? value : byDefault;
}

bool IsDeveloper() {
    return TestConfig::IsEditable();
}

} // namespace

Config::Config() : m_buildConfig(MainFrameSettingsFactory::Get()), m_testConfig(std::make_unique<TestConfig>()) {}

Config::~Config() = default;

// Addresses

std::string Config::cdnURL() const {
    if (IsDeveloper()) return m_testConfig->cdnURLPref.value();
    return m_buildConfig ? m_buildConfig->cdnURL() : std::string();
}

std::string Config::cdnZone() const {
    if (IsDeveloper()) return m_testConfig->cdnZonePref.value();
    return m_buildConfig ? m_buildConfig->cdnZone() : std::string();
}

std::string Config::webServerTarget() const {
    if (IsDeveloper()) return m_testConfig->webServerTargetPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::webServerTarget, "");
}

std::string Config::webServerURL() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->webServerURLPref.value();
    return ValueOf(m_cdnServerConfig, &CDNServerConfig::webServerURL, "");
}

bool Config::useSecurityHttp() const {
    return ValueOf(m_cdnServerConfig, &CDNServerConfig::useSecurityHttp, false);
}

std::string Config::zanthorSZone() const {
    if (m_testConfig->IsEditableCDNValue())
        return engine::ToLower(engine::EnumText(static_cast<ZanthorSZone>(m_testConfig->zanthorSZonePref.value())));
    return ValueOf(m_cdnConfig, &CDNConfig::zanthorSZone, "dev");
}

std::string Config::assetBundleURL() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->assetBundleURLPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::assetBundleURL, "");
}

std::string Config::avatarThumbnailRootURL() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->avatarThumbnailRootURLPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::avatarThumbnailRootURL, "");
}

// Requests to the game server

int Config::webServerTimeout() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::webServerTimeout, 10);
}

int Config::webServerRetryCount() const {
    return ValueOf(m_cdnConfig, &CDNConfig::webServerRetryCount, 3);
}

int Config::webServerRetryLatency() const {
    return ValueOf(m_cdnConfig, &CDNConfig::webServerRetryLatency, 1);
}

float Config::GetWebServerTimeout(std::string_view command) const {
    // A request without a limit would wait for ever.
    std::int32_t seconds = 0;
    if (m_cdnConfig) {
        const auto& limits = m_cdnConfig->webServerPacketEachTimeout.dictionary;
        if (const auto limit = limits.find(command); limit != limits.end()) seconds = limit->second;
    }
    return static_cast<float>(seconds > 0 ? seconds : webServerTimeout());
}

// Asset bundles

int Config::bundleRequestTimeout() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::bundleRequestTimeout, 30);
}

int Config::bundleDownloadTimeout() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::bundleDownloadTimeout, 5);
}

int Config::bundleDownloadRetryCount() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::bundleDownloadRetryCount, 3);
}

int Config::bundleParallelDownloadCount() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::bundleParallelDownloadCount, 3);
}

int Config::bundleParallelDecompressionCount() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::bundleParallelDecompressionCount, 3);
}

int Config::downloadAssetBundleBufferSize() const {
    return PositiveOf(m_cdnConfig, &CDNConfig::downloadAssetBundleBufferSize, 0);
}

bool Config::downloadAssetBundleBackground() const {
    if (IsDeveloper()) return m_testConfig->downloadAssetBundleBackgroundPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::downloadAssetBundleBackground, false);
}

DownloadAssetBundleFromType Config::downloadAssetBundleFrom() const {
    if (!IsDeveloper()) return defaultDownloadAssetBundleFrom;
    return static_cast<DownloadAssetBundleFromType>(m_testConfig->downloadAssetBundleFromPref.value());
}

bool Config::useAssetBundle() const {
    return downloadAssetBundleFrom() != DownloadAssetBundleFromType::None;
}

std::string Config::defaultAssetBundleURL() const {
    if (downloadAssetBundleFrom() != DownloadAssetBundleFromType::Local) return assetBundleURL();
    return "file://" + LocalDownloadDirectory();
}

std::string Config::assetBundleRemoteDirectory() const {
    return IsDeveloper() ? m_testConfig->assetBundleRemoteDirectoryPref.value() : TestConfig::DefaultBundleDirectory();
}

std::string Config::assetBundleRemotePatchInfoFileName() const {
    return IsDeveloper() ? m_testConfig->assetBundleRemotePatchInfoFileNamePref.value()
                         : TestConfig::DefaultPatchInfoFileName();
}

bool Config::useThumbnailCache() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->useThumbnailCache.value();
    return ValueOf(m_cdnConfig, &CDNConfig::useThumbnailCache, true);
}

// The platform SDK, sign-in channels and marketing

bool Config::useZanthorS() const {
    if (IsDeveloper()) return m_testConfig->useZanthorSPref.value();
    return m_buildConfig && m_buildConfig->useZanthorS();
}

bool Config::useZanthorSLog() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useZanthorSLog, true);
}

bool Config::useConnectToChannel() const {
    return useZanthorS() && ValueOf(m_cdnConfig, &CDNConfig::useConnectToChannel, true);
}

bool Config::useGameCenter() const {
    return useZanthorS() && ValueOf(m_cdnConfig, &CDNConfig::useGameCenter, true);
}

bool Config::titleChannelConnect() const {
    return useGameCenter() && ValueOf(m_cdnConfig, &CDNConfig::titleChannelConnect, true);
}

bool Config::useCrashReport() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useCrashReport, true);
}

bool Config::leaveBreadcrumb() const {
    return ValueOf(m_cdnConfig, &CDNConfig::leaveBreadcrumb, true);
}

bool Config::useZTLog() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useZTLog, true);
}

bool Config::useFakeAD() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useFakeAD, true);
}

bool Config::useReviewView() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useReviewView, true);
}

bool Config::useFacebook() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useFacebook, true);
}

bool Config::useTune() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useTune, true);
}

bool Config::useKochava() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useKochava, true);
}

bool Config::useMirrativ() const {
    return ValueOf(m_cdnConfig, &CDNConfig::useMirrativ, false);
}

// Web pages

std::string Config::marketURL() const {
    return ValueOf(m_cdnConfig, &CDNConfig::marketURL, "");
}

std::string Config::termURL() const {
    return ValueOf(m_cdnConfig, &CDNConfig::termURL, "");
}

std::string Config::introTermURL() const {
    return ValueOf(m_cdnConfig, &CDNConfig::introTermURL, "");
}

std::string Config::policyURL() const {
    return ValueOf(m_cdnConfig, &CDNConfig::policyURL, "");
}

std::string Config::communityURL() const {
    return ValueOf(m_cdnConfig, &CDNConfig::communityURL, "");
}

std::string Config::inviteURL() const {
    return ValueOf(m_cdnConfig, &CDNConfig::inviteURL, "");
}

std::string Config::jpShopPolicyURL1() const {
    return ValueOf(m_cdnConfig, &CDNConfig::jpShopPolicyURL1, "");
}

std::string Config::jpShopPolicyURL2() const {
    return ValueOf(m_cdnConfig, &CDNConfig::jpShopPolicyURL2, "");
}

// The title and maintenance

std::string Config::cdnVersionName() const {
    return ValueOf(m_cdnConfig, &CDNConfig::versionName, "");
}

bool Config::useCustomTitle() const {
    if (IsDeveloper()) return m_testConfig->useCustomTitlePref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::useCustomTitle, false);
}

bool Config::showCompanySplash() const {
    return !m_testConfig->IsEditableCDNValue() || m_testConfig->showCompanySplashPref.value();
}

bool Config::maintenanceOn() const {
    return ValueOf(m_cdnZoneConfig, &CDNZoneConfig::maintenanceOn, false);
}

// The log and developers' switches

bool Config::useDebugLog() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->useDebugLogPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::useDebugLog, true);
}

bool Config::useLogDeepStack() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->useLogDeepStackPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::useLogDeepStack, true);
}

bool Config::saveLogFile() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->saveLogFilePref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::saveLogFile, false);
}

bool Config::showDeveloperButtons() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->showDeveloperButtonsPref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::showDeveloperButtons, false);
}

bool Config::useVariableFrameRate() const {
    if (m_testConfig->IsEditableCDNValue()) return m_testConfig->useVariableFrameRatePref.value();
    return ValueOf(m_cdnConfig, &CDNConfig::useVariableFrameRate, true);
}

bool Config::startWeblogServer() const {
    return IsDeveloper() && m_testConfig->startWeblogServerPref.value();
}

std::string Config::weblogServerPort() const {
    return IsDeveloper() ? m_testConfig->weblogServerPortPref.value() : std::string();
}

bool Config::skipAllDialogs() const {
    return IsDeveloper() && m_testConfig->skipAllDialogsPref.value();
}

bool Config::uiTestMode() const {
    return IsDeveloper() && m_testConfig->uiTestModePref.value();
}

bool Config::useTestConfig() const {
    return IsDeveloper();
}

bool Config::isConfigurationsByCDN() const {
    return m_testConfig->IsConfigurationsByCDN();
}

void Config::SetTestConfigByCDNConfig() {
    if (!m_cdnConfig) return;
    const CDNConfig& file = *m_cdnConfig;
    const ZanthorSZone zone = file.zanthorSZone == "dev" ? ZanthorSZone::Dev : ZanthorSZone::Real;
    m_testConfig->zanthorSZonePref.SetManually(static_cast<int>(zone));
    m_testConfig->assetBundleURLPref.SetManually(file.assetBundleURL);
    m_testConfig->useDebugLogPref.SetManually(file.useDebugLog);
    m_testConfig->useLogDeepStackPref.SetManually(file.useLogDeepStack);
    m_testConfig->saveLogFilePref.SetManually(file.saveLogFile);
    m_testConfig->showDeveloperButtonsPref.SetManually(file.showDeveloperButtons);
    m_testConfig->avatarThumbnailRootURLPref.SetManually(file.avatarThumbnailRootURL);
    m_testConfig->useThumbnailCache.SetManually(file.useThumbnailCache);
    m_testConfig->useVariableFrameRatePref.SetManually(file.useVariableFrameRate);
}

void Config::ResetTestConfigValues(bool alsoResetConfigurationsBy, bool alsoResetCDN) {
    m_testConfig->ResetValues(alsoResetConfigurationsBy, alsoResetCDN);
}

// This build

SetConfigurationsBy Config::setConfigurationsBy() const {
    if (IsDeveloper()) return static_cast<SetConfigurationsBy>(m_testConfig->setConfigurationsByPref.value());
    return m_buildConfig ? m_buildConfig->setConfigurationsBy() : SetConfigurationsBy::Customized;
}

std::string Config::fileName() const {
    return m_buildConfig ? m_buildConfig->fileName() : std::string();
}

CrashReporterType Config::crashReporterType() const {
    return m_buildConfig ? m_buildConfig->crashReporterType() : CrashReporterType::ManagedRuntime;
}

bool Config::useCustomLanguage() const {
    if (IsDeveloper()) return m_testConfig->useCustomLanguagePref.value();
    return m_buildConfig && m_buildConfig->useCustomLanguage();
}

std::string Config::customLanguage() const {
    if (IsDeveloper()) return m_testConfig->customLanguagePref.value();
    return m_buildConfig ? m_buildConfig->customLanguage() : std::string();
}

std::vector<std::string> Config::definedCDNZones() const {
    return m_buildConfig ? m_buildConfig->definedCDNZones() : std::vector<std::string>();
}

std::vector<std::string> Config::definedUIQualities() const {
    return m_buildConfig ? m_buildConfig->definedUIQualities() : std::vector<std::string>();
}

LoadTextAssetType Config::loadTableType() const {
    if (IsDeveloper()) return static_cast<LoadTextAssetType>(m_testConfig->loadTableTypePref.value());
    return m_buildConfig ? m_buildConfig->loadTableType() : LoadTextAssetType::Auto;
}

LoadTextAssetType Config::loadActionType() const {
    if (IsDeveloper()) return static_cast<LoadTextAssetType>(m_testConfig->loadActionTypePref.value());
    return m_buildConfig ? m_buildConfig->loadActionType() : LoadTextAssetType::Auto;
}

LoadTextAssetType Config::loadTriggerType() const {
    if (IsDeveloper()) return static_cast<LoadTextAssetType>(m_testConfig->loadTriggerTypePref.value());
    return m_buildConfig ? m_buildConfig->loadTriggerType() : LoadTextAssetType::Auto;
}

bool Config::useCustomUIQuality() const {
    return IsDeveloper() && m_testConfig->useCustomUIQualityPref.value();
}

UIQuality Config::customUIQuality() const {
    if (!useCustomUIQuality()) return GetDefaultUIQuality();
    return static_cast<UIQuality>(m_testConfig->customUIQualityPref.value());
}

std::string Config::serviceCode() const {
    return m_buildConfig ? m_buildConfig->serviceCode() : "jp";
}

bool Config::isService_Japan() const {
    return serviceCode() == "jp";
}

std::vector<std::string> Config::relayHosts() const {
    return m_buildConfig ? m_buildConfig->relayHosts() : std::vector<std::string>();
}

std::string Config::xorKeyString() const {
    return m_buildConfig ? m_buildConfig->xorKeyString() : MainFrameSettings::DefaultXorKeyString;
}

std::string Config::cdnConfigKey() const {
    return m_buildConfig ? m_buildConfig->cdnConfigKey() : MainFrameSettings::DefaultCdnConfigKey;
}

std::string Config::cdnZoneConfigKey() const {
    return m_buildConfig ? m_buildConfig->cdnZoneConfigKey() : MainFrameSettings::DefaultCdnZoneConfigKey;
}

std::string Config::promisedKey() const {
    return m_buildConfig ? m_buildConfig->promisedKey() : MainFrameSettings::DefaultPromisedKey;
}

std::string Config::platformCode() {
    return isDevice_IOS() ? "ios" : "android";
}

bool Config::isDevice_Android() {
    return !isDevice_IOS();
}

bool Config::isDevice_IOS() {
    return engine::SystemFacts::Current().platform == "ios";
}

// The encrypted files

bool Config::ReadInto(const engine::ClassTable& recordClass, void* record, std::string_view encrypted,
                      std::string_view aesKey) {
    const std::optional<std::string> packed = HTTPPacketDecoder::AESDecrypt(encrypted, aesKey);
    const std::optional<std::string> text = packed ? CompressUtil::Decompress(*packed) : std::nullopt;
    if (!text) return false;
    const std::optional<engine::JsonValue> json =
        engine::JsonValue::Parse(SundriesFunc::ConvertByteArrayToUTF8String(*text));
    return json && json->IsObject() && engine::FromJson(*json, recordClass, record);
}

std::optional<std::string> Config::GetEncryptedData(std::string_view json, std::string_view aesKey) {
    const std::optional<std::string> packed = CompressUtil::Compress(json);
    return packed ? HTTPPacketEncoder::AESEncrypt(*packed, aesKey) : std::nullopt;
}

} // namespace game
