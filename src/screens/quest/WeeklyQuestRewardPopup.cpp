#include "screens/quest/WeeklyQuestRewardPopup.h"

#include "tables/rows/RewardRows.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(WeeklyQuestRewardPopup)
CLASS_TABLE(WeeklyQuestRewardPopupList, LIST_EVENTS, OVERLOAD(SetItems, void))
CLASS_TABLE(WeeklyQuestRewardPopupListItem, NEEDED_FIELD(m_CountText))

std::vector<const THRewardGroup*> WeeklyRewardGroups() {
    return GTableMng::Instance().FindItems<THRewardGroup>(
        [](const THRewardGroup& group) { return group.rewardType == TableEnum::rewardType::REWARD_WEEK; });
}

void WeeklyQuestRewardPopupList::SetItems() {
    std::vector<const THRewardGroup*> groups = WeeklyRewardGroups();
    std::ranges::sort(groups, {}, &THRewardGroup::key);

    ItemList items;
    for (const THRewardGroup* group : groups) {
        ViewItem& item = *items.emplace_back(std::make_shared<ViewItem>());
        item.rewardGroupTableItem = group;
        if (const auto* reward = Parts::RowOf<THRewardList>(group->rewardListID)) item.Set(*reward);
    }
    SetItems(std::move(items));
}

bool WeeklyQuestRewardPopupListItem::Set() {
    if (Base::Set()) m_CountText->SetTextByFormat({Data()->rewardGroupTableItem->contentsID});
    return true;
}

} // namespace game
