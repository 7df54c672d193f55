/// The lists of players in the ranking popup, one for each of its tabs: the hall of fame, everybody, friends.
#pragma once

#include "records/server/StageRecords.h"
#include "screens/social/ranking/RankingList.h"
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

class RankingUserItems : public RankingList<RankingItemViewData> {
    ENGINE_CLASS(RankingUserItems, RankingList<RankingItemViewData>)

public:
    /// The hall of fame's one category.
    static constexpr std::int32_t HONOR_VIEW_ID = 1;

    /// For the tab that the popup has selected.
    void SetUI();
    /// Nothing opens in the hall of fame, where no stage is chosen.
    void OnClickDeckDetail(engine::Ref<ListItemView> view);

    void OnIntervalUpdated(std::int64_t tick) { Popup().SetRefreshText(tick); }
    void OnIntervalExpired();

private:
    /// For the list's own click event.
    void OnClickRow(int index, Item row);
    void Request(std::int32_t categoryID) override;
    void Keep(RankingPopup::TabType tab, std::int32_t categoryID, const StageRankingViewResponse& response);
    void ShowCategory(std::int32_t categoryID) override;

    engine::Ref<engine::GameObject> categoryRoot;
    engine::Ref<RankingCategoryPrefabParts> categoryPrefabParts;
    engine::Ref<LocalizeText> headInfo;
    engine::Ref<LocalizeText> itemEmptyText;
    engine::Ref<engine::GameObject> myItemRoot;
    engine::Ref<engine::GameObject> notRanked;  // stands there in its place
    engine::Ref<PrefabParts> myItemPrefabParts; // holds a RankingUserItem
    engine::Ref<IntervalTimeEventSender> intervalEvent;

    std::map<std::int32_t, Item> m_dicMyRankingData; // by category id
};

/// A tab's content.
NAMED_CLASS(RankingUserItemsView, View)

} // namespace game
