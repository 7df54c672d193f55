/*
 * Checks the files of the bundles that aren't in use yet and then brings the download totals up to
 * date. The states are found in the background but written only after the wait, back in the
 * routine.
 */
#include "assets/bundles/AssetBundleChecker.h"

#include "assets/bundles/AssetBundleManager.h"
#include "core/util/BackgroundWork.h"

namespace game {

using State = PatchInfo::DownloadAndLoadState;

CLASS_TABLE(AssetBundleChecker)

engine::Routine AssetBundleChecker::Check() {
    const std::shared_ptr<AllPatchInfo> catalogue = AssetBundleManager::Instance()->allPatchInfo();
    if (!catalogue) co_return;

    struct Finding {
        std::shared_ptr<PatchInfo> patchInfo;
        State state;
    };
    // Shared with the background work, so the list outlives this routine if it is stopped.
    const auto findings = std::make_shared<std::vector<Finding>>();
    // Relies on the order of the states: those after Checked are left alone.
    for (const auto& [name, patchInfo] : catalogue->currentPatchInfo())
        if (patchInfo->downloadAndLoadState <= State::Checked) findings->push_back({patchInfo, State::None});
    co_await BackgroundWork::Start([findings] {
        for (Finding& finding : *findings)
            finding.state = finding.patchInfo->FindStateOfFiles();
    });
    // Somebody may have used one of them meanwhile.
    for (const Finding& finding : *findings)
        if (finding.patchInfo->downloadAndLoadState <= State::Checked)
            finding.patchInfo->downloadAndLoadState = finding.state;
    catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::Yes);
}

} // namespace game
