/// The grid of the medals that friends lend, fed by a FriendMedalsFrom on its object or above it.
#pragma once

#include "ui/parts/lists/OwnedSources.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace game {

class FriendMedalList : public OwnedList<FriendMedalData> {
    ENGINE_CLASS(FriendMedalList, OwnedList<FriendMedalData>)

public:
    /// Nothing happens while the source has nothing new.
    void SortAndSet() override;
    /// False without the image.
    bool SetMaskImage(const engine::Ref<engine::Sprite>& sprite);
    void OnUpdateFriendMedals() { onUpdateFriendMedals.Call(); }

    engine::BoundEvent<> onUpdateFriendMedals;

private:
    engine::Ref<engine::Image> maskImage;
};

using FriendMedalListHolder = OwnedListPrefabParts<FriendMedalList, FriendMedalData>;

class FriendMedalListPrefabParts : public FriendMedalListHolder {
    ENGINE_CLASS(FriendMedalListPrefabParts, FriendMedalListHolder)

public:
    engine::BoundEvent<> onUpdateFriendMedals;

protected:
    bool OnCreateParts() override;

private:
    engine::AssetRef<engine::Sprite> customMaskSprite;
};

} // namespace game
