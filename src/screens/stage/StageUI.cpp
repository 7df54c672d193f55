#include "screens/stage/StageUI.h"

#include "battle/flow/BattleStart.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "camera/dialogs/DialogUI.h"
#include "core/CommonConst.h"
#include "core/util/GameConfig.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/widgets/Button.h"
#include "screens/stage/train/MyMedalHealPopup.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/lists/MyMedalItems.h"
#include "ui/parts/lists/OwnedSelections.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(StageUI, FIELD(sortTabView), FIELD(model), FIELD(toggleHealButton), FIELD(toggleHealToEditButton),
            FIELD(myMedalListSelect), FIELD(myMedalsSortPartsForRecovery), METHOD(RequestPossibleStage),
            METHOD(OnClickStart), METHOD(OnClickStartWithOverload), METHOD(ToggleShowHealAndEdit),
            METHOD(OnClickMyMedal), METHOD(RefreshRecoverySort), READ_ONLY_PROPERTY(IsMainQuest), TRIGGER_ACCESS,
            READ_ONLY_PROPERTY(IsSeenTrainAttack), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByTrainAttack, SetOpenByTrainAttack), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(forceUpdateMyAllMedals, SetForceUpdateMyAllMedals), TRIGGER_ACCESS)

namespace {

void EnterBattleIf(bool succeeded) {
    if (succeeded) UI::Manager::LoadSceneAsync("BattleScene");
}

/// Absent while no tab is selected.
template <class T>
engine::Ref<T> FindInSelectedTab(const engine::Ref<TabView>& tabs) {
    const auto* byContents = dynamic_cast<const TabViewByContents*>(tabs.Get());
    const engine::Ref<engine::GameObject> content = byContents ? byContents->GetSelectContentTransform() : nullptr;
    return content ? content->GetComponentInChildren<T>(engine::Search::WithInactive) : nullptr;
}

} // namespace

// Appearing

void StageUI::SetParameters(const ViewParameters& parameters) {
    RememberStage();
    Base::SetParameters(parameters);
}

void StageUI::RememberStage() {
    const StageTF& stages = Holder<StageTF>();
    if (!data()) m_data = std::make_shared<ViewData>(stages.StageID(), stages.OwnerUserNo());
}

void StageUI::OnViewWillAppear(bool first) {
    RememberStage();
    if (const ViewData own = GetDefinedData(); own.has()) Holder<StageTF>().ChooseStage(own.stageID, own.ownerUserNo);
    if (first && !stageMyDeckPrefabParts->DeckHelper()) SetDeckHelper(Holder<DeckTF>().GetCurrentDeckHelper());
    ShowCurrentStage();
    if (first) SetShownMyMedals(shownMyMedals);
    Base::OnViewWillAppear(first);
}

void StageUI::ShowCurrentStage() {
    ShowStage(StageTF::CurrentStage());
    if (stageListTableItem) curStageType = stageListTableItem->stageType;
}

void StageUI::RequestPossibleStage(bool first, Action callback) {
    if (!first && !LacksLentMedal()) return callback();
    StageTF::RequestPossibleStage(Holder<StageTF>().StageID(), [self = engine::Ref(this), callback](bool succeeded) {
        if (succeeded)
            callback();
        else if (self)
            self->Close();
    });
}

bool StageUI::LacksLentMedal() const {
    const std::shared_ptr<game::DeckHelper> deck = stageMyDeckPrefabParts->DeckHelper();
    return deck && stageListTableItem && StageTF::IsStandAlone(curStageType) &&
           !deck->HasCharacter(stageListTableItem->keyUnit);
}

void StageUI::OnViewDidAppear(bool first) {
    if (first) {
        const std::int32_t stageID = Holder<StageTF>().StageID();
        constexpr auto Moment = TableEnum::dialog_value2::BATTLE_PREV;
        if (DialogUI::ExistDialogGroup(stageID, Moment))
            StartRoutine(DialogUI::OpenAndWaitByStage(stageID, Moment, false, {}));
        ShowStageMessage();
    }
    Parts::Show(model, true);
    Base::OnViewDidAppear(first);
}

