#include "screens/social/ranking/RankingPopup.h"

#include "core/time/TimeUtility.h"
#include "net/packets/StagePackets.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/SpecialModeRows.h"
#include "tables/rows/StageRows.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(RankingPopup, NEEDED_FIELD(tabView), NEEDED_FIELD(refreshInfoText))

engine::Routine RankingPopup::OpenMine(std::vector<CategoryData> categories, std::int32_t selectCategory,
                                       std::vector<TabType> hideTabs) {
    const engine::Ref<RankingPopup> popup = co_await CreateUIViewAsyncOperation<RankingPopup>::Start();
    if (!popup) co_return;
    popup->SetData(std::make_shared<ViewControllerData>(std::move(categories), selectCategory, std::move(hideTabs)));
    popup->Open();
}

engine::Routine RankingPopup::OpenWithMurrowTrain(std::int32_t orderID, std::int32_t selectCategory) {
    const auto isOfOrder = [orderID](const THMurrowTrainSetList& train) { return train.orderID == orderID; };
    std::vector<CategoryData> categories;
    for (const THMurrowTrainSetList* train : GTableMng::Instance().FindItems<THMurrowTrainSetList>(isOfOrder))
        for (const std::int32_t stageID : {train->stageID1, train->stageID2, train->stageID3})
            if (stageID > 0) categories.push_back({stageID});
    return OpenMine(std::move(categories), selectCategory, {});
}

engine::Routine RankingPopup::OpenWithWeeklyDungeon(std::vector<const THStageList*> stages) {
    if (stages.empty()) co_return;
    std::vector<CategoryData> categories;
    for (const THStageList* stage : stages)
        categories.push_back({stage->stageTableID, engine::Format("WEEKLY_LEVEL_{0}", stage->step)});
    co_await OpenMine(categories, categories.front().categoryID, {TabType::Honors});
}

bool RankingPopup::SetData(std::shared_ptr<const IViewControllerData> data) {
    if (!Base::SetData(std::move(data))) return false;
    const ViewControllerData defined = GetDefinedData();
    m_categoryList = defined.categories;
    m_selectCategory = defined.selectCategory;
    for (const TabType hidden : defined.hideTabs)
        ShowTab(hidden, false);
    return true;
}

void RankingPopup::ShowTab(TabType type, bool show) {
    const auto index = static_cast<std::size_t>(type);
    if (index < tabView->tabs->ChildCount()) tabView->tabs->Child(index)->SetActive(show);
}

void RankingPopup::SetRefreshText(std::int64_t leftTime) {
    refreshInfoText->SetTextByTableID("RANKING_REFRESH_INFO",
                                      {TimeUtility::GetShortTimeString(leftTime, TimeUtility::Digits::Two)});
}

RankingPopup::TabType RankingPopup::tabType() const {
    return static_cast<TabType>(tabView->selectedIndex);
}

} // namespace game
