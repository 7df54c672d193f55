#include "screens/story/DialogReplayUI.h"

#include "battle/flow/BattleStart.h"
#include "camera/dialogs/DialogUI.h"
#include "camera/movies/MoviePlayerMng.h"
#include "core/scene/SceneObjects.h"
#include "core/util/Answer.h"
#include "core/util/RaisedFlag.h"
#include "engine/canvas/widgets/Button.h"
#include "logs/ZTLogManager.h"
#include "screens/quest/achievements/AchievementUI.h"
#include "screens/webtoon/WebToonUI.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/DialogRows.h"
#include "tables/rows/QuestRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/motion/FadeInOutUI.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/views/BackgroundImageUI.h"

namespace game {

CLASS_TABLE(DialogReplayDiaryItems, FIELD(onClickView), NEEDED_FIELD(questRewards), NEEDED_FIELD(questRewardBtn),
            NEEDED_FIELD(chapterTitleText), NEEDED_FIELD(chapterDescText), NEEDED_FIELD(possibleRewardText),
            NEEDED_FIELD(playingDialogBackground), METHOD(SetUI), METHOD(OnClickPlay), METHOD(OnClickReceiveReward),
            METHOD(OnReceiveQuestReward), PROTOCOL_METHOD("GetQuestReward", Last))
CLASS_TABLE(DialogReplayDiaryItem, NEEDED_FIELD(interactableOrNotButton), NEEDED_FIELD(questTitleText),
            NEEDED_FIELD(cutscenePlayableObj), NEEDED_FIELD(lockUI), METHOD(OnClickInvalidButtonMessage))

namespace {

constexpr engine::WaitSeconds ReplayBeat(0.5f);
constexpr engine::WaitSeconds BetweenDialogs(1.5f);

engine::Routine ShowBusyForABeat() {
    LoadingIndicatorHold indicator("DialogReplay");
    indicator.Begin();
    co_await ReplayBeat;
}

DialogReplayDiaryItems::CloseBackground AfterLastOf(const std::vector<const THDialogGroup*>& groups,
                                                    const THDialogGroup* group) {
    using enum DialogReplayDiaryItems::CloseBackground;
    return group == groups.back() ? Yes : No;
}

} // namespace

ReplayType DialogReplayEntry::Type() const {
    return static_cast<ReplayType>(dialogData->libraryType);
}

// The page

void DialogReplayDiaryItems::SetUI(int, DialogReplayChapterItems::Item viewItem) {
    curChapter = viewItem->firstStepData->chapter;
    rewardQuestID = viewItem->lastStepData->rewardQuest;
    MoveToFirstPosition();
    chapterTitleText->SetTextByTableID("DIARY_BTN_CHAPTER" + std::to_string(curChapter));
    chapterDescText->SetTextByTableID("DIARY_CHAPTER_TITLE" + std::to_string(curChapter));
    SetRewardUI();

    itemData.clear();
    for (const THDialogLibrary* row : GTableMng::Instance().Value2Items<THDialogLibrary>("chapter", curChapter))
        itemData.emplace_back(std::make_shared<ViewItem>())->dialogData = row;
    SetItems(itemData, ShowItems::Now, Tween::Yes);
}

void DialogReplayDiaryItems::SetRewardUI() {
    const auto present = std::make_shared<QuestData>();
    const bool hasPresent = present->SetQuestID(rewardQuestID, false);
    questRewards->Set(present); // the page may still show that of another chapter
    questRewards->Owner().SetActive(hasPresent);
    possibleRewardText->Owner().SetActive(hasPresent);

    QuestTF& quests = Holder<QuestTF>();
    QuestRef quest = quests.playingOrWaitingAchievements.TryGetByQuestID(rewardQuestID);
    if (!quest) quest = quests.playingOrWaitingQuests.TryGetByQuestID(rewardQuestID);
    using enum QuestClearState;
    const QuestClearState state = quests.IsRewarded(rewardQuestID) ? Rewarded : quest ? quest->clearState() : Playing;
    if (state != Playing && state != Cleared && state != Rewarded) return;
    possibleRewardText->SetTextByTableID(state == Playing   ? "DIARY_REWARD1"
                                         : state == Cleared ? "DIARY_REWARD2"
                                                            : "DIARY_REWARD3");
    questRewardBtn->Owner().SetActive(state == Cleared);
}

void DialogReplayDiaryItems::OnClickReceiveReward() {
    const QuestList& achievements = Holder<QuestTF>().playingOrWaitingAchievements;
    if (const QuestRef achievement = achievements.TryGetByQuestID(rewardQuestID))
        StartRoutine(AchievementUI::OpenView(achievement));
}

// Playing

void DialogReplayDiaryItems::OnClickPlay(int, Item viewItem) {
    if (DialogReplayUI::isPlayingReplayUI || !viewItem) return;
    ZTLogManager::Instance().ReplayDialog(viewItem->dialogData->key);
    const auto start = DialogReplayUI::StartReplay;
    switch (viewItem->Type()) {
    case ReplayType::None:
        return;
    case ReplayType::Dialog:
        return start(PlayDialogs(viewItem->dialogData, YieldTime::Yes));
    case ReplayType::Cutscene:
        return PlayCutScene(viewItem);
    case ReplayType::Video:
        return start(PlayVideo(viewItem));
    case ReplayType::DialogWithCutscene:
        return start(PlayDialogWithCutscene(viewItem));
    case ReplayType::WebToon:
        return start(PlayWebtoon(viewItem));
    case ReplayType::SeasonComic:
        return start(PlaySeasonComic(viewItem));
    }
}

std::vector<const THDialogGroup*> DialogReplayDiaryItems::GetDialogGroupList(std::int32_t questID) {
    auto groups = GTableMng::Instance().FindItems<THDialogGroup>([&](const THDialogGroup& group) {
        return group.value1 == questID && group.value2 < TableEnum::dialog_value2::SCENE_PHASE1;
    });
    std::ranges::sort(groups, {}, &THDialogGroup::value2);
    if (groups.size() > 2) groups.erase(groups.begin() + 1, groups.end() - 1);
    return groups;
}

engine::Routine DialogReplayDiaryItems::PlayDialogs(const THDialogLibrary* dialogData, YieldTime yieldTime) {
    const RaisedFlag playing(DialogReplayUI::isPlayingReplayUI);
    const std::string imageName(dialogData->resource);
    const std::int32_t questID = dialogData->questID;
    if (yieldTime == YieldTime::Yes) co_await ShowBusyForABeat();
    const std::vector<const THDialogGroup*> groups = GetDialogGroupList(questID);
    for (const THDialogGroup* group : groups) {
        co_await PlayDialog(group, imageName, AfterLastOf(groups, group));
        if (group != groups.back()) co_await BetweenDialogs;
    }
}

engine::Routine DialogReplayDiaryItems::PlayDialog(const THDialogGroup* dialogGroup, std::string imageName,
                                                   CloseBackground closeBackgorund) {
    // The views may be missing, or be gone with the scene after any wait.
    struct Views {
        engine::Ref<BackgroundImageUI> background;
        engine::Ref<DialogUI> dialog;
        engine::Ref<FadeInOutUI> fade;
    };
    const auto views = std::make_shared<Views>();
    const auto isFinished = Answer<bool>::Make();
    const std::int32_t groupID = dialogGroup->key;

    co_await BackgroundImageUI::OpenMine(
        imageName, [views](const auto& view) { views->background = view; }, BackgroundImageUI::Preset::DialogFit, true,
        LoadingManager::Object::None);
    if (views->background) views->background->Hide(Tween::No, {.callLifeCycle = false});
    const engine::RoutineHandle opening = engine::AsyncStepExecutor::Start(DialogUI::OpenAndWait(
        groupID, {.backgroundShade = imageName.empty() ? DialogUI::ShadeType::Black : DialogUI::ShadeType::Dim,
                  .forceHideSkipPopup = true,
                  .openCallback =
                      [views](const engine::Ref<DialogUI>& view) {
                          views->dialog = view;
                          if (view) view->Hide(Tween::No);
                      },
                  .disappearCallback = isFinished->Is(true)}));
    co_await FadeInOutUI::OpenMine([views](const auto& view) { views->fade = view; });
    co_await ReplayBeat;
    co_await opening;

    if (views->dialog) views->dialog->Show(Tween::No);
    if (views->background) views->background->Show(Tween::No);
    if (views->fade) views->fade->Hide();
    co_await ReplayBeat;
    co_await isFinished;

    SundriesFunc::SetActive(playingDialogBackground, true);
    if (views->fade) views->fade->Show();
    co_await ReplayBeat;
    if (views->background) views->background->Close();
    if (views->fade) views->fade->Close();
    if (closeBackgorund == CloseBackground::Yes) SundriesFunc::SetActive(playingDialogBackground, false);
}

void DialogReplayDiaryItems::PlayCutScene(const Item& viewItem) {
    DialogReplayUI::isPlayingReplayUI = true;
    BattleStart::GiveUpLiveMatch(); // the entry's script ends in the diary, and would lead out of a match
    const THQuestList* quest = GTableMng::Instance().Key2Item<THQuestList>(viewItem->dialogData->questID);
    Holder<QuestTF>().AddQuestForDialog(quest);
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::OnRecvEvent, {DialogReplayUI::CutSceneReplay_TriggerKey});
}

