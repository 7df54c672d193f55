/// The characters that together call a legendary one, as a page shows them.
#pragma once

#include "core/ComponentEx.h"
#include "ui/components/misc/ObjectSelectors.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class SetToAllCharacterComponents;

class LegendaryCollectionMaterial : public ComponentEx {
    ENGINE_CLASS(LegendaryCollectionMaterial, ComponentEx)

public:
    /// Null leaves the slot empty.
    void Set(std::shared_ptr<CollectionData> data, CollectionGroupRewardState rewardState);
    void PlayAlarmEffect();
    void OnClickDetail();

    std::int32_t collectionTargetID() const { return collectionData ? collectionData->collectionTargetID() : 0; }
    CollectionState collectionState() const;
    TableEnum::TRIBE tribe() const;

private:
    CollectionStateObjSelector collectionStateSelector;
    CollectionRewardStateObjSelector rewardStateSelector;
    engine::Ref<SetToAllCharacterComponents> characterComponents;
    engine::Ref<engine::ClipPlayer> alarmEffect;
    engine::Ref<engine::GameObject> newMark;

    std::shared_ptr<CollectionData> collectionData;
};

class LegendaryCollectionMaterialGroup : public ComponentEx {
    ENGINE_CLASS(LegendaryCollectionMaterialGroup, ComponentEx)

public:
    using Materials = std::vector<engine::Ref<LegendaryCollectionMaterial>>;

    void Set(const CollectionGroup& page, const std::vector<std::shared_ptr<CollectionData>>& records);
    const Materials& materials() const { return materialList; }

private:
    engine::Ref<engine::GameObject> rewardableEffect;
    Materials materialList;
};

} // namespace game
