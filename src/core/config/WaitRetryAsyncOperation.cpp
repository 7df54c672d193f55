#include "core/config/WaitRetryAsyncOperation.h"

#include "assets/loader/ResMng.h"
#include "core/util/Answer.h"
#include "core/util/DiskFullMessage.h"
#include "core/util/RaisedFlag.h"
#include "logs/ZTLogManager.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <optional>

namespace game {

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
    const auto answer = Answer<bool>::Make();
    MessageBox::ShowSelectionInBuild(GetTitle(), GetMessage(), "", answer->Is(true), "", answer->Is(false));
    retryCallback((co_await answer).value_or(true));
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitFullDeskWorning() {
    // The start must not go on without its files.
    co_await SundriesFunc::StayBehindDiskFullMessage([] { ResMng::Instance().StopDownloadAssetOperation(); });
}

engine::Routine WaitRetryAsyncOperation::OpenAndWaitRestart() {
    const auto closed = Answer<bool>::Make();
    MessageBox::ShowBuiltIn("Restart", "Restart app", "BUILT_IN_CONTENT_BTN_OK", closed->Is(true));
    co_await closed;
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

} // namespace game
