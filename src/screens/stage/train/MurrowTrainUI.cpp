#include "screens/stage/train/MurrowTrainUI.h"

#include "core/sound/SoundMng.h"
#include "core/time/TimeUtility.h"
#include "core/util/GameConfig.h"
#include "engine/sound/AudioClip.h"
#include "net/http/SessionManager.h"
#include "screens/social/ranking/RankingPopup.h"
#include "screens/stage/train/MurrowTrainItems.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/SpecialModeRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/ScrollingText.h"

namespace game {

CLASS_TABLE(MurrowTrainUI, NEEDED_FIELD(trainItems), NEEDED_FIELD(textTrainName), NEEDED_FIELD(descInfo),
            FIELD(tweenAniPlayer), NEEDED_FIELD(textStartBtn), FIELD(enterSeAudioClip), METHOD(WaitRequestEnterLobby),
            METHOD(OnClickStart), METHOD(OnClickRanking), METHOD(OnRecvMurrowTrainEnterLobby),
            PROTOCOL_METHOD("MurrowTrainEnterLobby", First))

namespace {

const THMurrowTrainSetList* FindTrainRow(std::int32_t orderID, std::int32_t level) {
    return GTableMng::Instance().FindItem<THMurrowTrainSetList>(
        [=](const THMurrowTrainSetList& row) { return row.orderID == orderID && row.level == level; });
}

/// -1 for a stage of another train.
int IndexOfStage(const MurrowTrainUI::Reply::StagePlayInfo& train, std::int32_t stageID) {
    const auto found = std::ranges::find(train.stageList, stageID, &MurrowTrainUI::Reply::StageInfo::stageID);
    return found == train.stageList.end() ? -1 : static_cast<int>(found - train.stageList.begin());
}

} // namespace

engine::Routine MurrowTrainUI::Open() {
    if (const engine::Ref<ViewController> view = co_await CreateUIViewAsyncOperation<MurrowTrainUI>::Start())
        view->Open();
}

void MurrowTrainUI::OnViewCreate() {
    Base::OnViewCreate();
    m_startTextID = textStartBtn->TextId();
    trainItems->ChangeItemEvent.Add<&Self::OnChangeTrainItem>(this);
}

// Entering

void MurrowTrainUI::WaitRequestEnterLobby(bool first, Action action) {
    if (!first) {
        action();
        return PlayEnterSound();
    }
    isPlayingCutscene = false;
    SessionManager::Instance().RequestHttpPost(MurrowTrainEnterLobbyRequest(),
                                               [self = engine::Ref(this), action](bool succeeded) {
                                                   if (self && succeeded) self->OnEntered();
                                                   action();
                                                   if (self && !succeeded) self->Close();
                                               });
}

void MurrowTrainUI::OnEntered() {
    if (!isPlayingCutscene)
        PlayEnterSound();
    else if (tweenAniPlayer)
        tweenAniPlayer->SetShowAnimationName("");
}

void MurrowTrainUI::PlayEnterSound() const {
    if (enterSeAudioClip) SoundMng::Instance().PlaySound(enterSeAudioClip);
}

void MurrowTrainUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    isPlayingCutscene = false;
    if (!first) SetBoardDesc(curTrainSetData);
}

void MurrowTrainUI::OnRecvMurrowTrainEnterLobby(const Reply& reply) {
    if (!reply.IsSuccess()) return;
    if (std::exchange(s_prevRecordOwner, UserInfoTF::usn) != UserInfoTF::usn) prevRecord = nullptr;
    if (reply.prevRecord) prevRecord = reply.prevRecord;
    if (reply.IsSeasonFirstEnter()) return StartCutscene();

    if (const auto record = std::exchange(prevRecord, nullptr)) ShowPrevRecord(*record);
    if (!reply.mtPlayInfo) return;
    tryStageId = reply.mtPlayInfo->stage;
    tryOrderId = reply.mtPlayInfo->orderID;
    CheckLastStageClear(reply.mtPlayInfo->stagePlayInfo);
    RefreshStartBtn();
    MakeTrainItems(*reply.mtPlayInfo);
}

void MurrowTrainUI::StartCutscene() {
    // The script of a quest that still runs is there already.
    const std::int32_t questID = SundriesFunc::GetGameConfigInt("TRAIN_CUTSCENE_QUEST_ID");
    if (Holder<QuestTF>().IsCompleteOrRewardedQuestOrAchievement(questID))
        QZQuestTriggerManager::Instance().AddQuestTrigger(Parts::RowOf<THQuestList>(questID), false);
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::OnRecvEvent, {CutScene_TriggerKey});
    isPlayingCutscene = true;
}

