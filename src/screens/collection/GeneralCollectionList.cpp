#include "screens/collection/GeneralCollectionList.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "assets/loader/AssetLoads.h"
#include "engine/animation/ClipPlayer.h"

namespace game {

CLASS_TABLE(GeneralCollectionItem, FIELD(collectionStateSelector), FIELD(numberImage_Normal),
            FIELD(numberImage_Special), FIELD(slot_Normal), FIELD(slot_Special), FIELD(alarmEffect),
            FIELD(slotInEffect))
CLASS_TABLE(GeneralCollectionList, FIELD(onClickView), FIELD(onSetView))
CLASS_TABLE(GeneralCollectionItemSelect)
CLASS_TABLE(GeneralCollectionListSelect, LIST_SELECT_MEMBERS)
CLASS_TABLE(GeneralCollectionDetail, NEEDED_FIELD(modelPrefabParts), FIELD(getModelColor), FIELD(unknownModelColor),
            METHOD(ShowEntry))
CLASS_TABLE(IsNewGeneralCollection, NEEDED_FIELD(newMark))

// A slot

bool GeneralCollectionItem::Set() {
    const std::shared_ptr<CollectionData> data = Data();
    if (!data) return false;
    ResetAlarmEffect();
    collectionStateSelector.Set(data->collectionState());
    if (data->collectionState() == CollectionState::None) return true;

    const bool isSpecial = data->pageType() == TableEnum::pageType::Special;
    const std::string path =
        SundriesFunc::GetAssetPathConvertedVariant("Assets/Resources/UI/OutGame/Dictionary/Sprite/img_number_{0}.png");
    if (const auto& numberImage = isSpecial ? numberImage_Special : numberImage_Normal)
        numberImage->LoadAndSetPortrait(engine::Format(path, data->number));
    Parts::Show(slot_Normal, !isSpecial);
    Parts::Show(slot_Special, isSpecial);
    return true;
}

void GeneralCollectionItem::PlayAlarmEffect() {
    if (Parts::Enable(alarmEffect, true)) alarmEffect->Play();
}

void GeneralCollectionItem::ResetAlarmEffect() {
    Parts::Show(slotInEffect, false);
    Parts::Enable(alarmEffect, false);
}

// The list

void GeneralCollectionList::Set(ItemList dataList) {
    std::int32_t number = 0;
    for (const Item& data : dataList)
        data->number = ++number;
    SetItems(std::move(dataList), ShowItems::Now, Tween::Yes);
}

void GeneralCollectionList::PlayAlarmEffect(std::int32_t collectionTargetID) {
    const int index =
        FindRecordIndex(Items(), [=](const Item& data) { return data->collectionTargetID() == collectionTargetID; });
    const Cell cell = index < 0 ? nullptr : GetView(ItemAt(index)->viewType, index);
    if (const auto slot = cell ? cell->GetComponent<GeneralCollectionItem>() : nullptr) slot->PlayAlarmEffect();
}

void GeneralCollectionListSelect::OnClickView(int index, const Item& data) {
    if (!data) return;
    selectedCharID = data->collectionTargetID();
    Base::OnClickView(index, data);
}

// An entry's parts

void GeneralCollectionDetail::Set(RecordRef data) {
    const bool isCollected = data->collectionState() == CollectionState::Get;
    modelPrefabParts->SetTextureColor(isCollected ? getModelColor : unknownModelColor);
    modelPrefabParts->SetInteractable(isCollected);
}

void IsNewGeneralCollection::Set(RecordRef data) {
    newMark->SetActive(data->isNew());
}

} // namespace game