engine::Routine DialogReplayDiaryItems::PlayDialogWithCutscene(Item viewItem) {
    DialogReplayUI::isPlayingReplayUI = true;
    co_await ShowBusyForABeat();
    const THDialogLibrary& entry = *viewItem->dialogData;
    const std::vector<const THDialogGroup*> groups = GetDialogGroupList(entry.questID);
    for (const THDialogGroup* group : groups) {
        if (group->value2 < entry.value2)
            co_await PlayDialog(group, std::string(entry.resource), AfterLastOf(groups, group));
        else if (group->value2 > entry.value2)
            DialogReplayUI::autoPlayDialogID = entry.key;
    }
    while (BattleStart::IsUnderWay()) // its scene ends the replay
        co_await engine::NextFrame();
    PlayCutScene(viewItem);
}

engine::Routine DialogReplayDiaryItems::PlayVideo(Item viewItem) {
    const RaisedFlag playing(DialogReplayUI::isPlayingReplayUI);
    MoviePlayerMng& movies = MoviePlayerMng::Instance();
    co_await movies.Play(std::string(viewItem->dialogData->resource), std::string(viewItem->dialogData->caption),
                         {.showSkipMessage = false});
    while (movies.IsPlaying())
        co_await engine::NextFrame();
}

engine::Routine DialogReplayDiaryItems::PlayWebtoon(Item viewItem) {
    const RaisedFlag playing(DialogReplayUI::isPlayingReplayUI);
    engine::Ref<WebToonUI> reader;
    co_await WebToonUI::OpenMine({.targetChapter = viewItem->dialogData->step - 1}, [&reader](const auto& view) {
        reader = view;
        view->ShowCloseButton(true);
    });
    while (reader)
        co_await engine::NextFrame();
}

