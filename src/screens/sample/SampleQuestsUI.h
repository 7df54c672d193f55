/// The player's quests and achievements in one list, where their rewards can be taken.
#pragma once

#include "records/QuestData.h"
#include "ui/components/lists/GridList.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class SampleQuestGrid : public GridList<QuestData> {
    ENGINE_CLASS(SampleQuestGrid, GridList<QuestData>)
};

class SampleQuestsUI : public ViewControllerInMain {
    ENGINE_CLASS(SampleQuestsUI, ViewControllerInMain)

public:
    /// For a touched cell: shows the opponents of the quest's stage, or without a stage the quest's first reward.
    void OnClickQuest(int index, std::shared_ptr<QuestData> quest);

protected:
    void OnViewWillAppear(bool first) override;

private:
    void Refresh();

    engine::Ref<SampleQuestGrid> quests;
};

} // namespace game
