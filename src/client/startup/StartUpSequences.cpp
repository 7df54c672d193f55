/*
 * Fetches the configuration and the server address, starts the platform services and readies what
 * each pass through the title needs. Progress is kept in s_stepsDone, which outlives a title, so a
 * later pass picks up at the step that failed. InitializeOnceSequence() repeats the download until
 * NeedsDownload() is false, and only then applies the settings and starts the services that depend
 * on them.
 */
#include "client/startup/StartUpSequences.h"

#include "client/MainFrame.h"
#include "core/config/Config.h"
#include "core/config/ConfigDownloads.h"
#include "core/log/Debug.h"
#include "core/log/WebLogServer.h"
#include "devtools/CheatFunction.h"
#include "engine/base/NumberParse.h"
#include "logs/MarketingLogManager.h"
#include "logs/ZTLogManager.h"
#include "net/http/HttpRequest.h"
#include "sdk/core/Session.h"
#include "sdk/crash/ZTCrash.h"
#include "sdk/game/Configuration.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/kits/AppEvents.h"
#include "sdk/kits/Profile.h"
#include "state/shop/ShopTF.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

namespace game {

namespace {

constexpr const char* KEY_LOADING_TITLE = "Title_Loading";

/// What is done once in a process. A failure isn't done: the next title tries that step again, and no other.
struct StepsDone {
    bool configuration = false;
    bool serverAddress = false;
    bool services = false;
};
StepsDone s_stepsDone;

// Configurations from another source than the CDN need no download, whatever the flags say.
bool NeedsDownload() {
    return Config::Instance().setConfigurationsBy() == SetConfigurationsBy::CDN &&
           !(s_stepsDone.configuration && s_stepsDone.serverAddress);
}

/// Fetches what is missing of both files, without which no server can be reached.
class DownloadConfigurationAsyncOperation : public WaitRetryAsyncOperation {
public:
    DownloadConfigurationAsyncOperation() : WaitRetryAsyncOperation("", WhenFailed::Restart, AskRetry::Yes) {}

protected:
    int maxRetryCount() const override { return 2; } // one bad answer costs the player nothing
    engine::Routine DoSomething() override;
};

engine::Routine DownloadConfigurationAsyncOperation::DoSomething() {
    using Result = DownloadRetryAsyncOperation::Result;
    // If the configuration came but the server file didn't, the next attempt skips this block and
    // asks for the server file alone.
    if (!s_stepsDone.configuration) {
        const auto file = DownloadConfigAsyncOperation::Start(WhenFailed::Restart);
        co_await file;
        s_stepsDone.configuration = file->result() == Result::DOWNLOAD_AND_SET_SUCCESS;
        s_stepsDone.serverAddress = false; // the configuration says which server
    }
    // Tried even after the configuration failed. An address found that way is fetched again once
    // the configuration arrives, because that clears its flag.
    if (!s_stepsDone.serverAddress) {
        const auto file = DownloadServerConfigAsyncOperation::Start(Config::Instance().webServerTarget());
        co_await file;
        // A file that was fetched but leaves the address empty counts as a failure.
        s_stepsDone.serverAddress =
            file->result() == Result::DOWNLOAD_AND_SET_SUCCESS && !Config::Instance().webServerURL().empty();
    }
    SetDone(!NeedsDownload());
}

void ConfigureZanthorS() {
    const Config& config = Config::Instance();
    ZanthorS::Configuration::SetZone(config.zanthorSZone());
    ZanthorS::Configuration::SetUseLog(config.useZanthorSLog());
}

void InitializeZanthorS() {
    ZanthorS::Session::CreateSession();
    ZanthorS::Session::GetInstance()->SetChannelSignInDelegate([](const ZanthorS::Result&, std::int32_t) {});
    ZanthorS::AppEvents::SetRewardDelegate([] { ShopTF::RequestCheckRMReward(true); });
}

void InitializeCrashReport() {
    const QZZanthorS& zanthorS = Plugins::zanthorS();
    ZTCrashConfig crashConfig;
    crashConfig.SetLogCatLogReporting(true);
    ZTCrash::Init(zanthorS.GetGameCode(), crashConfig);
    ZTCrash::SetUserKey(zanthorS.clientID());
}

void InitializeMarketing() {
    const Config& config = Config::Instance();
    MarketingLogManager& marketing = MarketingLogManager::Instance();
    if (config.useKochava()) marketing.InitializeAnalyticsTracker();
    if (config.useTune()) marketing.InitializeConversionTracker();
    marketing.InitializeAttributionTracker();
}

void InitializeWebLogServer() {
    const std::string text = Config::Instance().weblogServerPort();
    // Text that is no number becomes 0 and fails the range check below. That check has to precede
    // the cast to 16 bits, which would turn 65537 into port 1.
    const auto port = text.empty() ? WebLogServer::DefaultPort : engine::ParseInt32(text).value_or(0);
    if (port < 1 || port > 65535)
        engine::Log::Warning("The web log doesn't start: \"" + text + "\" is no port.");
    else
        CheatFunction::StartConsole(static_cast<std::uint16_t>(port));
}

} // namespace

engine::Routine InitializeResourcesSequence() {
    LoadingIndicatorHold indicator(KEY_LOADING_TITLE);
    co_await indicator.Show();
    co_await MainFrame::InitializeManagersAsync();
}

engine::Routine InitializeOnceSequence() {
    LoadingIndicatorHold indicator(KEY_LOADING_TITLE);
    co_await indicator.Show();
    // Who doesn't want to try again gets another title, and this one ends here.
    while (NeedsDownload()) {
        // Each round gets a new operation; what earlier rounds achieved is in s_stepsDone.
        const auto download = std::make_shared<DownloadConfigurationAsyncOperation>();
        download->DoSomethingAndWait();
        co_await download;
    }
    const Config& config = Config::Instance();
    // Repeated at each pass that gets here; at the first one it comes before the session is
    // created.
    ConfigureZanthorS();
    Debug::SetStackTraceType(config.useLogDeepStack());
    // Nothing waits here, so that a reset can't leave a service half started and start it again.
    if (std::exchange(s_stepsDone.services, true)) co_return;
    InitializeZanthorS();
    if (config.useZanthorS()) {
        if (config.useCrashReport()) InitializeCrashReport();
        InitializeMarketing();
    }
    if (Debug::isDebugBuild() && config.startWeblogServer()) InitializeWebLogServer();
}

// Without the CDN nothing needs a download from the outset, so the services flag is what tells
// whether the sequence has run.
bool HasInitializedOnce() {
    return !NeedsDownload() && s_stepsDone.services;
}

void InitializeSequence() {
    if (Config::Instance().useZanthorS()) ZanthorS::Profile::SetCharacterID(std::nullopt);
    HttpRequest::Instance()->Initialize();
    // Set up first, since AppOpen() on the next line goes through the same manager.
    ZTLogManager::Instance().Initialization();
    ZTLogManager::Instance().AppOpen();
}

} // namespace game
