#include "screens/pvp/info/PVPMatchingRankingItems.h"

#include "battle/pvp/AsyncPvPTF.h"
#include "engine/base/StableSort.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "screens/social/ranking/RankingParts.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE(PVPMatchingRankingItem, FIELD(mine), FIELD(topRankingText), PVP_USER_FIELDS, FIELD(refresh),
            METHOD(OnClickFriendProfile))
CLASS_TABLE(PVPMatchingRankingItems, FIELD(onClickView), FIELD(onSetView), FIELD(myItem),
            OVERLOAD(SetItems, void, bool))
CLASS_TABLE(PVPMatchingFriendRankingItems)

// A line

bool PVPMatchingRankingItem::Set() {
    if (!Base::Set()) return false;
    const std::shared_ptr<PVPUserInfo> user = Data();
    Parts::Show(mine, user->isMine);
    if (topRankingText) topRankingText->Set(user->rankInfo ? user->rankInfo->rank : 0);
    ShowUser(*user);
    Parts::Show(refresh, user->isRefresh);
    return true;
}

void PVPMatchingRankingItem::OnClickFriendProfile() {
    if (Data() && !Data()->isRefresh) engine::AsyncStepExecutor::Start(FriendUserProfilePopup::OpenMine(*Data()));
}

// The best of the tier

void PVPMatchingRankingItems::SetItems(bool first) {
    if (!first) return;
    SetData(Holder<AsyncPvPTF>().topRankList, CheckSeason::No);
    SetItems(items, ShowItems::Now, Tween::Yes);
    myInfo = Holder<UserInfoTF>().CreateLocalUserCurrentPvPInfo();
    SetMyInfo();
}

void PVPMatchingRankingItems::SetData(const RecordList<PVPUserInfo>& users, CheckSeason checkSeason) {
    items.clear();
    const std::shared_ptr<PVPUserRank>& myRank = Holder<PvPStageTF>().myRankInfo();
    for (const Item& user : users) {
        if (!user->rankInfo) user->rankInfo = std::make_shared<PVPUserRank>();
        user->isMine = user->userNo == UserInfoTF::usn;
        if (user->isMine) user->frameID = Holder<UserInfoTF>().userThumbnailFrameID();
        user->isRefresh = checkSeason == CheckSeason::Yes && myRank && user->rankInfo->seasonID != myRank->seasonID;
        items.push_back(user);
    }
}

std::int32_t PVPMatchingRankingItems::GetMyUserRank() const {
    const auto mine = std::ranges::find(items, UserInfoTF::usn, &PVPUserInfo::userNo);
    return mine == items.end() ? 0 : (*mine)->rankInfo->rank;
}

void PVPMatchingRankingItems::SetMyInfo() {
    if (!myInfo) return;
    myInfo->isMine = true;
    if (const auto line = myItem ? myItem->GetComponentInParts<PVPMatchingRankingItem>() : nullptr) line->Set(myInfo);
}

// Among friends

void PVPMatchingFriendRankingItems::SetItems(bool first) {
    if (!first) return;
    SetData(Holder<AsyncPvPTF>().friendRankList, CheckSeason::No);
    SetItems(items, ShowItems::Now, Tween::Yes);
    ShowEmptyView(items.size() < 2); // one of them is the player
    myInfo = Holder<UserInfoTF>().CreateLocalUserCurrentPvPInfo();
    const std::shared_ptr<PVPUserRank>& myRank = Holder<PvPStageTF>().myRankInfo();
    if (!myRank) return;
    myInfo->rankInfo = std::make_shared<PVPUserRank>();
    myInfo->rankInfo->point = myRank->point;
    myInfo->rankInfo->rank = GetMyUserRank();
    myInfo->rankInfo->tier = myRank->tier;
    SetMyInfo();
}

void PVPMatchingFriendRankingItems::SetData(const RecordList<PVPUserInfo>& users, CheckSeason checkSeason) {
    Base::SetData(users, CheckSeason::Yes);
    engine::StableSort(items, [](const Item& a, const Item& b) { return a->rankInfo->point > b->rankInfo->point; });
    const PVPUserRank* above = nullptr;
    for (std::int32_t place = 1; const Item& user : items) {
        PVPUserRank& standing = *user->rankInfo;
        standing.rank = above && above->point == standing.point ? above->rank : place;
        above = &standing;
        ++place;
    }
}

} // namespace game
