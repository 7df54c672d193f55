// A script leaves its scene, or waits for the content that the next one needs.
#include "assets/bundles/AssetBundleManager.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "battle/flow/BattleStart.h"
#include "core/config/Config.h"
#include "engine/base/NumberParse.h"
#include "logs/ZTLogManager.h"
#include "screens/title/PatchInWebToonUI.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

/// For a battle, a link that is a number names the stage. The trigger doesn't wait for the load.
struct TriggerAction_MoveToScene : TriggerAction {
    // AssetBundleGroup may stay empty, and DeepLink may be unset; both cases are handled below.
    PARAMETERS((std::string, SceneName), (Variable, DeepLink), (std::string, AssetBundleGroup))
    bool Doing() override {
        const std::string& scene = data().SceneName;
        if (scene.empty()) return true;
        // The variable is tested before its text is read; an unset one counts as an empty link.
        const std::string deepLink = data().DeepLink ? data().DeepLink.Text() : "";
        // The live match is given up before the stage changes. A link of "1203" selects stage 1203
        // with owner number 0, while a link that doesn't parse leaves the stage in StageTF as it
        // was. Either way the link is also handed to the scene load.
        if (scene == "BattleScene") {
            BattleStart::GiveUpLiveMatch();
            if (const auto stageID = engine::ParseInt32(deepLink))
                Holder<StageTF>().SetStageIDWithOwnerUserNo(*stageID, 0);
        }

        // The group is loaded along with the scene only if bundles are in use and the script names
        // a group; otherwise the scene is loaded alone.
        if (Config::Instance().useAssetBundle() && !data().AssetBundleGroup.empty())
            UI::Manager::LoadSceneAsyncWithAssetBundleGroup(data().AssetBundleGroup, scene, {.deepLink = deepLink});
        else
            UI::Manager::LoadSceneAsync(scene, {.deepLink = deepLink});
        return true;
    }
};

/// The scene opens with the views that it showed when it was left.
struct TriggerAction_MoveToSceneWithLastViewData : TriggerAction {
    PARAMETERS((std::string, SceneName))
    bool Doing() override {
        const std::string& scene = data().SceneName;
        if (scene.empty()) return true;
        // The views are looked up under the scene's name and the Main link, so views kept under
        // another link are not restored.
        const ViewControllerDataList views = UI::Manager::lastViewControllerData().Get(scene, DeepLink::Main);
        UI::Manager::LoadSceneAsync(scene, {.viewControllerData = views});
        return true;
    }
};

/// While bundles remain to be downloaded or unpacked, shows the patch view and waits until that is gone.
struct TriggerAction_CheckAssetBundleState : TriggerAction {
    // Set once the view has been asked for. Together with webToonUI it tells "not shown yet" from
    // "shown and gone again".
    bool showing = false;
    engine::Ref<PatchInWebToonUI> webToonUI;

    bool Doing() override {
        // Without bundles there is nothing to wait for, and the action ends on its first poll.
        if (Config::Instance().useAssetBundle()) {
            ResMng::Instance().SetPostponementDecompressing(false);
            // Runs on every poll before the test below, so a view opened now already holds the
            // trigger back in this same poll.
            if (const auto catalogue = AssetBundleManager::Instance()->allPatchInfo()) ShowIfBehind(*catalogue);
            if (showing && webToonUI) return false;
        }
        // Cleared so that a later run of the action checks the catalogue afresh. Once the view is
        // gone the action ends, without asking whether anything remains.
        showing = false;
        return true;
    }

    void ShowIfBehind(AllPatchInfo& catalogue) {
        // The polls that merely look must not reset the initial download figures; that happens
        // once, below, when the view is about to be shown.
        catalogue.UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::No);
        const DownloadInfo& left = catalogue.downloadInfo();
        if (showing || !(left.needsToDownload() || left.needsToDecompressed())) return;

        ZTLogManager::Instance().PatchStart(ZTLogManager::PatchState::Reamin_Bundle_Download_And_Decompres);
        showing = true;
        catalogue.UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::Yes);
        if (const auto progress = UI::Manager::checkAssetBundleDownload()) progress->Refresh();

        webToonUI = CreateUIView<PatchInWebToonUI>();
        // With showing set and no view, Doing ends the action instead of waiting for a view that
        // never came.
        if (!webToonUI) return;
        // The view gets all its settings before it opens.
        webToonUI->SetDeepLink("");
        webToonUI->SetAssetBundleGroups({""});
        webToonUI->SetUseNextDeepLink(false);
        webToonUI->SetAllDownloadCheck(true);
        webToonUI->Open();
    }
};

} // namespace

// The actions live in an unnamed namespace, so this list is their only way into the registry.
void RegisterSceneActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_MoveToScene, TriggerAction_MoveToSceneWithLastViewData,
                 TriggerAction_CheckAssetBundleState>();
}

} // namespace game
