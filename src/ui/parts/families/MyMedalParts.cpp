/*
 * Shows what is particular to the player's own medals, such as locks, favorite and dimming, and
 * the friend a medal belongs to. Lock states are bit flags, and Locked and LockedAsSprite both
 * read them through HasReason in the order of LockReasons. The first shows marks as objects, the
 * second puts one sprite into a single image.
 */
#include "ui/parts/families/MyMedalParts.h"

#include "engine/draw/assets/Sprite.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"

namespace game::Parts::Medals {

using LockState = TableEnum::LockState_Test;

CLASS_TABLE(Locked, FIELD(represent), FIELD(locked), FIELD(lobbyDeck), FIELD(pvpDefenceDeck), FIELD(showAll),
            FIELD(background))
CLASS_TABLE(LockedPrefabParts, FIELD(showBackground))
CLASS_TABLE(LockedAsSprite, FIELD(spriteOfEmpty), FIELD(spriteOfRepresent), FIELD(spriteOfLocked),
            FIELD(spriteOfLobbyDeck), FIELD(spriteOfPVPDefenceDeck), FIELD(imageOfBackground))
CLASS_TABLE(BlockMark, FIELD(maxLevel), FIELD(background))
CLASS_TABLE(Favorite, FIELD(favorite))
CLASS_TABLE(OnSetMyMedal, FIELD(onSetMyMedal))
CLASS_TABLE_NAMED("Medals.FriendInfo", FriendInfo, FIELD(userName), FIELD(remainingTimeText), FIELD(remainImage),
                  METHOD(OnUpdateRemainingTime))

namespace {

/// The weightiest first.
constexpr std::array LockReasons{LockState::Represent, LockState::Locked, LockState::LobbyDeck,
                                 LockState::PVPDefenceDeck};

bool HasReason(LockState states, size_t index) {
    return (static_cast<std::int32_t>(states) & static_cast<std::int32_t>(LockReasons[index])) != 0;
}

// An empty record counts as not locked, so marks of the medal before disappear.
LockState LockStatesOf(const MyMedalData& data) {
    return data.HasItem() ? data.lockStates() : LockState::None;
}

} // namespace

void Locked::Set(RecordRef data) {
    SetLocked(LockStatesOf(*data));
}

void Locked::SetLocked(LockState lockStates) {
    // Must keep the order of LockReasons, because HasReason tests by the same index.
    const std::array marks{represent, locked, lobbyDeck, pvpDefenceDeck};
    bool isOneShown = false;
    for (size_t index = 0; index < marks.size(); ++index) {
        const bool applies = HasReason(lockStates, index);
        // With Locked and LobbyDeck set and showAll false, only the mark for Locked appears; with
        // showAll both do. A mark counts as shown only if Show succeeds, so a later reason can
        // take its place.
        if (Show(marks[index], applies && (showAll || !isOneShown))) isOneShown |= applies;
    }
    ShowBackground(lockStates != LockState::None);
}

bool LockedPrefabParts::OnCreateParts() {
    PartsComponent()->ShowBackground(showBackground);
    return true;
}

void LockedAsSprite::Set(RecordRef data) {
    SetLocked(LockStatesOf(*data));
}

void LockedAsSprite::SetLocked(LockState lockStates) {
    const std::array sprites{spriteOfRepresent, spriteOfLocked, spriteOfLobbyDeck, spriteOfPVPDefenceDeck};
    // The first reason that applies and whose sprite can be set wins. If none does, the loop ends
    // and the empty sprite is set.
    for (size_t index = 0; index < sprites.size(); ++index)
        if (HasReason(lockStates, index) && SetSprite(imageOfBackground, sprites[index])) return;
    if (imageOfBackground) imageOfBackground->SetSprite(spriteOfEmpty);
}

void BlockMark::Set(RecordRef data) {
    const bool isAtMaximum = data->HasItem() && data->ShowMaximumLevelIcon();
    Show(maxLevel, isAtMaximum);
    // showDim is read even for an empty record, so a screen can dim a cell without a medal.
    Show(background, isAtMaximum || data->showDim);
}

void Favorite::Set(RecordRef data) {
    SetFavorite(data->HasItem() && data->MyMedal()->favorite);
}

void OnSetMyMedal::Set(RecordRef data) {
    onSetMyMedal.Call(data);
}

void FriendInfo::Set(RecordRef data) {
    const auto friends = data->HasItem() ? FindHolder<FriendsInfoTF>() : nullptr;
    // The usn in the medal's id names the owner. Without a medal, the holder or a matching friend,
    // the whole object is hidden and its texts stay untouched.
    const auto owner = friends ? friends->SearchFriendInfoAll(data->UniqueID().usn) : nullptr;
    Show(this, owner != nullptr);
    if (!owner) return;
    SetPlayersText(userName, owner->nick.Get());
    if (remainingTimeText) remainingTimeText->SetTargetTime(owner->ntTime);
    // Shows the time left at once; a target of 1000 at server time 400 gives 600.
    OnUpdateRemainingTime(owner->ntTime - ServerNow());
}

} // namespace game::Parts::Medals
