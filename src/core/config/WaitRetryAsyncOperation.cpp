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

constexpr float BoxCheckInterval = 0.1f;

} // namespace

WaitRetryAsyncOperation::WaitRetryAsyncOperation(std::string loadingKey, WhenFailed whenFailed, AskRetry askRetry)
    : m_loadingKey(std::move(loadingKey)), m_whenFailed(whenFailed), m_askRetry(askRetry) {}

WaitRetryAsyncOperation::~WaitRetryAsyncOperation() {
    m_routine.Stop();
}

void WaitRetryAsyncOperation::DoSomethingAndWait() {
    m_routine = engine::AsyncStepExecutor::Start(Run());
}

engine::Routine WaitRetryAsyncOperation::Run() {
    const RaisedFlag waiting(m_wait);
    co_await DoSomethingAndWaitAsync();
}

engine::Routine WaitRetryAsyncOperation::DoSomething() {
    SetDone(true);
    co_return;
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
    m_retryCount = 1;
    m_isDiskFull = false;
    float pause = firstWaitTime();
    co_await Attempt(std::nullopt);
    while (!done()) {
        if (m_retryCount < maxRetryCount()) {
            ++m_retryCount;
        } else {
            if (m_askRetry == AskRetry::No) break;
            if (m_isDiskFull) {
                ZTLogManager::Instance().FailedPatch(FileName());
                co_await OpenAndWaitFullDeskWorning();
            }
            bool wantsRetry = false;
            co_await OpenAndWaitAskRetry([&wantsRetry](bool answer) { wantsRetry = answer; });
            if (!wantsRetry) break;
            m_retryCount = 1;
            pause += appendWaitTime();
        }
        co_await Attempt(pause);
    }
    if (!done() && m_whenFailed == WhenFailed::Restart) UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
    co_await Done();
}

engine::Routine WaitRetryAsyncOperation::Attempt(std::optional<float> pause) {
    LoadingIndicatorHold indicator(m_loadingKey);
    co_await indicator.Show();
    if (pause) co_await engine::WaitRealSeconds(*pause);
    try {
        co_await DoSomething();
    } catch (...) {
        engine::Log::CurrentException("an attempt, which counts as failed");
        SetDone(false);
    }
    co_await indicator.Hide();
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitAskRetry(std::function<void(bool)> retryCallback) {
    // The box may outlive the operation.
    const auto answer = std::make_shared<std::optional<bool>>();
    MessageBox::ShowSelectionInBuild(
        GetTitle(), GetMessage(), "", [answer] { *answer = true; }, "", [answer] { *answer = false; });
    // A box that is swept away unanswered, as by a change of scenes, lets go of the answer. That counts as a retry.
    while (!*answer && answer.use_count() > 1)
        co_await engine::WaitRealSeconds(BoxCheckInterval);
    retryCallback(answer->value_or(true));
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitFullDeskWorning() {
    // The start must not go on without its files.
    co_await SundriesFunc::StayBehindDiskFullMessage([] { ResMng::Instance().StopDownloadAssetOperation(); });
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitRestart() {
    const auto isClosed = std::make_shared<bool>(false);
    MessageBox::ShowBuiltIn("Restart", "Restart app", "BUILT_IN_CONTENT_BTN_OK", [isClosed] { *isClosed = true; });
    while (!*isClosed && isClosed.use_count() > 1)
        co_await engine::WaitRealSeconds(BoxCheckInterval);
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace game
