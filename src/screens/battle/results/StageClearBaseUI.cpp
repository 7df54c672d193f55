/*
 * Leads the player from the end of a battle back to the lobby scene, and fills the reward cells of
 * result screens. Each way out loads the same scene, either with a deep link or with a list of
 * views to rebuild. The screens and their button bar answer a retry differently: the screen may
 * drop the stage's view from the stored list, while the bar refuses with a message and otherwise
 * keeps the list whole. StageTF and BattleRuleTF supply the stage and the result on which both
 * decide.
 */
#include "screens/battle/results/StageClearBaseUI.h"

#include "battle/flow/BattleRuleTF.h"
#include "core/scene/CurrentScene.h"
#include "core/scene/SceneObjects.h"
#include "net/http/HttpPackets.h"
#include "records/items/ItemData.h"
#include "records/stages/BattleResults.h"
#include "screens/shop/ShopUI.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/rows/StageRows.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/ContentsBlock.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(StageClearBaseUI, METHOD(OnClickLobbyButton), METHOD(OnClickWorldMapButton), METHOD(OnClickRetryButton))
CLASS_TABLE(StageClearUI, METHOD(OnClickUpgrade))
CLASS_TABLE(StageClearBottomButtons, FIELD(upgradeButton), FIELD(replayButton), FIELD(questKey),
            METHOD(OnClickQuestButton), METHOD(OnClickLobbyButton), METHOD(OnClickWorldMapButton),
            METHOD(OnClickRetryButton), METHOD(OnClickUpgrade))

namespace {

constexpr const char* LobbySceneName = "LobbyScene";
constexpr const char* UpgradeLink = "/LobbyUI/UpgradeSelectUIPopup?lookDeco=Obj_UpgradeBox";

void LeaveByLink(std::string deepLink) {
    UI::Manager::LoadSceneAsync(LobbySceneName, {.deepLink = std::move(deepLink)});
}

void LeaveToViews(ViewControllerDataList views) {
    UI::Manager::LoadSceneAsync(LobbySceneName, {.viewControllerData = std::move(views)});
}

// The names run from the bottom of the stack to the top, as in LobbyUI followed by WorldMapUI.
ViewControllerDataList ViewsNamed(std::initializer_list<const char*> names) {
    ViewControllerDataList views;
    for (const char* name : names)
        views.push_back(std::make_shared<ViewControllerDataWithName>(name));
    return views;
}

ViewControllerDataList StoredLobbyViews() {
    return UI::Manager::lastViewControllerData().Get(LobbySceneName, DeepLink::Main);
}

/// Whether the battle was won on a stage that counts for the player's progress.
bool IsProgress(const THStageList& stage) {
    return !StageTF::IsStandAlone(stage.stageType) && Holder<BattleRuleTF>().resultType() == BattleResultType::Success;
}

/// The key of the text that refuses to play the current stage again; null where it may be.
const char* ReplayRefusal() {
    const THStageList* stage = StageTF::CurrentStage();
    if (!stage) return nullptr;
    if (StageTF::IsPVP(stage->stageType)) return "PVP_REPLAY_NOT";
    using enum TableEnum::StageType;
    // A won Wanted stage stays open, a won Train stage doesn't, and for the remaining types
    // QuestTF decides.
    const bool staysOpen = stage->stageType == Wanted ||
                           (stage->stageType != Train && Holder<QuestTF>().IsRetryStage(*stage)); // the train goes on
    const bool isOver = IsProgress(*stage) && !staysOpen;
    return isOver ? "STAGE_REPLAY_NOT" : nullptr;
}

/// The box of a refusal may lead elsewhere, or to the shop, where the player pays for more room.
engine::Routine LeaveOnceRead(Action leave) {
    // Made before the first wait, so that it stands for the scene in which the routine began.
    const CurrentScene scene;
    co_await MessageBox::UntilAllAnswered();
    co_await UntilClosed(UI::Manager::GetPlaying<ShopUI>(), scene);
    // If a box or the shop has already led to another scene, leaving again would load the lobby
    // over it.
    if (!scene.IsOver()) leave();
}

} // namespace

// The screens

void StageClearBaseUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    // Only on the first appearance, so that alarms raised while the screen is open survive a
    // return to it.
    if (first) MessageAlarmUI::HideAlarm(true);
}

void StageClearBaseUI::OnBackPressed(bool pressed) {
    // The back key does the same as the retry button, and nothing while the screen may not be
    // closed.
    if (IsPossibleToClose()) OnClickRetryButton();
}

