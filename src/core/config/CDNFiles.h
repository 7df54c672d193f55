/// The small files on the CDN that tell a released client how to behave: what they hold, where they lie, how they are
/// read and written.
///
/// A member of the JSON text that the record doesn't have is ignored, a missing one leaves 0, false or an empty text,
/// and one of the wrong kind makes the whole file unreadable.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/classes/MapType.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace game {

/// Time limits for single commands of the game server.
struct CommandTimeouts {
    ENGINE_RECORD(CommandTimeouts)

    engine::OrderedMap<std::string, std::int32_t> dictionary; ///< seconds by command
};

/// The configuration of one version of the client.
struct CDNConfig {
    ENGINE_RECORD(CDNConfig)

    std::string webServerTarget;
    std::int32_t webServerTimeout = 0;
    std::int32_t webServerRetryCount = 0;
    std::int32_t webServerRetryLatency = 0;
    CommandTimeouts webServerPacketEachTimeout;
    std::string assetBundleURL;
    std::int32_t bundleRequestTimeout = 0;
    std::int32_t bundleDownloadTimeout = 0;
    std::int32_t bundleDownloadRetryCount = 0;
    std::int32_t bundleParallelDownloadCount = 0;
    std::int32_t bundleParallelDecompressionCount = 0;
    bool downloadAssetBundleBackground = false;
    bool unloadAssetBundle = false;
    std::int32_t downloadAssetBundleBufferSize = 0;
    std::string zanthorSZone;
    bool useZanthorSLog = false;
    bool useConnectToChannel = false;
    bool useGameCenter = false;
    bool titleChannelConnect = false;
    bool useCrashReport = false;
    bool leaveBreadcrumb = false;
    bool useZTLog = false;
    bool useFakeAD = false;
    bool useReviewView = false;
    std::string marketURL;
    std::string communityURL;
    std::string inviteURL;
    std::string termURL;
    std::string introTermURL;
    std::string policyURL;
    std::string jpShopPolicyURL1;
    std::string jpShopPolicyURL2;
    std::string avatarThumbnailRootURL;
    bool useThumbnailCache = false;
    bool useFacebook = false;
    bool useTune = false;
    bool useKochava = false;
    bool useMirrativ = false;
    std::string versionName;
    bool useCustomTitle = false;
    bool useDebugLog = false;
    bool useLogDeepStack = false;
    bool saveLogFile = false;
    bool showDeveloperButtons = false;
    bool useVariableFrameRate = false;

    static std::string GetFileName(std::string_view platform);
    static std::string GetRemoteFilePath(std::string_view zone, std::string_view version, std::string_view platform);
    static std::string GetAESKey();
    static std::shared_ptr<CDNConfig> Read(std::string_view encrypted);
};

enum class VersionCheckResult { Success = 0, UpdateForcibly = 1, UpdateRecommended = 2 };

/// The state of one zone: whether it is closed, and which clients may play.
struct CDNZoneConfig {
    ENGINE_RECORD(CDNZoneConfig)

    bool maintenanceOn = false;
    std::string clientMinVer;
    std::string clientRecommendedVer;

    static std::string GetFileName(std::string_view platform);
    static std::string GetRemoteFilePath(std::string_view zone, std::string_view platform);
    static std::string GetAESKey();
    static std::shared_ptr<CDNZoneConfig> Read(std::string_view encrypted);

    /// A number to compare: "1.2.3" is 10203. What is no version counts as the highest.
    static std::int32_t GetVersionValue(std::string_view version);
    VersionCheckResult GetVersionCheckResult(std::string_view version) const;
};

/// The address of the game server. This file is plain JSON.
struct CDNServerConfig {
    ENGINE_RECORD(CDNServerConfig)

    std::string webServerURL;
    bool useSecurityHttp = false;

    static std::string GetRemoteFilePath(std::string_view serverTarget);
    static std::shared_ptr<CDNServerConfig> CreateByJson(std::string_view json);
};

} // namespace game
