#include "screens/season/SeasonUI.h"

#include "engine/canvas/CanvasRect.h"
#include "screens/season/TreasurePassUI.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/widgets/RemainingTimeText.h"

namespace game {

CLASS_TABLE(SeasonUI, NEEDED_FIELD(tabView), NEEDED_FIELD(gotoTreasurePassUI), FIELD(tooltipRoot),
            NEEDED_FIELD(missonRemainingTime), METHOD(SetFirstTab))

namespace {

std::int32_t FirstTabWithMissions() {
    const QuestTF& quests = Holder<QuestTF>();
    if (quests.seasonLimitedQuests.Count() > 0) return SeasonUI::LimitedTab;
    if (quests.seasonWeeklyQuests.Count() > 0) return SeasonUI::WeeklyTab;
    return quests.seasonDailyQuests.Count() > 0 ? SeasonUI::DailyTab : SeasonUI::LimitedTab;
}

} // namespace

void SeasonUI::OpenView(std::int32_t firstTab) {
    if (const engine::Ref<SeasonUI> open = UI::FindViewInFront<SeasonUI>()) {
        open->firstTab = firstTab;
        open->Set();
    } else if (!createUIOperation.IsPending()) {
        engine::AsyncStepExecutor::Start(CreateAndOpen(firstTab));
    }
}

engine::Routine SeasonUI::CreateAndOpen(std::int32_t firstTab) {
    const engine::Ref<SeasonUI> view = co_await createUIOperation.Start();
    if (!view) co_return;
    view->firstTab = firstTab;
    view->Open();
}

void SeasonUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (const auto number = GetIntParameter(parameters, "tabIndex"); number && *number >= 0) firstTab = *number - 1;
}

void SeasonUI::Set() {
    if (firstTab == FirstWithMissions) firstTab = FirstTabWithMissions();
    tabView->OnClickTabByIndex(firstTab);
}

void SeasonUI::SetRemainingTime(std::int64_t nextTime) {
    missonRemainingTime->SetActive(nextTime >= 0);
    if (nextTime >= 0) missonRemainingTime->SetTargetTime(nextTime);
}

/// Whoever has come from the pass goes back to it.
void SeasonUI::OnEnable() {
    const engine::Ref<TreasurePassUI> pass = UI::Manager::GetPlaying<TreasurePassUI>();
    gotoTreasurePassUI->SetActive(!pass || pass->IsClosing());
}

void SeasonUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    Set();
    createUIOperation.Clear();
}

void SeasonUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (!last && tabView->selectedIndex >= 0) firstTab = tabView->selectedIndex; // the player comes back to it
    tabView->Deselect();
}

void SeasonUI::OnViewDidDisappear(bool last) {
    createUIOperation.Clear();
    Base::OnViewDidDisappear(last);
}

} // namespace game