void StageClearBaseUI::OnClickLobbyButton() {
    LeaveByLink("/LobbyUI");
}

void StageClearBaseUI::OnClickWorldMapButton() {
    LeaveByLink("/LobbyUI/WorldMapUI");
}

void StageClearBaseUI::ReturnToStoredViews() {
    // This is a list of its own, so erasing from it below doesn't touch the stored one.
    ViewControllerDataList views = StoredLobbyViews();
    const THStageList* stage = StageTF::CurrentStage();
    // On these stages a win moves the player on, so the screen of the finished stage would be out
    // of date. After a defeat it stays, and the player can start again from there.
    const bool leadsOn = stage && (StageTF::IsWorldDay() || stage->stageType == TableEnum::StageType::Train);
    if (stage && (StageTF::IsPVP(stage->stageType) || (leadsOn && IsProgress(*stage)))) {
        // The last one, from which the battle was begun: others may lie below it.
        const auto stageScreen = std::find_if(views.rbegin(), views.rend(),
                                              [](const auto& view) { return view && view->viewName() == "StageUI"; });
        // A reverse iterator's base() lies one element further on, so next() comes first. In
        // {LobbyUI, StageUI, X} the search stops at index 1, where base() alone would give 2 and
        // erase X. Only this one view goes; those above it stay.
        if (stageScreen != views.rend()) views.erase(std::next(stageScreen).base());
    }
    LeaveToViews(std::move(views));
}

void StageClearBaseUI::TellOfMissingResult(std::string_view command, Action leave) {
    // A refused report has a box of its own, so the way out only waits for that. Otherwise an
    // error is shown here, and `leave` goes with it.
    if (Holder<BattleRuleTF>().isReportRefused())
        engine::AsyncStepExecutor::Start(LeaveOnceRead(std::move(leave)));
    else
        MessageBox::ShowError(command, "", ClientError::Unreadable, std::move(leave));
}

bool StageClearBaseUI::ShowRewardCells(const StageClearBaseResultInfo& result,
                                       const std::vector<engine::Ref<engine::GameObject>>& layouts) {
    std::vector<std::shared_ptr<BaseItemData>> rewards;
    // Rewards without data or without an item are dropped before counting, so they neither take a
    // cell nor affect which layout is chosen.
    for (const std::shared_ptr<RewardInfo>& reward : result.listRewardItem)
        if (const auto data = BaseItemData::GetRewardData(reward); data && data->HasItem()) rewards.push_back(data);
    for (const engine::Ref<engine::GameObject>& layout : layouts) {
        // With three rewards the layout with three children is shown and the others are hidden. If
        // none fits, all stay hidden, though the result is still true.
        layout->SetActive(layout->ChildCount() == rewards.size());
        if (!layout->IsActiveSelf()) continue;
        const auto cells = layout->GetComponentsInChildren<MyItemSimplePrefabParts>(engine::Search::WithInactive);
        // The smaller count is the limit, since the number of children need not equal the number
        // of cells found among them.
        for (size_t index = 0; index < std::min(cells.size(), rewards.size()); ++index)
            cells[index]->Set(rewards[index]);
    }
    return !rewards.empty();
}

void StageClearUI::OnClickUpgrade() {
    LeaveByLink(UpgradeLink);
}

// The bar

void StageClearBottomButtons::OnClickLobbyButton() {
    LeaveToViews(ViewsNamed({"LobbyUI"}));
}

void StageClearBottomButtons::OnClickWorldMapButton() {
    LeaveToViews(ViewsNamed({"LobbyUI", "WorldMapUI"}));
}

void StageClearBottomButtons::OnClickUpgrade() {
    LeaveByLink(UpgradeLink);
}

void StageClearBottomButtons::OnClickRetryButton() {
    try {
        // A refusal leaves the player on the result screen; only the other branch loads the lobby.
        if (const char* refusal = ReplayRefusal())
            MessageAlarmUI::Refuse(refusal);
        else
            LeaveToViews(StoredLobbyViews());
    } catch (const std::exception& error) {
        // A failure is logged and goes no further, so the screen stays open and its other buttons
        // can still be used.
        Plugins::zanthorS().LogHandledException(error);
    }
}

void StageClearBottomButtons::ShowButton(const engine::Ref<engine::GameObject>& button, bool active) const {
    // False hides the button in any case; with true the check of questKey still decides.
    SundriesFunc::SetActive(button, active && !ContentsBlock::CheckQuestClear(questKey));
}

} // namespace game
