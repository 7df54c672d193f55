#include "screens/quest/QuestItems.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/objects/Instantiate.h"
#include "screens/quest/QuestItem.h"
#include "screens/quest/QuestItemHeader_Weekly.h"
#include "screens/story/DialogReplayUI.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

CLASS_TABLE(QuestItems, FIELD(showStory), FIELD(checkHeight), LIST_EVENTS, OVERLOAD(SetItems, void), METHOD(ClearNew))
CLASS_TABLE(QuestItemsView)
CLASS_TABLE(StoryQuests, METHOD(OnClickOpenDiaryUI))
CLASS_TABLE(MissionQuests, FIELD(weeklyPrefabParts))
CLASS_TABLE(EventQuests)
CLASS_TABLE(GetQuestsFromChildPrefabParts, METHOD(StopMovement))

// Filling

bool QuestItems::RefreshQuests() {
    QuestListForData& held = questListForData();
    if (m_questList && lastUpdatedTime == held.lastUpdatedTime) return false;
    m_questList = std::make_shared<Quests>(held.sorted());
    lastUpdatedTime = held.lastUpdatedTime;
    return true;
}

void QuestItems::SetItems(Tween tween) {
    if (!RefreshQuests()) return SetAllPlayed();
    StopFilling();
    if (ItemCount() > 0) tween = Tween::No; // cells that are only renewed don't appear again
    if (!checkHeight) return SetItems(m_questList, ShowItems::Now, tween);

    m_isMeasuring = true;
    if (Owner().IsActive())
        m_filling = StartRoutine(MeasureAndFill(tween));
    else
        OnDisable();
}

/// The former cells stay until the new ones are measured.
engine::Routine QuestItems::MeasureAndFill(Tween tween) {
    const std::shared_ptr<Quests> quests = m_questList;
    co_await engine::EndOfFrame();
    {
        LoadingIndicatorHold indicator("QUEST_ITEMS");
        indicator.Begin();
        ClearTempBaseObjects();
        co_await engine::EndOfFrame();

        std::map<std::int32_t, float> baseHeights; // of the texts as each template has them
        for (const QuestRef& quest : *quests) {
            const engine::Ref<QuestItem> cell = MeasuringCell(quest->viewType);
            if (!cell) continue;
            if (!baseHeights.contains(quest->viewType)) {
                co_await engine::EndOfFrame();
                baseHeights[quest->viewType] = cell->GetHeightOfText();
            }
            quest->showStory = showStory;
            cell->Set(quest);
            co_await engine::EndOfFrame();
            quest->rect.height = cell->firstHeight() + cell->GetHeightOfText() - baseHeights[quest->viewType];
        }
        ClearTempBaseObjects();
    }
    m_isMeasuring = false;
    SetItems(quests, ShowItems::Now, tween);
}

engine::Ref<QuestItem> QuestItems::MeasuringCell(std::int32_t viewType) {
    constexpr engine::Vector2 OutOfSight{10'000.0f, 0.0f};

    engine::Ref<QuestItem>& cell = tempBaseObjects[viewType];
    const engine::Ref<engine::GameObject> baseObject = GetBaseObject(viewType);
    if (cell || !baseObject || !baseObject->GetComponent<QuestItem>()) return cell;
    cell = engine::Instantiate(baseObject, &Owner())->GetComponent<QuestItem>();
    engine::CanvasRect::Of(cell->Owner()).SetAnchoredPosition(OutOfSight);
    cell->SetViewWidth(GetWidthOfBaseObject());
    return cell;
}

void QuestItems::ClearTempBaseObjects() {
    for (const auto& [viewType, cell] : std::exchange(tempBaseObjects, {}))
        if (cell) engine::Destroy(&cell->Owner());
}

void QuestItems::StopFilling() {
    m_filling.Stop();
    m_isMeasuring = false;
    ClearTempBaseObjects();
}

/// A list that is hidden before it is filled begins anew when it is next shown.
void QuestItems::OnDisable() {
    if (!m_isMeasuring) return;
    StopFilling();
    m_questList.reset();
}

// Marks

void QuestItems::ClearNew() {
    if (!m_questList) return;
    for (const QuestRef& quest : *m_questList)
        if (quest->clearState() != QuestClearState::Cleared) quest->SetIsNew(false);
}

void QuestItems::OnDestroy() {
    if (Owner().IsActiveSelf()) ClearNew();
    Base::OnDestroy();
}

// The kinds

QuestListForData& StoryQuests::questListForData() const {
    return Holder<QuestTF>().playingStoryQuests;
}

void StoryQuests::OnClickOpenDiaryUI() {
    DialogReplayUI::OpenMine();
}

QuestListForData& EventQuests::questListForData() const {
    return Holder<QuestTF>().playingOrWaitingEventQuests;
}

QuestListForData& MissionQuests::questListForData() const {
    return Holder<QuestTF>().playingOrWaitingMissionQuests;
}

void MissionQuests::OnCreate() {
    Base::OnCreate();
    HideWeekly(Tween::No);
}

void MissionQuests::RefreshAllViews(WithItems withItems, Tween tween) {
    Base::RefreshAllViews(withItems, tween);
    SetWeeklyRewards(tween);
}

void MissionQuests::RemoveAllViews() {
    Base::RemoveAllViews();
    HideWeekly(Tween::No);
}

const engine::Ref<QuestItemHeader_Weekly>& MissionQuests::weeklyObject() {
    if (!m_weeklyObject && weeklyPrefabParts)
        m_weeklyObject = weeklyPrefabParts->GetComponentInParts<QuestItemHeader_Weekly>();
    return m_weeklyObject;
}

bool MissionQuests::ShowWeekly(Tween tween) {
    if (!weeklyObject()) return false;
    m_weeklyObject->Show(tween);
    return true;
}

bool MissionQuests::HideWeekly(Tween tween) {
    if (!weeklyObject()) return false;
    m_weeklyObject->Hide(tween);
    return true;
}

bool MissionQuests::SetWeeklyRewards(Tween tween) {
    if (!ShowWeekly(tween)) return false;
    const QuestTF& quests = Holder<QuestTF>();
    m_weeklyObject->SetCleared(quests.GetClearedCountByType(TableEnum::QuestType::Repeat_Quest));
    m_weeklyObject->SetRemainingTime(quests.ResetTime());
    return true;
}

// The list that shows

std::shared_ptr<Quests> GetQuestsFromChildPrefabParts::GetQuests() const {
    const engine::Ref<QuestItems> list = Owner().GetComponentInChildren<QuestItems>();
    return list ? list->questList() : nullptr;
}

void GetQuestsFromChildPrefabParts::StopMovement() {
    if (const engine::Ref<QuestItems> list = Owner().GetComponentInChildren<QuestItems>()) list->StopMovement();
}

} // namespace game
