/*
 * Brings up the later managers, then fonts and tables, in a fixed order behind one loading
 * indicator. Ahead of the fonts it fills the download folder with the bundles that ship in the
 * client, if the configuration uses bundles. The copying runs as background work on values
 * gathered beforehand, and the one thing it hands back, a file name, is looked at after the wait.
 */
#include "client/startup/InitializeResourcesPostSequence.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/catalogue/MD5Hash.h"
#include "assets/loader/ResMng.h"
#include "client/MainFrame.h"
#include "core/config/Config.h"
#include "core/text/StringExtension.h"
#include "core/util/BackgroundWork.h"
#include "core/util/DiskFullMessage.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/SafePath.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "logs/ZTLogManager.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

#include <unordered_map>

namespace game {

namespace {

/// By the names of the catalogue's bundle files.
using Digests = std::unordered_map<std::string, std::string>;

// Without a catalogue the map stays empty, and CopyBundles() then copies the listed files without
// comparing them.
Digests CataloguedDigests() {
    Digests digests;
    if (const std::shared_ptr<AllPatchInfo>& catalogue = AssetBundleManager::Instance()->allPatchInfo())
        for (const std::shared_ptr<PatchInfo>& bundle : catalogue->allPatchInfo)
            digests[bundle->fileInfo.nameWithExtension] = bundle->fileInfo.hash;
    return digests;
}

/// Gives the name of the file for which there was no room, if any. Such bundles will be downloaded, as will those of
/// which the server has another version by now.
std::string CopyBundles(const std::string& from, const std::string& to, const Digests& digests) {
    const engine::FileResult<std::string> list = engine::Files::Read(from + "/patch.txt");
    if (!list) return {};
    std::string firstWithoutRoom;
    for (const std::string_view name : StringExtension::Split(*list, '\n')) {
        const std::optional<std::string> target = engine::JoinBelow(to, name);
        if (!target || engine::Files::Exists(*target)) continue;
        const std::string source = from + "/" + std::string(name);
        const auto digest = digests.find(std::string(name));
        // A bundle that the catalogue doesn't know is copied without a comparison. With a digest
        // on record the shipped file must match it, or the copy would only bring in another
        // version.
        if (digest != digests.end() && MD5Hash::GetMD5HashFromFile(source) != digest->second) continue;
        const engine::FileResult<> copied = engine::Files::Copy(source, *target);
        if (copied) continue;
        engine::Log::Warning(copied.error().message);
        // The loop goes on after a full disk, since a smaller bundle may still fit; the name of
        // the first failure stays.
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
    // keepWaiting() answers with m_wait, so this object has to live as long as the routine.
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
    // Owned by the work and by this routine together, so it outlives whichever ends first.
    const auto firstWithoutRoom = std::make_shared<std::string>();
    co_await BackgroundWork::Start(
        [firstWithoutRoom, digests = CataloguedDigests(), to = LocalDownloadDirectory(),
         from = engine::Folders::BuiltInContent() + "/AssetBundles/" + Config::platformCode(),
         version = engine::SystemFacts::Current().applicationVersion] {
            const std::string versionMark = to + "/../versionTextPath.txt";
            const engine::FileResult<> made = engine::Files::MakeFolders(to);
            // A mark of "1.2" at version "1.2" ends the work here; a missing mark or another
            // version goes on to copy.
            const engine::FileResult<std::string> lastVersion = engine::Files::Read(versionMark);
            if (!made || (lastVersion && *lastVersion == version)) return;
            *firstWithoutRoom = CopyBundles(from, to, digests);
            // Written even if some bundles failed, so they aren't tried again at this version. If
            // the write itself fails, the next run goes through the list again and skips what
            // exists.
            if (const engine::FileResult<> marked = engine::Files::Write(versionMark, version); !marked)
                engine::Log::Warning(marked.error().message);
        });
    if (firstWithoutRoom->empty()) co_return;
    ZTLogManager::Instance().FailedPatch(*firstWithoutRoom);
    SundriesFunc::ShowDiskFullMessageAndReset([] { ResMng::Instance().StopDownloadAssetOperation(); });
}

} // namespace game
