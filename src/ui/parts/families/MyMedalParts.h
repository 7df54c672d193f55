/// The marks on one of the player's own medals.
#pragma once

#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::Medals {

/// Why the medal may not be sold or spent: the weightiest reason, or all of them.
class Locked : public SetByMyMedal {
    LEAF_PART(Locked, SetByMyMedal)

public:
    void SetLocked(TableEnum::LockState_Test lockStates);
    bool ShowBackground(bool isShown) { return Show(background, isShown); }

private:
    ObjectRef represent;
    ObjectRef locked;
    ObjectRef lobbyDeck;
    ObjectRef pvpDefenceDeck;
    bool showAll = false;
    ObjectRef background;
};

class LockedPrefabParts : public PrefabPartsWithType<Locked> {
    ENGINE_CLASS(LockedPrefabParts, PrefabPartsWithType<Locked>)

protected:
    bool OnCreateParts() override;

private:
    bool showBackground = true; // until the first record
};

/// Like `Locked`, in one image.
class LockedAsSprite : public SetByMyMedal {
    LEAF_PART(LockedAsSprite, SetByMyMedal)

public:
    void SetLocked(TableEnum::LockState_Test lockStates);

private:
    SpriteRef spriteOfEmpty;
    SpriteRef spriteOfRepresent;
    SpriteRef spriteOfLocked;
    SpriteRef spriteOfLobbyDeck;
    SpriteRef spriteOfPVPDefenceDeck;
    ImageRef imageOfBackground;
};

/// Dims a medal that the screen can't use.
class BlockMark : public SetByMyMedal {
    LEAF_PART(BlockMark, SetByMyMedal)
    ObjectRef maxLevel;
    ObjectRef background;
};

class Favorite : public SetByMyMedal {
    LEAF_PART(Favorite, SetByMyMedal)

public:
    void SetFavorite(bool isFavorite) { Show(favorite, isFavorite); }

private:
    ObjectRef favorite;
};

/// Passes the record on to what its template binds.
class OnSetMyMedal : public SetByMyMedal {
    LEAF_PART(OnSetMyMedal, SetByMyMedal)

public:
    engine::BoundEvent<std::shared_ptr<MyMedalData>> onSetMyMedal;
};

/// For a friend's medal in the player's deck: the friend, and the time until it can be borrowed again.
class FriendInfo : public SetByMyMedal {
    LEAF_PART(FriendInfo, SetByMyMedal)

public:
    void OnUpdateRemainingTime(std::int64_t seconds) { Show(remainImage, seconds > 0); }

private:
    TextRef userName;
    Ref<RemainingTimeText> remainingTimeText;
    ObjectRef remainImage;
};

} // namespace game::Parts::Medals