engine::Routine DialogReplayDiaryItems::PlaySeasonComic(Item viewItem) {
    const RaisedFlag playing(DialogReplayUI::isPlayingReplayUI);
    engine::Ref<WebToonUI> reader;
    co_await WebToonUI::OpenSeasonComic(std::string(viewItem->dialogData->resource),
                                        [&reader](const auto& view) { reader = view; });
    while (reader)
        co_await engine::NextFrame();
}

// The cell

bool DialogReplayDiaryItem::Set() {
    const std::shared_ptr<DialogReplayEntry> entry = Data();
    if (!entry) return false;
    QuestTF& questTF = Holder<QuestTF>();
    const std::int32_t questID = entry->dialogData->questID;
    const QuestRef quest = questTF.playingOrWaitingQuests.TryGetByQuestID(questID);
    const bool isOpen =
        questID < 1 || questTF.IsRewarded(questID) || (quest && quest->clearState() != QuestClearState::Playing);
    const ReplayType type = entry->Type();

    interactableOrNotButton->SetInteractable(isOpen);
    lockUI->SetActive(!isOpen);
    cutscenePlayableObj->SetActive(isOpen && (type == ReplayType::Cutscene || type == ReplayType::Video ||
                                              type == ReplayType::DialogWithCutscene));
    questTitleText->Owner().SetActive(true);
    questTitleText->SetTextByTableID(std::string(entry->dialogData->title));
    return true;
}

void DialogReplayDiaryItem::OnClickInvalidButtonMessage() {
    MessageAlarmUI::Refuse("DIARY_LOCKED_MSG");
}

} // namespace game
