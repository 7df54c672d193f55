/*
 * Fills cells of the collection book and of the gacha's picks from their records, and turns a
 * button press on a collection cell into an action on its record. The press arrives at the `Do`
 * without arguments, which fetches the record from the cell's broadcaster and hands it to the
 * overload that a subclass supplies.
 */
#include "ui/parts/families/CollectionParts.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

// `Do` is overloaded, so the cast picks the one without arguments.
CLASS_TABLE(DoSomethingByCollection, FIELD(setToAllCharacterComponents),
            ::engine::detail::DescribeMethod<Self, static_cast<void (Self::*)()>(&Self::Do)>("Do"))
CLASS_TABLE(SetByGachaGroup)
CLASS_TABLE(SetToAllGachaGroupComponents)

void DoSomethingByCollection::Do() {
    if (!Parts::Own(this, setToAllCharacterComponents)) return;
    // Without a record nothing happens, so an override can dereference it unchecked, as
    // OpenMedalDetailPopup does.
    if (const std::shared_ptr<CollectionData> data = setToAllCharacterComponents->Data()) Do(data);
}

} // namespace game

namespace game::Parts::Collections {

CLASS_TABLE(CollectionCharacterName, FIELD(text))
CLASS_TABLE(OpenMedalDetailPopup)

void CollectionCharacterName::Set(RecordRef data) {
    // An entry that has its item but isn't in the state Get still shows the unknown name.
    const bool isKnown = data->HasItem() && data->collectionState() == CollectionState::Get;
    SetTextKey(Own(this, text), isKnown ? data->CharListItem()->name : "CODEXA_UNKNOWN_MEDAL_NAME");
}

void OpenMedalDetailPopup::Do(const std::shared_ptr<CollectionData>& data) {
    MedalDetailPopup::OpenCollectionDetail(&Owner(), data, data->collectionState());
}

} // namespace game::Parts::Collections

namespace game::Parts::GachaGroups {

CLASS_TABLE(GachaGroupName)
CLASS_TABLE(GachaGroupPortrait, FIELD(portrait))

void GachaGroupName::Set(RecordRef data) {
    SetTextKey(GetComponent<LocalizeText>(), data->nameKey);
}

void GachaGroupPortrait::Set(RecordRef data) {
    SetPicture(portrait, data->icon);
}

} // namespace game::Parts::GachaGroups
