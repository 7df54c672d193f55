#include "assets/patch/WaitRetryMultiAsyncOperation.h"

#include "assets/loader/ResMng.h"
#include "core/util/Answer.h"
#include "core/util/DiskFullMessage.h"
#include "engine/base/Log.h"
#include "logs/ZTLogManager.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

#include <optional>

namespace game {

namespace {

constexpr float BoxCheckInterval = 0.1f;

} // namespace

WaitRetryMultiAsyncOperation::WaitRetryMultiAsyncOperation(std::vector<Item> items, WhenFailed whenFailed)
    : m_items(std::move(items)), m_whenFailed(whenFailed) {}

WaitRetryMultiAsyncOperation::~WaitRetryMultiAsyncOperation() {
    m_main.Stop();
    StopItems();
}

void WaitRetryMultiAsyncOperation::DoSomethingAndWait() {
    m_main = engine::AsyncStepExecutor::Start(RunAll());
}

void WaitRetryMultiAsyncOperation::StopSomethingAndWait() {
    m_main.Stop();
    StopItems();
    m_done = static_cast<int>(m_items.size());
}

void WaitRetryMultiAsyncOperation::StopItems() {
    for (const auto& [item, routine] : std::exchange(m_running, {}))
        engine::RoutineHandle(routine).Stop();
    m_askRetry.Stop();
}

bool WaitRetryMultiAsyncOperation::SetSuccess(const Item& item, bool isSuccess) {
    if (isSuccess)
        m_succeeded.insert(item.get());
    else
        m_succeeded.erase(item.get());
    return isSuccess;
}

engine::Routine WaitRetryMultiAsyncOperation::RunAll() {
    m_wait = true;
    co_await RunPass(Pass::Main, m_items);
    OnCompleteDoSomethingAndWaitLoop();

    if (!m_arrearsWorkItems.empty()) {
        OnStartArrearsWorkAndWaitLoop();
        // They may be put off once more.
        while (!m_arrearsWorkItems.empty()) {
            while (postponement())
                co_await engine::EndOfFrame();
            co_await RunPass(Pass::Arrears, std::exchange(m_arrearsWorkItems, {}));
        }
        OnCompleteArrearsWorkAndWaitLoop();
    }
    Done();
    m_wait = false;
}

engine::Routine WaitRetryMultiAsyncOperation::RunPass(Pass pass, std::vector<Item> items) {
    m_done = 0;
    const auto mostRunning = static_cast<std::size_t>(GetMaxMultiCount());
    for (const Item& item : items) {
        if (pass == Pass::Main && IsSkip(*item)) {
            SetSuccess(item, true);
            ++m_done;
            continue;
        }
        while (mostRunning != 0 && m_running.size() > mostRunning)
            co_await engine::EndOfFrame();
        // It may be done inside the call.
        m_running[item.get()];
        const engine::RoutineHandle routine = engine::AsyncStepExecutor::Start(RunItem(item));
        if (routine.IsRunning()) m_running[item.get()] = routine;
    }
    while (m_done < static_cast<int>(items.size()))
        co_await engine::EndOfFrame();
}

engine::Routine WaitRetryMultiAsyncOperation::RunItem(Item item) {
    for (;;) {
        co_await WaitForBox();
        co_await Attempt(item);
        if (IsSuccess(item)) break;
        if (m_waitRetry) continue;
        if (item->isFullDisk) {
            ZTLogManager::Instance().FailedPatch(item->fileInfo.nameWithExtension);
            co_await OpenAndWaitFullDiskWarning();
        }
        if (!m_askRetry.IsRunning()) m_askRetry = engine::AsyncStepExecutor::Start(OpenAndWaitAskRetry());
        co_await m_askRetry;
    }
    ++m_done;
    m_running.erase(item.get());
}

/// An error that the work lets out is a failure like others.
engine::Routine WaitRetryMultiAsyncOperation::Attempt(Item item) {
    SetSuccess(item, false);
    try {
        co_await DoSomething(item);
    } catch (...) {
        engine::Log::CurrentException("the work on the bundle " + item->fullName);
    }
}

engine::Routine WaitRetryMultiAsyncOperation::WaitForBox() {
    while (m_waitRetry)
        co_await engine::WaitRealSeconds(BoxCheckInterval);
}

engine::Routine WaitRetryMultiAsyncOperation::OpenAndWaitAskRetry() {
    co_await WaitForBox();
    // What still runs would only fail later, behind a second box.
    ResMng::Instance().SetAbortDownload(true);
    co_await engine::NextFrame();

    m_waitRetry = true;
    const auto answer = Answer<bool>::Make();
    const StringMng& texts = StringMng::Instance();
    MessageBox::ShowSelectionInBuild(texts.GetBuiltInString("BUILT_IN_TITLE"),
                                     texts.GetBuiltInString("BUILT_IN_CONTENT_SERVER_CONNECT_FAIL"), "",
                                     answer->Is(true), "", answer->Is(false), {.isUnasked = true});
    const bool retries = (co_await answer).value_or(true);
    m_waitRetry = false;

    if (retries) {
        ResMng::Instance().SetAbortDownload(false);
        co_return;
    }
    StopSomethingAndWait();
    if (m_whenFailed == WhenFailed::Restart)
        UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
    else
        m_wait = false;
}

engine::Routine WaitRetryMultiAsyncOperation::OpenAndWaitFullDiskWarning() {
    co_await WaitForBox();
    m_waitRetry = true;
    co_await SundriesFunc::StayBehindDiskFullMessage([] { ResMng::Instance().StopDownloadAssetOperation(); });
}

} // namespace game
