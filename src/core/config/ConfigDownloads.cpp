#include "core/config/ConfigDownloads.h"

#include "assets/catalogue/MaintenanceMessage.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "core/text/TextFunctions.h"
#include "core/time/TimeUtility.h"
#include "core/util/Answer.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/NoticePopup.h"

namespace game {

namespace {

constexpr const char* RecommendedDayKey = "VersionUpRecommend";

const std::string& ApplicationVersion() {
    return engine::SystemFacts::Current().applicationVersion;
}

/// Keeps caches on the way from answering.
std::string Fresh(std::string_view path) {
    return engine::Format("{0}/{1}?p={2}", Config::Instance().cdnURL(), path, SundriesFunc::GetCurrentTimestamp());
}

void ResetToTitle() {
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

void OpenMarketAndResetToTitle() {
    engine::OpenWebAddress(Config::Instance().marketURL());
    ResetToTitle();
}

void AskForUpdate(std::string_view messageId, Action onClickOK, Action onClickNO) {
    const StringMng& texts = StringMng::Instance();
    MessageBox::ShowSelectionInBuild(texts.GetBuiltInString("BUILT_IN_TITLE"), texts.GetBuiltInString(messageId),
                                     texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_OK"), std::move(onClickOK),
                                     texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_CLOSE"), std::move(onClickNO));
}

} // namespace

// The configuration file

std::shared_ptr<DownloadConfigAsyncOperation> DownloadConfigAsyncOperation::Start(WhenFailed whenFailed) {
    auto operation = std::make_shared<DownloadConfigAsyncOperation>(whenFailed);
    operation->DoSomethingAndWait();
    return operation;
}

DownloadConfigAsyncOperation::DownloadConfigAsyncOperation(WhenFailed whenFailed)
    : DownloadRetryAsyncOperation(GetURL(), whenFailed, AskRetry::Yes) {}

std::string DownloadConfigAsyncOperation::GetURL() {
    return Fresh(
        CDNConfig::GetRemoteFilePath(Config::Instance().cdnZone(), ApplicationVersion(), Config::platformCode()));
}

engine::Routine DownloadConfigAsyncOperation::DoSomething() {
    co_await DownloadRetryAsyncOperation::DoSomething();
    if (!done()) co_return;
    std::shared_ptr<CDNConfig> config = CDNConfig::Read(download().responseBytes());
    if (!config) {
        engine::Log::Warning("The configuration file on the CDN can't be read.");
        SetResult(Result::STOP_NEXT_STEP);
        co_return;
    }
    Config::Instance().SetCdnConfig(std::move(config));
    Config::Instance().SetTestConfigByCDNConfig();
    Debug::LoadSetting();
}

// The server file

std::shared_ptr<DownloadServerConfigAsyncOperation>
DownloadServerConfigAsyncOperation::Start(std::string_view serverTarget) {
    auto operation = std::make_shared<DownloadServerConfigAsyncOperation>(serverTarget);
    operation->DoSomethingAndWait();
    return operation;
}

DownloadServerConfigAsyncOperation::DownloadServerConfigAsyncOperation(std::string_view serverTarget)
    : DownloadRetryAsyncOperation(GetURL(serverTarget), WhenFailed::GoOn, AskRetry::No) {}

std::string DownloadServerConfigAsyncOperation::GetURL(std::string_view serverTarget) {
    return Fresh(CDNServerConfig::GetRemoteFilePath(serverTarget));
}

engine::Routine DownloadServerConfigAsyncOperation::DoSomething() {
    co_await DownloadRetryAsyncOperation::DoSomething();
    if (!done()) co_return;
    std::shared_ptr<CDNServerConfig> config = CDNServerConfig::CreateByJson(download().responseUTF8String());
    if (!config) SetResult(Result::STOP_NEXT_STEP);
    Config::Instance().SetCdnServerConfig(std::move(config));
}

// The zone file

std::shared_ptr<DownloadZoneConfigAsyncOperation> DownloadZoneConfigAsyncOperation::Start() {
    auto operation = std::make_shared<DownloadZoneConfigAsyncOperation>();
    operation->DoSomethingAndWait();
    return operation;
}

DownloadZoneConfigAsyncOperation::DownloadZoneConfigAsyncOperation()
    : DownloadRetryAsyncOperation(GetURL(), WhenFailed::GoOn, AskRetry::Yes) {}

std::string DownloadZoneConfigAsyncOperation::GetURL() {
    return Fresh(CDNZoneConfig::GetRemoteFilePath(Config::Instance().cdnZone(), Config::platformCode()));
}

bool DownloadZoneConfigAsyncOperation::NeedVersionUpRecommendPopup() {
    constexpr std::int64_t ticksOfDay = DaySeconds * TimeUtility::TicksPerSecond;
    const std::int64_t today = TimeUtility::GetLocalTicks() / ticksOfDay;
    const std::optional<std::int64_t> shown = engine::ParseInt64(engine::Settings::GetText(RecommendedDayKey));
    if (shown && *shown / ticksOfDay == today) return false;
    engine::Settings::SetText(RecommendedDayKey, engine::ToText(today * ticksOfDay));
    return true;
}

engine::Routine DownloadZoneConfigAsyncOperation::DoSomething() {
    co_await DownloadRetryAsyncOperation::DoSomething();
    if (!done()) co_return;
    const std::shared_ptr<const CDNZoneConfig> config = CDNZoneConfig::Read(download().responseBytes());
    if (!config) {
        engine::Log::Warning("The zone file on the CDN can't be read.");
        SetResult(Result::STOP_NEXT_STEP);
        // Behind a hotel's sign-in page the title would come back for ever, and never say why.
        MessageBox::ShowBuiltIn("BUILT_IN_TITLE", "BUILT_IN_CONTENT_SERVER_CONNECT_FAIL", "", ResetToTitle);
        co_return;
    }
    Config::Instance().SetCdnZoneConfig(config);

    const VersionCheckResult check = config->GetVersionCheckResult(ApplicationVersion());
    if (check == VersionCheckResult::UpdateForcibly) {
        SetResult(Result::STOP_NEXT_STEP);
        AskForUpdate("BUILT_IN_CLIENT_MIN_VER", OpenMarketAndResetToTitle, ResetToTitle);
        co_return;
    }
    if (check == VersionCheckResult::UpdateRecommended && NeedVersionUpRecommendPopup()) co_await RecommendUpdate();
    if (result() == Result::STOP_NEXT_STEP || !config->maintenanceOn) co_return;
    co_await ShowMaintenancePopup();
    SetResult(Result::STOP_NEXT_STEP);
}

engine::Routine DownloadZoneConfigAsyncOperation::RecommendUpdate() {
    const auto answer = Answer<Result>::Make(); // a box that is swept away unanswered refuses nothing
    AskForUpdate(
        "BUILT_IN_CLIENT_MAX_VER",
        [stop = answer->Is(Result::STOP_NEXT_STEP)] {
            stop();
            OpenMarketAndResetToTitle();
        },
        answer->Is(Result::DOWNLOAD_AND_SET_SUCCESS));
    SetResult((co_await answer).value_or(Result::DOWNLOAD_AND_SET_SUCCESS));
}

engine::Routine DownloadZoneConfigAsyncOperation::ShowMaintenancePopup() {
    const std::shared_ptr<DownloadMaintenanceMsgAsyncOperation> text = DownloadMaintenanceMsgAsyncOperation::Start();
    co_await text;
    // Without its text the notice still says that the server can't be reached.
    co_await NoticePopup::OpenAndWait(
        text->result() == Result::DOWNLOAD_AND_SET_SUCCESS ? Config::Instance().maintenanceMessage() : GetMessage());
}

// The maintenance message

std::shared_ptr<DownloadMaintenanceMsgAsyncOperation> DownloadMaintenanceMsgAsyncOperation::Start() {
    auto operation = std::make_shared<DownloadMaintenanceMsgAsyncOperation>();
    operation->DoSomethingAndWait();
    return operation;
}

DownloadMaintenanceMsgAsyncOperation::DownloadMaintenanceMsgAsyncOperation()
    : DownloadRetryAsyncOperation(GetURL(), WhenFailed::GoOn, AskRetry::No) {}

std::string DownloadMaintenanceMsgAsyncOperation::GetURL() {
    return Fresh(Config::MaintenanceMsgFileName);
}

bool DownloadMaintenanceMsgAsyncOperation::SetMaintenanceMessage(std::string_view json) {
    MaintenanceMessage message;
    if (!engine::FromJsonText(json, message)) return false;
    Config::Instance().SetMaintenanceMessage(message.GetMessage());
    return true;
}

engine::Routine DownloadMaintenanceMsgAsyncOperation::DoSomething() {
    co_await DownloadRetryAsyncOperation::DoSomething();
    if (done() && !SetMaintenanceMessage(download().responseUTF8String())) SetResult(Result::STOP_NEXT_STEP);
}

} // namespace game
