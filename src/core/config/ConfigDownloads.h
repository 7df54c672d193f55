/// The downloads that bring the files of the CDN into `Config`.
#pragma once

#include "core/config/DownloadRetryAsyncOperation.h"

#include <string_view>

namespace game {

/// The configuration of this version of the client. Asks the player before giving up.
class DownloadConfigAsyncOperation : public DownloadRetryAsyncOperation {
public:
    static std::shared_ptr<DownloadConfigAsyncOperation> Start(WhenFailed whenFailed);
    explicit DownloadConfigAsyncOperation(WhenFailed whenFailed);
    static std::string GetURL();

protected:
    engine::Routine DoSomething() override;
};

/// The address of the game server. Tried once.
class DownloadServerConfigAsyncOperation : public DownloadRetryAsyncOperation {
public:
    static std::shared_ptr<DownloadServerConfigAsyncOperation> Start(std::string_view serverTarget);
    explicit DownloadServerConfigAsyncOperation(std::string_view serverTarget);
    static std::string GetURL(std::string_view serverTarget);

protected:
    engine::Routine DoSomething() override;
};

/// The state of the zone. Tells the player of maintenance and of newer clients, and then may stop the start.
class DownloadZoneConfigAsyncOperation : public DownloadRetryAsyncOperation {
public:
    static std::shared_ptr<DownloadZoneConfigAsyncOperation> Start();
    DownloadZoneConfigAsyncOperation();
    static std::string GetURL();

    /// Whether the player hasn't been told today; from now on he has.
    static bool NeedVersionUpRecommendPopup();

protected:
    engine::Routine DoSomething() override;

private:
    engine::Routine RecommendUpdate();
    engine::Routine ShowMaintenancePopup();
};

/// The text that tells of maintenance. Tried once.
class DownloadMaintenanceMsgAsyncOperation : public DownloadRetryAsyncOperation {
public:
    static std::shared_ptr<DownloadMaintenanceMsgAsyncOperation> Start();
    DownloadMaintenanceMsgAsyncOperation();
    static std::string GetURL();

    /// Takes the player's language out of the file; false when it can't be read.
    static bool SetMaintenanceMessage(std::string_view json);

protected:
    engine::Routine DoSomething() override;
};

} // namespace game
