#include "ui/parts/families/QuestParts.h"

#include "core/scene/CurrentScene.h"
#include "engine/canvas/Layout.h"
#include "net/packets/QuestPackets.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/RewardRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/common/QuestIcons.h"
#include "ui/parts/common/Rewards.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/popups/RewardPopupHelper.h"

namespace game {

CLASS_TABLE(SetByQuest)
CLASS_TABLE(SetToAllQuestComponents)

} // namespace game

namespace game::Parts {

void ShowSpecialRewards(const Ref<SpecialRewards>& list, const game::Quests& quests, Tween tween) {
    if (!list) return;
    std::vector<std::string_view> paths;
    SpecialRewards::ItemList items;
    for (const QuestRef& quest : quests) {
        const std::string_view path = quest && quest->hasItem() ? quest->questListTableItem->specialReward : "";
        if (path.empty() || Contains(paths, path)) continue;
        paths.push_back(path);
        items.push_back(std::make_shared<LoadSpriteInSpriteAtlasImage::ViewItem>(std::string(path)));
    }
    list->SetItems(std::move(items), ShowItems::Now, tween);
}

std::shared_ptr<BaseItemData> SeasonPointsOf(std::int32_t questID) {
    std::shared_ptr<BaseItemData> points;
    const GTableMng& tables = GTableMng::Instance();
    for (const THRewardGroup* group : tables.Value2Items<THRewardGroup>("contentsID", questID)) {
        auto reward = BaseItemData::GetRewardData(tables.Value2Item<THRewardList>("rewardListID", group->rewardListID));
        const auto kind = static_cast<WealthType>(reward->ItemID());
        if (kind == WealthType::SeasonPassPoint || kind == WealthType::SeasonPassChangePoint)
            points = std::move(reward);
    }
    return points;
}

void ShowAsNew(const engine::Component* part, Ref<NewMarkPrefabParts>& mark, bool isNew) {
    if (Own(part, mark))
        mark->SetNew(isNew);
    else
        Show(part, isNew);
}

} // namespace game::Parts

