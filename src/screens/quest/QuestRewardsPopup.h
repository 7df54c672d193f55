/// Shows the rewards of several quests or achievements together.
#pragma once

#include "records/stages/QuestData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

class QuestRewardsPopupList : public GridList<QuestData> {
    ENGINE_CLASS(QuestRewardsPopupList, GridList<QuestData>)
};

class QuestRewardsPopupListItem : public ListItemView {
    ENGINE_CLASS(QuestRewardsPopupListItem, ListItemView)
};

class QuestRewardsPopup : public MessageBox {
    ENGINE_CLASS(QuestRewardsPopup, MessageBox)

public:
    // These call back when the popup begins to go, but not when it goes with its scene; and also if it can't be made:
    // the rewards are given by then.
    static engine::Routine OpenAndWaitQuestRewards(Quests quests, Action closeViewCallback);
    static engine::Routine OpenAndWaitAchievementRewards(Quests achievements, Action closeViewCallback);

    engine::Ref<ViewControllerStack> ViewStack() const override;
    bool TakesEachTap() const override { return true; }

protected:
    void OnViewWillAppear(bool first) override;

private:
    static engine::Routine OpenAndWaitRewards(std::string titleKey, std::string messageKey, Quests quests,
                                              Action closeViewCallback);

    engine::Ref<QuestRewardsPopupList> list;
    Quests questData;
};

} // namespace game
