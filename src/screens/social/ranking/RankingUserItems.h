/// The lists of players in the ranking popup, one for each of its tabs: the hall of fame, everybody, friends. What a
/// list has fetched is kept until the server works the rankings out again.
#pragma once

#include "records/server/StageRecords.h"
#include "screens/social/ranking/RankingPopup.h"
#include "ui/components/lists/GridList.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

class IntervalTimeEventSender;
class RankingCategoryPrefabParts;
class RankingChangesText;
class TopRankingText;
struct StageRankingViewResponse;

struct RankingItemViewData : UserInfoData {
    std::string_view prefix() const override { return "RankingItem"; }

    RankingPopup::TabType tabType{};
    StageRankingInfo rankingInfo;
};

class RankingUserItem : public SetToUserInfoComponentsWithType<RankingItemViewData> {
    ENGINE_CLASS(RankingUserItem, SetToUserInfoComponentsWithType<RankingItemViewData>)

public:
    using Base::Set;
    bool Set() override;
    void OnClickThumbnailPortrait();

private:
    engine::Ref<TopRankingText> topRanking;
    engine::Ref<RankingChangesText> rankingChangesText;
    engine::Ref<engine::GameObject> honorRecordUIRoot;
    engine::Ref<LocalizeText> honorClearTime;
    engine::Ref<engine::GameObject> allRankUIRoot;
    engine::Ref<LocalizeText> allRankClearTime;
};

class RankingUserItems : public GridList<RankingItemViewData> {
    ENGINE_CLASS(RankingUserItems, GridList<RankingItemViewData>)

public:
    /// The hall of fame's one category.
    static constexpr std::int32_t HONOR_VIEW_ID = 1;

    /// For the tab that the popup has selected.
    void SetUI();
    void SelectCategory(std::int32_t index);
    /// Nothing opens in the hall of fame, where no stage is chosen.
    void OnClickDeckDetail(engine::Ref<ListItemView> view);

    void OnIntervalUpdated(std::int64_t tick) { Popup().SetRefreshText(tick); }
    void OnIntervalExpired();

private:
    static constexpr std::int32_t NoCategory = -1;

    RankingPopup& Popup();
    /// For the list's own click event.
    void OnClickRow(int index, Item row);
    void Request(std::int32_t categoryID);
    void Keep(RankingPopup::TabType tab, std::int32_t categoryID, const StageRankingViewResponse& response);
    void ShowCategory(std::int32_t categoryID);

    engine::Ref<engine::GameObject> categoryRoot;
    engine::Ref<RankingCategoryPrefabParts> categoryPrefabParts;
    engine::Ref<LocalizeText> headInfo;
    engine::Ref<LocalizeText> itemEmptyText;
    engine::Ref<engine::GameObject> myItemRoot;
    engine::Ref<PrefabParts> myItemPrefabParts; // holds a RankingUserItem
    engine::Ref<IntervalTimeEventSender> intervalEvent;

    engine::Ref<RankingPopup> m_popup;
    // By category id.
    std::map<std::int32_t, Item> m_dicMyRankingData;
    std::map<std::int32_t, ItemList> m_dicRankingData;
    std::int32_t m_selectedIndex = -1;
    std::int32_t m_wantedCategory = NoCategory; // a late reply for another is only kept
};

/// A tab's content.
NAMED_CLASS(RankingUserItemsView, View)

} // namespace game
