#include "core/config/CDNFiles.h"

#include "core/config/Config.h"
#include "core/text/StringExtension.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/content/json/RecordJson.h"

#include <limits>

namespace game {

namespace {

std::string NameForPlatform(std::string_view name, std::string_view platform) {
    if (platform.empty() || platform == "None") return engine::Format("{0}.json", name);
    return engine::Format("{0}_{1}.json", name, platform);
}

} // namespace

CLASS_TABLE(CommandTimeouts, FIELD(dictionary))

CLASS_TABLE(CDNConfig, FIELD(webServerTarget), FIELD(webServerTimeout), FIELD(webServerRetryCount),
            FIELD(webServerRetryLatency), FIELD(webServerPacketEachTimeout), FIELD(assetBundleURL),
            FIELD(bundleRequestTimeout), FIELD(bundleDownloadTimeout), FIELD(bundleDownloadRetryCount),
            FIELD(bundleParallelDownloadCount), FIELD(bundleParallelDecompressionCount),
            FIELD(downloadAssetBundleBackground), FIELD(unloadAssetBundle), FIELD(downloadAssetBundleBufferSize),
            FIELD(zanthorSZone), FIELD(useZanthorSLog), FIELD(useConnectToChannel), FIELD(useGameCenter),
            FIELD(titleChannelConnect), FIELD(useCrashReport), FIELD(leaveBreadcrumb), FIELD(useZTLog),
            FIELD(useFakeAD), FIELD(useReviewView), FIELD(marketURL), FIELD(communityURL), FIELD(inviteURL),
            FIELD(termURL), FIELD(introTermURL), FIELD(policyURL), FIELD(jpShopPolicyURL1), FIELD(jpShopPolicyURL2),
            FIELD(avatarThumbnailRootURL), FIELD(useThumbnailCache), FIELD(useFacebook), FIELD(useTune),
            FIELD(useKochava), FIELD(useMirrativ), FIELD(versionName), FIELD(useCustomTitle), FIELD(useDebugLog),
            FIELD(useLogDeepStack), FIELD(saveLogFile), FIELD(showDeveloperButtons), FIELD(useVariableFrameRate))

std::string CDNConfig::GetFileName(std::string_view platform) {
    return NameForPlatform("config", platform);
}

std::string CDNConfig::GetRemoteFilePath(std::string_view zone, std::string_view version, std::string_view platform) {
    return engine::Format("{0}/{1}/{2}", zone, version, GetFileName(platform));
}

std::string CDNConfig::GetAESKey() {
    return Config::Instance().cdnConfigKey();
}

std::shared_ptr<CDNConfig> CDNConfig::Read(std::string_view encrypted) {
    return Config::Read<CDNConfig>(encrypted, GetAESKey());
}

CLASS_TABLE(CDNZoneConfig, FIELD(maintenanceOn), FIELD(clientMinVer), FIELD(clientRecommendedVer))

std::string CDNZoneConfig::GetFileName(std::string_view platform) {
    return NameForPlatform("zoneConfig", platform);
}

std::string CDNZoneConfig::GetRemoteFilePath(std::string_view zone, std::string_view platform) {
    return engine::Format("{0}/{1}", zone, GetFileName(platform));
}

std::string CDNZoneConfig::GetAESKey() {
    return Config::Instance().cdnZoneConfigKey();
}

std::shared_ptr<CDNZoneConfig> CDNZoneConfig::Read(std::string_view encrypted) {
    return Config::Read<CDNZoneConfig>(encrypted, GetAESKey());
}

std::int32_t CDNZoneConfig::GetVersionValue(std::string_view version) {
    // Long versions wrap around.
    std::uint32_t value = 0;
    for (const std::string_view part : StringExtension::Split(version, '.')) {
        const std::optional<std::int32_t> number = engine::ParseInt32(part);
        if (!number) return std::numeric_limits<std::int32_t>::max();
        value = value * 100 + static_cast<std::uint32_t>(*number);
    }
    return static_cast<std::int32_t>(value);
}

VersionCheckResult CDNZoneConfig::GetVersionCheckResult(std::string_view version) const {
    const std::int32_t value = GetVersionValue(version);
    if (value < GetVersionValue(clientMinVer)) return VersionCheckResult::UpdateForcibly;
    if (value < GetVersionValue(clientRecommendedVer)) return VersionCheckResult::UpdateRecommended;
    return VersionCheckResult::Success;
}

CLASS_TABLE(CDNServerConfig, FIELD(webServerURL), FIELD(useSecurityHttp))

std::string CDNServerConfig::GetRemoteFilePath(std::string_view serverTarget) {
    return engine::Format("server/{0}.json", serverTarget);
}

std::shared_ptr<CDNServerConfig> CDNServerConfig::CreateByJson(std::string_view json) {
    auto config = std::make_shared<CDNServerConfig>();
    return engine::FromJsonText(json, *config) ? config : nullptr;
}

} // namespace game