void StageUI::ShowStageMessage() const {
    const std::string key = "READY_STAGE_" + engine::ToUpper(engine::EnumText(curStageType)) + "_MSG";
    const std::int32_t seconds = SundriesFunc::GetGameConfigInt("STAGE_MODE_INFO_MSG", -1);
    if (StringMng::Has(key) && seconds >= 0) MessageAlarmUI::ShowAlarm(key, {.delta = static_cast<float>(seconds)});
}

void StageUI::OnViewWillDisappear(bool last) {
    Parts::Show(model, false);
    Base::OnViewWillDisappear(last);
}

void StageUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (last) m_data = nullptr; // the pool may hand the screen out for another stage
}

// The start

void StageUI::OnClickStart(engine::Ref<engine::GameObject> target) {
    if (PreventDoubleClickManager::MayClick(*target)) StartGame(false);
}

void StageUI::OnClickStartWithOverload(engine::Ref<engine::GameObject> target) {
    if (PreventDoubleClickManager::MayClick(*target)) StartGame(true);
}

bool StageUI::StartGame(bool useOverload) {
    if (BattleStart::IsUnderWay()) return false;
    if (!HasWholeDeck()) {
        ChangeShowAllMyMedals();
        return false;
    }
    const std::shared_ptr<game::DeckHelper> deck = stageMyDeckPrefabParts->DeckHelper();
    if (!HasStage() || !StageTF::CheckTicketCount(*stageListTableItem, useOverload) || !CheckKeyUnit(*deck) ||
        !HasRoomForRewards())
        return false;

    deck->Apply();
    switch (curStageType) {
    case TableEnum::StageType::Pvp: // the relay starts those
        break;
    case TableEnum::StageType::AsyncPvp:
    case TableEnum::StageType::NpcPvp:
        Holder<AsyncPvPTF>().RequestStartAsyncPvP();
        break;
    case TableEnum::StageType::Train:
        StartTrain(*deck);
        break;
    case TableEnum::StageType::EventRental:
        StartRental(*deck);
        break;
    default:
        Holder<StageTF>().RequestStartStage(useOverload, EnterBattleIf);
    }
    return true;
}

bool StageUI::CheckKeyUnit(const game::DeckHelper& deck) const {
    if (deck.HasCharacter(stageListTableItem->keyUnit)) return true;
    if (const THCharList* unit = Parts::RowOf<THCharList>(stageListTableItem->keyUnit))
        MessageAlarmUI::RefuseByText(
            engine::Format(StringMng::Get("ALERT_NOT_FOUND_KEYUNIT"), StringMng::Get(unit->name)));
    else
        MessageAlarmUI::Refuse("ERR_STAGE_EMPTY");
    return false;
}

bool StageUI::CheckWarningHp(const game::DeckHelper& deck) {
    const std::int32_t warnBelow = SundriesFunc::GetGameConfigInt("TRAIN_MEDAL_WARN_HP");
    return std::ranges::any_of(deck.tempDeck(), [=](const unique::id& id) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(id);
        return medal && medal->remainHpRatio < warnBelow;
    });
}

void StageUI::StartTrain(const game::DeckHelper& deck) {
    const Action start = {this, [] { Holder<StageTF>().RequestMurrowTrainStart(); }};
    if (!CheckWarningHp(deck)) return start();
    MessageBox::ShowSelection(StringMng::Get("ERROR_TITLE"), StringMng::Get("MURROW_START_WARN_POP"),
                              StringMng::Get("MURROW_START_WARN_POP_OK"), start,
                              StringMng::Get("MURROW_START_WARN_POP_NO"));
}

void StageUI::StartRental(const game::DeckHelper& deck) const {
    Holder<StageTF>().RequestStartStageForStandAlone(
        [medals = deck.deck(), level = stageListTableItem->level](bool succeeded) {
            if (!succeeded) return;
            for (const unique::id& id : medals)
                if (const engine::Ref<QZMedal> medal = QZMedal::Search(id)) medal->SetRevisedData(level);
            EnterBattleIf(succeeded);
        });
}

