/// The grid of a visited friend's medals, fed by a FriendMedalItemsFrom on its object or above it.
#pragma once

#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game {

class LocalizeText;

class FriendInvenMedals : public OwnedList<FriendInvenMedalData> {
    ENGINE_CLASS(FriendInvenMedals, OwnedList<FriendInvenMedalData>)

public:
    void SortAndSet() override;
    /// False without the text.
    bool SetEmptyMessage(const std::string& messageKey);

private:
    engine::Ref<LocalizeText> emptyMessageText;
};

using FriendInvenMedalsHolder = OwnedListPrefabParts<FriendInvenMedals, FriendInvenMedalData>;

class FriendInvenMedalsPrefabParts : public FriendInvenMedalsHolder {
    ENGINE_CLASS(FriendInvenMedalsPrefabParts, FriendInvenMedalsHolder)

public:
    void SetEmptyMessage(const std::string& messageKey);
};

/// A cell that takes no long press.
class FriendInvenItemSimple : public MyItemSimple {
    ENGINE_CLASS(FriendInvenItemSimple, MyItemSimple)

public:
    void OnLongPress() override {}
};

class FriendInvenItemSimplePrefabParts : public PrefabPartsWithListItemViewGeneric<FriendInvenItemSimple> {
    ENGINE_CLASS(FriendInvenItemSimplePrefabParts, PrefabPartsWithListItemViewGeneric<FriendInvenItemSimple>)

public:
    void OnSelect(engine::Ref<ListItemView> view) { onClick.Call(view); }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    ListItemView::Event onClick;
};

} // namespace game
