/// The ranking popup's list of the medals that players took into a stage, the favourite at its head.
#pragma once

#include "records/server/StageRecords.h"
#include "screens/social/ranking/RankingList.h"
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

class RankingStatisticsItems : public RankingList<MedalUsageStatInfo> {
    ENGINE_CLASS(RankingStatisticsItems, RankingList<MedalUsageStatInfo>)

public:
    void SetUI();

    void OnIntervalUpdate(std::int64_t tick) { Popup().SetRefreshText(tick); }
    void OnIntervalExpired();

private:
    void Request(std::int32_t categoryID) override;
    void Keep(std::int32_t categoryID, const StageUsageStatViewResponse& response);
    void ShowCategory(std::int32_t categoryID) override;

    engine::Ref<RankingCategoryPrefabParts> categoryPrefabParts;
    engine::Ref<RankingStatisticsItem> headerItem;
    engine::Ref<IntervalTimeEventSender> intervalEvent;

    std::map<std::int32_t, Item> m_dicRankingHeaderData; // the first records, which aren't in the lists
};

/// The tab's content.
NAMED_CLASS(RankingItemsView, View)

} // namespace game
