/// How this client is configured: every other part asks here and nowhere else.
///
/// Each question goes to the developer's preferences (in a development build), then to the files downloaded from the
/// CDN, then to the settings of this build, then to a constant. Nothing is cached: a new file or a changed preference
/// holds from the next call on.
#pragma once

#include "core/Singleton.h"
#include "core/config/ConfigTypes.h"
#include "core/config/MainFrameSettings.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct CDNConfig;
struct CDNServerConfig;
struct CDNZoneConfig;
class TestConfig;

class Config : public Singleton<Config> {
public:
    static constexpr const char* MaintenanceMsgFileName = "maintenanceMessage.json";
    static constexpr DownloadAssetBundleFromType defaultDownloadAssetBundleFrom = DownloadAssetBundleFromType::Remote;

    // The sources. The downloaded ones are none until they have arrived.

    const std::shared_ptr<const CDNConfig>& cdnConfig() const { return m_cdnConfig; }
    void SetCdnConfig(std::shared_ptr<const CDNConfig> config) { m_cdnConfig = std::move(config); }
    const std::shared_ptr<const CDNZoneConfig>& cdnZoneConfig() const { return m_cdnZoneConfig; }
    void SetCdnZoneConfig(std::shared_ptr<const CDNZoneConfig> config) { m_cdnZoneConfig = std::move(config); }
    const std::shared_ptr<const CDNServerConfig>& cdnServerConfig() const { return m_cdnServerConfig; }
    void SetCdnServerConfig(std::shared_ptr<const CDNServerConfig> config) { m_cdnServerConfig = std::move(config); }
    /// This process's own copy; absent when the client ships without.
    engine::Ref<MainFrameSettings> buildConfig() const { return m_buildConfig; }
    void SetBuildConfig(const engine::Ref<MainFrameSettings>& settings) { m_buildConfig = settings; }
    TestConfig& testConfig() const { return *m_testConfig; }

    // Addresses.

    std::string cdnURL() const;
    std::string cdnZone() const;
    /// Names the server file on the CDN.
    std::string webServerTarget() const;
    std::string webServerURL() const;
    bool useSecurityHttp() const;
    /// "dev" or "real".
    std::string zanthorSZone() const;
    std::string assetBundleURL() const;
    std::string avatarThumbnailRootURL() const;

    // Requests to the game server. Times are in seconds.

    int webServerTimeout() const;
    int webServerRetryCount() const;
    int webServerRetryLatency() const;
    /// The time limit of one command's request.
    float GetWebServerTimeout(std::string_view command) const;

    // Asset bundles.

    int bundleRequestTimeout() const;
    /// How long a download may stall.
    int bundleDownloadTimeout() const;
    int bundleDownloadRetryCount() const;
    int bundleParallelDownloadCount() const;
    int bundleParallelDecompressionCount() const;
    /// Free space that must be there beyond the download's own size, in mebibytes.
    int downloadAssetBundleBufferSize() const;
    bool downloadAssetBundleBackground() const;
    DownloadAssetBundleFromType downloadAssetBundleFrom() const;
    bool useAssetBundle() const;
    std::string defaultAssetBundleURL() const;
    /// This build's folder below the address of the bundles.
    std::string assetBundleRemoteDirectory() const;
    std::string assetBundleRemotePatchInfoFileName() const;
    bool useThumbnailCache() const;

    // The platform SDK, sign-in channels and marketing.

    bool useZanthorS() const;
    bool useZanthorSLog() const;
    bool useConnectToChannel() const;
    bool useGameCenter() const;
    bool titleChannelConnect() const;
    bool useCrashReport() const;
    bool leaveBreadcrumb() const;
    bool useZTLog() const;
    bool useFakeAD() const;
    bool useReviewView() const;
    bool useFacebook() const;
    bool useTune() const;
    bool useKochava() const;
    bool useMirrativ() const;
    bool useReplayKit() const { return false; }