// The list of medals

void StageUI::ChangeShowAllMyMedals() {
    if (shownMyMedals || !toggleOffButton) return;
    if (const auto button = toggleOffButton->GetComponentInChildren<engine::Button>(engine::Search::WithInactive))
        button->Clicked().Call();
}

void StageUI::ToggleShowAllMyMedals() {
    SetShownMyMedals(!shownMyMedals);
    PlayClip(shownMyMedals ? "StageUI_Medal_Show" : shownHeal ? "StageUI_Heal_Stage" : "StageUI_Medal_Hide");
    shownHeal = false;
    RefreshHealButtons();
}

// Healing

void StageUI::ToggleShowHealAndEdit() {
    shownHeal = !shownHeal;
    PlayClip(!shownHeal ? "StageUI_Heal_Hide" : shownMyMedals ? "StageUI_Heal_Show" : "StageUI_Heal_Show_Stage");
    RefreshHealButtons();
    if (!shownMyMedals) SetShownMyMedals(true);
    if (shownHeal) MessageAlarmUI::ShowAlarm("MURROW_HEAL_INFO_MSG");
}

void StageUI::RefreshHealButtons() {
    Parts::Show(toggleHealButton, !shownHeal);
    Parts::Show(toggleHealToEditButton, shownHeal);
    if (myMedalListSelect) myMedalListSelect->SetClickLock(shownHeal);
    if (shownHeal && myMedalsSortPartsForRecovery) myMedalsSortPartsForRecovery->InvokeCustomSort(CustomMedalSortLowHp);
}

void StageUI::RefreshRecoverySort() {
    if (shownHeal || !myMedalsSortPartsForRecovery) return;
    myMedalsSortPartsForRecovery->SetCustomSort(nullptr);
    myMedalsSortPartsForRecovery->Sort();
}

int StageUI::CustomMedalSortLowHp(const MedalData& first, const MedalData& second) {
    const auto* one = dynamic_cast<const MyMedalData*>(&first);
    const auto* other = dynamic_cast<const MyMedalData*>(&second);
    return one && other ? one->remainHpRatio - other->remainHpRatio : 0;
}

void StageUI::OnClickMyMedal(int index, std::shared_ptr<MyMedalData> data) {
    if (!shownHeal || !data) return;
    if (data->remainHpRatio < CommonConst::MedalRemainHPMax)
        MyMedalHealPopup::Open(data);
    else
        MessageAlarmUI::Refuse("MURROW_HEAL_FULL_MSG");
}

// For triggers

bool StageUI::IsMainQuest() const {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    const engine::Ref<StageTF> stages = FindHolder<StageTF>();
    const QuestRef quest = quests && stages ? quests->GetPlayingMainQuest() : nullptr;
    return quest && Parts::Contains(quest->stageIDs, stages->StageID());
}

bool StageUI::IsSeenTrainAttack() {
    return TutorialManager::IsSeenTutorial(TableEnum::TutorialScene::TrainAttack, Holder<StageTF>().CurrentAreaID());
}

void StageUI::SetOpenByTrainAttack(bool ignored) {
    TutorialManager::ShowTutorialPopup(TableEnum::TutorialScene::TrainAttack, Holder<StageTF>().CurrentAreaID(),
                                       TutorialManager::ShowSeen::Yes);
}

void StageUI::SetSortType(std::int32_t index) {
    const auto medals = FindInSelectedTab<MyMedalItems>(tabView);
    const auto sort = FindInSelectedTab<Sort>(sortTabView);
    if (medals && sort) SortByTrigger(*sort, *medals, index);
}

void StageUI::SetForceUpdateMyAllMedals(bool updates) {
    if (const auto medals = FindInSelectedTab<MyMedalItems>(tabView); medals && updates) medals->SortAndSet();
}

} // namespace game
