/// The ranking popup's list of the medals that players took into a stage, the favourite at its head.
#pragma once

#include "records/server/StageRecords.h"
#include "screens/social/ranking/RankingPopup.h"
#include "ui/components/lists/GridList.h"
#include "ui/parts/Binding.h"

namespace game {

class IntervalTimeEventSender;
class MyItemSimplePrefabParts;
class RankingCategoryPrefabParts;
class RankingChangesText;
class RectProgressBar;
class SetToAllCharacterComponents;
struct StageUsageStatViewResponse;

class RankingStatisticsItem : public SetToAllComponentItemDataComponentsWithType<MedalUsageStatInfo> {
    ENGINE_CLASS(RankingStatisticsItem, SetToAllComponentItemDataComponentsWithType<MedalUsageStatInfo>)

public:
    using SetToAllComponentItemDataComponents::Set;
    void ShowDetailPopup();

protected:
    bool Set() override;

private:
    engine::Ref<RectProgressBar> gauge;
    engine::Ref<LocalizeText> gaugePercent;
    engine::Ref<MyItemSimplePrefabParts> medalPrefabParts;
    engine::Ref<LocalizeText> rank;
    engine::Ref<RankingChangesText> rankingChangesText;
    engine::Ref<SetToAllCharacterComponents> setter;
};

class RankingStatisticsItems : public GridList<MedalUsageStatInfo> {
    ENGINE_CLASS(RankingStatisticsItems, GridList<MedalUsageStatInfo>)

public:
    void SetUI();
    void SelectCategory(std::int32_t index);

    void OnIntervalUpdate(std::int64_t tick) { Popup().SetRefreshText(tick); }
    void OnIntervalExpired();

private:
    RankingPopup& Popup();
    void Request(std::int32_t categoryID);
    void Keep(std::int32_t categoryID, const StageUsageStatViewResponse& response);
    void ShowCategory(std::int32_t categoryID);

    engine::Ref<RankingCategoryPrefabParts> categoryPrefabParts;
    engine::Ref<RankingStatisticsItem> headerItem;
    engine::Ref<IntervalTimeEventSender> intervalEvent;

    engine::Ref<RankingPopup> m_popup;
    // By category id: the first record, and the others.
    std::map<std::int32_t, Item> m_dicRankingHeaderData;
    std::map<std::int32_t, ItemList> m_dicRankingData;
    std::int32_t m_selectedIndex = -1;
    std::int32_t m_wantedCategory = 0; // a late reply for another is only kept
};

/// The tab's content.
NAMED_CLASS(RankingItemsView, View)

} // namespace game
