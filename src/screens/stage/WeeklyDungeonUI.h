/// The screen of a weekly chapter. Its areas are difficulties, with one stage and one tab each.
#pragma once

#include "screens/stage/ChapterScreen.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class SetToAllOpponentComponents;
class SetToAllStageComponents;
class TabView;
class TopTitleScrollPrefabParts;
struct THStageList;

class WeeklyDungeonTabButton : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(WeeklyDungeonTabButton, BindFiendsByViewTableEditor)

public:
    void SetOpened(bool opened);

private:
    std::vector<engine::Ref<engine::GameObject>> hideOpened;
    std::vector<engine::Ref<engine::GameObject>> showOpened;
};

class WeeklyDungeonUI : public ChapterScreen<ViewControllerInMain> {
    ENGINE_CLASS(WeeklyDungeonUI, ChapterScreen<ViewControllerInMain>)

public:
    static constexpr std::int32_t DIFFICULTY_START = 1;

    static engine::Routine OpenWeeklyDungeon();
    void SetParameters(const ViewParameters& parameters) override;

    std::int32_t selectedAreaID() const { return m_SelectedAreaID; }
    /// The screen opens with that area's tab.
    void SetSelectedAreaID(std::int32_t areaID);
    /// False, and nothing changed, without a stage of that step.
    bool SetDifficulty(std::int32_t step);

    // For the template.

    /// Reads the stages of the current chapter.
    void SetItems();
    /// Clicks the chosen tab; at first that of the difficulty which the player has finished last.
    void SetDifficulty();
    void OnClickDifficulty(engine::Ref<engine::GameObject> tab);
    void ShowEffects(bool show);
    void OnClickShowRankingPopup();

    bool isDifferentQuest = false;

private:
    static constexpr std::int32_t Undecided = -1;

    void CheckAndSetItems();
    void SetTabButtons();
    void SetBoss(std::int32_t stageID);
    /// Null for none.
    const THStageList* StageOfStep(std::int32_t step) const;

    engine::Ref<TopTitleScrollPrefabParts> title;
    engine::Ref<SetToAllOpponentComponents> detail;
    engine::Ref<SetToAllStageComponents> stage;
    engine::Ref<TabView> difficultyTabView;
    std::vector<engine::Ref<WeeklyDungeonTabButton>> tabButtons;
    std::vector<engine::Ref<engine::GameObject>> effects;

    std::vector<const THStageList*> stageListTableItems;
    std::int32_t difficulty = 0;
    std::int32_t tabIndex = Undecided;
    std::int32_t m_SelectedAreaID = 0;
};

} // namespace game
