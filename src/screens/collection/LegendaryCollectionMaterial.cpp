#include "screens/collection/LegendaryCollectionMaterial.h"

#include "engine/animation/ClipPlayer.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

CLASS_TABLE(LegendaryCollectionMaterial, FIELD(collectionStateSelector), FIELD(rewardStateSelector),
            NEEDED_FIELD(characterComponents), FIELD(alarmEffect), FIELD(newMark), METHOD(OnClickDetail))
CLASS_TABLE(LegendaryCollectionMaterialGroup, FIELD(rewardableEffect), NEEDED_FIELD(materialList))

void LegendaryCollectionMaterial::Set(std::shared_ptr<CollectionData> data, CollectionGroupRewardState rewardState) {
    collectionData = std::move(data);
    collectionStateSelector.Set(collectionState());
    rewardStateSelector.Set(rewardState);
    characterComponents->Set(collectionData);
    Parts::Show(newMark, collectionData && collectionData->isNew());
}

void LegendaryCollectionMaterial::PlayAlarmEffect() {
    if (Parts::Enable(alarmEffect, true)) alarmEffect->Play();
}

void LegendaryCollectionMaterial::OnClickDetail() {
    if (collectionData) MedalDetailPopup::OpenCollectionDetail(&Owner(), collectionData, collectionState());
}

CollectionState LegendaryCollectionMaterial::collectionState() const {
    return collectionData ? collectionData->collectionState() : CollectionState::None;
}

TableEnum::TRIBE LegendaryCollectionMaterial::tribe() const {
    return BaseItemData::Has(collectionData) ? collectionData->CharListItem()->tribe : TableEnum::TRIBE::Lustral;
}

void LegendaryCollectionMaterialGroup::Set(const CollectionGroup& page,
                                           const std::vector<std::shared_ptr<CollectionData>>& records) {
    Parts::Show(rewardableEffect, page.rewardState == CollectionGroupRewardState::Rewardable);
    int slot = 0;
    for (const engine::Ref<LegendaryCollectionMaterial>& material : materialList)
        material->Set(SundriesFunc::SafeGet(records, slot++), page.rewardState);
}

} // namespace game
