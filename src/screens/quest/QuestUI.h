/// The screen of quests: the story, missions, friends' wanted dungeons and events, each on a tab.
#pragma once

#include "screens/quest/PendingCreation.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class QuestList;
class TabView;

class QuestUI : public ViewControllerInMain {
    ENGINE_CLASS(QuestUI, ViewControllerInMain)

public:
    static constexpr std::int32_t StoryTab = 0;
    static constexpr std::int32_t MissionTab = 1;
    static constexpr std::int32_t WantedTab = 2;
    static constexpr std::int32_t EventTab = 3;
    // In place of a tab.
    static constexpr std::int32_t FirstWithQuests = -1;
    static constexpr std::int32_t FirstWithReward = 99;

    /// Opens it on a tab, or moves an open one there.
    static void OpenView(std::int32_t firstTab);
    /// "tabIndex" counts from 1.
    void SetParameters(const ViewParameters& parameters) override;
    void SetFirstTab(std::int32_t index) { firstTab = index; }

    /// Whether a reward waits in that list.
    static bool CheckClearedStateByList(const QuestList& quests);

    // For triggers.
    /// Whether a reward of the story or of a mission waits.
    static bool HasCompleteQuest();
    /// Chooses the story's tab if a reward waits there, and else the missions'. The value means nothing.
    void SetOpenByStageClear(bool);

protected:
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;

private:
    static engine::Routine CreateAndOpen(std::int32_t firstTab);
    void Set();

    static inline PendingCreation<QuestUI> createUIOperation;

    engine::Ref<TabView> tabView;
    std::int32_t firstTab = FirstWithQuests;
};

} // namespace game
