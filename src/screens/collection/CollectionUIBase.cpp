#include "screens/collection/CollectionUIBase.h"

#include "engine/animation/ClipPlayer.h"
#include "state/Holder.h"
#include "ui/components/lists/ItemLists.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(CollectionUIBase, FIELD(pageNumber), FIELD(leftArrow), FIELD(rightArrow), FIELD(leftArrowNewMark),
            FIELD(rightArrowNewMark), FIELD(pageAnimation), FIELD(animationClip), METHOD(OnClickLeft),
            METHOD(OnClickRight))

void PlayClipAnew(const engine::Ref<engine::ClipPlayer>& player, const engine::Ref<engine::AnimationClip>& clip) {
    if (!player || !clip) return;
    player->Stop();
    player->Play(clip->Name());
}

// The pages

void CollectionUIBase::RefreshData() {
    pageIDList.clear();
    collectionDic.clear();
    for (const auto& [pageID, page] : Holder<DictionaryTF>().GetCollectionGroupDic(collectionType())) {
        pageIDList.push_back(pageID);
        collectionDic[pageID] = DictionaryTF::CreateCollectionDataList(page);
    }
}

CollectionUIBase::Records CollectionUIBase::GetDataList(std::int32_t pageID) const {
    const auto found = collectionDic.find(pageID);
    return found == collectionDic.end() ? Records() : found->second;
}

std::int32_t CollectionUIBase::curGroupID() const {
    return SundriesFunc::SafeGet(pageIDList, curPageIndex);
}

DictionaryTF::PageRef CollectionUIBase::PageAt(std::int32_t pageIndex) const {
    return Holder<DictionaryTF>().GetCollectionGroup(collectionType(), SundriesFunc::SafeGet(pageIDList, pageIndex));
}

bool CollectionUIBase::HasNewMark(std::int32_t firstIndex, std::int32_t endIndex) const {
    for (std::int32_t index = firstIndex; index < endIndex; ++index) {
        const DictionaryTF::PageRef page = PageAt(index);
        if (page && (page->HasNewCollection() || page->rewardState == CollectionGroupRewardState::Rewardable))
            return true;
    }
    return false;
}

// Showing one

void CollectionUIBase::Set(DirectType directType, std::int32_t directID) {
    RefreshData();
    const auto [pageIndex, collectionIndex] = InitIndex(directType, directID);
    SetPage(pageIndex, collectionIndex);
}

std::pair<std::int32_t, std::int32_t> CollectionUIBase::InitIndex(DirectType directType, std::int32_t directID) const {
    if (directType == DirectType::None || directID == 0) return {curPageIndex, ChosenEntry()};
    const auto isTarget = [=](const auto& record) { return record->collectionTargetID() == directID; };
    for (std::int32_t pageIndex = 0; pageIndex < totalPageCount(); ++pageIndex) {
        const std::int32_t pageID = SundriesFunc::SafeGet(pageIDList, pageIndex);
        if (directType == DirectType::Page && pageID == directID) return {pageIndex, 0};
        if (directType != DirectType::Medal) continue;
        if (const int entry = FindRecordIndex(GetDataList(pageID), isTarget); entry >= 0) return {pageIndex, entry};
    }
    return {0, 0};
}

void CollectionUIBase::SetPage(std::int32_t pageIndex, std::int32_t collectionIndex) {
    curPageIndex = pageIndex;
    SetUI(pageIndex, collectionIndex);
    Holder<DictionaryTF>().ClearNewCollection(collectionType(), curGroupID());
}

void CollectionUIBase::SetUI(std::int32_t pageIndex, std::int32_t collectionIndex) {
    const bool hasEarlier = pageIndex > 0;
    const bool hasLater = pageIndex < totalPageCount() - 1;
    Parts::Show(leftArrow, hasEarlier);
    Parts::Show(rightArrow, hasLater);
    if (hasEarlier) Parts::Show(leftArrowNewMark, HasNewMark(0, pageIndex));
    if (hasLater) Parts::Show(rightArrowNewMark, HasNewMark(pageIndex + 1, totalPageCount()));
    Parts::SetTextKey(pageNumber, "CODEXA_INFO_PAGE", {pageIndex + 1, totalPageCount()});
}

void CollectionUIBase::RefreshPage() {
    RefreshData();
    SetPage(curPageIndex, NoEntry);
}

// Turning

void CollectionUIBase::OnClickLeft() {
    if (curPageIndex > 0) TurnTo(curPageIndex - 1);
}

void CollectionUIBase::OnClickRight() {
    if (curPageIndex + 1 < totalPageCount()) TurnTo(curPageIndex + 1);
}

void CollectionUIBase::TurnTo(std::int32_t pageIndex) {
    SetPage(pageIndex, NoEntry);
    PlayPageAnimation();
}

void CollectionUIBase::PlayPageAnimation() {
    PlayClipAnew(pageAnimation, animationClip);
}

} // namespace game
