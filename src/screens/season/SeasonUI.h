/// The screen of the season's missions: limited, weekly and daily ones, each on a tab.
#pragma once

#include "screens/quest/PendingCreation.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasRect;
} // namespace engine

namespace game {

class RemainingTimeText;
class TabView;

class SeasonUI : public ViewControllerInMain {
    ENGINE_CLASS(SeasonUI, ViewControllerInMain)

public:
    static constexpr std::int32_t LimitedTab = 0;
    static constexpr std::int32_t WeeklyTab = 1;
    static constexpr std::int32_t DailyTab = 3;
    /// Stands for the first tab that has missions.
    static constexpr std::int32_t FirstWithMissions = -1;

    /// Opens it on a tab, or moves an open one there.
    static void OpenView(std::int32_t firstTab);
    /// "tabIndex" counts from 1.
    void SetParameters(const ViewParameters& parameters) override;
    void SetFirstTab(std::int32_t index) { firstTab = index; }
    void Set();

    /// When the missions that show are over. A negative time hides the countdown.
    void SetRemainingTime(std::int64_t nextTime);

    engine::Ref<engine::CanvasRect> tooltipRoot; ///< Where the tooltips of missions open.

protected:
    void OnEnable() override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;

private:
    static engine::Routine CreateAndOpen(std::int32_t firstTab);

    static inline PendingCreation<SeasonUI> createUIOperation;

    engine::Ref<TabView> tabView;
    engine::Ref<engine::GameObject> gotoTreasurePassUI;
    engine::Ref<RemainingTimeText> missonRemainingTime;
    std::int32_t firstTab = FirstWithMissions;
};

} // namespace game
