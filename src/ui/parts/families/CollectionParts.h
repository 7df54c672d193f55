/// The parts that show an entry of the collection book, and those that show a pick of the gacha.
#pragma once

#include "records/items/GachaGroupData.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

/// The base of what a button does with its cell's entry. A template binds the `Do` without arguments.
class DoSomethingByCollection : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(DoSomethingByCollection, BindFiendsByViewTableEditor)

public:
    void Do();

protected:
    virtual void Do(const std::shared_ptr<CollectionData>& data) = 0;

private:
    engine::Ref<SetToAllCollectionComponents> setToAllCharacterComponents; // that of its object unless set
};

NAMED_CLASS(SetByGachaGroup, SetBy<GachaGroupData>)
template <class T>
using SetToAllGachaGroupComponentsWithType = ForRecord<T, SetToAll<SetByGachaGroup>>;
NAMED_CLASS(SetToAllGachaGroupComponents, SetToAllGachaGroupComponentsWithType<GachaGroupData>)

} // namespace game

namespace game::Parts::Collections {

/// The name stays a secret until the medal is collected.
class CollectionCharacterName : public SetByCollection {
    LEAF_PART(CollectionCharacterName, SetByCollection)
    TextRef text;
};

class OpenMedalDetailPopup : public DoSomethingByCollection {
    ENGINE_CLASS(OpenMedalDetailPopup, DoSomethingByCollection)

protected:
    void Do(const std::shared_ptr<CollectionData>& data) override;
};

} // namespace game::Parts::Collections

namespace game::Parts::GachaGroups {

/// Writes the name on the text of its object.
class GachaGroupName : public SetByGachaGroup {
    LEAF_PART(GachaGroupName, SetByGachaGroup)
};

class GachaGroupPortrait : public SetByGachaGroup {
    LEAF_PART(GachaGroupPortrait, SetByGachaGroup)
    Ref<LoadSpriteInSpriteAtlasImage> portrait;
};

} // namespace game::Parts::GachaGroups
