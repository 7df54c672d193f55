#include "screens/stage/train/MurrowTrainItems.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "records/items/ItemData.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/SpecialModeRows.h"
#include "tables/rows/StageRows.h"
#include "ui/parts/families/TrainSlotParts.h"
#include "ui/parts/stages/StageOpponentDetailPopup.h"

namespace game {

CLASS_TABLE(MurrowTrainItemSlot, FIELD(reward), FIELD(stageName), FIELD(setToAllComponent), FIELD(goLock),
            FIELD(goClear), FIELD(goSelected), METHOD(OnPressOpponentDetail))
CLASS_TABLE(MurrowTrainItem, NEEDED_FIELD(title), FIELD(bgImage), FIELD(slotList))
CLASS_TABLE(MurrowTrainItems, LIST_EVENTS, FIELD(transBg), NEEDED_FIELD(headerTrainItem))

// A slot

void MurrowTrainItemSlot::SetData(std::shared_ptr<TrainSlotData> data) {
    curData = std::move(data);
    if (setToAllComponent) setToAllComponent->Set(curData);
    ShowReward();
    if (const THStageList* stage = Parts::RowOf<THStageList>(curData->stageID))
        Parts::SetTextKey(stageName, stage->name);
    Parts::Show(goLock, curData->isLock);
    Parts::Show(goClear, curData->isClear);
    Parts::Show(goSelected, curData->isSelected);
}

void MurrowTrainItemSlot::ShowReward() {
    const GTableMng& tables = GTableMng::Instance();
    const THRewardGroup* group = tables.Value2Item<THRewardGroup>("contentsID", curData->stageID);
    const THRewardList* entry = group ? tables.Value2Item<THRewardList>("rewardListID", group->rewardListID) : nullptr;
    if (!Parts::Show(reward, entry != nullptr) || !entry) return;
    if (m_rewardParts.empty())
        m_rewardParts =
            reward->GetComponentsInChildren<SetToAllComponentItemDataComponents>(engine::Search::WithInactive);
    const std::shared_ptr<BaseItemData> shown = BaseItemData::GetRewardData(entry);
    for (const auto& parts : m_rewardParts)
        parts->Set(shown);
}

void MurrowTrainItemSlot::OnPressOpponentDetail() {
    if (curData) StageOpponentDetailPopup::Open(curData->stageID);
}

// A card

std::string MurrowTrainItem::GoldPicture(std::string path) {
    const std::size_t last = path.find_last_of("./");
    return path.insert(last != std::string::npos && path[last] == '.' ? last : path.size(), GOLD_TRAIN_IMG_KEY);
}

void MurrowTrainItem::Set(const ComponentItemDataRef& data) {
    // The list would otherwise find the former train at this card's place.
    if (const auto former = Data(); former && former->refTrans == GetComponent<engine::CanvasRect>())
        former->refTrans = nullptr;
    SetToAllComponentItemDataComponents::Set(data);
}

bool MurrowTrainItem::Set() {
    if (!Base::Set()) return false;
    const std::shared_ptr<ViewItem> train = Data();
    if (const THMurrowTrainSetList* row = Parts::RowOf<THMurrowTrainSetList>(train->id)) {
        Parts::SetTextKey(title, row->trainName);
        const std::string picture(row->bgImage);
        if (bgImage) bgImage->LoadAndSetPortrait(train->isGoldTrain ? GoldPicture(picture) : picture);
    }
    train->refTrans = GetComponent<engine::CanvasRect>();
    for (std::size_t index = 0; index < slotList.size(); ++index)
        if (const bool hasStage = index < train->slotDataList.size();
            Parts::Show(slotList[index], hasStage) && hasStage)
            slotList[index]->SetData(train->slotDataList[index]);
    return true;
}

// The list

void MurrowTrainItems::SetLastData(const Item& item) {
    Parts::Show(headerTrainItem, true);
    headerTrainItem->Set(item);
}

void MurrowTrainItems::HeaderOrFooterSetSibling() {
    Base::HeaderOrFooterSetSibling();
    if (transBg) transBg->SetSiblingIndex(0);
}

void MurrowTrainItems::OnScrollListener() {
    Base::OnScrollListener();
    if (!borderY) borderY = engine::CanvasRect::Of(scrollArea()->Owner()).Height() * 0.5f;
    if (Items().empty() || !headerTrainItem->Data()) return;
    const Item picked = ItemAtBorder();
    if (std::exchange(selectedItem, picked) != picked) ChangeItemEvent.Call(picked);
}

MurrowTrainItems::Item MurrowTrainItems::ItemAtBorder() const {
    ItemList totalList = Items();
    totalList.push_back(headerTrainItem->Data());
    const engine::Matrix4 toWindow = Inverse(scrollArea()->Owner().LocalToWorld());
    Item lowest;
    float lowestY = std::numeric_limits<float>::max();
    for (const Item& item : totalList) {
        if (!item->refTrans) continue;
        const float y = toWindow.Point(item->refTrans->Owner().Position()).y;
        if (y < *borderY || y >= lowestY) continue;
        lowest = item;
        lowestY = y;
    }
    return lowest;
}

} // namespace game
