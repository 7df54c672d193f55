#include "core/config/WaitRetryAsyncOperation.h"

#include "assets/loader/ResMng.h"
#include "core/util/DiskFullMessage.h"
#include "core/util/RaisedFlag.h"
#include "logs/ZTLogManager.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <optional>

namespace game {

namespace {

/// Each retry waits that much longer than the one before, in seconds.
constexpr float AppendWaitTime = 1.0f;
constexpr float BoxCheckInterval = 0.1f;

} // namespace

WaitRetryAsyncOperation::WaitRetryAsyncOperation(std::string loadingKey, WhenFailed whenFailed, AskRetry askRetry)
    : m_loadingKey(std::move(loadingKey)), m_whenFailed(whenFailed), m_askRetry(askRetry) {}

WaitRetryAsyncOperation::~WaitRetryAsyncOperation() {
    m_routine.Stop();
}

void WaitRetryAsyncOperation::DoSomethingAndWait() {
    m_routine = engine::AsyncStepExecutor::Start(DoSomethingAndWaitAsync());
}

engine::Routine WaitRetryAsyncOperation::Done() {
    co_return;
}

std::string WaitRetryAsyncOperation::GetTitle() const {
    return StringMng::Instance().GetBuiltInString("BUILT_IN_TITLE");
}

std::string WaitRetryAsyncOperation::GetMessage() const {
    return StringMng::Instance().GetBuiltInString("BUILT_IN_CONTENT_SERVER_CONNECT_FAIL");
}

engine::Routine WaitRetryAsyncOperation::DoSomethingAndWaitAsync() {
    const RaisedFlag waiting(m_wait);
    for (float pause = 0.0f;; pause += AppendWaitTime) {
        co_await Attempt(pause);
        if (m_done || m_askRetry == AskRetry::No) break;
        if (m_isDiskFull) {
            ZTLogManager::Instance().FailedPatch(m_fileName);
            co_await OpenAndWaitFullDiskWarning();
        }
        co_await OpenAndWaitAskRetry();
        if (!m_wantsRetry) break;
    }
    if (!m_done && m_whenFailed == WhenFailed::Restart) UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
    co_await Done();
}

engine::Routine WaitRetryAsyncOperation::Attempt(float pause) {
    LoadingIndicatorHold indicator(m_loadingKey);
    co_await indicator.Show();
    if (pause > 0.0f) co_await engine::WaitRealSeconds(pause);
    co_await DoSomething();
    co_await indicator.Hide();
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitAskRetry() {
    // The box may outlive the operation.
    const auto answer = std::make_shared<std::optional<bool>>();
    MessageBox::ShowSelectionInBuild(
        GetTitle(), GetMessage(), "", [answer] { *answer = true; }, "", [answer] { *answer = false; });
    while (!*answer)
        co_await engine::WaitRealSeconds(BoxCheckInterval);
    m_wantsRetry = **answer;
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitFullDiskWarning() {
    SundriesFunc::ShowDiskFullMessageAndReset([] { ResMng::Instance().StopDownloadAssetOperation(); });
    // The start must not go on without its files. The reset drops who waits here, and so ends this.
    for (;;)
        co_await engine::WaitRealSeconds(BoxCheckInterval);
}

} // namespace game
