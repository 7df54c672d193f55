#include "assets/patch/InitializeResourcesPostSequence.h"

#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/loader/ResMng.h"
#include "assets/patch/BackgroundWork.h"
#include "core/MainFrame.h"
#include "core/config/Config.h"
#include "core/text/StringExtension.h"
#include "core/util/DiskFullMessage.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/SafePath.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "logs/ZTLogManager.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

namespace game {

namespace {

/// Gives the name of the file for which there was no room, if any. Such bundles will be downloaded.
std::string CopyBundles(const std::string& from, const std::string& to) {
    const engine::FileResult<std::string> list = engine::Files::Read(from + "/patch.txt");
    if (!list) return {};
    std::string firstWithoutRoom;
    for (const std::string_view name : StringExtension::Split(*list, '\n')) {
        const std::optional<std::string> target = engine::JoinBelow(to, name);
        if (!target || engine::Files::Exists(*target)) continue;
        const engine::FileResult<> copied = engine::Files::Copy(from + "/" + std::string(name), *target);
        if (copied) continue;
        engine::Log::Warning(copied.error().message);
        if (copied.error().code == engine::FileErrorCode::DiskFull && firstWithoutRoom.empty()) firstWithoutRoom = name;
    }
    return firstWithoutRoom;
}

} // namespace

std::shared_ptr<InitializeResourcesPostSequence> InitializeResourcesPostSequence::Start() {
    auto sequence = std::make_shared<InitializeResourcesPostSequence>();
    sequence->m_routine = engine::AsyncStepExecutor::Start(sequence->DoSequence());
    return sequence;
}

engine::Routine InitializeResourcesPostSequence::DoSequence() {
    const RaisedFlag waiting(m_wait);
    LoadingIndicatorHold indicator("Title_Loading");
    co_await indicator.Show();
    co_await MainFrame::InitializeManagersPostAsync();
    if (Config::Instance().useAssetBundle()) co_await CopyFirstAssetBundles();
    co_await MainFrame::InitializeManagersPostFontAsync();
    co_await MainFrame::InitializeManagersForTableAsync();
    co_await MainFrame::InitializeManagersForViewTableAsync();
    co_await indicator.Hide();
}

engine::Routine InitializeResourcesPostSequence::CopyFirstAssetBundles() {
    const auto firstWithoutRoom = std::make_shared<std::string>();
    co_await BackgroundWork::Start(
        [firstWithoutRoom, to = LocalDownloadDirectory(),
         from = engine::Folders::BuiltInContent() + "/AssetBundles/" + Config::platformCode(),
         version = engine::SystemFacts::Current().applicationVersion] {
            const std::string versionMark = to + "/../versionTextPath.txt";
            const engine::FileResult<> made = engine::Files::MakeFolders(to);
            const engine::FileResult<std::string> lastVersion = engine::Files::Read(versionMark);
            if (!made || (lastVersion && *lastVersion == version)) return;
            *firstWithoutRoom = CopyBundles(from, to);
            if (const engine::FileResult<> marked = engine::Files::Write(versionMark, version); !marked)
                engine::Log::Warning(marked.error().message);
        });
    if (firstWithoutRoom->empty()) co_return;
    ZTLogManager::Instance().FailedPatch(*firstWithoutRoom);
    SundriesFunc::ShowDiskFullMessageAndReset([] { ResMng::Instance().StopDownloadAssetOperation(); });
}

} // namespace game
