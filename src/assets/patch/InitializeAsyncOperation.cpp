#include "assets/patch/InitializeAsyncOperation.h"

#include "assets/catalogue/InitializeAssetBundle.h"
#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/loader/ResMng.h"
#include "core/config/Config.h"
#include "engine/platform/Http.h"
#include "engine/platform/ThreadPool.h"

namespace game {

std::shared_ptr<InitializeAsyncOperation> InitializeAsyncOperation::Start() {
    auto operation = std::make_shared<InitializeAsyncOperation>();
    operation->DoSomethingAndWait();
    return operation;
}

InitializeAsyncOperation::InitializeAsyncOperation()
    : WaitRetryAsyncOperation("InitializeAssetBundle", WhenFailed::Restart, AskRetry::Yes) {}

engine::Routine InitializeAsyncOperation::DoSomething() {
    const Config& config = Config::Instance();
    const std::string url = config.downloadAssetBundleFrom() == DownloadAssetBundleFromType::Local
                                ? config.defaultAssetBundleURL()
                                : config.assetBundleURL() + "/" + config.assetBundleRemoteDirectory();
    const std::string fileName = config.assetBundleRemotePatchInfoFileName();
    SetFileName(fileName);
    if (config.downloadAssetBundleFrom() == DownloadAssetBundleFromType::Local)
        engine::Http::AllowFiles(LocalDownloadDirectory());
    // A download that still runs would change the files that are checked next. So would what it has begun to save or
    // unpack beside the main thread, which nothing stops.
    ResMng::Instance().StopDownloadAssetOperation();
    while (engine::ThreadPool::IsBusy())
        co_await engine::NextFrame();

    const std::shared_ptr<DownloadAndSetAsyncOperation> steps[] = {
        std::make_shared<InitializeAssetBundleAsyncOperation>(url, fileName),
        std::make_shared<InitializeAssetBundleGroupsAsyncOperation>(url)};
    for (const std::shared_ptr<DownloadAndSetAsyncOperation>& step : steps) {
        step->DownloadSet();
        co_await step;
        SetDone(step->isSuccess());
        SetDiskFull(step->isDiskFull());
        if (!done()) break;
    }
}

} // namespace game
