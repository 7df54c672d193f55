/// The table of what the week's end brings for each number of missions.
#pragma once

#include "records/items/ItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
struct THRewardGroup;

/// In the order of the table. The `contentsID` of each is the number of missions that earns it.
std::vector<const THRewardGroup*> WeeklyRewardGroups();

class WeeklyQuestRewardPopup : public ViewControllerInMain {
    ENGINE_CLASS(WeeklyQuestRewardPopup, ViewControllerInMain)
};

struct WeeklyQuestRewardViewItem : RewardItemData {
    std::string_view prefix() const override { return "WeeklyQuestRewardPopupList.ViewItem"; }

    const THRewardGroup* rewardGroupTableItem = nullptr;
};

class WeeklyQuestRewardPopupList : public GridList<WeeklyQuestRewardViewItem> {
    ENGINE_CLASS(WeeklyQuestRewardPopupList, GridList<WeeklyQuestRewardViewItem>)

public:
    using ViewItem = WeeklyQuestRewardViewItem;

    using GridList::SetItems;
    void SetItems();
};

class WeeklyQuestRewardPopupListItem : public SetToAllComponentItemDataComponentsWithType<WeeklyQuestRewardViewItem> {
    ENGINE_CLASS(WeeklyQuestRewardPopupListItem, SetToAllComponentItemDataComponentsWithType)

protected:
    bool Set() override;

private:
    engine::Ref<LocalizeText> m_CountText;
};

} // namespace game