    // Web pages.

    std::string marketURL() const;
    std::string termURL() const;
    std::string introTermURL() const;
    std::string policyURL() const;
    std::string communityURL() const;
    std::string inviteURL() const;
    std::string jpShopPolicyURL1() const;
    std::string jpShopPolicyURL2() const;

    // The title and maintenance.

    std::string cdnVersionName() const;
    bool useCustomTitle() const;
    bool showCompanySplash() const;
    bool maintenanceOn() const;
    const std::string& maintenanceMessage() const { return m_maintenanceMessage; }
    void SetMaintenanceMessage(std::string message) { m_maintenanceMessage = std::move(message); }

    // The log and developers' switches.

    bool useDebugLog() const;
    bool useLogDeepStack() const;
    bool saveLogFile() const;
    bool showDeveloperButtons() const;
    bool useVariableFrameRate() const;
    bool startWeblogServer() const;
    std::string weblogServerPort() const;
    bool skipAllDialogs() const;
    bool uiTestMode() const;
    bool useTestConfig() const;
    bool isConfigurationsByCDN() const;
    /// Starts the developer's preferences from the values that the CDN's file gives.
    void SetTestConfigByCDNConfig();
    void ResetTestConfigValues(bool alsoResetConfigurationsBy, bool alsoResetCDN);

    // This build.

    SetConfigurationsBy setConfigurationsBy() const;
    std::string fileName() const;
    CrashReporterType crashReporterType() const;
    bool useCustomLanguage() const;
    std::string customLanguage() const;
    std::vector<std::string> definedCDNZones() const;
    std::vector<std::string> definedUIQualities() const;
    LoadTextAssetType loadTableType() const;
    LoadTextAssetType loadActionType() const;
    LoadTextAssetType loadTriggerType() const;
    bool useCustomUIQuality() const;
    UIQuality customUIQuality() const;
    std::string serviceCode() const;
    bool isService_Japan() const;
    std::vector<std::string> relayHosts() const;
    /// The key of the TCP frames; never shown or logged.
    std::string xorKeyString() const;
    // The keys of the two encrypted files on the CDN; never shown or logged.
    std::string cdnConfigKey() const;
    std::string cdnZoneConfigKey() const;
    /// The key shared with the game server; never shown or logged.
    std::string promisedKey() const;

    /// The word for the platform in file names: "android" or "ios".
    static std::string platformCode();
    static bool isDevice_Android();
    static bool isDevice_IOS();
    /// The client never runs inside an authoring tool.
    static constexpr bool isEditor() { return false; }
    /// Devices whose graphics ask for lighter art aren't served: the engine draws with OpenGL ES 3.
    static UIQuality GetDefaultUIQuality() { return UIQuality::Normal; }

    // The form of the configuration and the zone file on the CDN: JSON as one Snappy block, encrypted with AES. What
    // can't be read or written gives none.

    template <class T>
    static std::shared_ptr<T> Read(std::string_view encrypted, std::string_view aesKey) {
        auto record = std::make_shared<T>();
        return ReadInto(T::Class(), record.get(), encrypted, aesKey) ? record : nullptr;
    }
    /// Writes that form, for those who publish the files.
    static std::optional<std::string> GetEncryptedData(std::string_view json, std::string_view aesKey);

private:
    friend Singleton;
    Config();
    ~Config() override;

    static bool ReadInto(const engine::ClassTable& recordClass, void* record, std::string_view encrypted,
                         std::string_view aesKey);

    std::shared_ptr<const CDNConfig> m_cdnConfig;
    std::shared_ptr<const CDNZoneConfig> m_cdnZoneConfig;
    std::shared_ptr<const CDNServerConfig> m_cdnServerConfig;
    engine::AssetRef<MainFrameSettings> m_buildConfig;
    std::unique_ptr<TestConfig> m_testConfig;
    std::string m_maintenanceMessage;
};

} // namespace game
