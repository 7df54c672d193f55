#include "screens/battle/stage/StageQuestHUD.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Label.h"
#include "engine/objects/Instantiate.h"
#include "records/stages/QuestData.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(StageQuestHUDSubListItem, FIELD(text))
CLASS_TABLE(StageQuestHUDMainListItem, NEEDED_FIELD(check), NEEDED_FIELD(text), FIELD(parentOfSubListItems),
            FIELD(subListItem))
CLASS_TABLE(StageQuestHUD, NEEDED_FIELD(animationPlayer), NEEDED_FIELD(parentOfMainListItems),
            NEEDED_FIELD(parentOfCompleted), NEEDED_FIELD(mainListItem), METHOD(OnClickToggle))
CLASS_TABLE(QuestBossHelpUI, NEEDED_FIELD(backgroundImage), FIELD(path), METHOD(ChangeImage))

// A row

bool StageQuestHUDMainListItem::IsCompleted() const {
    return m_quest && m_quest->currentInClient >= m_quest->goalComplete();
}

void StageQuestHUDMainListItem::Refresh() {
    constexpr size_t TitleLength = 10;
    if (!m_quest) return;
    check->SetActive(IsCompleted());
    std::string title(StringMng::Get(m_quest->title()));
    if (engine::Utf16Length(title) >= TitleLength) title = engine::Utf16Substring(title, 0, TitleLength) + "...";
    text->SetText(engine::Format("{0} ({1}/{2})", title, m_quest->currentInClient, m_quest->goalComplete()));
}

// The view

void StageQuestHUD::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!std::exchange(m_firstGenerated, true)) GenerateItems();
    animationPlayer->Owner().SetActive(!m_mainListItems.empty()); // a button to an empty list helps nobody
}

void StageQuestHUD::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    StopShowAndHideCompleted();
}

void StageQuestHUD::GenerateItems() {
    const Ref<QuestTF> quests = FindHolder<QuestTF>();
    const Ref<StageTF> stages = FindHolder<StageTF>();
    if (!quests || !stages) return;
    const auto inGame = quests->GetInGameQuests();
    if (inGame.empty()) return;
    for (const std::shared_ptr<QuestData>& quest : inGame) {
        if (!QuestExtension::IsVisibleInQuest(quest->questType())) continue;
        if (quest->moveDirect && quest->moveDirect->stageID() != stages->StageID()) continue;
        m_mainListItems.push_back(MakeRow(parentOfMainListItems));
        m_mainListItems.back()->SetData(quest);
    }
    m_completedItem = MakeRow(parentOfCompleted);
}

StageQuestHUD::Row StageQuestHUD::MakeRow(const Ref<engine::GameObject>& parent) const {
    const Row row = engine::Instantiate(mainListItem)->GetComponent<StageQuestHUDMainListItem>();
    row->SetParent(parent);
    return row;
}

void StageQuestHUD::OnFrame() {
    CheckCompletedItems();
    RefreshItems();
}

bool StageQuestHUD::CheckCompletedItems() {
    if (m_shownOn) return false;
    for (const Row& row : m_mainListItems) {
        if (m_showAndHideCompletedCoroutine.IsRunning()) break;
        if (row->IsCompleted() && m_completedMainListItems.emplace(row->Quest()->questID, row->Quest()).second)
            m_showAndHideCompletedCoroutine = StartRoutine(ShowAndHideCompleted(row->Quest()));
    }
    return true;
}

bool StageQuestHUD::RefreshItems() {
    if (!m_shownOn) return false;
    for (const Row& row : m_mainListItems)
        row->Refresh();
    return true;
}

Routine StageQuestHUD::ShowAndHideCompleted(std::shared_ptr<QuestData> quest) {
    m_completedItem->SetData(std::move(quest));
    m_completedItem->Refresh();
    co_await animationPlayer->PlayForwardByCoroutine(KEY_ANIMATION_NAME_COMPLETED);
    co_await engine::WaitSeconds(3.0f);
    co_await animationPlayer->PlayReverseByCoroutine(KEY_ANIMATION_NAME_COMPLETED);
}

void StageQuestHUD::OnClickToggle() {
    m_toggleShownOn = !m_toggleShownOn;
    // A list that is still closing opens again.
    if (m_toggleShownOn && m_toggling.IsRunning()) m_shownOn = false;
    m_toggling.Stop();
    m_toggling = StartRoutine(m_toggleShownOn ? OpenList() : CloseList());
}

Routine StageQuestHUD::OpenList() {
    StopShowAndHideCompleted();
    if (m_shownOn) co_return;
    m_shownOn = true;
    RefreshItems();
    co_await animationPlayer->PlayForwardByCoroutine(KEY_ANIMATION_NAME_DETAIL);
}

Routine StageQuestHUD::CloseList() {
    if (!m_shownOn) co_return;
    co_await animationPlayer->PlayReverseByCoroutine(KEY_ANIMATION_NAME_DETAIL);
    m_shownOn = false;
}

// QuestBossHelpUI

void QuestBossHelpUI::OnCreate() {
    Base::OnCreate();
    ChangeImage(path);
}

void QuestBossHelpUI::ChangeImage(const std::string& rawName) {
    backgroundImage->LoadAndSetPortrait(SundriesFunc::GetAssetPath(rawName, ".png"));
}

} // namespace game