namespace game::Parts::Quests {

using ByTypesAndStates = QuestShowOrHideByQuestTypesAndClearStates;

CLASS_TABLE(QuestTitle, FIELD(m_TitleText))
CLASS_TABLE(QuestDescription, FIELD(showCurrentAndGoal), FIELD(m_DescriptionText))
CLASS_TABLE(QuestStory, FIELD(m_StoryText))
CLASS_TABLE(QuestWaitingMent, FIELD(m_WaitingMentText))
CLASS_TABLE(QuestNPCName, FIELD(m_NameText))
CLASS_TABLE(QuestNameTag, FIELD(m_ParentObject))
CLASS_TABLE(QuestLevel, FIELD(m_LevelText))
CLASS_TABLE(CurrentCount, FIELD(m_ShowRemaining), FIELD(m_LocalizeText))
CLASS_TABLE(QuestProgress, FIELD(m_Progress))
CLASS_TABLE(QuestRemainingTime, FIELD(remainingTimeText))
CLASS_TABLE(QuestPortrait, FIELD(portrait))
CLASS_TABLE(QuestBackgroundColor, FIELD(background), FIELD(mainBackgroundColor), FIELD(sceneBackgroundColor),
            FIELD(subBackgroundColor), FIELD(missionBackgroundColor), FIELD(achievementBackgroundColor),
            FIELD(hiddenAchievementBackgroundColor), FIELD(commonBackgroundColor))
CLASS_TABLE(QuestBackgroundSprite, FIELD(background), FIELD(mainBackgroundSprite), FIELD(sceneBackgroundSprite),
            FIELD(subBackgroundSprite), FIELD(missionBackgroundSprite), FIELD(achievementBackgroundSprite),
            FIELD(hiddenAchievementBackgroundSprite), FIELD(commonBackgroundSprite))
CLASS_TABLE(QuestIconsByQuest, FIELD(m_QuestIcons))
CLASS_TABLE(IsNewQuest, FIELD(m_NewMark))
CLASS_TABLE(IsNewAchievement, FIELD(m_NewMark))
CLASS_TABLE(QuestShowOrHide, FIELD(showDefault), FIELD(showQuestTypes), FIELD(hideQuestTypes))
CLASS_TABLE_NAMED("ClearStateAndShow", ByTypesAndStates::ClearStateAndShow, FIELD(m_ClearState), FIELD(m_Show))
CLASS_TABLE_NAMED("ClearStatesAndShow", ByTypesAndStates::ClearStatesAndShow, FIELD(m_Data), FIELD(m_DefaultShow))
CLASS_TABLE_NAMED("QuestTypeAndClearStates", ByTypesAndStates::QuestTypeAndClearStates, FIELD(m_QuestTypes),
                  FIELD(m_Data))
CLASS_TABLE_NAMED("QuestTypesAndClearStates", ByTypesAndStates::QuestTypesAndClearStates, FIELD(m_Data),
                  FIELD(m_DefaultData))
CLASS_TABLE(QuestShowOrHideByQuestTypesAndClearStates, FIELD(m_Data))
CLASS_TABLE_NAMED("Quests.ShowOrHideByClearState", ShowOrHideByClearState, FIELD(showStates), FIELD(hideStates),
                  FIELD(pMissionNotCheck))
CLASS_TABLE(QuestRewards, FIELD(m_Rewards))
CLASS_TABLE(SpecialRewardsByQuest, FIELD(m_SpecialRewards))
CLASS_TABLE(QuestMoveButton, FIELD(m_MoveButton), METHOD(OnClick))
CLASS_TABLE(GetQuestRewardButton, METHOD(OnClick))
CLASS_TABLE(GetSeassonMissionRewardButton, METHOD(OnClick))

namespace {

using TableEnum::QuestType;

/// The place of a type's look among main, scene, sub, mission, achievement, hidden achievement and common.
std::size_t LookOf(QuestType type) {
    static constexpr std::array WithOwnLook = {QuestType::Main_Quest,  QuestType::Scene,
                                               QuestType::Sub_Quest,   QuestType::Repeat_Quest,
                                               QuestType::Achievement, QuestType::HiddenAchievement};
    return static_cast<std::size_t>(std::ranges::find(WithOwnLook, type) - WithOwnLook.begin());
}

void TakeMissionReward(const QuestRef& quest) {
    QuestTF::GetReward(*quest, InThisScene([quest](bool succeeded, const GetQuestRewardResponse&) {
        if (!succeeded) return;
        RewardPopupHelper::OpenQuestReward(*quest, [] {
            if (const auto season = FindHolder<SeasonPassTF>()) season->OpenUpgradeUI();
        });
    }));
}

} // namespace

// Texts

void QuestTitle::Set(RecordRef data) {
    if (data->hasItem()) SetTextKey(Own(this, m_TitleText), data->title());
}

void QuestDescription::Set(RecordRef data) {
    if (!data->hasItem()) return;
    std::string text = data->description().empty() ? "" : StringMng::Get(data->description());
    if (const std::int32_t goal = data->goalComplete(); showCurrentAndGoal && goal != 0)
        text += " " +
                StringMng::Instance().GetFormattedString("QUEST_PROGRESS_CHECK", std::min(data->current(), goal), goal);
    SetText(Own(this, m_DescriptionText), std::move(text));
}

void QuestStory::Set(RecordRef data) {
    if (!data->hasItem() || !SetTextKey(Own(this, m_StoryText), data->story())) return;
    if (const auto rect = m_StoryText->GetComponent<engine::CanvasRect>()) engine::Layout::Rebuild(*rect);
}

void QuestWaitingMent::Set(RecordRef data) {
    if (data->hasItem()) SetTextKey(Own(this, m_WaitingMentText), data->waitingMent());
}

void QuestNPCName::Set(RecordRef data) {
    SetTextKey(Own(this, m_NameText), data->hasItem() ? data->npcName() : "");
}

void QuestNameTag::Set(RecordRef data) {
    const std::string_view key = data->hasItem() ? data->nameTag() : "";
    Show(m_ParentObject, !key.empty());
    SetTextKey(GetComponent<LocalizeText>(), key);
}

void QuestLevel::Set(RecordRef data) {
    if (data->hasItem()) SetTextKey(Own(this, m_LevelText), "LEVEL_MARK", {data->level()});
}

// Counts and times

void CurrentCount::Set(RecordRef data) {
    if (!Own(this, m_LocalizeText)) return;
    const std::int32_t count = m_ShowRemaining ? data->goalComplete() - data->current() : data->current();
    m_LocalizeText->SetTextByFormat({data->hasItem() ? count : 0});
}

void QuestProgress::Set(RecordRef data) {
    if (!Own(this, m_Progress)) return;
    if (!data->hasItem()) return m_Progress->Set(0, 0);
    m_Progress->Set(data->current(), data->goalComplete());
}

void QuestRemainingTime::Set(RecordRef data) {
    if (!data->hasItem() || !Own(this, remainingTimeText)) return;
    const bool hasTime = data->HasRemainingTime();
    remainingTimeText->SetActive(hasTime);
    if (hasTime) remainingTimeText->SetTargetTime(data->nextTime());
}

// Pictures and marks

void QuestPortrait::Set(RecordRef data) {
    if (data->hasItem()) SetPicture(Own(this, portrait), data->npcIconAssetPath());
}

void QuestBackgroundColor::Set(RecordRef data) {
    if (!data->hasItem() || !Own(this, background)) return;
    const std::array colors = {mainBackgroundColor,    sceneBackgroundColor,       subBackgroundColor,
                               missionBackgroundColor, achievementBackgroundColor, hiddenAchievementBackgroundColor,
                               commonBackgroundColor};
    background->SetColor(colors[LookOf(data->questType())]);
}

void QuestBackgroundSprite::Set(RecordRef data) {
    if (!data->hasItem() || !Own(this, background)) return;
    const std::array sprites = {&mainBackgroundSprite,        &sceneBackgroundSprite,
                                &subBackgroundSprite,         &missionBackgroundSprite,
                                &achievementBackgroundSprite, &hiddenAchievementBackgroundSprite,
                                &commonBackgroundSprite};
    background->SetSprite(*sprites[LookOf(data->questType())]);
}

void QuestIconsByQuest::Set(RecordRef data) {
    if (!Own(this, m_QuestIcons)) return;
    if (!data->hasItem()) return m_QuestIcons->HideAllQuestIcons();
    m_QuestIcons->SetIconByQuestID(data->questID);
}

void IsNewQuest::Set(RecordRef data) {
    const bool isQuest = RewardPopupHelper::KindOf(data->questType()) == RewardPopupHelper::RewardOf::Quest;
    ShowAsNew(this, m_NewMark,
              data->hasItem() && (data->clearState() == QuestClearState::Cleared || (isQuest && data->isNew())));
}

void IsNewAchievement::Set(RecordRef data) {
    ShowAsNew(this, m_NewMark, data->hasItem() && data->isNewAchievement());
}

// What shows or hides its own object

void QuestShowOrHide::Set(RecordRef data) {
    if (!data->hasItem()) return Show(this, showDefault);
    const QuestType type = data->questType();
    Show(this, Contains(showQuestTypes, type) || (showDefault && !Contains(hideQuestTypes, type)));
}

bool ByTypesAndStates::ClearStatesAndShow::Shows(QuestClearState state) const {
    const auto entry = std::ranges::find(m_Data, state, &ClearStateAndShow::m_ClearState);
    return entry == m_Data.end() ? m_DefaultShow : entry->m_Show;
}

const ByTypesAndStates::ClearStatesAndShow& ByTypesAndStates::QuestTypesAndClearStates::Of(QuestType type) const {
    for (const QuestTypeAndClearStates& entry : m_Data)
        if (Contains(entry.m_QuestTypes, type)) return entry.m_Data;
    return m_DefaultData;
}

void ByTypesAndStates::Set(RecordRef data) {
    Show(this, data->hasItem() && m_Data.Of(data->questType()).Shows(data->clearState()));
}

void ShowOrHideByClearState::Set(RecordRef data) {
    if (!data->hasItem() || Contains(hideStates, data->clearState())) return Show(this, false);
    if (!Contains(showStates, data->clearState())) return;
    const Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    Show(this, data->questListTableItem->pMission < 1 || pMissionNotCheck || (season && season->buyPremiumPass()));
}

// Rewards

void QuestRewards::Set(RecordRef data) {
    if (!Own(this, m_Rewards)) return;
    m_Rewards->Set(TableEnum::rewardType::REWARD_QUEST, data->questID, data->hasItem() ? data->rewardUserXp() : 0);
}

void SpecialRewardsByQuest::Set(RecordRef data) {
    ShowSpecialRewards(Own(this, m_SpecialRewards), {data}, Tween::No);
}

// Buttons

void QuestMoveButton::Set(RecordRef data) {
    m_questData = data;
    Show(m_MoveButton, data->hasItem() && data->moveDirect);
}

void QuestMoveButton::OnClick() {
    const QuestRef quest = m_questData; // the move may give the cell another
    if (!quest) return;
    const Ref<StageTF> stages = FindHolder<StageTF>();
    if (stages && quest->questType() != QuestType::Scene && quest->moveDirect)
        stages->MoveTo(quest->moveDirect->directType, quest->moveDirect->directValue, quest->questID);
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnClickMoveDirect, {quest->questID});
}

