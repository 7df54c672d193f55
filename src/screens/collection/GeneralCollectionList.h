/// The numbered slots of a general page, with their selection and the parts that show one entry.
#pragma once

#include "ui/components/lists/GridList.h"
#include "ui/components/lists/ListItemSelect.h"
#include "ui/components/lists/ListSelect.h"
#include "ui/components/misc/ObjectSelectors.h"
#include "ui/parts/families/CharacterModel.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class GeneralCollectionItem : public SetToAllComponentItemDataComponentsWithType<CollectionData> {
    ENGINE_CLASS(GeneralCollectionItem, SetToAllComponentItemDataComponentsWithType<CollectionData>)

public:
    /// The medal drops into its slot.
    void PlayAlarmEffect();

protected:
    bool Set() override;
    void OnDisable() override { ResetAlarmEffect(); }

private:
    void ResetAlarmEffect();

    CollectionStateObjSelector collectionStateSelector;
    engine::Ref<LoadSpriteInSpriteAtlasImage> numberImage_Normal;
    engine::Ref<LoadSpriteInSpriteAtlasImage> numberImage_Special;
    engine::Ref<engine::GameObject> slot_Normal;
    engine::Ref<engine::GameObject> slot_Special;
    engine::Ref<engine::ClipPlayer> alarmEffect;
    engine::Ref<engine::GameObject> slotInEffect; // the alarm's clip shows it
};

class GeneralCollectionList : public GridList<CollectionData> {
    ENGINE_CLASS(GeneralCollectionList, GridList<CollectionData>)

public:
    /// Numbers the records from 1.
    void Set(ItemList dataList);
    /// Nothing happens while that character has no cell.
    void PlayAlarmEffect(std::int32_t collectionTargetID);
};

NAMED_CLASS(GeneralCollectionItemSelect, ListItemSelect)
using CollectionListSelect = ListSelect<GeneralCollectionItemSelect, CollectionData>;

/// Goes by the character, since the records are built anew now and then.
class GeneralCollectionListSelect : public CollectionListSelect {
    ENGINE_CLASS(GeneralCollectionListSelect, CollectionListSelect)

public:
    void OnClickView(int index, const Item& data) override;
    bool IsSelected(const Item& data) override { return data && data->collectionTargetID() == selectedCharID; }
    bool HasChosen() const { return selectedCharID != 0; }

private:
    std::int32_t selectedCharID = 0;
};

/// A character that isn't collected yet has a colour of its own, and can't be turned.
class GeneralCollectionDetail : public SetByCollection {
    LEAF_PART(GeneralCollectionDetail, SetByCollection)

public:
    /// For a selection's event: gives the entry to the broadcaster on its object.
    void ShowEntry(std::shared_ptr<CollectionData> data) { GetComponent<SetToAllCollectionComponents>()->Set(data); }

private:
    engine::Ref<Parts::Characters::ModelPrefabParts> modelPrefabParts;
    engine::Color getModelColor = engine::Color::White();
    engine::Color unknownModelColor = engine::Color::White();
};

class IsNewGeneralCollection : public SetByCollection {
    LEAF_PART(IsNewGeneralCollection, SetByCollection)
    engine::Ref<engine::GameObject> newMark;
};

} // namespace game
