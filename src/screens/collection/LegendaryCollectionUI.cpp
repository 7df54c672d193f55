#include "screens/collection/LegendaryCollectionUI.h"

#include "engine/animation/ClipPlayer.h"
#include "net/http/SessionManager.h"
#include "net/packets/QuestPackets.h"
#include "screens/collection/LegendaryCollectionMaterial.h"
#include "screens/collection/LegendaryResult.h"
#include "state/inventory/MedalInven.h"
#include "tables/rows/RewardRows.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

CLASS_TABLE(LegendaryCollectionItem, FIELD(rewardStateSelector), NEEDED_FIELD(setToAllChar), FIELD(nameText),
            FIELD(progressText), FIELD(rewardAnimation))
CLASS_TABLE(LegendaryCollectionUI, NEEDED_FIELD(materialList), FIELD(rewardPrefabParts), FIELD(resultUI),
            NEEDED_FIELD(rewardButton), METHOD(OnClickReward), METHOD(OnRewardSuccess))

void LegendaryCollectionItem::Set(const DictionaryTF::PageRef& page, const std::shared_ptr<CharacterData>& medal) {
    if (!page || !medal) return;
    setToAllChar->Set(medal);
    rewardStateSelector.Set(page->rewardState);
    if (!nameText) return;
    if (page->rewardState == CollectionGroupRewardState::Rewarded)
        return nameText->SetTextByTableID(std::string(medal->CharListItem()->name));
    const auto collected = std::ranges::count(page->collections, CollectionState::Get, &Collection::state);
    Parts::SetTextKey(progressText, "CODEXA_INFO_PAGECOMPRATE", {collected, std::ssize(page->collections)});
}

void LegendaryCollectionItem::PlayRewardAnimation() {
    if (rewardAnimation) PlayClipAnew(rewardAnimation, rewardAnimation->DefaultClip());
}

std::shared_ptr<CharacterData> LegendaryCollectionUI::CreateCharacterData(std::int32_t pageID) {
    const auto groups = GTableMng::Instance().Value2Items<THRewardGroup>("contentsID", pageID);
    const auto group = std::ranges::find(groups, TableEnum::rewardType::REWARD_CODEXA, &THRewardGroup::rewardType);
    if (group == groups.end()) return nullptr;
    const auto* reward = GTableMng::Instance().Value2Item<THRewardList>("rewardListID", (*group)->rewardListID);
    const auto character = std::make_shared<CharacterData>();
    return reward && character->SetCharacterID(reward->itemValue) ? character : nullptr;
}

void LegendaryCollectionUI::SetUI(std::int32_t pageIndex, std::int32_t collectionIndex) {
    Base::SetUI(pageIndex, collectionIndex);
    const DictionaryTF::PageRef page = curCollectionGroup();
    characterData = CreateCharacterData(curGroupID());
    if (page) materialList->Set(*page, GetDataList(curGroupID()));
    if (rewardPrefabParts) rewardItem = rewardPrefabParts->GetComponentInParts<LegendaryCollectionItem>();
    if (rewardItem) rewardItem->Set(page, characterData);
    rewardButton->SetInteractable(page && page->rewardState == CollectionGroupRewardState::Rewardable);
}

void LegendaryCollectionUI::OnClickReward() {
    using enum CollectionGroupRewardState;
    const DictionaryTF::PageRef page = curCollectionGroup();
    switch (page ? page->rewardState : NoReward) {
    case Rewarded:
        return MessageAlarmUI::Refuse("CODEXA_MSG_COMP_LEGEND");
    case InProgress:
        return MessageAlarmUI::Refuse("CODEXA_MSG_INCOMP_LEGEND");
    case Rewardable:
        if (MedalInven::CheckInvenToGet(true, 1)) RequestCompleteLegendaryPage(page->pageID);
        return;
    case NoReward:
        return;
    }
}

void LegendaryCollectionUI::RequestCompleteLegendaryPage(std::int32_t legendaryID) {
    CompleteLegendPageRequest request;
    request.pgID = legendaryID;
    SessionManager::Instance().RequestHttpPost<CompleteLegendPageResponse>(
        request, [self = engine::Ref<LegendaryCollectionUI>(this), legendaryID](bool result, const auto& response) {
            if (self && result && response.IsSuccess()) self->StartResultAction(legendaryID, response.rewards);
        });
}

void LegendaryCollectionUI::StartResultAction(std::int32_t legendaryID, const RecordList<RewardInfo>& rewards) {
    if (resultUI) resultUI->StartAction(characterData, rewards);
}

void LegendaryCollectionUI::OnRewardSuccess() {
    RefreshPage();
    PlayRewardAnimation();
}

void LegendaryCollectionUI::PlayRewardAnimation() {
    if (rewardItem) rewardItem->PlayRewardAnimation();
}

} // namespace game
