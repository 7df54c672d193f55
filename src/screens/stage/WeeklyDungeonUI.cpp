/*
 * Runs a screen whose tabs are the difficulty steps of a chapter. SetItems reads one stage row for
 * an area, and the tabs, the difficulty lookup and the ranking popup all work from that list, so
 * it has to run before a difficulty can be found. Tab indices count from 0 and steps from
 * DIFFICULTY_START, so index 2 stands for step 3, and the code converts at each crossing.
 */
#include "screens/stage/WeeklyDungeonUI.h"

#include "screens/social/ranking/RankingPopup.h"
#include "screens/stage/map/AreaItems.h"
#include "screens/stage/map/NavigationButtons.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/StageRuleRows.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/framework/widgets/TopTitle.h"
#include "ui/parts/families/OpponentParts.h"

namespace game {

CLASS_TABLE(WeeklyDungeonTabButton, FIELD(hideOpened), FIELD(showOpened))
CLASS_TABLE(WeeklyDungeonUI, NEEDED_FIELD(title), NEEDED_FIELD(detail), NEEDED_FIELD(stage),
            NEEDED_FIELD(difficultyTabView), FIELD(tabButtons), FIELD(effects), METHOD(SetItems),
            OVERLOAD(SetDifficulty, void), METHOD(OnClickDifficulty), METHOD(ShowEffects),
            METHOD(OnClickShowRankingPopup), METHOD(SetSelectedAreaID), PROPERTY(selectedAreaID, SetSelectedAreaID),
            VARIABLE_PROPERTY(isDifferentQuest))

void WeeklyDungeonTabButton::SetOpened(bool opened) {
    ShowEitherObjects(opened, showOpened, hideOpened);
}

engine::Routine WeeklyDungeonUI::OpenWeeklyDungeon() {
    return CreateAndOpenView<WeeklyDungeonUI>();
}

void WeeklyDungeonUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    QuestButtonInNavigationButtons::SetShowQuestFocusEffect(parameters, *this);
}

void WeeklyDungeonUI::SetSelectedAreaID(std::int32_t areaID) {
    m_SelectedAreaID = areaID;
    // An area without a row leaves the tab index as it was, although its ID is already stored. An
    // area of step 3 gives index 2.
    if (const THAreaTable* area = Parts::RowOf<THAreaTable>(areaID)) tabIndex = area->step - DIFFICULTY_START;
}

void WeeklyDungeonUI::SetItems() {
    CheckAndSetItems();
    SetTabButtons();
}

void WeeklyDungeonUI::CheckAndSetItems() {
    const std::vector<const THAreaTable*> areas = AreasOfChapter();
    // Leaving before the clear keeps the stages read earlier when the chapter has no areas.
    if (areas.empty()) return;
    stageListTableItems.clear();
    // An area without a stage row is skipped, so a row's place in the list may differ from its
    // step. With no row for step 2, step 3 sits at index 1. This is why StageOfStep searches by
    // step.
    for (const THAreaTable* area : areas)
        if (const THStageList* row = GTableMng::Instance().Value2Item<THStageList>("area", area->key))
            stageListTableItems.push_back(row);
}

void WeeklyDungeonUI::SetTabButtons() {
    std::int32_t step = DIFFICULTY_START;
    for (const engine::Ref<WeeklyDungeonTabButton>& button : tabButtons) {
        // The step advances even when the button is absent, so the buttons after a gap still stand
        // for their own steps. A step without a stage counts as not opened.
        const THStageList* row = StageOfStep(step++);
        if (button) button->SetOpened(row && Holder<StageTF>().IsAreaUnlocked(row->area));
    }
}

const THStageList* WeeklyDungeonUI::StageOfStep(std::int32_t step) const {
    const auto found = std::ranges::find(stageListTableItems, step, &THStageList::step);
    return found == stageListTableItems.end() ? nullptr : *found;
}

void WeeklyDungeonUI::SetDifficulty() {
    // The stored difficulty counts only while no tab is decided. An area given beforehand or an
    // earlier click has already set the index and wins.
    if (tabIndex == Undecided) tabIndex = Holder<StageTF>().GetWeeklyDungeonDifficulty() - DIFFICULTY_START;
    difficultyTabView->OnClickTabByIndex(tabIndex);
}

void WeeklyDungeonUI::OnClickDifficulty(engine::Ref<engine::GameObject> tab) {
    tabIndex = tab->SiblingIndex();
    SetDifficulty(tabIndex + DIFFICULTY_START);
}

bool WeeklyDungeonUI::SetDifficulty(std::int32_t step) {
    const auto data = std::make_shared<StageData>();
    // StageOfStep gives null for an unknown step. The members change only after Set has succeeded,
    // so a failure leaves the previous difficulty on show.
    if (!data->Set(StageOfStep(step))) return false;
    SetBoss(data->stageID);
    difficulty = step;
    stage->Set(data);
    return true;
}

void WeeklyDungeonUI::SetBoss(std::int32_t stageID) {
    const auto mobs = GTableMng::Instance().Value2Items<THStageBalance>("stageID", stageID);
    const auto row = std::ranges::find(mobs, TableEnum::mobType::lastBoss, &THStageBalance::type);
    // Without a lastBoss row, or without a character for it below, the title and the detail keep
    // the boss shown before, while SetDifficulty still goes on to change the stage.
    if (row == mobs.end()) return;
    const auto boss = std::make_shared<OpponentData>();
    boss->Set(*row);
    if (!boss->CharListItem()) return;
    detail->Set(boss);
    title->SetTitleByTableID(std::string(boss->CharListItem()->name));
}

void WeeklyDungeonUI::ShowEffects(bool show) {
    for (const engine::Ref<engine::GameObject>& effect : effects)
        Parts::Show(effect, show);
}

void WeeklyDungeonUI::OnClickShowRankingPopup() {
    engine::AsyncStepExecutor::Start(RankingPopup::OpenWithWeeklyDungeon(stageListTableItems));
}

} // namespace game