void GetQuestRewardButton::Set(RecordRef data) {
    m_questData = data;
}

void GetQuestRewardButton::OnClick() {
    if (!m_questData) return;
    const auto show = [quest = m_questData](bool succeeded, const GetQuestRewardResponse& response) {
        if (!succeeded) return;
        const auto kind = RewardPopupHelper::KindOf(quest->questType());
        RewardPopupHelper::OpenQuestReward(*quest,
                                           RewardPopupHelper::GetAfterRewardsAction(quest, response.rewards, kind));
    };
    QuestTF::GetReward(*m_questData, InThisScene(show));
}

void GetSeassonMissionRewardButton::Set(RecordRef data) {
    m_questData = data;
    m_reward = SeasonPointsOf(data->questID);
}

void GetSeassonMissionRewardButton::OnClick() {
    if (!m_questData) return;
    const Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    if (!m_reward || !season || season->CheckNeedPoint(m_reward->Quantity(), false))
        return TakeMissionReward(m_questData);
    MessageBox::ShowSelection("", StringMng::Get("SPASS_ALT_OVERSTACK_QUEST"), StringMng::Get("SPASS_TAKE_ONE"),
                              [quest = m_questData] { TakeMissionReward(quest); }, StringMng::Get("SPASS_BTN_CANCEL"),
                              {}, {.createView = [](MessageBox& box) { box.SetTitleEmpty(); }});
}

} // namespace game::Parts::Quests
