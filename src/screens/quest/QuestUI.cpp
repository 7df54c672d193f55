#include "screens/quest/QuestUI.h"

#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/manager/ViewInFront.h"

namespace game {

CLASS_TABLE(QuestUI, NEEDED_FIELD(tabView), METHOD(SetFirstTab), READ_ONLY_PROPERTY(HasCompleteQuest), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByStageClear, SetOpenByStageClear), TRIGGER_ACCESS)

namespace {

/// The story's if no list passes.
std::int32_t FirstQuestTabWhere(bool (*passes)(const QuestList&)) {
    const QuestTF& quests = Holder<QuestTF>();
    if (passes(quests.playingStoryQuests)) return QuestUI::StoryTab;
    if (passes(quests.playingOrWaitingMissionQuests)) return QuestUI::MissionTab;
    return passes(quests.playingOrWaitingEventQuests) ? QuestUI::EventTab : QuestUI::StoryTab;
}

} // namespace

void QuestUI::OpenView(std::int32_t firstTab) {
    if (const engine::Ref<QuestUI> open = UI::FindViewInFront<QuestUI>()) {
        open->firstTab = firstTab;
        open->Set();
    } else if (!createUIOperation.IsPending()) {
        engine::AsyncStepExecutor::Start(CreateAndOpen(firstTab));
    }
}

engine::Routine QuestUI::CreateAndOpen(std::int32_t firstTab) {
    const engine::Ref<QuestUI> view = co_await createUIOperation.Start();
    if (!view) co_return;
    view->firstTab = firstTab;
    view->Open();
}

void QuestUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (const auto number = GetIntParameter(parameters, "tabIndex"); number && *number >= 0) firstTab = *number - 1;
}

bool QuestUI::CheckClearedStateByList(const QuestList& quests) {
    return std::ranges::count(quests, QuestClearState::Cleared, &QuestData::clearState) > 0;
}

bool QuestUI::HasCompleteQuest() {
    const QuestTF& quests = Holder<QuestTF>();
    return quests.GetClearedCountOfStory() > 0 || quests.GetClearedCountOfMission() > 0;
}

void QuestUI::SetOpenByStageClear(bool) {
    firstTab = Holder<QuestTF>().GetClearedCountOfStory() > 0 ? StoryTab : MissionTab;
}

void QuestUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    Set();
    createUIOperation.Clear();
}

void QuestUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    tabView->Deselect();
}

void QuestUI::OnViewDidDisappear(bool last) {
    createUIOperation.Clear();
    Base::OnViewDidDisappear(last);
}

void QuestUI::Set() {
    if (firstTab == FirstWithReward) {
        firstTab = StoryTab;
        tabView->OnClickTabByIndex(FirstQuestTabWhere(CheckClearedStateByList));
        return;
    }
    if (firstTab == FirstWithQuests)
        firstTab = FirstQuestTabWhere([](const QuestList& quests) { return quests.Count() > 0; });
    tabView->OnClickTabByIndex(firstTab);
}

} // namespace game