void MurrowTrainUI::ShowPrevRecord(const Reply::Record& record) {
    const THMurrowTrainSetList* row = FindTrainRow(record.prevOrderID, record.level);
    if (!row) return;
    const std::string name = StringMng::Get(record.IsAllClear() ? "MURROW_ALL_CLEAR" : row->trainName);
    const std::string time = TimeUtility::GetShortTimeString(record.cTime, TimeUtility::Digits::Two);
    const std::string message =
        record.honorRank < 1
            ? engine::Format(StringMng::Get("MURROW_LAST_RESULT_POP_INFO"), name, time)
            : engine::Format(StringMng::Get("MURROW_LAST_RESULT_POP_INFO2"), name, time, record.honorRank);
    MessageBox::Show(StringMng::Get("MURROW_LAST_RESULT_POP_TITLE"), message,
                     StringMng::Get("MURROW_LAST_RESULT_POP_BTN"));
}

// The start

void MurrowTrainUI::CheckLastStageClear(const RecordList<Reply::StagePlayInfo>& stagePlayInfo) {
    const int index = stagePlayInfo.empty() ? -1 : IndexOfStage(*stagePlayInfo.back(), tryStageId);
    isClearLastStage = index >= 0 && stagePlayInfo.back()->stageList[index]->IsClear();
    if (isClearLastStage) MessageAlarmUI::ShowAlarm("MURROW_ALL_CLEAR_MSG");
}

void MurrowTrainUI::RefreshStartBtn() {
    const auto button =
        textStartBtn->Owner().GetComponentInParents<InteractableOrNotButton>(engine::Search::WithInactive);
    if (button) button->SetInteractable(!isClearLastStage);
    Parts::SetTextKey(textStartBtn, isClearLastStage ? "MURROW_BTN_FINISH" : m_startTextID);
}

void MurrowTrainUI::OnClickStart() {
    if (isClearLastStage) return MessageAlarmUI::Refuse("MURROW_ALL_CLEAR_MSG");
    Holder<StageTF>().MoveToStage(tryStageId, 0);
}

void MurrowTrainUI::OnClickRanking() {
    engine::AsyncStepExecutor::Start(RankingPopup::OpenWithMurrowTrain(tryOrderId, tryStageId));
}

// The cards and the board

std::shared_ptr<MurrowTrainViewItem>
MurrowTrainUI::MakeViewItem(const Reply::PlayInfo& run, const Reply::StagePlayInfo& train, std::int32_t rowKey) {
    const auto item = std::make_shared<MurrowTrainViewItem>();
    item->key = item->id = rowKey;
    item->level = train.level;
    item->isGoldTrain = train.IsGoldTrain();
    const bool isCurrent = train.level == run.level;
    const int next = IndexOfStage(train, run.stage);
    for (int slot = 0; slot < std::ssize(train.stageList); ++slot) {
        const Reply::StageInfo& stage = *train.stageList[slot];
        item->slotDataList.push_back(std::make_shared<TrainSlotData>(
            stage.stageID, stage.IsClear(), isCurrent ? next < slot : !stage.IsClear(), isCurrent && next == slot));
    }
    return item;
}

void MurrowTrainUI::MakeTrainItems(const Reply::PlayInfo& playInfo) {
    MurrowTrainItems::ItemList cards;
    MurrowTrainItems::Item playing;
    for (const auto& train : playInfo.stagePlayInfo) {
        const THMurrowTrainSetList* row = FindTrainRow(playInfo.orderID, train->level);
        if (!row) continue;
        const auto item = MakeViewItem(playInfo, *train, row->key);
        if (train->level == playInfo.level) playing = item;
        if (train->IsLast())
            trainItems->SetLastData(item);
        else
            cards.insert(cards.begin(), item);
    }
    if (!playing) return;

    // A list that needn't move for it tells of no card.
    OnChangeTrainItem(playing);
    const auto card = std::ranges::find(cards, playing);
    if (card == cards.end())
        trainItems->SetItemsAndMoveToFirstPosition(cards, Tween::Yes);
    else
        trainItems->SetItemsAndMoveToSelectedPosition(cards, static_cast<int>(card - cards.begin()), Tween::Yes);
}

void MurrowTrainUI::OnChangeTrainItem(std::shared_ptr<MurrowTrainViewItem> viewItem) {
    if (viewItem) SetBoardDesc(Parts::RowOf<THMurrowTrainSetList>(viewItem->id));
}

void MurrowTrainUI::SetBoardDesc(const THMurrowTrainSetList* row) {
    if (!row) return;
    curTrainSetData = row;
    Parts::SetTextKey(textTrainName, row->trainName);
    descInfo->SetTextAndStart(StringMng::Get(row->trainDesc));
}

} // namespace game
