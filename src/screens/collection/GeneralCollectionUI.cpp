#include "screens/collection/GeneralCollectionUI.h"

#include "net/http/SessionManager.h"
#include "net/packets/QuestPackets.h"
#include "screens/collection/GeneralCollectionList.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

CLASS_TABLE(GeneralPageReward, NEEDED_FIELD(reward), FIELD(valueGauge), FIELD(valueText), FIELD(rewardStateSelector))
CLASS_TABLE(GeneralCollectionUI, NEEDED_FIELD(listUI), NEEDED_FIELD(rewardUI), FIELD(pageTypeSelect),
            METHOD(OnClickReward), METHOD(OnClickQuickNormal), METHOD(OnClickQuickSpecial))

void GeneralPageReward::Set(const std::shared_ptr<RewardItemData>& data, std::int32_t cur, std::int32_t max,
                            CollectionGroupRewardState rewardState) {
    if (!setToAllRewardComponents)
        setToAllRewardComponents =
            reward->GetComponentInChildren<SetToAllRewardItemComponents>(engine::Search::WithInactive);
    const bool hasReward = BaseItemData::Has(data);
    if (hasReward) setToAllRewardComponents->Set(data);
    RefreshRewardState(hasReward ? rewardState : CollectionGroupRewardState::NoReward);
    Parts::SetFill(valueGauge, max > 0 ? static_cast<float>(cur) / static_cast<float>(max) : 0.0f);
    Parts::SetTextKey(valueText, "CODEXA_INFO_PAGECOMPRATE", {cur, max});
}

void GeneralCollectionUI::SetUI(std::int32_t pageIndex, std::int32_t collectionIndex) {
    Base::SetUI(pageIndex, collectionIndex);
    rewardData->Clear();
    rewardData->Set(TableEnum::rewardType::REWARD_CODEXA, curGroupID(), 0);

    const Records records = GetDataList(curGroupID());
    listUI->Set(records);
    if (collectionIndex != NoEntry) listUI->Click(collectionIndex);

    const DictionaryTF::PageRef page = curCollectionGroup();
    const auto count = [&](CollectionState state) {
        return static_cast<std::int32_t>(std::ranges::count(records, state, &CollectionData::collectionState));
    };
    rewardUI->Set(rewardData, count(CollectionState::Get), count(CollectionState::Get) + count(CollectionState::NotGet),
                  page ? page->rewardState : CollectionGroupRewardState::NoReward);
    if (page) pageTypeSelect.Set(page->pageType);
}

std::int32_t GeneralCollectionUI::ChosenEntry() const {
    const auto selection = listUI->GetComponent<GeneralCollectionListSelect>();
    if (!selection || !selection->HasChosen()) return 0;
    return FindRecordIndex(GetDataList(curGroupID()), [&](const auto& entry) { return selection->IsSelected(entry); });
}

std::int32_t GeneralCollectionUI::GetFirstPageIndex(TableEnum::pageType pageType) const {
    for (std::int32_t index = 0; index < totalPageCount(); ++index)
        if (const DictionaryTF::PageRef page = PageAt(index); page && page->pageType == pageType) return index;
    return 0;
}

void GeneralCollectionUI::OnClickReward() {
    if (InvenTF::CheckInventoryToGetItem(rewardData->ItemType(), rewardData->ItemID(), rewardData->Quantity(), true))
        RequestCompleteGeneralPage(curGroupID());
}

void GeneralCollectionUI::RequestCompleteGeneralPage(std::int32_t pageID) {
    CompleteGeneralPageRequest request;
    request.pgID = pageID;
    SessionManager::Instance().RequestHttpPost<CompleteGeneralPageResponse>(
        request, [self = engine::Ref<GeneralCollectionUI>(this)](bool result, const auto& response) {
            if (self && result && response.IsSuccess()) self->ShowRewardPopup(response.rewards);
        });
}

void GeneralCollectionUI::ShowRewardPopup(const RecordList<RewardInfo>& rewards) {
    RewardPopup::ShowRewards(StringMng::Get("CODEXA_POP_REWARD_TITLE"), StringMng::Get("CODEXA_POP_REWARD_DESC"),
                             rewards, {this, [this] { RefreshPage(); }},
                             {.showNewMedalPopup = true, .showDialog = true});
}

} // namespace game
