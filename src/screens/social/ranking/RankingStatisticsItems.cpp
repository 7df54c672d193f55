#include "screens/social/ranking/RankingStatisticsItems.h"

#include "core/scene/SceneObjects.h"
#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "screens/social/ranking/RankingCategory.h"
#include "screens/social/ranking/RankingParts.h"
#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/widgets/IntervalTimeEventSender.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

CLASS_TABLE(RankingStatisticsItem, NEEDED_FIELD(gauge), NEEDED_FIELD(gaugePercent), NEEDED_FIELD(medalPrefabParts),
            NEEDED_FIELD(rank), NEEDED_FIELD(rankingChangesText), NEEDED_FIELD(setter), METHOD(ShowDetailPopup))
CLASS_TABLE(RankingStatisticsItems, NEEDED_FIELD(categoryPrefabParts), NEEDED_FIELD(headerItem),
            NEEDED_FIELD(intervalEvent), METHOD(SetUI), METHOD(SelectCategory), METHOD(OnIntervalUpdate),
            METHOD(OnIntervalExpired))
CLASS_TABLE(RankingItemsView)

// A row

bool RankingStatisticsItem::Set() {
    const std::shared_ptr<MedalUsageStatInfo> usage = Data();
    if (!usage) return false;
    constexpr std::int32_t All = 1'000'000;
    gauge->Set(usage->GetRelativePer());
    const std::string percent =
        usage->per == All ? "100" : engine::ToText(static_cast<float>(usage->per) * 0.0001f, "F1");
    gaugePercent->SetText(engine::Format("{0}%", percent));
    rank->SetTextByTableID("MURROW_RANKING_MEDAL_RANK", {usage->cRank});
    rankingChangesText->Set(usage->cRank, usage->pRank);
    medalPrefabParts->Set(usage->GetMedalData());
    setter->Set(usage->GetMedalData());
    return true;
}

void RankingStatisticsItem::ShowDetailPopup() {
    if (Data()) StartRoutine(MedalDetailPopup::Open(&Owner(), Data()->GetMedalData(), MedalDetailViewType::Story));
}

// The list

void RankingStatisticsItems::SetUI() {
    categoryPrefabParts->Fill(Popup());
}

void RankingStatisticsItems::Request(std::int32_t categoryID) {
    StageUsageStatViewRequest request;
    request.rankVal = categoryID;
    SessionManager::Instance().RequestHttpPost<StageUsageStatViewResponse>(
        request, [self = engine::Ref<RankingStatisticsItems>(this),
                  categoryID](bool succeeded, const StageUsageStatViewResponse& response) {
            if (!self) return;
            if (succeeded) self->Keep(categoryID, response);
            if (categoryID == self->m_wantedCategory) self->ShowCategory(categoryID);
        });
}

void RankingStatisticsItems::Keep(std::int32_t categoryID, const StageUsageStatViewResponse& response) {
    intervalEvent->StartAlarm(response.nct + 1, true);
    ItemList& records = m_dicRankingData[categoryID] = ItemList(response.usageStat.begin(), response.usageStat.end());
    const Item top = m_dicRankingHeaderData[categoryID] = records.empty() ? nullptr : records.front();
    if (!top) return;
    for (const Item& record : records)
        record->SetRelativePer(top->per == 0 ? 0.0f : static_cast<float>(record->per) / static_cast<float>(top->per));
    records.erase(records.begin());
}

void RankingStatisticsItems::ShowCategory(std::int32_t categoryID) {
    const auto records = m_dicRankingData.find(categoryID);
    const bool isKept = records != m_dicRankingData.end();
    const Item top = isKept ? m_dicRankingHeaderData[categoryID] : nullptr;
    Parts::Show(header, top != nullptr);
    if (top) headerItem->Set(top);
    SetItemsAndMoveToFirstPosition(isKept ? records->second : ItemList(), Tween::Yes);
    ShowEmptyView(!top);
}

void RankingStatisticsItems::OnIntervalExpired() {
    m_dicRankingData.clear();
    m_dicRankingHeaderData.clear();
    SelectCategory(m_selectedIndex);
}

} // namespace game
