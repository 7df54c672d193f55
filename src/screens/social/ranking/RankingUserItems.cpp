#include "screens/social/ranking/RankingUserItems.h"

#include "core/scene/SceneObjects.h"
#include "core/time/TimeUtility.h"
#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "screens/social/OtherPlayers.h"
#include "screens/social/ranking/RankingCategory.h"
#include "screens/social/ranking/RankingParts.h"
#include "screens/social/ranking/RankingUserDeckDetailPopup.h"
#include "state/UserInfoTF.h"
#include "ui/framework/widgets/IntervalTimeEventSender.h"

namespace game {

CLASS_TABLE(RankingUserItem, NEEDED_FIELD(topRanking), NEEDED_FIELD(rankingChangesText),
            NEEDED_FIELD(honorRecordUIRoot), NEEDED_FIELD(honorClearTime), NEEDED_FIELD(allRankUIRoot),
            NEEDED_FIELD(allRankClearTime), METHOD(OnClickThumbnailPortrait))
CLASS_TABLE(RankingUserItems, FIELD(onClickView), NEEDED_FIELD(categoryRoot), NEEDED_FIELD(categoryPrefabParts),
            NEEDED_FIELD(headInfo), NEEDED_FIELD(itemEmptyText), NEEDED_FIELD(myItemRoot),
            NEEDED_FIELD(myItemPrefabParts), NEEDED_FIELD(notRanked), NEEDED_FIELD(intervalEvent), METHOD(SetUI),
            METHOD(SelectCategory), METHOD(OnClickDeckDetail), METHOD(OnClickRow), METHOD(OnIntervalUpdated),
            METHOD(OnIntervalExpired))
CLASS_TABLE(RankingUserItemsView)

namespace {

std::shared_ptr<RankingItemViewData> RowOfRanking(StageRankingTab tab, const UserInfoWithRanking& entry) {
    const auto row = std::make_shared<RankingItemViewData>();
    row->SetData(*entry.profile);
    row->partsData = OtherPlayers::AvatarOf(entry.profile->avatarInfo);
    row->tabType = tab;
    row->rankingInfo = *entry.clearInfo;
    return row;
}

} // namespace

// A row

bool RankingUserItem::Set() {
    if (!Base::Set()) return false;
    const StageRankingInfo& clear = Data()->rankingInfo;
    const bool isHonor = Data()->tabType == StageRankingTab::Honors;
    honorRecordUIRoot->SetActive(isHonor);
    allRankUIRoot->SetActive(!isHonor);
    Parts::Show(rankingChangesText, isHonor);
    if (isHonor) rankingChangesText->Set(clear.rank, clear.pRank);
    (isHonor ? honorClearTime : allRankClearTime)
        ->SetText(TimeUtility::GetShortTimeString(clear.cTime, TimeUtility::Digits::Two));
    topRanking->Set(clear.rank);
    return true;
}

void RankingUserItem::OnClickThumbnailPortrait() {
    if (Data()) StartRoutine(FriendUserProfilePopup::OpenMine(*Data()));
}

// The list

void RankingUserItems::SetUI() {
    using enum StageRankingTab;
    myItemRoot->SetActive(false);
    notRanked->SetActive(false);
    const StageRankingTab tab = Popup().tabType();
    const auto describe = [this](const char* head, const char* whenEmpty) {
        headInfo->SetTextByTableID(head);
        itemEmptyText->SetTextByTableID(whenEmpty);
        categoryRoot->SetActive(true);
    };
    if (tab == Honors) {
        describe("MURROW_RANKING_HOF_INFO_MSG", "MURROW_RANKING_HOF_NODATA");
        Parts::Show(categoryPrefabParts, false);
        Request(HONOR_VIEW_ID);
    } else if (tab == AllUsers) {
        describe("MURROW_RANKING_ALL_INFO_MSG", "MURROW_RANKING_RANKING_NODATA");
        categoryPrefabParts->Fill(Popup());
    } else if (tab == Friends) {
        describe("MURROW_RANKING_FRND_INFO_MSG", "MURROW_RANKING_RANKING_FRND_NODATA");
        categoryPrefabParts->Fill(Popup());
    }
}

void RankingUserItems::Request(std::int32_t categoryID) {
    m_wantedCategory = categoryID;
    const StageRankingTab tab = Popup().tabType();
    SessionManager::Instance().RequestHttpPost<StageRankingViewResponse>(
        StageRankingViewRequest(tab, categoryID), [self = engine::Ref<RankingUserItems>(this), tab, categoryID](
                                                      bool succeeded, const StageRankingViewResponse& response) {
            if (!self) return;
            if (succeeded) self->Keep(tab, categoryID, response);
            if (categoryID == self->m_wantedCategory) self->ShowCategory(succeeded ? categoryID : NoCategory);
        });
}

void RankingUserItems::Keep(StageRankingTab tab, std::int32_t categoryID, const StageRankingViewResponse& response) {
    intervalEvent->StartAlarm(response.nct + 1, true);
    ItemList& rows = m_dicRankingData[categoryID] = {};
    for (const auto& entry : response.topRanks)
        if (entry->Has()) rows.push_back(RowOfRanking(tab, *entry));
    // A player who is alone is shown by the own row.
    if (rows.size() == 1 && rows.front()->userNo == UserInfoTF::usn) rows.clear();
    const bool isRanked = response.myRankInfo && response.myRankInfo->Has();
    m_dicMyRankingData[categoryID] = isRanked ? RowOfRanking(tab, *response.myRankInfo) : nullptr;
}

void RankingUserItems::ShowCategory(std::int32_t categoryID) {
    const auto rows = m_dicRankingData.find(categoryID);
    const bool isKept = rows != m_dicRankingData.end();
    const Item mine = isKept ? m_dicMyRankingData[categoryID] : nullptr;
    myItemRoot->SetActive(mine != nullptr);
    notRanked->SetActive(isKept && !mine);
    if (const auto myRow = mine ? myItemPrefabParts->GetComponentInParts<RankingUserItem>() : nullptr) myRow->Set(mine);
    SetItemsAndMoveToFirstPosition(isKept ? rows->second : ItemList(), Tween::Yes);
}

void RankingUserItems::OnIntervalExpired() {
    m_dicRankingData.clear();
    m_dicMyRankingData.clear();
    if (Popup().tabType() == StageRankingTab::Honors)
        Request(HONOR_VIEW_ID);
    else
        SelectCategory(m_selectedIndex);
}

void RankingUserItems::OnClickDeckDetail(engine::Ref<ListItemView> view) {
    const auto row = view ? std::dynamic_pointer_cast<RankingItemViewData>(view->Data()) : nullptr;
    if (!row || !SundriesFunc::IsValid(Popup().categoryList(), m_selectedIndex)) return;
    StartRoutine(RankingUserDeckDetailPopup::OpenMine(Popup().tabType(), SelectedCategory(), *row));
}

void RankingUserItems::OnClickRow(int index, Item row) {
    if (row) OnClickDeckDetail(GetView(row->viewType, index));
}

} // namespace game
